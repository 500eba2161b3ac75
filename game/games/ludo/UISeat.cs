using Parlour.Ludo;

namespace Parlour.UI.Ludo;

/// <summary>A player's place beside the board, with the die while it has the turn.</summary>
public partial class UISeat
{
    const float TumblingScale = 1.25f;

    /// Beside the die there is room for so many letters in the size of a title.
    const int MostBrief = 6;

    static readonly string[] Faces = [.. Enumerable.Range(1, 6).Select(face => $"pictures/boards/die-bone-{face}")],
        Frames = [.. Enumerable.Range(1, 8).Select(frame => $"pictures/boards/ludo-roll-{frame}")];

    Tween? nodding;

    Graph[] Homes => [home0, home1, home2, home3];

    /// <summary>The page for a name: beside the die there is room for so many letters in the usual size.</summary>
    public static string LengthOf(string name) => name.Length > 10 ? "long" : "short";

    /// <summary>Somebody sits here.</summary>
    /// <param name="tokensToWin">Each has a circle, which fills when it is home.</param>
    public void Sit(OfflinePlayerManager player, string name, int tokensToWin)
    {
        color.SelectedIndex = DiceHandler.color.SelectedIndex = player.myTokensColor;
        (playerName.Text, length.SelectedPage) = (name, name.Length > MostBrief ? LengthOf(name) : "brief");
        state.SelectedPage = "waits";
        DiceHandler.DiceSprite.Address = Faces[0];
        ShowTurnIndicator(false);
        foreach (var (i, home) in Homes.Index())
            home.Visible = i < tokensToWin;
        ShowTokensHome(0);
    }

    public void ShowTokensHome(int count)
    {
        foreach (var (i, home) in Homes.Index())
            home.Color = i < count ? $"@ludo.{color.SelectedPage}" : Color.Clear;
    }

    /// <summary>The die lies ready.</summary>
    public void BeginTurn()
    {
        state.SelectedPage = "turn";
        DiceHandler.DiceSprite.Alpha = 1;
    }

    public void EndTurn()
    {
        if (state.SelectedPage == "turn")
            state.SelectedPage = "waits";
        ShowTurnIndicator(false);
    }

    /// <summary>Now and then an arrow nods towards the die of a player who may roll.</summary>
    public void ShowTurnIndicator(bool isShown)
    {
        var arrow = Image_ArrowTurnIndicator;
        arrow.Visible = isShown;
        nodding?.Kill();
        if (!isShown)
            return;
        // There is room between the seat and the board.
        var isAbove = Y < Parent!.Height / 2;
        (arrow.Y, arrow.Rotation) = isAbove ? (86, -90) : (-32, 90);
        nodding = Tween.Run(t => arrow.Show(new(Y: MathF.Sin(MathF.PI * t) * (isAbove ? 8 : -8))), 3).By(Eases.Early(0.2f))
            .Loop(-1).For(arrow);
    }

    /// <summary>The die tumbles, shows the roll, and turns pale: it is used.</summary>
    public IEnumerable<Wait> PlayDiceAnimation(int value)
    {
        const float rest = 0.2250386f, growth = 0.02f;
        var (sprite, scale) = (DiceHandler.DiceSprite, rest);
        for (var i = 0; i < Frames.Length; i++)
        {
            scale += i < 4 ? growth : -growth;
            sprite.Address = Frames[i];
            sprite.SetScale(TumblingScale * scale / rest);
            yield return Wait.Seconds(0.05f);
        }

        sprite.SetScale(1);
        (sprite.Address, sprite.Alpha) = (Faces[value - 1], 0.5f);
    }
}
