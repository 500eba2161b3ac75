/*
 * Checks the settings window and the language window that opens from it. The tests click on rows
 * and compare the state shown there with the store, with CharModel or with the stage. Rows finds
 * the open window anew each time, so WindowManager.Open has to come before its first use. A new
 * language differs from the other settings, as it leads back through a fresh start of the lobby.
 */
using Parlour.UI.Common;

namespace Parlour.Tests;

public class SettingTests
{
    /// <summary>
    /// Fails if the settings window isn't open, for Get then has no content to give.
    /// </summary>
    static UISettingBtnFrame Rows => ((UISettingWindow)WindowManager.Get(WindowId.SETTING)!.ContentPane!).frmBtn;

    [Fact]
    public void Sound_is_switched_anywhere_on_its_row_and_follows_the_menu()
    {
        using var game = TestGame.InLobby(store => store.Set("mute", 1));
        WindowManager.Open(WindowId.SETTING);
        Assert.Equal("CLOSE", Rows.barSound.ctrlState.SelectedPage);
        // The button lies within the row, and both react to a click. If one click were handled by
        // both, the sound would be switched twice and the page would still be "CLOSE".
        HeadlessHost.Click(Rows.barSound.btnSound);
        Assert.Equal(("OPEN", 0), (Rows.barSound.ctrlState.SelectedPage, App.Store.Int("mute")));
        HeadlessHost.Click(Rows.barSound);
        Assert.Equal(("CLOSE", 1), (Rows.barSound.ctrlState.SelectedPage, App.Store.Int("mute")));
        // This switches the sound without a click on the window, and the open row has to show it
        // all the same.
        SoundTool.inst.SwitchMute();
        Assert.Equal("OPEN", Rows.barSound.ctrlState.SelectedPage);
    }

    [Fact]
    public void A_click_on_a_theme_puts_it_in_force()
    {
        using var game = TestGame.InLobby();
        WindowManager.Open(WindowId.SETTING);
        var list = Rows.frmGameTheme.lstTheme;
        // Writes a 1 for the theme in use and a 0 for the others, in the order NORMAL, CHRISTMAS,
        // NIGHT.
        string Used() => string.Join(' ', list.Children.Cast<UIGameThemePurchaseRender>().Select(row => row.btnUse.ctrlUse.SelectedIndex));
        Assert.Equal("1 0 0", Used());
        // The click goes to the whole row and not to the button in it.
        HeadlessHost.Click(list.GetChildAt(2));
        Assert.Equal(("0 0 1", GameTheme.NIGHT, "NIGHT"), (Used(), CharModel.inst.gameTheme, App.Stage.Palette.Name));
        // Each row keeps its own colours.
        Assert.Equal("CHRISTMAS", ((UIGameThemePurchaseRender)list.GetChildAt(1)).view.PaletteInForce.Name);
    }

    [Fact]
    public void Christmas_is_not_offered_in_Arabic()
    {
        using var game = TestGame.InLobby(store => store.Set("GameTheme", (int)GameTheme.CHRISTMAS));
        App.Host.Language = "ar";
        WindowManager.Open(WindowId.SETTING);
        Assert.Equal(["NORMAL", "NIGHT"], Rows.frmGameTheme.lstTheme.Children.Cast<UIGameThemePurchaseRender>()
            .Select(row => row.ctrlTheme.SelectedPage));
        // Leaving a theme out of the list doesn't take it from a player who already has it.
        Assert.Equal(GameTheme.CHRISTMAS, CharModel.inst.gameTheme);
    }

    [Fact]
    public void The_current_language_can_be_chosen_without_effect()
    {
        using var game = TestGame.InLobby();
        WindowManager.Open(WindowId.SETTING);
        HeadlessHost.Click(Rows.barLangue);
        var list = ((UILangueWindow)WindowManager.Get(WindowId.LANGUE)!.ContentPane!).lstLangue;
        Assert.Equal(("English", 0), (((UILangueRender)list.GetChildAt(0)).txtLangue.Text, list.SelectedIndex));
        // A click on the language in force changes nothing and leaves the window open. The back
        // key then closes this window alone, with the settings still open below.
        HeadlessHost.Click(list.GetChildAt(0));
        Assert.True(WindowManager.Opened(WindowId.LANGUE));
        HeadlessHost.Press(Key.Escape);
        Assert.False(WindowManager.Opened(WindowId.LANGUE));
        Assert.True(WindowManager.Opened(WindowId.SETTING));
    }

    [Fact]
    public void Another_language_starts_the_puzzle_side_anew()
    {
        using var game = TestGame.InLobby();
        // One that isn't offered.
        LangueModel.inst.langueCode = "de";
        WindowManager.Open(WindowId.LANGUE);
        var list = ((UILangueWindow)WindowManager.Get(WindowId.LANGUE)!.ContentPane!).lstLangue;
        // No row is marked when the language in force isn't in the list.
        Assert.Equal(-1, list.SelectedIndex);
        HeadlessHost.Click(list.GetChildAt(0));
        // Gives the restart time to end; by then the lobby is open again and the language window
        // is gone.
        HeadlessHost.Run(3);
        Assert.Equal(("en_US", SceneDef.LOBBY), (LangueModel.inst.langueCode, App.Scenes.Active));
        Assert.True(WindowManager.Opened(WindowId.LOBBY));
        Assert.False(WindowManager.Opened(WindowId.LANGUE));
    }
}
