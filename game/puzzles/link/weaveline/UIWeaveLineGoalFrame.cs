/*
 * Builds the goal lines of the level on a small grid of points and colours them from the model.
 * Init creates the views from the level data; after that, RESET and TIP only recolour them. Call
 * Init once, since a second call would add all views and listeners again.
 */
namespace Parlour.UI.WeaveLine;

/// <summary>The small picture of the figure to reach.</summary>
public partial class UIWeaveLineGoalFrame
{
    const float POINT_DISTANCE = 46, POINT_AND_LINE_SCALE = 0.43f;

    /// <summary>
    /// A point's index here is its grid number, which the goal lines use to find their ends.
    /// </summary>
    readonly List<UIWeaveLinePoint> _lstShowPoint = [];
    readonly List<UIWeaveLineLine> _lstShowLine = [];
    WeaveLineModel _modelWeaveLine = null!;

    public void Init(WeaveLineModel model)
    {
        _modelWeaveLine = model;
        InitView();
        RefreshAllColor();
        model.AddListener(WeaveLineEvent.RESET, RefreshAllColor);
        model.AddListener(WeaveLineEvent.TIP, RefreshAllColor);
    }

    void InitView()
    {
        for (var i = 0; i < GridSegment.Grid.Count; i++)
        {
            var point = AddChild(UIWeaveLinePoint.CreateInstance());
            point.SetScale(POINT_AND_LINE_SCALE);
            // Column 2, row 2 lands in the middle; column 0 lies 2 * 46 = 92 to its left.
            point.MoveTo(Width / 2 + (GridSegment.Grid.Column(i) - 2) * POINT_DISTANCE,
                Height / 2 + (GridSegment.Grid.Row(i) - 2) * POINT_DISTANCE);
            _lstShowPoint.Add(point);
        }

        foreach (var goal in _modelWeaveLine.levelData.lstGoalLine)
        {
            var (end1, end2) = (_lstShowPoint[goal[0]], _lstShowPoint[goal[1]]);
            var line = AddChild(UIWeaveLineLine.CreateInstance());
            // Only the width is scaled, because Stretch sets the height to the full distance
            // between the ends.
            line.Width *= POINT_AND_LINE_SCALE;
            line.Stretch(new(end1.X, end1.Y), new(end2.X, end2.Y));
            _lstShowLine.Add(line);
            end1.ctrlState.SelectedIndex = end2.ctrlState.SelectedIndex = (int)WeaveLinePointState.GOAL;
        }

        // Corners lie over the lines that meet in them, other points below.
        foreach (var corner in _modelWeaveLine.levelData.lstGoalLine.SelectMany(goal => goal).Distinct())
            MoveToFront(_lstShowPoint[corner]);
    }

    void RefreshAllColor(object? param = null)
    {
        // A colour of 3 selects page 6.
        var page = _modelWeaveLine.lstColor[0] * 2;
        _lstShowPoint.ForEach(point => point.ctrlColor.SelectedIndex = page);
        _lstShowLine.ForEach(line => line.ctrlColor.SelectedIndex = page);
    }
}
