namespace Parlour;

/// <summary>Leads into the stages of Escape.</summary>
public sealed class EscapeManager : PuzzleEntry<EscapeModel>
{
    protected override EscapeModel? Load(GameName game, GameMode mode, int stage) =>
        EscapeMap.Load((int)mode + 1, stage) is { } map ? new(map) : null;

    protected override WindowId WindowOf(EscapeModel level) => WindowId.ESCAPE;
}
