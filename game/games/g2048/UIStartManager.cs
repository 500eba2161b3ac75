using Parlour.G2048;
using Parlour.UI.Board;

namespace Parlour.UI.G2048;

/// <summary>The start screen: the four boards in a ring, and the way into the one in front.</summary>
public partial class UIStartManager
{
    const float delay_anim = 0.3f;

    /// From one board's middle to the next.
    const float Spacing = 410;

    MenuManager mm = null!;
    UIPreview[] Grid = [];
    UIDot[] dots = [];
    Tween? turn;

    static StaticData2048 data => StaticData2048.inst;
    static bool thereIsSaved => data.savedgrid[data._gridType].Length > 0;

    public void Initialize(MenuManager menu)
    {
        mm = menu;
        Grid = [GridBody.grid0, GridBody.grid1, GridBody.grid2, GridBody.grid3];
        dots = [dot0, dot1, dot2, dot3];
        btnHome.Click.Add(mm.GoHome);
        btnPrevious.Click.Add(() => ChangeType(-1));
        btnNext.Click.Add(() => ChangeType(1));
        foreach (var (type, board) in Grid.Index())
            board.Click.Add(() => Choose(type));
        PlayButton.Click.Add(() => LaunchGrid(true));
        mm.AskTwice(NewGameButton, () => LaunchGrid(false));
        btnTuto.Click.Add(mm.OpenTutoPopUp);
        btnSettings.Click.Add(mm.OpenSettingsScreen);
    }

    /// <summary>Shows the chosen size and what waits there.</summary>
    public void UpdateDisplay()
    {
        for (var type = 0; type < Grid.Length; type++)
            Grid[type].Show(type);
        Place(data._gridType);
        PlayButton.state.SelectedIndex = thereIsSaved ? 1 : 0;
        NewGameButton.SetScale(thereIsSaved ? 1 : 0);
    }

    /// <summary>Turns the ring by one board. A turn on its way comes to its end first.</summary>
    public void ChangeType(int add)
    {
        turn?.Kill(toEnd: true);
        var (from, wasSaved) = (data._gridType, thereIsSaved);
        data._gridType = (from + add + Grid.Length) % Grid.Length;
        mm.PlaySound("change", 0.5f);
        // A question about the last board isn't one about this.
        NewGameButton.Title = "New game";
        turn = Tween.Run(t =>
        {
            Place(from + add * t);
            if (thereIsSaved != wasSaved)
                ChangeButtons(t);
        }, delay_anim).By(Eases.Linear).For(this).OnComplete(UpdateDisplay);
    }

    /// <summary>Brings a board to the front that stands beside it.</summary>
    void Choose(int type)
    {
        if (type == data._gridType)
            return;
        ChangeType((int)Aside(type, data._gridType));
        // The next one comes to where this one stood: the second half of a double click isn't meant for it.
        App.Stage.ScreenChanged();
    }

    void LaunchGrid(bool load)
    {
        turn?.Kill(toEnd: true);
        AdsAll.Instance.ShowInterstitial();
        mm.LoadBoard(load);
    }

    /// <summary>"New game" shrinks in the first half of a turn, or grows in the second.</summary>
    void ChangeButtons(float t)
    {
        var isSaved = thereIsSaved;
        PlayButton.state.SelectedIndex = (t < 0.5f) != isSaved ? 1 : 0;
        NewGameButton.SetScale(isSaved ? Curves2048.button(Math.Max(0, t * 2 - 1)) : 1 - Curves2048.popOut(Math.Min(1, t * 2)));
    }

    /// <summary>How many places a board is to the right of the front, by the shorter way round.</summary>
    float Aside(int type, float front) => MathF.IEEERemainder(type - front, Grid.Length);

    /// <summary>Stands the ring so that a board is in front, or two are on their way there and back.</summary>
    void Place(float front)
    {
        for (var type = 0; type < Grid.Length; type++)
        {
            // Two boards stand beside the one in front, the last fades on its way behind it.
            var aside = Aside(type, front);
            var (card, far) = (Grid[type], Math.Abs(aside));
            card.X = (Width - card.Width) / 2 + aside * Spacing;
            card.SetScale(1 - 0.25f * Math.Min(1, far));
            card.Alpha = far < 1 ? 1 - 0.4f * far : 1.2f - 0.6f * far;
            card.Visible = far < 2;
            dots[type].state.SelectedIndex = far < 0.5f ? 1 : 0;
        }
    }
}
