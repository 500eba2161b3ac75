namespace Parlour;

/// <summary>Leads into the stages of Flow and of its extension.</summary>
public sealed class FlowManager : IGameEntry
{
    public bool CanEnter(GameName game, GameMode mode, int stage) => FlowIOManager.LoadLevelData(game, (int)mode + 1, stage) != null;

    public void Enter()
    {
        if (FlowIOManager.LoadLevelData(GameSltInfo.name, (int)GameSltInfo.mode + 1, GameSltInfo.num) is not { } level)
            return;
        // A file may have been copied from another place: the stage is the one that was chosen.
        (level.mode, level.level) = ((int)GameSltInfo.mode + 1, GameSltInfo.num);
        FlowModel.inst.levelData = level;
        WindowManager.Open(level.levelType == FlowLevelType.Hexes ? WindowId.FLOW_HEXES : WindowId.FLOW_RECT);
        Message.Send(MsgType.ENTER_GAME);
    }
}
