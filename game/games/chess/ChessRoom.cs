namespace Parlour.Chess;

/// <summary>Chess as the hub knows it.</summary>
public static class ChessRoom
{
    public const string Menu = "ChessMain", Board = "ChessGame";

    public static readonly BoardGame Game = new("chess", "Chess", MyMainAll._PlayChess, Start, SaveNow, Leave);

    /// <summary>The mini and daily boards, for the tools that make and prove them.</summary>
    public static readonly MadeFiles Boards = new("chess", ChessBoardMaker.Faults, ChessBoardMaker.Make);

    sealed class MenuScene : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new ChessMenuManager()];
    }

    sealed class BoardScene : Scene
    {
        public override IEnumerable<SceneObject> Objects() =>
            [GDManager.Instance.freeGame is { } free ? new FreeGameManager(free) : new ChessGameManager()];
    }

    static void Start()
    {
        App.Scenes.Add(Menu, () => new MenuScene());
        App.Scenes.Add(Board, () => new BoardScene());
        GDManager.Instance.gameType = ChessGameManager.GameType.Classic;
        App.Scenes.Load(Menu);
    }

    static void SaveNow() => GDManager.Instance.SaveData();

    /// <summary>The board's own end, with its scene, stops the search.</summary>
    static void Leave()
    {
        App.Scenes.Objects.OfType<IChessGame>().FirstOrDefault()?.StopThinking();
        SceneFader.Instance.End();
        GSManager.Instance.StopMusic();
    }
}

/// <summary>A scene in which the engine may be thinking.</summary>
public interface IChessGame
{
    void StopThinking();
}
