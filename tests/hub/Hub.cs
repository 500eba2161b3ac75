namespace Parlour.Tests.Hub;

/// <summary>Starts the game up to its hub, with a few puzzles that can be entered but show an empty window.</summary>
static class Hub
{
    sealed class Entry : IGameEntry
    {
        public bool HasLevels(GameName game) => true;
        public bool CanEnter(GameName game, GameMode mode, int stage) => true;
        public void Enter() => Message.Send(MsgType.ENTER_GAME);
    }

    public static TestGame Start()
    {
        // The welcome of the first start would lie over everything.
        var game = new TestGame(store => store.Set(PrefsDef.COUT_TO_PLAY, 3), begin: true);
        GameManager.inst.Add(() => new Entry(), GameName.ONE_LINE, GameName.FLOW, GameName.TANGRAM_CLASSIC);
        HeadlessHost.Run(4);
        return game;
    }
}
