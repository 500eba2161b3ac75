namespace Parlour;

/// <summary>
/// Makes the boards of Plumber: trees of pipes grow until most of the board is covered, the water runs through them and writes the
/// answer, and then every pipe is turned away. Along a mode there is ever more to turn and to think about, and ever less is done by
/// following the water.
/// </summary>
public sealed class PlumberLevelMaker : LevelMaker
{
    /// <summary>Stages of one kind, which follow each other in a mode.</summary>
    /// <param name="Stages">How many there are.</param>
    /// <param name="Length">The side of the board.</param>
    /// <param name="Trees">How many trees a board has.</param>
    /// <param name="Mixed">How many of them carry mixed water.</param>
    /// <param name="Work">How much there is to turn in the first stage and in the last one.</param>
    /// <param name="Luck">How often a <see cref="PlumberBeginner"/> solves them.</param>
    /// <param name="Doubts">At how many cells a <see cref="PlumberThinker"/> has to look; 0 where nobody has to think yet.</param>
    /// <param name="Rounds">How often he has to.</param>
    /// <param name="Choice">Candidates for each board that is taken, as far as the <see cref="Tries"/> bring them.</param>
    sealed record Batch(int Stages, int Length, int Trees, int Mixed, (int First, int Last) Work, (double First, double Last) Luck,
        (int First, int Last) Doubts = default, (int First, int Last) Rounds = default, int Choice = 50)
    {
        public bool AsksForThought => Doubts.Last > 0;
        public (int Doubts, int Rounds) ThoughtOf(int stage) => (Whole(Doubts, stage), Whole(Rounds, stage));

        int Whole((int First, int Last) way, int stage) => (int)Math.Round(LevelSearch.Between(way, stage, Stages));
    }

    sealed record Candidate(PlumberStage Stage, int Work, (int Doubts, int Rounds) Thought, double Luck = 0);

    /// So many boards are made at the most.
    const int Tries = 900_000;
    /// So many plays tell how often a beginner solves a board.
    const int Plays = 300;
    /// The least share of a board that is covered, and that of boards with a single tree.
    const double Cover = 0.6, SingleCover = 0.35;

    static readonly PipeColor[] Valves = [PipeColor.RED, PipeColor.BLUE, PipeColor.GREEN];

    static readonly Batch[][] Modes =
    [
        // Seven stages after the lesson show what pipes there are, and two bring a second water. From then on something can go wrong.
        [
            new(7, 5, 1, 0, (15, 22), (1, 1)), new(2, 5, 2, 0, (24, 25), (1, 1), (1, 1), (1, 1), Choice: 500),
            new(30, 5, 2, 0, (26, 35), (0.59, 0.33), (1, 2), (1, 1)),
        ],
        [new(40, 6, 2, 0, (35, 55), (0.5, 0.08), (1, 5), (1, 3))],
        [new(40, 7, 3, 0, (55, 75), (0.35, 0.04), (3, 7), (1, 4))],
        [new(40, 7, 2, 1, (55, 75), (0.25, 0.03), (4, 7), (2, 4))],
        [new(40, 8, 3, 1, (75, 100), (0.2, 0.02), (5, 8), (2, 5))],
        [new(40, 9, 4, 2, (100, 130), (0.1, 0.005), (6, 10), (3, 5))],
    ];

    public override int[] Stages => [40, 40, 40, 40, 40, 40];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => PlumberLoadTool.Path((int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        var stages = Modes[(int)mode].SelectMany((batch, i) => Make(batch, (int)mode * 100_000_000 + i * 25_000_000));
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

        // Among small boards there aren't any for each wish, so some are a little easier.
        if (new PlumberBeginner(model.board).Luck(Plays) is var luck && luck > Luck(mode, stage) + 0.2)
            return $"a beginner solves it in {luck:P0} of all plays";

        while (!model.IsSolved)
        {
            if (!tool.TrySetAnswer())
                return "isn't solved by its hints";
            tool.Refresh();
        }

        if (Think(model.board) is not { } thought)
            return "can't be solved by thought alone";
        if (stage == 1 || PlumberLoadTool.LoadLevel((int)mode + 1, stage - 1) is not { } before)
            return null;
        var earlier = Play(before).Model.board;
        if (Think(earlier) is not { } asked)
            return null;
        if (thought.Doubts < asked.Doubts || thought.Rounds < asked.Rounds)
            return "it asks for less thought than the stage before";
        // In Easy many stages follow each other that ask for equally much.
        return mode == GameMode.EASY && thought == asked && luck > new PlumberBeginner(earlier).Luck(Plays)
            ? "a beginner solves it more often than the stage before" : null;
    }

    /// <summary>What a board asks of a <see cref="PlumberThinker"/>; null when he can't solve it.</summary>
    static (int Doubts, int Rounds)? Think(PipeBoard board) =>
        new PlumberThinker(board) is { HasSolved: true } thinker ? (thinker.Doubts, thinker.Rounds) : null;

    /// <summary>How often a beginner should solve a stage.</summary>
    static double Luck(GameMode mode, int stage)
    {
        // The lesson belongs to no batch.
        var at = mode == GameMode.EASY ? Math.Max(0, stage - 2) : stage - 1;
        foreach (var batch in Modes[(int)mode])
        {
            if (at < batch.Stages)
                return LevelSearch.Between(batch.Luck, at, batch.Stages);
            at -= batch.Stages;
        }
        return 1;
    }

    static (PlumberModel Model, PlumberTool Tool) Play(PlumberStage stage)
    {
        var (model, solver) = (new PlumberModel(), new PlumberSolver());
        model.InitMap(stage.Level, solver);
        model.InitAnswer(stage.Answer);
        return (model, new(model, solver));
    }

    /// <summary>
    /// Takes for each stage the candidate that comes nearest to the work and the luck that are wanted there, of those that ask for as much
    /// thought as it should.
    /// </summary>
    static IEnumerable<PlumberStage> Make(Batch batch, int seed)
    {
        // One click too many is as bad as so much luck.
        const double click = 0.02;
        var left = Find(batch, seed);
        var chosen = new List<Candidate>();
        for (var stage = 0; stage < batch.Stages; stage++)
        {
            var (work, luck, thought) = (LevelSearch.Between(batch.Work, stage, batch.Stages),
                LevelSearch.Between(batch.Luck, stage, batch.Stages), batch.ThoughtOf(stage));
            chosen.Add(left.Where(c => c.Thought == thought).MinBy(c => Math.Abs(c.Work - work) * click + Math.Abs(c.Luck - luck))
                ?? throw new ArgumentException($"Too few boards have {thought.Doubts} cells in doubt for {thought.Rounds} rounds."));
            left.Remove(chosen[^1]);
        }
        return chosen.OrderBy(c => c.Thought).ThenByDescending(c => c.Luck).ThenBy(c => c.Work).Select(c => c.Stage);
    }

    /// <summary>Several candidates for each stage. To play them takes longest, so no others are played.</summary>
    static List<Candidate> Find(Batch batch, int seed)
    {
        var wanted = Enumerable.Range(0, batch.Stages).GroupBy(batch.ThoughtOf)
            .ToDictionary(alike => alike.Key, alike => alike.Count() * batch.Choice);
        var found = new List<Candidate>();
        foreach (var candidate in LevelSearch.Try(seed, random => Try(batch, random), Tries))
        {
            if (wanted.GetValueOrDefault(candidate.Thought) == 0)
                continue;
            found.Add(candidate);
            if (--wanted[candidate.Thought] == 0 && wanted.Values.All(number => number == 0))
                break;
        }
        return [.. found.AsParallel().AsOrdered()
            .Select(c => c with { Luck = new PlumberBeginner(Play(c.Stage).Model.board).Luck(Plays) })];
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
        return Close(new() { mapLength = 5, pipeList = pipes }, new(0))!;
    }

    static Candidate? Try(Batch batch, Random random)
    {
        var trees = new PipeTrees(batch.Length, random, batch.AsksForThought);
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
        var stage = Close(new() { mapLength = batch.Length, pipeList = trees.ToPipes(valves) }, random);
        return stage == null ? null : Grade(batch, stage);
    }

    /// <summary>The work is soon counted, and leaves few boards to be thought about.</summary>
    static Candidate? Grade(Batch batch, PlumberStage stage)
    {
        var board = Play(stage).Model.board;
        var work = new PlumberStatistics(board, PipeTurns.AnswerStep(board, stage.Answer.pathList)).Difficulty;
        if (work < batch.Work.First - 3 || work > batch.Work.Last + 3)
            return null;
        return (batch.AsksForThought ? Think(board) : (0, 0)) is { } thought ? new(stage, work, thought) : null;
    }

    /// <summary>Takes the answer from the solved board and turns all its pipes away. Null when either doesn't succeed.</summary>
    static PlumberStage? Close(PlumberLevelData level, Random random)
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
        return new(level, answer);
    }
}
