namespace Parlour.Engine;

/// <summary>Things of which there is one each.</summary>
public sealed class Singles
{
    readonly Dictionary<Type, object> all = [];

    public IEnumerable<object> All => all.Values;

    /// <summary>The single <typeparamref name="T"/>, made at its first use.</summary>
    public T One<T>() where T : class, new()
    {
        if (all.TryGetValue(typeof(T), out var single))
            return (T)single;
        var made = new T();
        // Its constructor may itself have asked for it; the first complete one stays.
        return all.TryAdd(typeof(T), made) ? made : (T)all[typeof(T)];
    }
}
