/*
 * Lists for each ability the games that train it, without those that IsExtendGame picks out, and
 * fits the frame to the text.
 */
using Parlour.UI.Brain;

namespace Parlour;

/// <summary>Tells which puzzles train what.</summary>
public sealed class BrainTipWindow : WindowExtend
{
    public BrainTipWindow() => Modal = true;

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        var text = ((UIBrainTipFrame)ContentPane!).txtBrainGames;
        // Taken before the text changes: a frame of 300 with a text of 40 keeps 260 around it, so
        // a text of 100 makes the frame 360.
        var above = ContentPane.Height - text.Height;
        text.Text = string.Join('\n', BrainModel.inst.arrBrainType.Select(Line));
        // The frame grows with the text.
        ContentPane.Height = above + text.Height;
        Center();
    }

    static string Line(BrainType type)
    {
        var games = LobbyModel.inst.arrGameShowOrder
            .Where(game => game != GameName.DEF && !LobbyUtils.IsExtendGame(game) && LobbyModel.inst.GetGameBrief(game).brainType == type);
        return $"[b]{BrainModel.inst.GetBrainTypeDesc(type)}[/b]: {string.Join(", ", games.Select(LobbyUtils.GetGameName))}";
    }
}
