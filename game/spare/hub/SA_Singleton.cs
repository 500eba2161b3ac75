namespace Parlour;

/// <summary>
/// A scene object of which there is one, looked up among the living or made when it is asked for. Once it has ended there is
/// none for the rest of the run, so callers must accept null.
/// </summary>
public abstract class SA_Singleton<T> : SceneObject where T : SA_Singleton<T>, new()
{
    sealed class Single
    {
        public T? Value;
        public bool IsOver;
    }

    static Single Run => App.One<Single>();

    public static T? Instance =>
        Run.IsOver ? null : Run.Value ??= App.Scenes.Objects.OfType<T>().FirstOrDefault(o => !o.IsDestroyed) ?? App.Scenes.Add(new T());

    public static bool HasInstance => Run.Value != null;

    protected override void Destroyed() => End();
    protected override void Quitting() => End();

    void End()
    {
        if (Run.Value == this)
            (Run.Value, Run.IsOver) = (null, true);
    }
}
