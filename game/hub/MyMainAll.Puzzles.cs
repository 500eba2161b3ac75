namespace Parlour;

/// <summary>The way into the puzzles.</summary>
public sealed partial class MyMainAll
{
    sealed class Chosen
    {
        public readonly GameBrief Brief = new() { name = GameName.DEF };
    }

    /// <summary>Only its name counts: the puzzle whose button was pressed last.</summary>
    public static GameBrief curBrief => App.One<Chosen>().Brief;

    public void PLAY_ONE_LINE() => Play(GameName.ONE_LINE);
    public void PLAY_ONE_LINE_CURVE() => Play(GameName.ONE_LINE_CURVE);
    public void PLAY_COLOR_FILL() => Play(GameName.COLOR_FILL);
    public void PLAY_FILL_ONE_LINE() => Play(GameName.FILL_ONE_LINE);
    public void PLAY_FLOW() => Play(GameName.FLOW);
    public void PLAY_SUDOKUK() => Play(GameName.SUDOKU);
    public void PLAY_BLOCK() => Play(GameName.BLOCK);
    public void PLAY_TANGRAM() => Play(GameName.TANGRAM);
    public void PLAY_FOLDING_BLOCKS() => Play(GameName.FOLDING_BLOCKS);
    public void PLAY_MAZE_DASH() => Play(GameName.MAZE_DASH);
    public void PLAY_ESCAPE() => Play(GameName.ESCAPE);
    public void PLAY_MOONIE() => Play(GameName.MOONIE);
    public void PLAY_WEAVE_LINE() => Play(GameName.WEAVE_LINE);
    public void PLAY_PLUMBER() => Play(GameName.PLUMBER);
    public void PLAY_ANIMALTANG() => Play(GameName.TANGRAM_SHAPES);

    /// <summary>Enters a puzzle as its button does.</summary>
    public void Play(GameName game)
    {
        curBrief.name = game;
        Play();
    }

    /// <summary>Enters the chosen puzzle: a new one at its first stage, any other by its list of modes.</summary>
    public void Play()
    {
        Enter();
        Sound.Instance.PlaySoundFX(Sound.Click);
        Analytics.LogEvent("EnterGame", "Game", curBrief.name.ToString());
    }

    internal static void Enter()
    {
        var (game, model) = (curBrief.name, LobbyModel.inst);
        // Whoever has begun with a harder mode, or in the second set, isn't taught any more.
        if (StageModel.inst.HasPassed(game, GameMode.EASY, 1) || model.FetchPassCount(game) > 0
            || model.FetchPassCount(model.GetGameBrief(game).extendGame) > 0
            || model.GetGotOnSet(game) != game || model.GetGotOnMode(game) != GameMode.EASY)
            Core.Inst.Start(DelayOpenStage());
        else
            LobbyUtils.JoinGame(1, GameMode.EASY, game);
    }

    static IEnumerable<Wait> DelayOpenStage()
    {
        Message.Send(MsgType.LB_PLAY_GAME_FADE_OUT);
        yield return Wait.Seconds(LobbyAniDef.GAME_FADE_OUT_DUR_SEC);
        LobbyUtils.OpenGameMode(LobbyModel.inst.GetGotOnSet(curBrief.name), GameMode.DEF);
        WindowManager.Close(WindowId.LOBBY);
    }
}
