namespace Parlour.OneLine;

/// <summary>Leads into the stages of OneLine and its extension.</summary>
public sealed class OneLineManager : IGameEntry
{
    public static string Path(GameName game, int level, int stage) =>
        $"bundle/{(game == GameName.ONE_LINE_EXTEND ? "OneLineExtend" : "OneLineStage")}/stage{level}_{stage}";

    /// <summary>The figure of a stage, or null when there is none or it can't be played.</summary>
    public static PathData? Load(GameName game, int level, int stage) => Resources.Read(Path(game, level, stage), text =>
    {
        var figure = new PathData();
        figure.ParseFromJson(text);
        return figure.Fault() is { } fault ? throw new FormatException(fault) : figure;
    });

    public bool CanEnter(GameName game, GameMode mode, int stage) => Load(game, (int)mode + 1, stage) != null;

    public void Enter()
    {
        WindowManager.Close(WindowId.OL_PLAY);
        WindowManager.Open(WindowId.OL_PLAY, null, (int)GameSltInfo.mode + 1, GameSltInfo.num);
        Message.Send(MsgType.ENTER_GAME);
    }
}
