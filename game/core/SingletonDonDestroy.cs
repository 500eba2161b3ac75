using System.Diagnostics.CodeAnalysis;

namespace Parlour;

/// <summary>
/// A scene object of which there is one, kept over scene changes. The first that is made stays; a later one ends itself.
/// Asking for it while there is none makes one.
/// </summary>
public abstract class SingletonDonDestroy<T> : SceneObject where T : SingletonDonDestroy<T>, new()
{
    sealed class Single
    {
        public T? Value;
    }

    /// <summary>The registered object; an ended one counts as none.</summary>
    protected static T? Registered => App.One<Single>().Value is { IsDestroyed: false } live ? live : null;

    [AllowNull]
    public static T Instance
    {
        get => Registered ?? App.Scenes.Add(new T());
        set => App.One<Single>().Value = value;
    }

    protected override void Created()
    {
        if (Registered is { } other && other != this)
        {
            Destroy();
            return;
        }
        Instance = (T)this;
        Keep();
    }
}
