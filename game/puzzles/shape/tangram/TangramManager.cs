namespace Parlour;

/// <summary>Leads into the stages of the three tangrams.</summary>
public sealed class TangramManager : PuzzleEntry<TangramModel>
{
    protected override TangramModel? Load(GameName game, GameMode mode, int stage) =>
        TangramIOManager.LoadLevelData(game, (int)mode + 1, stage) is { } level ? new(game, level) : null;

    protected override WindowId WindowOf(TangramModel model) => WindowId.TANGRAM;
}
