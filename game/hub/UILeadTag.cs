namespace Parlour.UI.Hub;

/// <summary>Names the next stage of the game that was played last, and plays it. The tile around leads to the game's modes.</summary>
public partial class UILeadTag
{
    public void Show(GameName game)
    {
        if (LobbyUtils.ModeToGoOnWith(game) is not { } next)
            return;
        var passed = LobbyModel.inst.GetPassStageNum(game, next.mode);
        Visible = !LobbyUtils.EndsTrial(game, next.mode, passed);
        stage.Text = (passed + 1).ToString();
        Click.Add(click =>
        {
            click.StopPropagation();
            LobbyUtils.JoinGame(passed + 1, next.mode, game);
        });
    }
}
