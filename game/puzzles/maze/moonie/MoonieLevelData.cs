using System.Text.Json.Serialization;

namespace Parlour;

/// <summary>What a level's numbers say of a cell. Any other number leaves an empty place.</summary>
public enum LatticeType { NO_WALK = 1, CAN_WALK = 2, PLAYER_POS = 9 }

/// <summary>A cell of a stored solution, by column and row.</summary>
public readonly record struct HintPathInfo(int X, int Y);

/// <summary>One stage as its file holds it.</summary>
public sealed class MoonieLevelData
{
    /// <summary>The cells row by row from the upper left, and behind them the number of columns.</summary>
    public List<int> levelData = [];
    /// <summary>The solution: every cell that the figure enters, from its start on.</summary>
    public List<HintPathInfo> pathInfo = [];
    public int hintType = 1;

    [JsonIgnore]
    public Cells Cells => new(levelData[^1], (levelData.Count - 1) / levelData[^1]);

    public static string Path(int mode, int stage) => $"bundle/Moonie/{mode}_{stage}";

    /// <summary>The level of a stage, or null when there is none or it can't be played.</summary>
    public static MoonieLevelData? Load(int mode, int stage) => Read(mode, stage, level => level.FindFault());

    /// <summary>The board of a stage, whatever its solution is worth; null when there is none or it is broken.</summary>
    public static MoonieLevelData? LoadBoard(int mode, int stage) => Read(mode, stage, level => level.FindGridFault());

    static MoonieLevelData? Read(int mode, int stage, Func<MoonieLevelData, string?> find) => Resources.Read(Path(mode, stage), text =>
    {
        var level = Json.Read<MoonieLevelData>(text);
        return find(level) is { } fault ? throw new FormatException(fault) : level;
    });

    /// <summary>
    /// What makes the level unplayable, or null. Every slide has to end at a wall, and the stored solution has to be one.
    /// </summary>
    public string? FindFault()
    {
        if (FindGridFault() is { } fault)
            return fault;

        var model = new MoonieModel(this);
        if (pathInfo.Count == 0 || pathInfo.Exists(at => !Cells.Has(at.X, at.Y)) || CellOf(pathInfo[0]) != model.Player)
            return "the solution doesn't begin at the start";
        if (FindAnswer() is not { } answer)
            return "the solution isn't made of slides";
        answer.ForEach(direction => model.FindPath(direction).ForEach(model.Enter));
        return model.IsSolved ? null : "the solution leaves cells unpainted";
    }

    /// <summary>The slides of the stored solution; null when it has a part that is none.</summary>
    public List<Direction>? FindAnswer()
    {
        var (model, answer) = (new MoonieModel(this), new List<Direction>());
        for (var at = 1; at < pathInfo.Count;)
        {
            var way = pathInfo.Skip(at).Select(CellOf);
            var slides = Enum.GetValues<Direction>().Select(direction => (Direction: direction, Path: model.FindPath(direction)));
            var next = slides.FirstOrDefault(slide => slide.Path.Count > 0 && way.Take(slide.Path.Count).SequenceEqual(slide.Path));
            if (next.Path == null)
                return null;
            answer.Add(next.Direction);
            next.Path.ForEach(model.Enter);
            at += next.Path.Count;
        }
        return answer;
    }

    /// <summary>Stores a solution, slide by slide.</summary>
    public void SetAnswer(IEnumerable<Direction> answer)
    {
        var model = new MoonieModel(this);
        pathInfo = [At(model.Player)];
        foreach (var direction in answer)
            foreach (var cell in model.FindPath(direction))
            {
                model.Enter(cell);
                pathInfo.Add(At(cell));
            }

        HintPathInfo At(int cell) => new(Cells.Column(cell), Cells.Row(cell));
    }

    /// <summary>What is wrong with the board itself, or null.</summary>
    public string? FindGridFault()
    {
        if (levelData.Count < 10 || levelData[^1] < 3 || (levelData.Count - 1) % levelData[^1] != 0 || Cells.Rows < 3)
            return "the cells don't fill a board of at least 3 by 3";
        if (levelData.SkipLast(1).Count(type => type == (int)LatticeType.PLAYER_POS) != 1)
            return "there has to be exactly one start";

        for (var cell = 0; cell < Cells.Count; cell++)
            if (levelData[cell] is (int)LatticeType.CAN_WALK or (int)LatticeType.PLAYER_POS
                && (Cells.Around(cell) is not { Length: 4 } around || Array.Exists(around, next =>
                    !Enum.IsDefined((LatticeType)levelData[next]))))
                return $"a slide over cell {cell} would leave the board";
        return null;
    }

    public int CellOf(HintPathInfo at) => Cells.At(at.X, at.Y);
}
