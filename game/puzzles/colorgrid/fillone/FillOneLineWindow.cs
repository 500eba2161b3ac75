/*
 * Shows the board that the shared model holds, and adds hints and a guiding hand to the common
 * grid window. A hint goes from FindTip, which looks for a way on from the drawn line, to ShowTip,
 * which redraws the line and lets it grow cell by cell. Whatever changes the line must call
 * DrawAllGridColor afterwards, since the cells show only what was last drawn.
 */
using Parlour.ColorGrid;
using Parlour.UI.Common;
using Parlour.UI.FillOneLine;

namespace Parlour;

/// <summary>The screen of Fill One Line.</summary>
public sealed class FillOneLineWindow(LevelData level)
    : ColorGridWindow(FillOneLineModel.inst, level, "Sound/FillOneLine", FillOneLineDefine.ColorFillSize, 1)
{
    readonly FillOneLineModel _fillOneLineModel = FillOneLineModel.inst;
    KnownWays<int> lines = null!;
    UICommonGuideFrame? _frmGuide;
    Sequence? _seqGuide;

    /// <summary>
    /// Built from game, mode and stage: game 13, level 1, stage 1 gives "13_1_1", which is in the
    /// list.
    /// </summary>
    protected override bool HasLesson { get; } =
        FillOneLineDefine.GUIDE_LEVEL_LIST.Contains($"{(int)GameSltInfo.name}_{level.level}_{level.stage}");

    LevelData Level => _fillOneLineModel.levelData;
    UIFillOneLinePlayFrame Play => ((UIFillOneLineFrame)ContentPane!).frmPlay;

    protected override void OnInit()
    {
        base.OnInit();
        // The solution is filled in by SetLevelData, so the model must have its level before this.
        lines = KnowWays(_fillOneLineModel.Solution);
    }

    protected override void OnDispose()
    {
        _seqGuide?.Kill();
        base.OnDispose();
    }

    protected override void FindTip()
    {
        var (level, known) = (Level, _fillOneLineModel.Solution);
        // Motions end before the drawn cells are read, so the search starts from a line that has
        // settled.
        FindWayOn(lines, () =>
        {
            EndMotions();
            return _fillOneLineModel.Drawn;
        }, (drawn, cancel) => new FillOneLineSearch(level, known).Solve(drawn, known, cancel), ShowTip);
    }

    void ShowTip(WayOn<int> way)
    {
        // Here next counts the cells laid at once and end is where growing stops: with 3 and 8,
        // cells 0 to 2 lie there immediately and 3 to 7 follow singly.
        if (TellWay(way.Steps, way.Done, FillOneLineDefine.ONCE_TIP_GRID_COUNT) is not var (next, end))
            return;
        var line = way.Steps;
        StopChanges();
        _fillOneLineModel.Draw(line.Take(next));
        DrawAllGridColor();
        Grow(Reveal);

        void Reveal()
        {
            if (next < end)
            {
                _fillOneLineModel.Append(_fillOneLineModel.lstGridPoint[line[next - 1]], line[next++]);
                DrawAllGridColor();
                SoundTool.inst.PlaySoundEffect("Sound/FillOneLine/move");
                return;
            }
            StopChanges();
            CheckGuide();
            CheckComplete();
        }
    }

    protected override void RenderColorGrid(int index, Component item)
    {
        var cell = (UIFillOneLineGrid)item;
        cell.frmBg.ctrlCanFill.SelectedIndex = _fillOneLineModel.IsHole(index) ? 0 : 1;
        // Wraps round when there are more modes than colour pages: with 4 pages, level 5 gets page
        // 0 again.
        cell.frmBg.ctrlColor.SelectedIndex = (Level.level - 1) % cell.frmBg.ctrlColor.PageCount;
    }

    protected override void DrawAllGridColor()
    {
        foreach (var point in _fillOneLineModel.lstGridPoint)
        {
            var cell = (UIFillOneLineGrid)Cell(point);
            var isFilled = point.colorType != ColorType.NONE && !_fillOneLineModel.IsHole(point.idx);
            cell.frmShape.Visible = isFilled;
            cell.frmBg.ctrlFilled.SelectedIndex = isFilled ? 1 : 0;
            if (!isFilled)
                continue;
            // The shape must be set before Show, which compares it with the piece on view to
            // decide whether to repaint.
            point.shapeType = ColorGridModel.GetShapeType(point, _fillOneLineModel.lstColorPoint[point.colorType]);
            cell.frmShape.Show(point, cell.frmBg.ctrlColor.SelectedPage);
        }

        Play.txtLeft.Text = GameText.Left(_fillOneLineModel.lstTipOrder.Sum(_fillOneLineModel.GetColorRemainLength));
    }

    protected override void CheckComplete()
    {
        base.CheckComplete();
        if (!IsSolved)
            return;
        // Reveal calls CheckGuide first, which may have just started the hand again, so it is
        // stopped here.
        _seqGuide?.Kill();
        // The finished line rises as one picture.
        Play.ListGrid.IsKept = true;
        if (_frmGuide != null)
            _frmGuide.Visible = false;
    }

    /// <summary>
    /// In the first stage a hand traces the whole line, and begins again after every move. Whoever has found another way needs no hand.
    /// </summary>
    protected override void CheckGuide()
    {
        if (!HasLesson)
            return;
        _seqGuide?.Kill();
        // On the first call there is no frame yet, so this does nothing and the hand is made
        // below; later calls hide or show that same frame.
        _frmGuide?.Visible = _fillOneLineModel.FollowsSolution;
        if (_frmGuide is { Visible: false })
            return;
        var hand = _frmGuide ??= Play.AddChild(UICommonGuideFrame.CreateInstance());
        _seqGuide = hand.Trace([.. _fillOneLineModel.lstColorPointTip[ColorType.BLACK].Select(cell =>
            MiddleOf(cell) - new SKPoint(10, 6))]);
    }
}
