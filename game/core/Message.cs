namespace Parlour;

/// <summary>
/// Listeners by key. Each stands in a chain once, at the place where it was added last. A failing listener ends the chain, and the
/// failure goes back to the sender.
/// </summary>
public sealed class EventTable
{
    readonly Dictionary<Enum, (Action<object?> Call, object? Owner)[]> chains = [];

    /// <param name="key">What it listens to.</param>
    /// <param name="listener">What is called.</param>
    /// <param name="owner">With whom it rests and ends; null for one that listens until it is removed.</param>
    public void Add(Enum key, Action<object?> listener, object? owner = null)
    {
        Remove(key, listener);
        chains[key] = [.. chains.GetValueOrDefault(key) ?? [], (listener, owner)];
    }

    public void Remove(Enum key, Action<object?> listener)
    {
        if (chains.TryGetValue(key, out var chain))
            chains[key] = Array.FindAll(chain, heard => heard.Call != listener);
    }

    /// <summary>Removes all listeners of an owner, who is gone.</summary>
    public void RemoveOwner(object owner) => Hold(other => ReferenceEquals(other, owner));

    /// <summary>Takes out all listeners of some owners, who are away for a while. The answer lets them listen again.</summary>
    public Action Hold(Predicate<object> isAway)
    {
        var held = (from chain in chains
                    from heard in chain.Value
                    where heard.Owner is { } owner && isAway(owner)
                    select (chain.Key, heard.Call, heard.Owner)).ToList();
        held.ForEach(heard => Remove(heard.Key, heard.Call));
        return () => held.ForEach(heard => Add(heard.Key, heard.Call, heard.Owner));
    }

    /// <summary>Calls the chain as it is now; what listeners change about it counts from the next time.</summary>
    public void Send(Enum key, object? param = null)
    {
        foreach (var (call, _) in chains.GetValueOrDefault(key) ?? [])
            call(param);
    }

    public void Clear() => chains.Clear();
}

/// <summary>The bus that connects the puzzle side's rooms. <see cref="MsgType"/> says what it carries.</summary>
public static class Message
{
    sealed class Bus
    {
        public readonly EventTable Table = new();
    }

    static EventTable _list => App.One<Bus>().Table;

    public static void Send(MsgType type, object? param = null) => _list.Send(type, param);
    public static void AddListener(MsgType type, Action<object?> listener) => _list.Add(type, listener);

    /// <summary>
    /// The listener rests and ends with its owner: a window, or what exists once for a stage. A part of a window rests with it, and calls
    /// <see cref="RemoveOwner"/> at its own end.
    /// </summary>
    public static void AddListener(MsgType type, Action<object?> listener, object owner) => _list.Add(type, listener, owner);

    public static void RemoveListener(MsgType type, Action<object?> listener) => _list.Remove(type, listener);
    public static void RemoveOwner(object owner) => _list.RemoveOwner(owner);
    public static Action Hold(Predicate<object> isAway) => _list.Hold(isAway);
}

/// <summary>Something that others show: it tells its listeners what has changed.</summary>
public abstract class ModelBase
{
    readonly EventTable _list = new();

    public void AddListener(Enum modelEvent, Action<object?> listener) => _list.Add(modelEvent, listener);
    public void RemoveListener(Enum modelEvent, Action<object?> listener) => _list.Remove(modelEvent, listener);
    public void SendEvent(Enum modelEvent, object? param = null) => _list.Send(modelEvent, param);
    public void ClearAllEventListener() => _list.Clear();
    public virtual void Dispose() => ClearAllEventListener();
}
