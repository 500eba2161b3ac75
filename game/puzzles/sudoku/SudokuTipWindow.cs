using Clipper2Lib;
using Parlour.SudokuLib;
using Parlour.UI.Sudoku;

namespace Parlour;

/// <summary>Explains a step on a board of its own: what there is to see before it, and what follows from that.</summary>
public sealed class SudokuTipWindow : WindowExtend
{
    readonly ISolution _solution;

    /// A cell for each digit that the chosen cell can see.
    readonly SortedDictionary<int, int> _dicTipNodes = [];
    readonly List<Element> _lstline = [];
    UISudokuTipWindow _uiPanel = null!;
    UIAniNumTips? _numTips;
    bool _executed;

    public SudokuTipWindow(ISolution solution)
    {
        _solution = solution;
        Modal = true;
    }

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        _uiPanel = (UISudokuTipWindow)ContentPane!;
        _uiPanel.txtName.Text = _solution.solutionName;
        _uiPanel.lstNode.ItemRenderer = OnNodeRender;
        _uiPanel.btnPreStep.Click.Add(() => Show(false));
        _uiPanel.btnExecute.Click.Add(OnExecuteClick);
        Show(false);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        Message.Send(MsgType.SUDOKU_TIP_CLOSE, _solution.canElicitNum ? _solution.chain.elicitIndex : -1);
    }

    void OnExecuteClick()
    {
        if (!_executed)
        {
            Show(true);
            return;
        }
        // Here that would enter a digit, and so would each hurried press. Who has pressed a key means his next click.
        if (App.Input.Phase == TouchPhase.End)
            App.Stage.ScreenChanged(Stage.SlowDoubleClick);
        Close();
    }

    /// <summary>Shows the board before the step or after it. What led to the result stays in sight beside it.</summary>
    void Show(bool executed)
    {
        _executed = executed;
        // The other half of a slow double click would turn it again, or close it. A player in a hurry gets on soon.
        App.Stage.QuestionAsked();
        _uiPanel.ctrlStep.SelectedPage = executed ? "after" : "before";
        _uiPanel.txtTips.Text = SudokuTipText.For(_solution, executed);
        _uiPanel.lstNode.ItemCount = Sudoku.COUNT;
        if (executed)
            return;

        ClearMarks();
        if (_solution is HiddenSingleSolution { isIntuition: true })
            DrawExcludeLine();
        if (_solution.chain.elicitNum > 0)
        {
            // The teeth of the blue frame would lie over notes.
            var hasNotes = _solution.rawSudoku.GetNode(_solution.chain.elicitIndex).lstCandidate.Count > 0;
            _lstline.Add(UIAniNumTips.Over(_uiPanel, _uiPanel.lstNode, _solution.chain.elicitIndex, hasNotes ? "plain" : "blue"));
        }
        if (_solution is NakedSingleSolution { isIntuition: true })
            TipNodes();
    }

    void OnNodeRender(int index, Component item)
    {
        var (cell, chain) = ((UISudokuNode)item, _solution.chain);
        // Notes that go stay in sight, struck out: the sentence speaks of them.
        var sudoku = _executed && _solution.canElicitNum ? _solution.solvedSudoku : _solution.rawSudoku;
        var node = sudoku.GetNode(index);
        cell.Show(sudoku, node);
        cell.ctrlRelate.SelectedPage = chain.IsInCheck(node.block, node.row, node.col) ? "check"
            : chain.IsKeyArea(node.block, node.row, node.col) ? "layout" : "none";
        cell.ctrlTips.SelectedPage = chain.IsExcludeNode(index) ? "exclude" : chain.IsElicitNode(index) ? "elicit" : "none";
        foreach (var candidate in node.lstCandidate)
            cell.Mark(candidate).ctrlTip.SelectedPage = chain.IsExcludeCandidate(index, candidate) ? _executed ? "struck" : "exclude"
                : chain.IsKeyCandidate(index, candidate) ? "key" : chain.IsElicitCandidate(index, candidate) ? "elicit" : "none";
    }

    /// <summary>
    /// Draws lines from the digits to the cells that they rule out, and crosses over these. They pass under all digits on their way.
    /// </summary>
    void DrawExcludeLine()
    {
        foreach (var (excluded, reasons) in _solution.chain.dicExcludeIndex)
            foreach (var reason in reasons)
                foreach (var (from, to) in Uncovered(Middle(reason), Middle(excluded)))
                {
                    var (way, line) = (to - from, _uiPanel.AddChild(UISudokuLine.CreateInstance()));
                    line.MoveTo(from.X, from.Y);
                    line.Height = way.Length;
                    line.Rotation = MathF.Atan2(-way.X, way.Y) * 180 / MathF.PI;
                    _lstline.Add(line);
                }
        foreach (var excluded in _solution.chain.dicExcludeIndex.Keys)
            _lstline.Add(UIAniNumTips.Over(_uiPanel, _uiPanel.lstNode, excluded, "exclude"));
    }

    /// <summary>The stretches of a way on which no cell with a digit lies.</summary>
    IEnumerable<(SKPoint From, SKPoint To)> Uncovered(SKPoint from, SKPoint to)
    {
        // A little more than the cells themselves, or crumbs of the line would show between them.
        var half = (SudokuDefine.NODE_EDGE / 2f + 1) * _uiPanel.lstNode.ScaleX;
        var clipper = new ClipperD();
        clipper.AddOpenSubject(Clipper.MakePath([from.X, from.Y, to.X, to.Y]));
        foreach (var node in _solution.rawSudoku.Nodes.Where(node => node.num > 0))
        {
            var (left, top) = (Middle(node.index).X - half, Middle(node.index).Y - half);
            var (right, bottom) = (left + half * 2, top + half * 2);
            clipper.AddClip(Clipper.MakePath([left, top, right, top, right, bottom, left, bottom]));
        }
        var open = new PathsD();
        clipper.Execute(ClipType.Difference, FillRule.NonZero, new PathsD(), open);
        return open.Select(path => (new SKPoint((float)path[0].x, (float)path[0].y), new SKPoint((float)path[^1].x, (float)path[^1].y)));
    }

    SKPoint Middle(int index)
    {
        var half = SudokuDefine.NODE_EDGE / 2f * _uiPanel.lstNode.ScaleX;
        return SudokuDefine.GetNodePos(_uiPanel.lstNode, index) + new SKPoint(half, half);
    }

    /// <summary>Visits the digits that the cell can't take, one after another.</summary>
    void TipNodes()
    {
        var chain = _solution.chain;
        foreach (var node in _solution.rawSudoku.GetRelationNodes(chain.elicitIndex).Where(node => node.num > 0))
            _dicTipNodes.TryAdd(node.num, node.index);
        TipNodeTick(0);
    }

    void TipNodeTick(int num)
    {
        const float secondsADigit = 2;
        var next = _dicTipNodes.Keys.FirstOrDefault(other => other > num, _dicTipNodes.Keys.First());
        _numTips?.Dispose();
        _numTips = UIAniNumTips.Over(_uiPanel, _uiPanel.lstNode, _dicTipNodes[next], "red");
        TimeManager.Add(secondsADigit, () => TipNodeTick(next), 1, this);
    }

    void ClearMarks()
    {
        TimeManager.Remove(this);
        _dicTipNodes.Clear();
        _numTips?.Dispose();
        _numTips = null;
        _lstline.ForEach(mark => mark.Dispose());
        _lstline.Clear();
    }
}
