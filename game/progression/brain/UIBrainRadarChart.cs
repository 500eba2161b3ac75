namespace Parlour.UI.Brain;

/// <summary>The five abilities as a pentagon. Its edge stands for the chart's scale.</summary>
public partial class UIBrainRadarChart
{
    /// How far from the middle the edge lies.
    const int ANNULUS_WIDTH = 175;

    /// The corners, from the top one on against the clock.
    static readonly BrainType[] Corners =
        [BrainType.LOGIC, BrainType.CREATIVE, BrainType.DIGITAL, BrainType.IMAGINATION, BrainType.ANALYSIS];

    const string SELF_RADAR_CHART_COLOR = "@accent";

    public void Init()
    {
        BrainModel.inst.AddListener(BrainEvent.BRAIN_VALUE_UPDATE, RefreshSelfBrainRadarChart);
        RefreshSelfBrainRadarChart(null);
    }

    protected override void OnDispose()
    {
        BrainModel.inst.RemoveListener(BrainEvent.BRAIN_VALUE_UPDATE, RefreshSelfBrainRadarChart);
        base.OnDispose();
    }

    void RefreshSelfBrainRadarChart(object? _) => DrawBrainRadarChart(frmSelfRadarChart, BrainModel.inst.dicBrainValue,
        SELF_RADAR_CHART_COLOR,
    [
        frmSelfRadarChart.frmLine0, frmSelfRadarChart.frmLine1, frmSelfRadarChart.frmLine2, frmSelfRadarChart.frmLine3,
        frmSelfRadarChart.frmLine4,
    ]);

    static void DrawBrainRadarChart(UIRadarChart chart, Dictionary<BrainType, int> values, string color, Graph[] spokes)
    {
        var middle = new SKPoint(chart.Width / 2, chart.Height / 2);
        var points = new List<SKPoint>();
        Graph[] dots = [chart.dot0, chart.dot1, chart.dot2, chart.dot3, chart.dot4];

        for (var i = 0; i < Corners.Length; i++)
        {
            int Value(int corner) => values[Corners[(corner + Corners.Length) % Corners.Length]];
            var angle = -MathF.PI / 2 - MathF.Tau / Corners.Length * i;
            var reach = (float)(Value(i) * ANNULUS_WIDTH) / BrainModel.inst.currBrainValueUpperLimit;
            var point = new SKPoint(middle.X + reach * MathF.Cos(angle), middle.Y + reach * MathF.Sin(angle));
            points.Add(Value(i) == 0 ? middle : point);
            dots[i].Visible = Value(i) > 0;
            dots[i].MoveTo(point.X - dots[i].Width / 2, point.Y - dots[i].Height / 2);

            // Between two neighbours without a value there is no area to see, only a line.
            spokes[i].Visible = Value(i) > 0 && Value(i - 1) == 0 && Value(i + 1) == 0;
            spokes[i].Width = reach;
            spokes[i].Rotation = angle * 180 / MathF.PI;
            spokes[i].Color = color;
        }

        Outline(points, middle);
        chart.frmShape.Visible = points.Count > 2;
        chart.frmShape.graphPolygon.DrawPolygon([.. points], ((Color)color).Fade(0.3f));
        chart.frmShape.graphMask.DrawPolygon([.. points], Color.Clear);
        (chart.frmShape.graphMask.LineWidth, chart.frmShape.graphMask.LineColor) = (6, color);
    }

    /// <summary>Leaves out corners that would only run along a line into the middle and back.</summary>
    static void Outline(List<SKPoint> points, SKPoint middle)
    {
        for (var i = points.Count - 1; i >= 0; i--)
        {
            SKPoint[] around = [points[(i + points.Count - 1) % points.Count], points[i], points[(i + 1) % points.Count]];
            if (around.Count(point => point == middle) >= 2)
                points.RemoveAt(i);
        }
    }
}
