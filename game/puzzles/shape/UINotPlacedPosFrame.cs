namespace Parlour.UI.Puzzle;

/// <summary>The tray in which pieces wait. Each well stands for its piece.</summary>
public partial class UINotPlacedPosFrame
{
    readonly List<Graph> wells = [];

    public IReadOnlyList<Graph> Wells => wells;

    /// <summary>The scale in which the pieces wait.</summary>
    public float PieceScale { get; private set; }

    /// <summary>Lays out the wells.</summary>
    public void Show(WaitingTray tray)
    {
        PieceScale = tray.Scale;
        Resize(WaitingTray.Width, tray.Height);
        wells.AddRange(Children.OfType<Graph>().Where(child => child != ground));
        foreach (var unused in wells.Skip(tray.Wells.Length))
            unused.Visible = false;
        wells.RemoveRange(tray.Wells.Length, wells.Count - tray.Wells.Length);

        foreach (var (well, area) in wells.Zip(tray.Wells))
        {
            well.Resize(area.Width, area.Height);
            well.MoveTo(area.Left, area.Top);
        }
    }

    /// <summary>The middle of a piece's well, as the tray's parent sees it.</summary>
    public SKPoint MiddleOf(int index) => new(X + Wells[index].X + Wells[index].Width / 2, Y + Wells[index].Y + Wells[index].Height / 2);
}
