namespace Parlour;

/// <summary>
/// Makes the boards of Maze Dash. In the first mode a snake slides at random until no way is left, and what it leaves out becomes holes.
/// These boards are put in order by how often random play fills them, the later ones by what they cost somebody who takes back: see
/// <see cref="MazeDashSearch"/>.
/// </summary>
public sealed class MazeDashLevelMaker : LevelMaker
{
    const double MostHoles = 0.3;
    const int LateStages = 40;
    /// A board that takes more tried moves than this to solve isn't worth the time.
    const int MostSteps = 20_000;

    /// <summary>Boards of one size, which follow each other in the first mode.</summary>
    /// <param name="Stages">How many.</param>
    /// <param name="Cells">Their size.</param>
    /// <param name="First">How often random play fills the first board.</param>
    /// <param name="Last">The same for the last board.</param>
    sealed record Batch(int Stages, Cells Cells, double First, double Last);

    sealed record Board(MazeDashLevelData Level, double Luck)
    {
        /// <summary>Holes and starts: with other items on it, a board would still look the same.</summary>
        public string Form { get; } = Level.Cells.Form(cell =>
            Level.lstMapData[cell] == MazeDashMapState.CANT_PASS ? 1
                : Level.lstPlayerData.Exists(player => player.initIndex == cell) ? 2 : 0);
    }

    static readonly Batch[] Easy =
        [new(12, new(4, 4), 0.85, 0.7), new(8, new(5, 5), 0.7, 0.62), new(20, new(5, 5), 0.55, 0.3)];

    /// The modes from NORMAL on.
    static readonly MazeDashSearch[] LateModes =
    [
        new(new(5, 5), 1, ["BREAKABLE_WALL", "DIRECTION"], 4, (11, 25)),
        new(new(6, 6), 1, ["KEY", "LOCK", "BREAKABLE_WALL"], 5, (22, 47)),
        new(new(6, 7), 1, ["KEY", "LOCK", "BREAKABLE_WALL", "DIRECTION", "TRANSFER"], 6, (41, 80)),
        new(new(6, 7), 2, ["KEY", "LOCK", "BREAKABLE_WALL", "DIRECTION", "TRANSFER"], 7, (70, 150)),
    ];

    readonly MazeDashConfigData config = MazeDashConfigData.BuiltIn();

    public override int[] Stages => [Easy.Sum(batch => batch.Stages), .. LateModes.Select(_ => LateStages)];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => MazeDashIOTool.GetPath((int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        // Each batch has its own seeds, by the place of its first stage.
        const int seeds = 5_000_000;
        var levels = new List<MazeDashLevelData>();
        if (Late(mode) is { } late)
            levels.AddRange(late.Find(LateStages, Seed()));
        else
        {
            foreach (var batch in Easy)
                levels.AddRange(Make(batch, Seed()));
            (levels[0], levels[1]) = (First("....", "o===", "....", "...."), First("====", "...=", "...=", "o==="));
        }

        return [.. levels.Select((level, i) =>
        {
            (level.mode, level.level, level.playerColorIndex) = ((int)mode + 1, i + 1, (int)mode % config.colorCount);
            // Not before: which items a board got hangs on the answer that was found first.
            new MazeDashModel(config, level).ShortenAnswer();
            return MazeDashIOTool.Text(level);
        })];

        int Seed() => ((int)mode * 40 + levels.Count) * seeds;
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = MazeDashLevelData.FromJson(text);
        if (level.FindFault(config) is { } fault)
            return fault;
        if ((level.mode, level.level) != ((int)mode + 1, stage))
            return $"it says that it is {level.mode}_{level.level}";
        if (!IsSolved(level))
            return "its answer doesn't fill the board, or only while one snake moves before the other";
        var moves = level.staAnswer.Count;
        new MazeDashModel(config, level).ShortenAnswer();
        return level.staAnswer.Count < moves ? $"its answer has {moves} moves where {level.staAnswer.Count} are enough"
            : Late(mode)?.Fault(level, MazeDashIOTool.LoadLevelData((int)mode + 1, stage - 1));
    }

    static MazeDashSearch? Late(GameMode mode) => LateModes.ElementAtOrDefault((int)mode - 1);

    IEnumerable<MazeDashLevelData> Make(Batch batch, int seed)
    {
        // There are few small boards on which random play does well, so the search for them has to end.
        const int choice = 8, mostTries = 400_000;
        var found = LevelSearch.Try(seed, random => Try(batch, random), mostTries).DistinctBy(board => board.Form)
            .Take(batch.Stages * choice);
        return LevelSearch.Spread(found, batch.Stages, board => -Math.Log(board.Luck),
            wanted: (-Math.Log(batch.First), -Math.Log(batch.Last)))
            .Select(board => board.Level);
    }

    /// <summary>A random board, or null when it isn't a good one.</summary>
    Board? Try(Batch batch, Random random)
    {
        if (Slide(batch, random) is not { } level || !IsSolvable(level) || !IsSolved(level))
            return null;
        var luck = new MazeDashWanderer(new(config, level), looks: false).Luck;
        return luck <= batch.First * 1.05 && luck >= batch.Last * 0.95 ? new(level, luck) : null;
    }

    /// <summary>Lets a snake slide over fresh cells. Behind the place where it stops there has to be something that holds it.</summary>
    static MazeDashLevelData? Slide(Batch batch, Random random)
    {
        var cells = batch.Cells;
        var isFresh = Enumerable.Repeat(true, cells.Count).ToArray();
        var isHole = new bool[cells.Count];
        var starts = Enumerable.Range(0, cells.Count).ToArray();
        random.Shuffle(starts);
        var head = starts[0];
        isFresh[head] = false;

        while (true)
        {
            var ways = Enum.GetValues<MazeDashDirection>().Where(way => Fresh(way) >= 0).ToArray();
            if (ways.Length == 0)
                break;
            var direction = ways[random.Next(ways.Length)];

            for (var isMoving = true; isMoving && Fresh(direction) is >= 0 and var next; isMoving = random.Next(6) > 0)
            {
                isFresh[next] = false;
                head = next;
            }
            if (Fresh(direction) is >= 0 and var behind)
                (isFresh[behind], isHole[behind]) = (false, true);
        }

        for (var cell = 0; cell < cells.Count; cell++)
            isHole[cell] |= isFresh[cell];
        return isHole.Count(hole => hole) > cells.Count * MostHoles || HasEmptyEdge(cells, isHole) ? null
            : Level(cells, cell => isHole[cell], starts[..1]);

        int Fresh(MazeDashDirection way) => cells.Next(way, head) is >= 0 and var next && isFresh[next] ? next : -1;
    }

    /// <summary>A row or column without any cell at the edge: the board would be a smaller one that lies askew.</summary>
    static bool HasEmptyEdge(Cells cells, bool[] isHole)
    {
        var open = Enumerable.Range(0, cells.Count).Where(cell => !isHole[cell]).ToList();
        return open.Min(cells.Column) > 0 || open.Min(cells.Row) > 0 || open.Max(cells.Column) < cells.Columns - 1
            || open.Max(cells.Row) < cells.Rows - 1;
    }

    bool IsSolvable(MazeDashLevelData level) => new MazeDashModel(config, level).AchieveAnsterStep(MostSteps) == SearchEnd.Found;

    bool IsSolved(MazeDashLevelData level) => new MazeDashModel(config, level).IsAnswer(level.staAnswer);

    /// <summary>A stage whose guide shows every move. "o" is the snake, "=" its way.</summary>
    MazeDashLevelData First(params string[] rows)
    {
        var cells = string.Concat(rows);
        var level = Level(new(rows[0].Length, rows.Length), cell => cells[cell] == '.', [cells.IndexOf('o')]);
        IsSolvable(level);
        return level;
    }

    internal static MazeDashLevelData Level(Cells cells, Func<int, bool> isHole, int[] starts) => new()
    {
        rowCount = cells.Rows,
        colCount = cells.Columns,
        lstMapData = [.. Enumerable.Range(0, cells.Count).Select(c => isHole(c) ? MazeDashMapState.CANT_PASS : MazeDashMapState.CAN_PASS)],
        lstPlayerData = [.. starts.Select(start => new MazeDashLevelPlayerData(start))],
    };
}
