namespace Parlour;

/// <summary>Keeps objects that are expensive to make until they are needed again.</summary>
/// <param name="funNew">Makes one when the pool is empty.</param>
/// <param name="actReset">Makes a used one as good as new.</param>
public sealed class ObjPool<T>(Func<T> funNew, Action<T>? actReset = null)
{
    readonly Stack<T> _stack = [];

    /// <summary>The object that was stored last, or a new one.</summary>
    public T Get()
    {
        if (!_stack.TryPop(out var item))
            return funNew();
        actReset?.Invoke(item);
        return item;
    }

    public void Store(T t) => _stack.Push(t);

    /// <summary>The pool itself, for whoever has to end what lies in it.</summary>
    public Stack<T> GetAll() => _stack;

    public void Clear() => _stack.Clear();
}
