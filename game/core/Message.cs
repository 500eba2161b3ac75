namespace Parlour;

/// <summary>
/// Listeners by key. A listener is an owner with an operation: it stands in a chain once, at the place where it was added
/// last. A failing listener ends the chain, and the failure goes back to the sender.
/// </summary>
public sealed class EventTable
{
    readonly Dictionary<Enum, Action<object?>> chains = [];

    public void Add(Enum key, Action<object?> listener)
    {
        Remove(key, listener);
        chains[key] = chains.GetValueOrDefault(key) + listener;
    }

    public void Remove(Enum key, Action<object?> listener)
    {
        if (!chains.TryGetValue(key, out var chain))
            return;
        if (chain - listener is { } rest)
            chains[key] = rest;
        else
            chains.Remove(key);
    }

    /// <summary>Removes whatever an object listens to, for one that is gone without having said so.</summary>
    public void RemoveOwner(object owner) => Hold(other => ReferenceEquals(other, owner));

    /// <summary>Takes out all listeners of some owners, who are away for a while. The answer lets them listen again.</summary>
    public Action Hold(Predicate<object> isAway)
    {
        var held = (from chain in chains
                    from listener in chain.Value.GetInvocationList().Cast<Action<object?>>()
                    where listener.Target is { } owner && isAway(owner)
                    select (chain.Key, Listener: listener)).ToList();
        held.ForEach(heard => Remove(heard.Key, heard.Listener));
        return () => held.ForEach(heard => Add(heard.Key, heard.Listener));
    }

    /// <summary>Calls the chain as it is now; what listeners change about it counts from the next time.</summary>
    public void Send(Enum key, object? param = null) => chains.GetValueOrDefault(key)?.Invoke(param);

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
