namespace Parlour;

/// <summary>The scene in which levels of Color Fill are made, for developers only.</summary>
sealed class ColorFillEditor : SceneObject
{
    public const string Scene = "ColorFillEditor";

    protected override void Started() => WindowManager.Open(WindowId.COLORFILL_EDIT);
}
