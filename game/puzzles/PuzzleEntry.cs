namespace Parlour;

/// <summary>
/// Leads into the stages of a puzzle. A subclass reads a stage's level and names the window that takes it; whoever enters a stage
/// tells the player when there is none.
/// </summary>
/// <typeparam name="TLevel">A level that has been read and can be played.</typeparam>
public abstract class PuzzleEntry<TLevel> : IGameEntry where TLevel : class
{
    /// <summary>The level of a stage; null when there is none or it can't be played.</summary>
    protected abstract TLevel? Load(GameName game, GameMode mode, int stage);

    /// <summary>The window that plays this level. Its constructor takes the level, and nothing else.</summary>
    protected abstract WindowId WindowOf(TLevel level);

    /// <summary>The level as it solves itself; null when that can't be shown.</summary>
    protected virtual Film? FilmOf(GameName game, TLevel level) => null;

    public bool CanEnter(GameName game, GameMode mode, int stage) => Load(game, mode, stage) != null;

    public Film? FilmOf(GameName game, GameMode mode, int stage) => Load(game, mode, stage) is { } level ? FilmOf(game, level) : null;

    public void Enter()
    {
        if (Load(GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) is not { } level)
            return;
        WindowManager.Open(WindowOf(level), null, level);
        Message.Send(MsgType.ENTER_GAME);
    }
}
