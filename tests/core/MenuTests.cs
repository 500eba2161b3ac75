/*
 * Opens the menu in a TestGame that begins in the lobby, and checks what it shows and where its
 * buttons lead. The tests reach it through Menu, which looks the window up at each use and so
 * works only while the menu stands. HeadlessHost presses the controls, and the outcome is read
 * from the controls themselves, the messages sent or the windows open.
 */
using Parlour.UI.Common;

namespace Parlour.Tests;

public class MenuTests
{
    static UIMenuFrame Menu => (UIMenuFrame)WindowManager.Get(WindowId.MENU)!.ContentPane!;

    [Fact]
    public void Clocks_hear_once_that_the_menu_comes_and_once_that_it_goes()
    {
        using var game = TestGame.InLobby();
        var told = new List<string>();
        Message.AddListener(MsgType.MENU_OPEN, _ => told.Add("open"));
        Message.AddListener(MsgType.MENU_CLOSE, _ => told.Add("close"));

        foreach (var way in (string[])["btnResume", "frmBg.btnClose"])
        {
            WindowManager.Open(WindowId.MENU);
            HeadlessHost.Run(0.5f);
            // Beside the menu nothing happens.
            HeadlessHost.Click(new SKPoint(20, 1100));
            HeadlessHost.Click(Menu.Find(way)!);
        }

        WindowManager.Open(WindowId.MENU);
        HeadlessHost.Press(Key.Escape);
        // Three openings, left by two buttons and by Escape, give three pairs; a message sent
        // twice would lengthen the list.
        Assert.Equal(["open", "close", "open", "close", "open", "close"], told);
    }

    [Fact]
    public void The_sound_button_shows_what_is()
    {
        using var game = TestGame.InLobby(store => store.Set("mute", 1));
        WindowManager.Open(WindowId.MENU);
        Assert.True(Menu.btnSound.icon_sound_close.Visible && !Menu.btnSound.icon_sound_open.Visible);
        HeadlessHost.Click(Menu.btnSound);
        Assert.True(!Menu.btnSound.icon_sound_close.Visible && Menu.btnSound.icon_sound_open.Visible);
    }

    [Theory]
    [InlineData(GameName.ONE_LINE, "green")]
    [InlineData(GameName.ONE_LINE_EXTEND, "blue")]
    [InlineData(GameName.COLOR_FILL, "red")]
    [InlineData(GameName.PLUMBER, "plumber")]
    public void It_wears_the_colour_of_the_game(GameName name, string page)
    {
        using var game = TestGame.InLobby();
        // The game is selected before the menu opens, since the colours are checked right after
        // the opening.
        GameSltInfo.name = name;
        WindowManager.Open(WindowId.MENU);
        Assert.Equal((page, page), (Menu.frmBg.ctrlState.SelectedPage, Menu.btnHome.btnSelect.colorType.SelectedPage));
    }

    [Theory]
    [InlineData("btnLevelSelect", WindowId.LB_GAME_STAGE)]
    [InlineData("btnHome", WindowId.LOBBY)]
    public void It_leads_out_of_the_game(string button, WindowId where)
    {
        using var game = TestGame.InLobby();
        FakePuzzle.Add();
        // A stage must be under way, so that leaving it can be seen: both the puzzle and the menu
        // have to be gone afterwards.
        LobbyUtils.JoinGame(2, GameMode.EASY, GameName.FLOW);
        WindowManager.Open(WindowId.MENU);
        HeadlessHost.Click(Menu.Find(button)!);
        Assert.True(WindowManager.Opened(where));
        Assert.False(WindowManager.Opened(FakePuzzle.Window) || WindowManager.Opened(WindowId.MENU));
    }
}
