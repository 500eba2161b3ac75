namespace Parlour;

/// <summary>Leads into the stages of Color Fill.</summary>
public sealed class ColorFillMain : IGameEntry
{
    public bool CanEnter(GameName game, GameMode mode, int stage) => ColorFillLoadTool.LoadLevelData((int)mode + 1, stage, game) != null;

    public void Enter()
    {
        if (ColorFillLoadTool.LoadLevelData((int)GameSltInfo.mode + 1, GameSltInfo.num, GameSltInfo.name) is not { } level)
            return;
        ColorFillModel.inst.SetLevelData(level);
        WindowManager.Close(WindowId.COLORFILL_MAIN);
        WindowManager.Open(WindowId.COLORFILL_MAIN);
        Message.Send(MsgType.ENTER_GAME);
    }
}
