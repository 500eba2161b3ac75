/*
 * Shows the simulated rank list and moves the player's row from the bottom up to its rank. OnInit
 * fills the rows and scrolls to the end before it starts the animation, because the animation
 * reads its starting positions from that layout. The overtaken rows slide down meanwhile, and the
 * place numbers are rewritten only at the end. The row array keeps its first order throughout, so
 * the player's row is its last entry wherever it stands on screen.
 */
using Parlour.UI.Brain;

namespace Parlour;

/// <summary>A rank list for the game that the player is at. The player's row comes in last and climbs to its place.</summary>
public sealed class BrainRankWindow : WindowExtend
{
    const float GrowSeconds = 0.5f, SecondsPerPlace = 0.05f, Grown = 1.2f;

    /// Rows in view above the player's when it has arrived.
    const int RowsAbove = 3;

    /// So much is to be seen above them: the list goes on there.
    const float Glimpse = 20;

    int _selfRank;
    UIBrainRankRender[] _lstBrainRankRender = [];
    ScrollPane pane = null!;
    Sequence? _seqRankUpEffect;

    public BrainRankWindow() => Modal = true;

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        var game = LobbyUtils.CurrentGame;
        var players = BrainModel.inst.SimulateBrainRank(LobbyModel.inst, NpcModel.inst, game, out _selfRank);
        var _frmBrainRank = (UIBrainRankFrame)ContentPane!;
        _frmBrainRank.frame.Title = BrainModel.inst.GetBrainTypeDesc(LobbyModel.inst.GetGameBrief(game).brainType);
        _lstBrainRankRender = [.. _frmBrainRank.frmRenders.Children.OfType<UIBrainRankRender>()];
        pane = _frmBrainRank.frmRenders.ScrollPane!;
        InitRankList(players);
        ShowRankUpEffect();
    }

    protected override void OnDispose()
    {
        _seqRankUpEffect?.Complete();
        base.OnDispose();
    }

    void InitRankList(List<PlayerBrainData> players)
    {
        // Rows and players are paired by index and the player is last in the list, so the layout
        // needs exactly as many rows as the list has entries.
        for (var i = 0; i < _lstBrainRankRender.Length; i++)
        {
            var row = _lstBrainRankRender[i];
            row.ctrlIsSelf.SelectedIndex = i == players.Count - 1 ? 1 : 0;
            row.txtName.Text = players[i].name ?? "";
            row.txtBrain.Text = players[i].brain.ToString();
            ShowPlace(row, i + 1);
        }
        pane.PosY = pane.MaxY;
    }

    static void ShowPlace(UIBrainRankRender row, int place)
    {
        row.ctrlRank.SelectedIndex = place <= 3 ? place : 0;
        row.txtRank.Text = row.txtRank2.Text = place.ToString();
    }

    void ShowRankUpEffect()
    {
        var rows = _lstBrainRankRender;
        var self = rows[^1];
        var pitch = rows[1].Y - rows[0].Y;
        var seconds = (rows.Length - _selfRank) * SecondsPerPlace;
        var (selfFrom, selfTo) = (self.Y, rows[_selfRank - 1].Y);
        // With 15 rows and rank 9 these are the rows at indexes 8 to 13; the six of them each move
        // down one pitch, and the climb takes 6 × 0.05 = 0.3 seconds.
        var passed = rows[(_selfRank - 1)..^1].Select(row => (Row: row, From: row.Y)).ToArray();
        var viewFrom = pane.PosY;
        // Rank 9 scrolls to the row at index 5; ranks 1 to 4 all use the first row.
        var viewTo = Math.Clamp(rows[Math.Max(0, _selfRank - 1 - RowsAbove)].Y - Glimpse, 0, pane.MaxY);
        self.Parent!.MoveToFront(self);

        _seqRankUpEffect = Tween.Sequence().For(this)
            .Append(Tween.Run(t => self.SetScale(1 + (Grown - 1) * t), GrowSeconds).By(Eases.QuadIn))
            .Pause(GrowSeconds)
            .Append(Tween.Run(t =>
            {
                self.Y = selfFrom + (selfTo - selfFrom) * t;
                foreach (var (row, from) in passed)
                    row.Y = from + pitch * t;
                pane.PosY = viewFrom + (viewTo - viewFrom) * t;
            }, seconds).By(Eases.Linear))
            .Append(Tween.Run(t => self.SetScale(Grown - (Grown - 1) * t), GrowSeconds).By(Eases.BackIn))
            .Call(UpdateRankList);
    }

    /// <summary>The rows stand in their new order; now they also say so.</summary>
    void UpdateRankList()
    {
        // For rank 9 the row at index 7 keeps place 8, and the one at index 8 now says 10.
        for (var i = 0; i < _lstBrainRankRender.Length - 1; i++)
            ShowPlace(_lstBrainRankRender[i], i + 1 >= _selfRank ? i + 2 : i + 1);
        ShowPlace(_lstBrainRankRender[^1], _selfRank);
    }
}
