namespace Parlour;

/// <summary>Leads into the stages of Fill One Line.</summary>
public sealed class FillOneLineMain : IGameEntry
{
    public bool CanEnter(GameName game, GameMode mode, int stage) => ColorFillLoadTool.LoadLevelData((int)mode + 1, stage, game) != null;

    public void Enter()
    {
        if (ColorFillLoadTool.LoadLevelData((int)GameSltInfo.mode + 1, GameSltInfo.num, GameSltInfo.name) is not { } level)
            return;
        FillOneLineModel.inst.SetLevelData(level);
        WindowManager.Close(WindowId.FILL_ONE_LINE);
        WindowManager.Open(WindowId.FILL_ONE_LINE);
        Message.Send(MsgType.ENTER_GAME);
    }
}
