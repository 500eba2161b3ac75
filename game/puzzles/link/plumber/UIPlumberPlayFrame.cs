using Parlour.UI.Common;

namespace Parlour.UI.Plumber;

/// <summary>The board of Plumber, and the hand that shows which pipes to turn first.</summary>
public partial class UIPlumberPlayFrame
{
    /// The cells of the lesson, and where the hand points at each of them.
    static readonly (int Cell, float X)[] Lesson = [(11, 155), (12, 275), (13, 395)];
    const float LessonY = 280;

    /// Another stage may be in play by the time this one ends.
    readonly PlumberSolver solver = PlumberSolver.Inst;
    UICommonGuideFrame? _finger;
    Sequence? _taps;
    int _step = -1;

    public List<UIPipeNode> Cells => [.. lstMap.Children.Cast<UIPipeNode>()];

    public bool HasLesson => _finger != null;

    public void InitInfo()
    {
        var model = PlumberModel.inst;
        lstMap.ColumnCount = model.mapLength;
        ctrlMapScale.SelectedPage = model.mapLength.ToString();
        lstMap.ItemRenderer = (index, item) => ((UIPipeNode)item).InitInfo(index);
        lstMap.ItemCount = model.mapLength * model.mapLength;

        solver.Traced += OnTraced;
        if (model is { mode: 1, level: 1 })
        {
            _finger = AddChild(UICommonGuideFrame.CreateInstance());
            ShowLesson();
        }
    }

    protected override void OnDispose()
    {
        solver.Traced -= OnTraced;
        base.OnDispose();
    }

    void OnTraced()
    {
        foreach (var cell in Cells)
            cell.ShowFull();
        ShowLesson();
    }

    /// <summary>The hand goes to the first pipe of the lesson that is still to turn, whichever the player has turned.</summary>
    void ShowLesson()
    {
        if (_finger is not { } hand)
            return;
        var next = Array.FindIndex(Lesson, step => PlumberTool.inst.IsUnsolved(step.Cell));
        hand.Visible = next >= 0;
        if (next < 0 || next == _step)
            return;
        _taps?.Kill();
        var before = hand.ShownArea;
        _taps = hand.Trace([new(Lesson[next].X, LessonY)]);
        if (_step >= 0)
            hand.GlideFrom(before, 0.5f);
        _step = next;
    }
}
