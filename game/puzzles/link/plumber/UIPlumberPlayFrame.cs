using Parlour.UI.Common;

namespace Parlour.UI.Plumber;

/// <summary>The board of Plumber, and the hand that turns the first pipes with the player.</summary>
public partial class UIPlumberPlayFrame
{
    /// The cells of the lesson, and where the hand points at each of them.
    static readonly (int Cell, float X)[] Lesson = [(11, 155), (12, 275), (13, 395)];
    const float LessonY = 280;

    UICommonGuideFrame? _finger;
    Tween? _t;

    public IEnumerable<UIPipeNode> Cells => lstMap.Children.Cast<UIPipeNode>();

    public void InitInfo()
    {
        var model = PlumberModel.inst;
        lstMap.ColumnCount = model.mapLength;
        ctrlMapScale.SelectedPage = model.mapLength.ToString();
        lstMap.ItemRenderer = (index, item) => ((UIPipeNode)item).InitInfo(index);
        lstMap.ItemCount = model.mapLength * model.mapLength;

        PlumberSolver.Inst.Traced += ShowFull;
        model.guideMode = model is { mode: 1, level: 1 };
        if (model.guideMode)
            StartGuide();
    }

    /// <summary>After a reset the lesson begins anew.</summary>
    public void ResetGuide() => ShowStep(0, 0);

    public void StopGuide()
    {
        if (!PlumberModel.inst.guideMode)
            return;
        PlumberModel.inst.guideMode = false;
        foreach (var (cell, _) in Lesson)
            lstMap.GetChildAt(cell).Touchable = true;
        _finger?.Dispose();
        _finger = null;
    }

    protected override void OnDispose()
    {
        PlumberSolver.Inst.Traced -= ShowFull;
        base.OnDispose();
    }

    void ShowFull()
    {
        foreach (var cell in Cells)
            cell.ShowFull();
    }

    void StartGuide()
    {
        _finger = AddChild(UICommonGuideFrame.CreateInstance());
        _finger.tClick.Play(-1);
        foreach (var (step, (cell, _)) in Lesson.Index())
            lstMap.GetChildAt(cell).Click.Add(() => OnPipeClick(step));
        ShowStep(0, 0);
    }

    void OnPipeClick(int step)
    {
        if (!PlumberModel.inst.guideMode)
            return;
        if (step + 1 < Lesson.Length)
            ShowStep(step + 1, 0.5f);
        else
            StopGuide();
    }

    /// <summary>Of the lesson's pipes only one can be turned. It can be at once, while the hand is still on its way.</summary>
    void ShowStep(int step, float seconds)
    {
        foreach (var (i, (cell, _)) in Lesson.Index())
            lstMap.GetChildAt(cell).Touchable = i == step;
        if (_finger is not { } hand)
            return;
        _t?.Kill();
        hand.Y = LessonY;
        if (seconds > 0)
            _t = Tween.To(() => hand.X, x => hand.X = x, Lesson[step].X, seconds).For(hand);
        else
            hand.X = Lesson[step].X;
    }
}
