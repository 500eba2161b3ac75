namespace Parlour;

/// <summary>
/// Makes the boards of Plumber: trees of pipes grow until most of the board is covered, the water runs through them and writes the
/// answer, and then every pipe is turned away.
/// </summary>
public sealed class PlumberLevelMaker : LevelMaker
{
    /// <summary>Stages of one kind, which follow each other in a mode.</summary>
    /// <param name="Stages">How many there are.</param>
    /// <param name="Length">The side of the board.</param>
    /// <param name="Trees">How many trees a board has.</param>
    /// <param name="Mixed">How many of them carry mixed water.</param>
    /// <param name="From">How hard the first stage is.</param>
    /// <param name="To">How hard the last one is.</param>
    sealed record Batch(int Stages, int Length, int Trees, int Mixed, int From, int To);

    sealed record Candidate(PlumberStage Stage, int Grade);

    /// Candidates for each board that is taken.
    const int Choice = 30;
    /// The least share of a board that is covered, and that of boards with a single tree.
    const double Cover = 0.6, SingleCover = 0.35;

    static readonly PipeColor[] Valves = [PipeColor.RED, PipeColor.BLUE, PipeColor.GREEN];

    static readonly Batch[][] Modes =
    [
        [new(14, 5, 1, 0, 15, 26), new(25, 5, 2, 0, 26, 35)],
        [new(40, 6, 2, 0, 35, 55)],
        [new(40, 7, 3, 0, 55, 75)],
        [new(40, 7, 2, 1, 55, 75)],
        [new(40, 8, 3, 1, 75, 100)],
        [new(40, 9, 4, 2, 100, 130)],
    ];

    public override int[] Stages => [40, 40, 40, 40, 40, 40];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => PlumberLoadTool.Path((int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        var stages = Modes[(int)mode].SelectMany((batch, i) => Make(batch, (int)mode * 100_000_000 + i * 50_000_000));
        if (mode == GameMode.EASY)
            stages = stages.Prepend(Lesson());
        return [.. stages.Select((stage, i) =>
        {
            (stage.Level.mode, stage.Level.level) = ((int)mode + 1, i + 1);
            return PlumberLoadTool.Join(PlumberLoadTool.Write(stage.Level), PlumberLoadTool.Write(stage.Answer));
        })];
    }

    /// <summary>Solves the stage by its hints, as a player could who presses nothing else.</summary>
    public override string? Fault(string text, GameMode mode, int stage)
    {
        var (model, tool) = Play(PlumberLoadTool.Read(text, (int)mode + 1, stage));
        var wet = model.board.normalPipe.ConvertAll(pipe => pipe.pipeColor);
        tool.Refresh();
        if (model.findedAnswer > 0)
            return "fills a basin before the first click";
        if (!wet.SequenceEqual(model.board.normalPipe.Select(pipe => pipe.pipeColor)))
            return "its water will jump with the first click";

        while (!model.IsSolved)
        {
            if (!tool.TrySetAnswer())
                return "isn't solved by its hints";
            tool.Refresh();
        }
        return null;
    }

    static (PlumberModel Model, PlumberTool Tool) Play(PlumberStage stage)
    {
        var (model, solver) = (new PlumberModel(), new PlumberSolver());
        model.InitMap(stage.Level, solver);
        model.InitAnswer(stage.Answer);
        return (model, new(model, solver));
    }

    static IEnumerable<PlumberStage> Make(Batch batch, int seed)
    {
        var candidates = LevelSearch.Try(seed, random => Try(batch, random))
            .Where(c => c.Grade >= batch.From - 3 && c.Grade <= batch.To + 3)
            .Take(batch.Stages * Choice);
        return LevelSearch.Spread(candidates, batch.Stages, c => c.Grade, wanted: (batch.From, batch.To)).Select(c => c.Stage);
    }

    /// <summary>Three straight pipes between a valve and a basin, each one click off.</summary>
    static PlumberStage Lesson()
    {
        List<PipeData> pipes =
        [
            .. Enumerable.Range(11, 3).Select(cell => new PipeData { index = cell, pipetype = PipeType.STRAIGHT, defaultRotation = 90 }),
            new() { index = 10, pipetype = PipeType.START, pipecolor = PipeColor.BLUE, defaultRotation = 270 },
            new() { index = 14, pipetype = PipeType.END, pipecolor = PipeColor.BLUE, defaultRotation = 90 },
        ];
        return Close(new() { mapLength = 5, pipeList = pipes }, new(0))!.Stage;
    }

    static Candidate? Try(Batch batch, Random random)
    {
        var trees = new PipeTrees(batch.Length, random);
        var colors = Valves.ToArray();
        random.Shuffle(colors);
        var valves = new PipeColor[batch.Trees][];

        for (var tree = 0; tree < batch.Trees; tree++)
        {
            valves[tree] = tree < batch.Mixed ? [colors[tree], colors[tree + 1]] : [colors[(tree + batch.Mixed) % colors.Length]];
            if (!trees.Grow(tree, valves[tree].Length + random.Next(1, 4), batch.Length * 2))
                return null;
        }

        // The larger the board, the more often pipes cross or touch.
        if (trees.Covered < (batch.Trees == 1 ? SingleCover : Cover) || trees.Shared < batch.Length - 5)
            return null;
        return Close(new() { mapLength = batch.Length, pipeList = trees.ToPipes(valves) }, random);
    }

    /// <summary>Takes the answer from the solved board and turns all its pipes away. Null when either doesn't succeed.</summary>
    static Candidate? Close(PlumberLevelData level, Random random)
    {
        var (model, solver) = (new PlumberModel(), new PlumberSolver());
        model.InitMap(level, solver);
        var tool = new PlumberTool(model, solver);
        var answer = new PlumberAnswerData();
        void Keep(List<PlumberAnswerNodeData> nodes) => answer.pathList.Add(new([.. nodes]));
        solver.AnswerFound += Keep;
        tool.Refresh();
        solver.AnswerFound -= Keep;
        if (!model.IsSolved)
            return null;

        PipeTurns.ShuffleSP(model.board, random);
        tool.Refresh();
        if (model.findedAnswer > 0)
            return null;
        level.pipeList = model.board.ToData();
        var steps = PipeTurns.AnswerStep(model.board, answer.pathList);
        return new(new(level, answer), new PlumberStatistics(model.board, steps).Difficulty);
    }
}
