using Parlour.UI.Block;
using Parlour.UI.Board;
using Parlour.UI.Brain;
using Parlour.UI.Chess;
using Parlour.UI.ColorFill;
using Parlour.UI.Common;
using Parlour.UI.Debug;
using Parlour.UI.Dice;
using Parlour.UI.Domino;
using Parlour.UI.Escape;
using Parlour.UI.FillOneLine;
using Parlour.UI.Flow;
using Parlour.UI.FoldingBlocks;
using Parlour.UI.G2048;
using Parlour.UI.Hub;
using Parlour.UI.Lobby;
using Parlour.UI.Ludo;
using Parlour.UI.MazeDash;
using Parlour.UI.Mission;
using Parlour.UI.Moonie;
using Parlour.UI.OneLine;
using Parlour.UI.OneLineCurve;
using Parlour.UI.Plumber;
using Parlour.UI.Preload;
using Parlour.UI.Puzzle;
using Parlour.UI.Solitaire;
using Parlour.UI.Sudoku;
using Parlour.UI.Tangram;
using Parlour.UI.WeaveLine;

namespace Parlour;

/// <summary>
/// All rooms and puzzles of the game in one look. The floors below ask these tables, so they need not know what stands
/// above them; what has no row here isn't offered to the player.
/// </summary>
public static class Rooms
{
    /// <summary>The UI packages with their windows.</summary>
    public static readonly Room[] All =
    [
        new("Preload", PreloadBinder.BindAll,
            new RoomWindow(WindowId.PRELOAD, typeof(PreloadWindow), UIPreloadFrame.CreateInstance)),
        new("Common", CommonBinder.BindAll,
            new(WindowId.ASK, typeof(AskWindow), UIAskWindow.CreateInstance),
            new(WindowId.CONFIRM, typeof(ConfirmWindow), UIConfirmWindow.CreateInstance),
            new(WindowId.FINISH, typeof(FinishWindow), UIFinishFrame.CreateInstance, Hub(UIFinishPanel.CreateInstance)),
            new(WindowId.MENU, typeof(MenuWindow), UIMenuFrame.CreateInstance),
            new(WindowId.SETTING, typeof(SettingWindow), UISettingWindow.CreateInstance),
            new(WindowId.LANGUE, typeof(LangueWindow), UILangueWindow.CreateInstance),
            new(WindowId.RATE_US, typeof(RateUsWindow), UIRateUsFrame.CreateInstance),
            new(WindowId.SCORE, typeof(ScoreWindow), UIScoreWindow.CreateInstance),
            new(WindowId.CONTACT_US, typeof(ContactUsWindow), UIContactUsFrame.CreateInstance),
            new(WindowId.COIN_ACHIEVE, typeof(CoinAchieveWindow), UICoinAchieveFrame.CreateInstance),
            new(WindowId.COIN_MOVE, typeof(CoinEffectWindow), UICoinMoveFrame.CreateInstance),
            new(WindowId.AD_EARN_COIN, typeof(AdEarnCoinWindow), UIAdEarnCoinFrame.CreateInstance),
            new(WindowId.USE_TIP_EFFECT, typeof(UseTipEffectWindow), UIUseTipEffectFrame.CreateInstance),
            new(WindowId.SIGN_IN, typeof(SignInWindow), UISignInFrame.CreateInstance),
            new(WindowId.NEW_GIFT_PACKAGE, typeof(NewGiftPackageWindow), UINewGiftPackageFrame.CreateInstance),
            new(WindowId.PURCHASE, typeof(PurchaseWindow), UIPurchaseWindow.CreateInstance, Hub(UIShopPanel.CreateInstance))),
        new("Lobby", LobbyBinder.BindAll,
            new(WindowId.LOBBY, typeof(LobbyWindow), UIGameLobbyFrame.CreateInstance, Hub(UIHubMenu.CreateInstance)),
            new(WindowId.LB_GAME_STAGE, typeof(GameStageWindow), UIGameStageFrame.CreateInstance),
            new(WindowId.LB_CHOOSE_SAVE, typeof(ChooseSaveWindow), UIChooseSaveFrame.CreateInstance),
            new(WindowId.LB_LOADING_SCENE, typeof(GameScenePortalWindow), UIScenePortalFrame.CreateInstance),
            new(WindowId.LB_GAME_MODE, typeof(GameModeWindow), UIGameModeFrame.CreateInstance),
            new(WindowId.LB_GAME_MODE_UNLOCK, typeof(GameModeUnlockWindow), UIGameModeUnlockFrame.CreateInstance),
            new(WindowId.LB_GAME_MODE_ALL_PASS, typeof(GameModeAllPassWindow), UIGameModeAllPassFrame.CreateInstance,
                Hub(UIAllPassPanel.CreateInstance)),
            new(WindowId.LB_EXTEND_GAME_ACTIVE, typeof(ExtendGameActiveWindow), UIExtendGameActiveFrame.CreateInstance),
            new(WindowId.LB_CONTINUE_GAME, typeof(ContinueGameWindow), UIContinueGameFrame.CreateInstance,
                Hub(UIContinuePanel.CreateInstance)),
            new(WindowId.GAME_UNLOCK, typeof(GameUnlockWindow), UIGameUnlockFrame.CreateInstance),
            new(WindowId.GAME_OPEN, typeof(GameOpenWindow), UIGameOpenFrame.CreateInstance),
            new(WindowId.LB_ACHIEVEMENT, typeof(AchievementWindow), UIAchievementFrame.CreateInstance),
            new(WindowId.LB_SEVENT_REWARD, typeof(SevenRewardWindow), UISevenDayReward.CreateInstance),
            new(WindowId.ROULETTE, typeof(RouletteWindow), UIRouletteFrame.CreateInstance),
            new(WindowId.ROULETTE_REWARD, typeof(RouletteRewardWindow), UIRouletteRewardFrame.CreateInstance),
            new(WindowId.ROULETTE2, typeof(Roulette2Window), UIRoulette2Frame.CreateInstance),
            new(WindowId.ROULETTE3, typeof(Roulette3Window), UIRoulette3Frame.CreateInstance)),
        new("Brain", BrainBinder.BindAll,
            new(WindowId.BRAIN, typeof(BrainWindow), UIBrainFrame.CreateInstance),
            new(WindowId.BRAIN_TIP, typeof(BrainTipWindow), UIBrainTipFrame.CreateInstance),
            new(WindowId.BRAIN_RANK, typeof(BrainRankWindow), UIBrainRankFrame.CreateInstance),
            new(WindowId.BRAIN_ADD_EFFECT, typeof(BrainAddEffectWindow), UIBrainAddEffectFrame.CreateInstance)),
        new("Mission", MissionBinder.BindAll, new RoomWindow(WindowId.MISSION, typeof(MissionWindow), UIMissionFrame.CreateInstance)),
        new("Hub", HubBinder.BindAll),
        new("Puzzle", PuzzleBinder.BindAll),
        new("FillOneLine", FillOneLineBinder.BindAll,
            new RoomWindow(WindowId.FILL_ONE_LINE, typeof(FillOneLineWindow), UIFillOneLineFrame.CreateInstance)),
        new("OneLine", OneLineBinder.BindAll, new RoomWindow(WindowId.OL_PLAY, typeof(OneLine.PlayWindow), UIPlayFrame.CreateInstance)),
        new("ColorFill", ColorFillBinder.BindAll,
            new(WindowId.COLORFILL_MAIN, typeof(ColorFillWindow), UIColorFillFrame.CreateInstance),
            new(WindowId.COLORFILL_EDIT, typeof(ColorFillEditorWindow), UIColorFillEditor.CreateInstance)),
        new("OneLineCurve", OneLineCurveBinder.BindAll,
            new RoomWindow(WindowId.ONE_LINE_CURVE, typeof(OneLineCurveWindow), UIOneLineCurveFrame.CreateInstance)),
        new("Flow", FlowBinder.BindAll,
            new(WindowId.FLOW_RECT, typeof(FlowRectWindow), UIFlowFrame.CreateInstance),
            new(WindowId.FLOW_HEXES, typeof(FlowHexesWindow), UIFlowFrame.CreateInstance)),
        new("Sudoku", SudokuBinder.BindAll,
            new(WindowId.SUDOKU, typeof(SudokuWindow), UISudokuWindow.CreateInstance),
            new(WindowId.SUDOKU_TIP, typeof(SudokuTipWindow), UISudokuTipWindow.CreateInstance),
            new(WindowId.SUDOKU_STOP, typeof(SudokuStopWindow), UISudokuStopWindow.CreateInstance)),
        new("MazeDash", MazeDashBinder.BindAll,
            new(WindowId.MAZE_DASH, typeof(MazeDashWindow), UIMazeDashFrame.CreateInstance),
            new(WindowId.MAZE_DASH_EDITOR, typeof(MazeDashEditorWindow), UIMazeDashEditorFrame.CreateInstance)),
        new("WeaveLine", WeaveLineBinder.BindAll,
            new RoomWindow(WindowId.WEAVE_LINE, typeof(WeaveLineWindow), UIWeaveLineFrame.CreateInstance)),
        new("Plumber", PlumberBinder.BindAll,
            new RoomWindow(WindowId.PLUMBER_MAIN, typeof(PlumberWindow), UIPlumberWindow.CreateInstance)),
        new("Escape", EscapeBinder.BindAll, new RoomWindow(WindowId.ESCAPE, typeof(EscapeWindow), UIEscapeFrame.CreateInstance)),
        new("Moonie", MoonieBinder.BindAll,
            new(WindowId.MOONIE, typeof(MooniePlayWindow), UIMooniePlayFrame.CreateInstance),
            new(WindowId.MOONIE_EDITOR, typeof(CreateMoonieLevel), UICreateMoonieLevel.CreateInstance)),
        new("Block", BlockBinder.BindAll,
            new(WindowId.BLOCK_RECT, typeof(BlockRectWindow), UIBlockFrame.CreateInstance),
            new(WindowId.BLOCK_HEXES, typeof(BlockHexesWindow), UIBlockFrame.CreateInstance)),
        new("Tangram", TangramBinder.BindAll,
            new(WindowId.TANGRAM, typeof(TangramWindow), UITangramFrame.CreateInstance),
            new(WindowId.TANGRAM_EDITOR, typeof(TangramEditorWindow), UITangramEditorFrame.CreateInstance)),
        new("FoldingBlocks", FoldingBlocksBinder.BindAll,
            new RoomWindow(WindowId.FOLDING_BLOCKS_GAME, typeof(FoldingBlocksGameWindow), UIFoldingBlocksGameFrame.CreateInstance)),
        new("Board", BoardBinder.BindAll),
        new("G2048", G2048Binder.BindAll),
        new("Ludo", LudoBinder.BindAll),
        new("Solitaire", SolitaireBinder.BindAll),
        new("Dice", DiceBinder.BindAll),
        new("Chess", ChessBinder.BindAll),
        new("Domino", DominoBinder.BindAll),
        new("Debug", DebugBinder.BindAll),
    ];

    /// <summary>A panel of the hub, for the window of another room.</summary>
    static Func<Component> Hub(Func<Component> create) => () => Layers.Make("Hub", create);

    /// <summary>The puzzles, in the order of their numbers.</summary>
    public static readonly Puzzle[] Puzzles =
    [
        new(GameName.ONE_LINE, "oneline", () => GameText.GAME_ONE_LINE,
            new OneLine.OneLineLevelMaker(GameName.ONE_LINE), () => new OneLine.OneLineManager()),
        new(GameName.COLOR_FILL, "colorfill", () => GameText.GAME_COLOR_FILL, new ColorFillLevelMaker(), () => new ColorFillMain()),
        new(GameName.PLUMBER, "plumber", () => GameText.GAME_PLUMBER, new PlumberLevelMaker(), () => new PlumberInit()),
        new(GameName.MAZE_DASH, "maze", () => GameText.GAME_MAZE_DASH, new MazeDashLevelMaker(), () => new MazeDashManager()),
        new(GameName.TANGRAM, "tangram", () => GameText.GAME_TANGRAM, new TangramLevelMaker(), () => new TangramManager()),
        new(GameName.TANGRAM_SHAPES, "tangrams", () => GameText.GAME_TANGRAM_SHAPES,
            new TangramFigureMaker(GameName.TANGRAM_SHAPES), () => new TangramManager()),
        new(GameName.TANGRAM_CLASSIC, "tangramc", () => GameText._("Tangram Classic"),
            new TangramFigureMaker(GameName.TANGRAM_CLASSIC), () => new TangramManager()),
        new(GameName.ONE_LINE_EXTEND, "onelinex", () => GameText.Extended(GameText.GAME_ONE_LINE),
            new OneLine.OneLineLevelMaker(GameName.ONE_LINE_EXTEND), () => new OneLine.OneLineManager()),
        new(GameName.FLOW, "flow", () => GameText.GAME_FLOW, new FlowLevelMaker(GameName.FLOW), () => new FlowManager()),
        new(GameName.BLOCK, "blocks", () => GameText.GAME_BLOCK, new BlockLevelMaker(), () => new BlockManager()),
        new(GameName.FLOW_EXTEND, "flowx", () => GameText.Extended(GameText.GAME_FLOW),
            new FlowLevelMaker(GameName.FLOW_EXTEND), () => new FlowManager()),
        new(GameName.SUDOKU, "sudoku", () => GameText.GAME_SUDOKU, new SudokuLevelMaker(), () => new SudokuInit()),
        new(GameName.FILL_ONE_LINE, "fillone", () => GameText.GAME_FILL_ONE_LINE, new FillOneLineLevelMaker(), () => new FillOneLineMain()),
        new(GameName.ESCAPE, "escape", () => GameText.GAME_ESCAPE, new EscapeLevelMaker(), () => new EscapeManager()),
        new(GameName.WEAVE_LINE, "weave", () => GameText.GAME_WEAVE_LINE, new WeaveLineLevelMaker(), () => new WeaveLineManager()),
        new(GameName.ONE_LINE_CURVE, "curves", () => GameText.GAME_ONE_LINE_CURVE,
            new OneLineCurveLevelMaker(), () => new OneLineCurveManager()),
        new(GameName.MOONIE, "moonie", () => GameText.GAME_MOONIE, new MoonieLevelMaker(), () => new MoonieManager()),
        new(GameName.FOLDING_BLOCKS, "folding", () => GameText.GAME_FOLDING_BLOCKS,
            new FoldingBlocksLevelMaker(), () => new FoldingBlocksManager()),
    ];

    /// <summary>The row of a puzzle; null for what is none.</summary>
    public static Puzzle? PuzzleOf(GameName game) => Array.Find(Puzzles, puzzle => puzzle.Game == game);

    /// <summary>
    /// Screens for developers.
    /// The program opens one of them in place of the game when it is started with --edit and its name.
    /// </summary>
    public static readonly Editor[] Editors =
    [
        new("colorfill", () => WindowManager.Open(WindowId.COLORFILL_EDIT)),
        new("mazedash", MazeDashEditorWindow.Start),
        new("moonie", () => WindowManager.Open(WindowId.MOONIE_EDITOR)),
        new("plumber", () => new PlumberEditorScreen().Show()),
        new("tangram", () => WindowManager.Open(WindowId.TANGRAM_EDITOR)),
        new("ludo", Ludo.MenuHandler.Open),
        new("solitaire", Solitaire.MainMenuController.Open),
    ];

    /// <summary>What tools make and check beside the puzzles' levels.</summary>
    public static readonly MadeFiles[] Files =
    [
        Chess.ChessRoom.Boards,
        new("animals", TangramFigureMaker.FindWrongMarks, TangramFigureMaker.MakeMarks),
        new("dice", Dice.StaticLanguage.Faults),
    ];

    /// <summary>Object templates by the paths under which <see cref="AssetManager.LoadPrefab"/> finds them.</summary>
    public static readonly (string Path, Func<object> Make)[] Templates =
    [
        ("Prefabs/Common/CommonAssets", () => new CommonAssets()),
        ("Prefabs/MazeDash/tuowei", () => new TransferTrail()),
        ("Prefabs/MazeDash/baoz", () => new WallBurst()),
        (FoldingBlocksDefine.FOLDING_BLOCKS_ASSETS, () => new FoldingBlocksAssets()),
        ("Prefabs/Moonie/Mapl", UIMapl.CreateInstance),
        .. Enumerable.Range(0, MoonieManager.Figures)
            .Select(figure => ($"Prefabs/Moonie/Moonie_T{figure + 1}", (Func<object>)(() => new MoonieTrail(figure)))),
    ];

    /// <summary>The board and card games, as they stand on the hub.</summary>
    public static readonly BoardGame[] BoardGames =
    [
        G2048.Board2048.Game, Ludo.LudoGame.Game, Chess.ChessRoom.Game, Domino.DominoGame.Game,
        Dice.DiceGame.Game, Solitaire.SoluteGame.Game,
    ];
}

/// <summary>A puzzle.</summary>
/// <param name="Look">What its picture and its colours are called.</param>
/// <param name="Title">Its name in the player's language.</param>
/// <param name="Levels">Makes its levels, and knows where they lie.</param>
/// <param name="Entry">Makes the object that leads into its stages. That happens at its first use, and it is kept for the run.</param>
public sealed record Puzzle(GameName Game, string Look, Func<string> Title, LevelMaker Levels, Func<IGameEntry> Entry);

/// <summary>A developer's screen. Its packages load with its window.</summary>
public sealed record Editor(string Name, Action Open);

/// <summary>Leads into the stages of a puzzle.</summary>
public interface IGameEntry
{
    /// <summary>
    /// The game's first level is there; without it the game is nowhere offered. Every start asks all games, so this doesn't
    /// read the level.
    /// </summary>
    bool HasLevels(GameName game) => Rooms.PuzzleOf(game) is { } puzzle && Resources.Has(puzzle.Levels.Path(GameMode.EASY, 1));

    /// <summary>The stage's level can be read and played. This is asked before anything is stored or closed.</summary>
    bool CanEnter(GameName game, GameMode mode, int stage);

    /// <summary>What the player has done in the stage was kept when he left it.</summary>
    bool KeepsBoard(GameMode mode, int stage) => false;

    /// <summary>The stage teaches something new by the hand, beyond the game's beginning.</summary>
    bool TeachesByHand(GameMode mode, int stage) => false;

    /// <summary>A film of the stage, for previews; null when it can't be shown as one.</summary>
    Film? FilmOf(GameName game, GameMode mode, int stage) => null;

    /// <summary>
    /// Loads the chosen stage (<see cref="GameSltInfo"/>), opens the puzzle's window and sends
    /// <see cref="MsgType.ENTER_GAME"/>.
    /// </summary>
    void Enter();
}
