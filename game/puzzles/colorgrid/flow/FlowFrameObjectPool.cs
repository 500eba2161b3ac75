using Parlour.UI.Flow;

namespace Parlour;

/// <summary>Keeps the cells of closed boards for the next one, since making a hundred of them takes longer than a frame.</summary>
public sealed class FlowFrameObjectPool : IDisposable
{
    /// Enough for two of the largest boards. More would only hold memory: two megabytes for every hundred.
    const int Most = 200;

    readonly Stack<UIFlowGridFrame> gridFramePool = [];

    /// The puzzle side starts anew after a change of language, with all packages read again.
    public FlowFrameObjectPool() => Message.AddListener(MsgType.PRELOAD_FINISH, _ => Dispose());

    public static FlowFrameObjectPool inst => App.One<FlowFrameObjectPool>();

    public int Count => gridFramePool.Count;

    /// <summary>A cell that shows nothing yet.</summary>
    public UIFlowGridFrame Get()
    {
        if (!gridFramePool.TryPop(out var frame))
            return UIFlowGridFrame.CreateInstance();
        frame.Clear();
        return frame;
    }

    public void Store(UIFlowGridFrame frame)
    {
        if (gridFramePool.Count < Most)
            gridFramePool.Push(frame);
        else
            frame.Dispose();
    }

    public void Dispose()
    {
        foreach (var frame in gridFramePool)
            frame.Dispose();
        gridFramePool.Clear();
    }
}
