using Parlour.UI.Plumber;

namespace Parlour;

/// <summary>The editor of Plumber's levels, in place of the game.</summary>
public sealed class PlumberEditorScreen : Window
{
    protected override void OnInit()
    {
        PlumberTool.inst.Init();
        ContentPane = Layers.Make("Plumber", UIPlumberEditorFrame.CreateInstance);
        FitRoot();
    }

    protected override void Update()
    {
        base.Update();
        ((UIPlumberEditorFrame)ContentPane!).OnKeyDown();
    }
}
