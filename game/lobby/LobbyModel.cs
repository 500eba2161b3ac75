namespace Parlour;

public enum LobbyEvent { GAME_ORDER_CHANGE }

/// <summary>
/// Which puzzles there are, what they cost and how far the player has come in each. The configuration is read whenever the
/// lobby starts; progress lives in the settings store and nowhere else.
/// </summary>
public sealed partial class LobbyModel : ModelBase
{
    public static LobbyModel inst => App.One<LobbyModel>();

    public GameCfg cfgGame { get; private set; } = new();

    /// <summary>The games that the lobby lists, in its order.</summary>
    public List<GameName> arrGameShowOrder { get; private set; } = [];

    /// <summary>A mode that was opened while the mode list was closed, which still has to show it.</summary>
    public GameName waitingToPlayUnlockGame = GameName.DEF;
    public GameMode waitingToPlayUnlockMode = GameMode.DEF;

    /// <summary>The same for a mode whose stages are all passed.</summary>
    public GameName waitingToPlayAllPassGame = GameName.DEF;
    public GameMode waitingToPlayAllPassMode = GameMode.DEF;

    /// <exception cref="FormatException">The configuration is missing or wrong; the one before stays.</exception>
    public void Init4Dev()
    {
        InitGameCfg(Resources.Text(GameCfg.Path) ?? "");
        UpdateGameShowOrder();
    }

    public void InitGameCfg(string strJson) => cfgGame = GameCfg.Read(strJson, CharModel.inst.dicLevelData.Values);

    /// <summary>Lists the games that are there, so that no button leads nowhere.</summary>
    public void UpdateGameShowOrder()
    {
        var order = RmtCfg.inst.GameOrder ?? cfgGame.Order ?? [];
        arrGameShowOrder = [.. LobbyUtils.FormateRmtGameOrder(order).Where(GameManager.inst.IsPresent)];
        SendEvent(LobbyEvent.GAME_ORDER_CHANGE);
    }

    /// <summary>Puts the game first whose advertisement brought the player here, unless it is still locked.</summary>
    public List<int> FormateGameOrderFromImportAd(List<int> arrGameOrder)
    {
        var link = App.Store.Text(PrefsDef.AD_IMPORT_LINK);
        var index = link.Length == 0 ? -1
            : arrGameOrder.FindIndex(game => GetGameBrief((GameName)game).arrAdLinks.Any(ad => ad.Contains(link)));
        if (index < 0)
            return arrGameOrder;
        if (GetUnlockState((GameName)arrGameOrder[index]) != UnlockState.LOCK)
            return [arrGameOrder[index], .. arrGameOrder.Where((_, at) => at != index)];
        App.Store.Delete(PrefsDef.AD_IMPORT_LINK);
        return arrGameOrder;
    }

    public GameBrief GetGameBrief(GameName name) => cfgGame.arrGameBrief[(int)name];

    /// <summary>A mode's configuration; DEF stands for what is selected.</summary>
    public LevelInfo GetLevelInfo(GameMode mode, GameName name) => GetGameBrief(Chosen(name)).arrInfos[(int)Chosen(mode)];

    public bool HasNextMode(GameMode mode, GameName name) => (int)mode + 1 < GetGameBrief(Chosen(name)).arrInfos.Count;

    static GameName Chosen(GameName name) => name == GameName.DEF ? GameSltInfo.name : name;
    static GameMode Chosen(GameMode mode) => mode == GameMode.DEF ? GameSltInfo.mode : mode;
}
