using SkiaSharp;

namespace Parlour.Engine;

/// <summary>What a listener learns about an event.</summary>
public sealed class EventContext
{
    /// <summary>The element whose listener is called; while an event rises, it changes.</summary>
    public required Element Sender { get; set; }
    /// <summary>The element where the event began.</summary>
    public required Element Initiator { get; init; }
    /// <summary>The pointer in root units.</summary>
    public SKPoint Pointer { get; init; }
    public object? Data { get; init; }

    internal bool IsStopped { get; private set; }

    public void StopPropagation() => IsStopped = true;

    /// <summary>Sends this touch's moves and its end to the sender, wherever the pointer goes.</summary>
    public void CaptureTouch() => App.Stage.Capture(Sender);
}

/// <summary>
/// The listeners of one event. A listener is an owner with an operation: adding it twice keeps one. Listeners may add
/// and remove freely while they are called; the call goes to those that were there at its start.
/// </summary>
public sealed class Signal
{
    Delegate[] listeners = [];

    public bool IsEmpty => listeners.Length == 0;

    public void Add(Action listener) => AddAny(listener);
    public void Add(Action<EventContext> listener) => AddAny(listener);
    public void Remove(Action listener) => RemoveAny(listener);
    public void Remove(Action<EventContext> listener) => RemoveAny(listener);
    public void Clear() => listeners = [];

    public void Send(EventContext context)
    {
        foreach (var listener in listeners)
            App.Guard(() =>
            {
                if (listener is Action plain)
                    plain();
                else
                    ((Action<EventContext>)listener)(context);
            }, listener);
    }

    void AddAny(Delegate listener) => listeners = [.. listeners.Where(l => !l.Equals(listener)), listener];
    void RemoveAny(Delegate listener) => listeners = [.. listeners.Where(l => !l.Equals(listener))];
}
