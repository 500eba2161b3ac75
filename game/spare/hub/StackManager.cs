namespace Parlour;

/// <summary>The panels that were opened one over another, so that a back key can close the last.</summary>
public sealed class StackManager
{
    readonly Stack<Component> stack = [];

    public static StackManager instance => App.One<StackManager>();

    public void AddOpenedPanelToStack(Component panel) => stack.Push(panel);
    public Component? GetLastOpenedPanelFromStackWithRemove() => stack.TryPop(out var last) ? last : Nothing();
    public Component? GetLastOpenedPanelFromStackWithoutRemove() => stack.TryPeek(out var last) ? last : Nothing();

    static Component? Nothing()
    {
        Log.Info("No panel open right now");
        return null;
    }
}
