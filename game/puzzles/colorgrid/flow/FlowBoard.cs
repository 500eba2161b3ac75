namespace Parlour;

/// <summary>What a cell's layer shows; the layout has a page of the same name for each.</summary>
public enum FlowLineType
{
    None, RectBg, RectInit, RectHead, RectBody, RectTail, RectBridge, HexesBg, HexesInit, HexesHead, HexesBody, HexesTail, Select,
    LinkComplete,
}

/// <summary>A piece of a line on one layer of a cell. Its one or two halves run from the middle in these directions.</summary>
public readonly record struct FlowPiece(FlowLineType Type, int Color, int Rotation, int Line2Rotation = 0)
{
    public bool Visible => Type != FlowLineType.None;
}

/// <summary>
/// The rules of a stage: every colour's line, how a line starts, grows, heals and cuts others, and what each cell shows
/// of them. Lines that the drawn one runs into stay whole until the touch ends, so they come back when it retreats.
/// </summary>
public sealed class FlowBoard
{
    /// <summary>The path search's notes about a cell.</summary>
    struct AStarStruct
    {
        public int g, h, f, preIndex;
        public bool IsOpen, IsClosed;
    }

    readonly FlowLevelData level;
    readonly List<int>[] lines;
    /// The colours that were drawn by tips. Their lines stay as they are.
    readonly List<int> tipped = [];
    readonly FlowPiece[] layer, layer2;
    readonly AStarStruct[] notes;
    readonly int cellsToCover;
    readonly bool isHexes;
    bool isUndidInCurrLink;

    public FlowBoard(FlowLevelData level)
    {
        this.level = level;
        Grid = FlowGrid.For(level);
        isHexes = level.levelType == FlowLevelType.Hexes;
        lines = [.. level.lstAnswer.Select(_ => new List<int>())];
        layer = new FlowPiece[level.lstGridData.Count];
        layer2 = new FlowPiece[level.lstGridData.Count];
        notes = new AStarStruct[level.lstGridData.Count];
        // Two lines cross a bridge.
        cellsToCover = level.lstGridData.Count(state => state == FlowGridState.Normal) + level.lstBridgeIndex.Count;
        Refresh();
    }

    public FlowGrid Grid { get; }

    /// <summary>The colour whose line is being drawn, or -1.</summary>
    public int Selected { get; private set; } = -1;

    /// <summary>Each colour's line from the end point where it began.</summary>
    public IReadOnlyList<IReadOnlyList<int>> Lines => lines;

    /// <summary>The lines cover every cell, and every bridge twice. That takes all colours to be complete.</summary>
    public bool IsSolved => lines.Sum(line => line.Count) >= cellsToCover;

    /// <summary>
    /// How many pairs are joined, and the share of the cells that lines cover.
    /// What the drawn line runs into is lost already.
    /// </summary>
    public (int Joined, float Covered) Progress
    {
        get
        {
            var shown = lines.Select((line, color) => (line, color, Length: GetTailIndex(color) + 1)).ToList();
            return (shown.Count(l => l.Length == l.line.Count && IsLinkComplete(l.color)),
                shown.Sum(l => l.Length > 1 ? l.Length : 0) / (float)cellsToCover);
        }
    }

    /// <summary>The player took back a part of a line; at most once a touch.</summary>
    public event Action? TookBack;

    /// <summary>A move has just run into another line, or a hint has taken one back.</summary>
    public event Action? CutOtherLine;

    /// <summary>What a cell shows. The second layer holds only what crosses a bridge from side to side.</summary>
    public FlowPiece Layer(int cell) => layer[cell];
    public FlowPiece Layer2(int cell) => layer2[cell];

    int First(int color) => level.lstAnswer[color].lstGridIndex[0];
    int Last(int color) => level.lstAnswer[color].lstGridIndex[^1];
    public bool IsEndPoint(int color, int cell) => cell == First(color) || cell == Last(color);

    /// <summary>The end point that the colour's line has to reach.</summary>
    int Target(int color) => lines[color] is [var head, ..] && head == First(color) ? Last(color) : First(color);

    public bool IsLinkComplete(int color) => lines[color].Count > 1 && lines[color][^1] == Target(color);

    /// <summary>The first colour that isn't joined, or -1.</summary>
    public int GetNotLinkCompleteColor() => Enumerable.Range(0, lines.Length).FirstOrDefault(color => !IsLinkComplete(color), -1);

    /// <summary>A line leaves the answer's way. That bars the goal, since a board has a single solution.</summary>
    public bool HasMistake => Enumerable.Range(0, lines.Length).Any(color => GetRightLength(color) < lines[color].Count);

    /// <summary>How many cells of a colour's line follow the answer's way, from whichever end it was drawn.</summary>
    int GetRightLength(int color)
    {
        var way = level.lstAnswer[color].lstGridIndex;
        return Math.Max(Follow(way), Follow(way.AsEnumerable().Reverse()));

        int Follow(IEnumerable<int> cells) => lines[color].Zip(cells).TakeWhile(pair => pair.First == pair.Second).Count();
    }

    /// <summary>Takes up the line on a cell. Answers whether there is one.</summary>
    public bool StartLink(int cell)
    {
        isUndidInCurrLink = false;
        if (Pick(cell) is not { } color)
            return false;
        Selected = color;
        var line = lines[color];

        if (IsEndPoint(color, cell))
        {
            if (line.Count > 0)
                CountTakeBack();
            line.Clear();
            line.Add(cell);
        }
        else
            CutAfter(line, line.IndexOf(cell));

        Refresh();
        return true;
    }

    /// <summary>On a bridge the upper line is taken, unless a tip has drawn it.</summary>
    int? Pick(int cell)
    {
        foreach (var piece in (FlowPiece[])[layer2[cell], layer[cell]])
            if (piece.Visible && !tipped.Contains(piece.Color))
                return piece.Color;
        return null;
    }

    /// <summary>Leads the line to the cell under the finger, or as near as it gets. Answers whether it changed.</summary>
    public bool OnLink(int cell)
    {
        var line = lines[Selected];
        var at = line.IndexOf(cell);
        if (at == line.Count - 1)
            return false;
        if (at >= 0)
        {
            CutAfter(line, at);
            Refresh();
            return true;
        }
        var target = Target(Selected);
        if (line[^1] == target)
            return false;

        var length = line.Count;
        foreach (var candidate in (int[])[cell, .. ByDistance(Grid.GetAroundGridList(cell), line[^1])])
        {
            if (candidate == line[^1])
                return false;
            if (AStarAutoLink(candidate))
                break;
        }
        if (line.Count == length)
            return false;
        if (line.IndexOf(target) is > 0 and var end)
            line.RemoveRange(end + 1, line.Count - end - 1);
        if (RanIntoAnother(line, length))
            CutOtherLine?.Invoke();
        Refresh();
        return true;
    }

    /// <summary>Makes all cuts final, and closes the last step to a colour's other end point.</summary>
    public void EndLink()
    {
        var line = lines[Selected];
        if (line.Count == 1)
            line.Clear();
        else
        {
            var target = Target(Selected);
            if (Grid.GetAroundGridList(line[^1]).Contains(target) && GridCanLink(target))
                line.Add(target);
            for (var color = 0; color < lines.Length; color++)
                Shorten(lines[color], GetTailIndex(color) + 1);
        }

        Selected = -1;
        Refresh();
    }

    /// <summary>There are lines that no tip has drawn.</summary>
    public bool HasLoose => lines.Where((line, color) => line.Count > 0 && !tipped.Contains(color)).Any();

    /// <summary>Takes back all lines but those that tips have drawn.</summary>
    public void ResetHandle()
    {
        for (var color = 0; color < lines.Length; color++)
            if (!tipped.Contains(color))
                lines[color].Clear();
        Refresh();
    }

    /// <summary>The colour lies whole on its way.</summary>
    public bool IsRight(int color) => GetRightLength(color) == level.lstAnswer[color].lstGridIndex.Count;

    /// <summary>Draws a colour for good, and takes back what leads astray of all others.</summary>
    public void TipHandle(int color)
    {
        TakeBackMistakes(except: color);
        DrawTip(color);
    }

    /// <summary>Draws a colour for good. What lies on its way is cut.</summary>
    public void DrawTip(int color)
    {
        var path = level.lstAnswer[color].lstGridIndex;
        StartLink(path[0]);
        foreach (var cell in path.Skip(1))
            OnLink(cell);
        EndLink();
        tipped.Add(color);
    }

    /// <summary>Leaves of all lines but one what follows the answer's ways.</summary>
    void TakeBackMistakes(int except)
    {
        var hasCut = false;
        foreach (var (color, line) in lines.Index())
            if (color != except && GetRightLength(color) is var right && right < line.Count)
            {
                Shorten(line, right);
                hasCut = true;
            }
        if (hasCut)
            CutOtherLine?.Invoke();
        Refresh();
    }

    /// <summary>The last place of a colour's line that still shows while another line runs into it.</summary>
    public int GetTailIndex(int color)
    {
        var line = lines[color];
        if (Selected < 0 || Selected == color)
            return line.Count - 1;
        var drawn = lines[Selected];
        for (var p = 0; p < line.Count; p++)
        {
            var q = drawn.IndexOf(line[p]);
            if (q >= 0 && (!Grid.IsBridge(line[p]) || Grid.IsSameDir(drawn[q - 1], drawn[q], line[p - 1], line[p])))
                return p - 1;
        }
        return line.Count - 1;
    }

    /// <summary>The line being drawn may go on from its end to this neighbour.</summary>
    bool GridCanLink(int cell)
    {
        if (level.lstGridData[cell] == FlowGridState.None)
            return false;
        var (line, below) = (lines[Selected], layer[cell]);
        if (below.Visible && below.Color != Selected && IsEndPoint(below.Color, cell))
            return false;
        var entered = Grid.IsBridge(cell) && Grid.IsSameLine(cell, line[^1]) ? layer2[cell] : below;
        if (entered.Visible && tipped.Contains(entered.Color))
            return false;
        return !Grid.IsBridge(line[^1]) || Grid.IsSameDir(line[^2], line[^1], line[^1], cell);
    }

    /// <summary>Finds a short way from the line's end to a cell and adds it to the line.</summary>
    bool AStarAutoLink(int target)
    {
        var line = lines[Selected];
        var (start, length) = (line[^1], line.Count);
        for (var i = 0; i < notes.Length; i++)
            notes[i] = new() { g = -1, f = -1, preIndex = -1, h = Grid.Distance(i, target) };
        notes[start] = new() { preIndex = -1, IsClosed = true };
        var open = new List<int>();
        var current = start;

        while (true)
        {
            // The way to the current cell lies on the line meanwhile, so a step is judged from that way's end.
            foreach (var next in Grid.GetAroundGridList(current))
            {
                ref var note = ref notes[next];
                if (note.IsClosed || line.Contains(next) || !GridCanLink(next))
                    continue;
                if (!note.IsOpen)
                    open.Add(next);
                else if (notes[current].f + 1 >= note.f)
                    continue;
                (note.g, note.preIndex, note.IsOpen) = (notes[current].g + 1, current, true);
                note.f = note.h + note.g;
            }

            line.RemoveRange(length, line.Count - length);
            if (open.Count == 0)
                return false;

            current = open.MinBy(cell => notes[cell].f);
            open.Remove(current);
            notes[current].IsClosed = true;
            for (var cell = current; cell != start; cell = notes[cell].preIndex)
                line.Insert(length, cell);
            if (current == target)
                return true;
        }
    }

    /// <summary>
    /// Nearest first; among equals the given order. Three cells go through fixed exchanges instead, which turn some equals
    /// round: it decides how a line ends beside a cell that it can't reach.
    /// </summary>
    int[] ByDistance(int[] cells, int from)
    {
        if (cells.Length != 3)
            return [.. cells.OrderBy(cell => Grid.Distance(cell, from))];
        int[] sorted = [.. cells];
        Exchange(0, 1);
        Exchange(0, 2);
        Exchange(1, 2);
        return sorted;

        void Exchange(int a, int b)
        {
            if (Grid.Distance(sorted[a], from) > Grid.Distance(sorted[b], from))
                (sorted[a], sorted[b]) = (sorted[b], sorted[a]);
        }
    }

    /// <summary>Of the lines that are cut, the first one that the move since <paramref name="length"/> has reached.</summary>
    bool RanIntoAnother(List<int> line, int length)
    {
        for (var color = 0; color < lines.Length; color++)
            if (GetTailIndex(color) + 1 is var cut && cut < lines[color].Count && line.IndexOf(lines[color][cut]) >= length)
                return true;
        return false;
    }

    /// <summary>Leaves a line its first cells. The end point alone is no line.</summary>
    static void Shorten(List<int> line, int length)
    {
        var keep = length > 1 ? length : 0;
        line.RemoveRange(keep, line.Count - keep);
    }

    void CutAfter(List<int> line, int at)
    {
        if (at == line.Count - 1)
            return;
        CountTakeBack();
        line.RemoveRange(at + 1, line.Count - at - 1);
    }

    void CountTakeBack()
    {
        if (isUndidInCurrLink)
            return;
        isUndidInCurrLink = true;
        TookBack?.Invoke();
    }

    /// <summary>Works out what every cell shows.</summary>
    void Refresh()
    {
        Array.Clear(layer);
        Array.Clear(layer2);
        for (var color = 0; color < lines.Length; color++)
            Show(color, lines[color], GetTailIndex(color));
    }

    void Show(int color, List<int> line, int tail)
    {
        if (tail <= 0)
        {
            ShowEndPoint(First(color));
            ShowEndPoint(Last(color));
            return;
        }

        if (line[tail] != Target(color))
            ShowEndPoint(Target(color));
        for (var p = 0; p <= tail; p++)
        {
            var cell = line[p];
            var back = Grid.GetAngle(cell, line[p > 0 ? p - 1 : 1]);
            if (p > 0 && Grid.IsBridge(cell) && Grid.IsSameLine(cell, line[p - 1]))
                layer2[cell] = new(FlowLineType.RectBridge, color, 0);
            else if (IsEndPoint(color, cell))
                layer[cell] = new(isHexes ? FlowLineType.HexesHead : FlowLineType.RectHead, color, back);
            else if (p == tail)
                layer[cell] = new(isHexes ? FlowLineType.HexesTail : FlowLineType.RectTail, color, back);
            else
                layer[cell] = new(isHexes ? FlowLineType.HexesBody : FlowLineType.RectBody, color, back, Grid.GetAngle(cell, line[p + 1]));
        }

        void ShowEndPoint(int cell) => layer[cell] = new(isHexes ? FlowLineType.HexesInit : FlowLineType.RectInit, color, 0);
    }
}
