namespace Parlour.Tests;

/// <summary>A puzzle that is solved when the test says so. Some of its stages may be broken.</summary>
sealed class FakePuzzle : IGameEntry
{
    /// A window that no room of the game holds.
    public const WindowId Window = WindowId.AD_BREAK;

    readonly Func<GameName, GameMode, int, bool> isSound;

    FakePuzzle(Func<GameName, GameMode, int, bool> isSound) => this.isSound = isSound;

    public bool Opens { get; set; } = true;

    /// <summary>Takes the place of all puzzles in this run.</summary>
    public static FakePuzzle Add(Func<GameName, GameMode, int, bool>? isSound = null)
    {
        var puzzle = new FakePuzzle(isSound ?? ((_, _, _) => true));
        GameManager.inst.Add(() => puzzle, [.. Games.All]);
        WindowManager.Add(Window, "Lobby", typeof(PlayWindow), () => new Component());
        return puzzle;
    }

    public bool HasLevels(GameName game) => isSound(game, GameMode.EASY, 1);
    public bool CanEnter(GameName game, GameMode mode, int stage) => isSound(game, mode, stage);

    public void Enter()
    {
        if (Opens)
            WindowManager.Open(Window);
        Message.Send(MsgType.ENTER_GAME);
    }

    public sealed class PlayWindow : WindowExtend
    {
        protected override void OnShown()
        {
            base.OnShown();
            GamePlayMonitor.Enter(this);
            GamePlayMonitor.GameStart();
        }

        protected override void OnDispose()
        {
            GamePlayMonitor.Leave(this);
            base.OnDispose();
        }
    }
}
