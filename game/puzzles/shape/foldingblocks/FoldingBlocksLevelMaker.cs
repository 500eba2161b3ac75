using System.Numerics;

namespace Parlour;

/// <summary>
/// Makes the boards of Folding Blocks. Along a mode a <see cref="FoldingBlocksThinker"/> has to think ever more, and a
/// <see cref="FoldingBlocksBeginner"/>, who doesn't, succeeds ever less.
/// </summary>
public sealed class FoldingBlocksLevelMaker : LevelMaker
{
    /// In the first stages the hand shows every fold.
    const int GuidedStages = 3;
    /// So many searches for each stage, of which the best one counts.
    const int Tries = 600;
    /// No board lies exactly on the line along which luck goes down.
    const double Tolerance = 0.15;

    /// <param name="Width">The board's columns.</param>
    /// <param name="Height">Its rows.</param>
    /// <param name="Colors">How many colours there are.</param>
    /// <param name="Stages">How many stages have this size.</param>
    /// <param name="Wrong">How many thoughts go wrong in the first of these stages and in the last one.</param>
    /// <param name="Luck">How often somebody careless succeeds there.</param>
    sealed record Batch(int Width, int Height, int Colors, int Stages, (int First, int Last) Wrong, (double First, double Last) Luck)
    {
        public IEnumerable<FoldingBlocksSearch.Wish> Wishes => Enumerable.Range(0, Stages).Select(stage =>
        {
            // A large square fits in few places and leaves little to think about, so only every fourth board may have one.
            var (along, largest) = (stage / (Stages - 1.0), stage % 4 == 3 ? 16 : 12);
            return new FoldingBlocksSearch.Wish(Colors, largest, (int)Math.Round(double.Lerp(Wrong.First, Wrong.Last, along)),
                double.Lerp(Luck.First, Luck.Last, along));
        });
    }

    /// The first mode stays as players know it: small boards, which a beginner takes in at a glance.
    static readonly string[] FirstBoards =
    [
        "  aa/bbaa/bbaa/BBAA/bb  ", "bbbB/bbbB/bbbb/bbbb/aaAA", "b b /baba/baba/BABA/ a a", "bbbb/bbbb/bbbb/Bbbb/aaAA",
        "aA  /bbbb/bbbb/Bbbb/Bbbb", "  aa/ccaa/ccaA/CCaA/ccbB", "aa  /aAcc/BBcc/bbcC/  cC", "  Aa/bbaa/bBaa/  aa/CCcc",
        "aa  /aAbB/ CbB/ cbb/  bb", " Cc /Cbbc/abb /Abb / BB ", "  cC/  cC/  cc/bbcc/BBAa", "aaaa/aaAa/c c /C C / Bb ",
        "  aa/ccAa/CC  /bBbb/bbbb", "Abb /aBBc/ bbc/ bbC/   C", "bb  /bB c/bb C/bbaa/  aA", "aabb/aAbB/  bb/  bb/CCcc",
        " aA /accA/acCa/ aa / bB ", "aAaa/C C /cBcB/cbcb/c c ", " bb / bbc/ bbC/ BBc/aA c", "b b /bcb /bCb /B B /AAaa",
        "  CC/B cc/aBcc/Abcc/b   ", "CbCb/cBcB/ b b/ b b/  aA", "   C/   c/aaaa/aAaa/BBbb", "CB  /Cbaa/cbAa/cbaa/  aa",
        "  Aa/b b /bcbc/BCBC/b b ", "aaaa/aaaA/  Cc/BBbb/bbbb", " B B/ b b/CbCb/cbcb/aAaa", "aaAa/cc B/cc B/CC b/cc b",
        "Aa  / Bcc/ bcc/ bCc/ bCc", "ccCC/bBbb/Aaaa/bBbb/Aaaa", "bbbB/ aa / aac/ AaC/ aa ", " bBa/cbba/cbba/CbbA/C   ",
        "ccBb/cc  /cc  /CC  /Aaaa", "aA  /bBbb/bbbb/ cC / cc ", "aabb/aabb/aAbB/aabB/cC  ", "bAab/ bb / bB /bCcB/ Cc ",
        " aa /abBa/A  a/cAaC/ cC ", " Bb /B ab/b Ab/cbbC/ cC ", "aaaA/aaaa/ccCC/cccc/Bb  ", " aa /acCa/ABba/ Aa / Bb ",
    ];

    static readonly Batch[][] Modes =
    [
        [],
        [new(5, 6, 4, 40, (1, 5), (0.5, 0))],
        [new(6, 7, 5, 40, (2, 8), (0.4, 0))],
        [new(6, 8, 5, 20, (3, 7), (0.15, 0.03)), new(6, 8, 6, 20, (7, 10), (0.03, 0))],
    ];

    public override int[] Stages => [40, 40, 40, 40];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => FoldingBlocksLevelData.GetPath((int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        if (mode == GameMode.EASY)
            return [.. FirstBoards.Select((picture, i) => Write(picture, isGuided: i < GuidedStages))];

        var boards = new List<FoldingBlocksSearch.Board>();
        foreach (var batch in Modes[(int)mode])
        {
            var search = new FoldingBlocksSearch(batch.Width, batch.Height);
            foreach (var wish in batch.Wishes)
                boards.Add(LevelSearch.Try(((int)mode * 100 + boards.Count) * 1_000_000, random => search.Find(random, wish), Tries)
                    .Where(board => !boards.Exists(other => other.Outline == board.Outline)).MinBy(board => board.Miss)
                    ?? throw new ArgumentException($"There is no board for stage {boards.Count + 1}."));
        }
        return [.. boards.Select(board => Write(board.Picture, isGuided: false))];
    }

    static string Write(string picture, bool isGuided)
    {
        var level = FoldingBlocksLevelData.Of(picture);
        if (isGuided)
            level.lstGuideData = FoldingBlocksAnswer.Find(level)!
                .ConvertAll(fold => new FoldingBlocksGuideData(fold.operationColor, fold.operationDirection));
        return Json.Write(level);
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = FoldingBlocksLevelData.Read(text);
        if (FoldingBlocksAnswer.Find(level) is not { } answer)
            return "a colour can't be folded into its place";
        if ((level.lstGuideData?.Count ?? 0) != (mode == GameMode.EASY && stage <= GuidedStages ? answer.Count : 0))
            return "the hand has to show all folds in the first stages and none in the others";
        var (places, board) = Read(level);
        if (BitOperations.PopCount(board) < level.width * level.height * FoldingBlocksSearch.Covered)
            return "it has too many holes";
        if (FoldingBlocksThinker.CountCoverings(places, board) != 1)
            return "it can be covered in another way";
        if (mode == GameMode.EASY)
            return null;

        if (stage > 1 && FoldingBlocksLevelData.Load((int)mode + 1, stage - 1) is { } before && CountWrong(before) > CountWrong(level))
            return "it asks for less thought than the stage before";
        var wish = Modes[(int)mode].SelectMany(batch => batch.Wishes).ElementAt(stage - 1);
        return FoldingBlocksBeginner.Luck(places, board) is var luck && luck > wish.Luck + Tolerance
            ? $"somebody careless solves it in {luck:P0} of all plays" : null;
    }

    /// <summary>How many thoughts go wrong until a level is covered.</summary>
    public static int CountWrong(FoldingBlocksLevelData level)
    {
        var (places, board) = Read(level);
        return FoldingBlocksThinker.CountWrong(places, board);
    }

    /// <summary>A level as a <see cref="FoldingBlocksThinker"/> sees it.</summary>
    static (ulong[] Places, ulong Board) Read(FoldingBlocksLevelData level)
    {
        var starts = level.lstStartGrids.Select(cells => FoldingBlocksStart.Of(level.width, level.height, [.. cells])).ToArray();
        var board = FoldingBlocksStart.Bits(level.lstStartGrids.Concat(level.lstTipGrids).SelectMany(cells => cells), level.width);
        return (FoldingBlocksStart.FindPlaces(starts, board), board);
    }
}
