/*
 * Plays the 2048 game through its real screens without a window and checks what a player would
 * see, hear and find stored. A test seeds the store through Open or Play, sends clicks, keys or
 * drags, and lets simulated time run until the animations it waits for are over. It then compares
 * page, score, sounds and the stored board. The application, its scenes and StaticData2048 are
 * static and shared, so a TestGame has to exist before Enter and is disposed before the next one
 * starts. Boards are written as text, which makes the outcome of a move predictable.
 */
using Parlour.G2048;
using Parlour.Tests.Puzzles;

namespace Parlour.Tests;

public class Board2048Tests
{
    /// <summary>
    /// Sixteen cells row by row, then the score, joined by hyphens. Left merges the first two
    /// cells, so the row becomes 4-0-0-0 plus a new cell somewhere on the board, and the score goes
    /// from 500 to 504.
    /// </summary>
    const string Easy = "2-2-0-0-0-0-0-0-0-0-0-0-0-0-0-0-500";

    /// The only move is to the left, and no cell that may come then has an equal neighbour.
    const string LastMove = "2-4-2-4-4-2-4-2-2-4-2-64-0-32-8-128-900";

    /// The same with a merge, which ends the game with 1,156 points.
    const string LastMerge = "2-4-2-4-4-2-4-2-2-4-2-64-128-128-8-32-900";

    /// <summary>
    /// Read anew at each use, because leaving and entering the game changes the scene. Single
    /// throws unless there is exactly one MenuManager, so Menu, and with it Page, Score and Grid,
    /// can't be used before Enter.
    /// </summary>
    static StaticData2048 Data => StaticData2048.inst;
    static MenuManager Menu => App.Scenes.Objects.OfType<MenuManager>().Single();
    static string Page => Menu.ui.screen.SelectedPage;
    static string Score => Menu.ui.board.scoreText.Text;

    /// <summary>The board as it would be stored now.</summary>
    static string Grid
    {
        get
        {
            // Saving first brings the stored text up to date with the cells. Tests that want to
            // see what the game has saved by itself read Data.savedgrid directly instead.
            Menu.SaveNow();
            return Data.savedgrid[Data._gridType];
        }
    }

    /// <summary>Enters the game from the hub, on the start screen, with a saved board of 4 by 4.</summary>
    static TestGame Open(string grid, int best = 600, int losses = 0)
    {
        // The store is filled before the game is entered, so the menu finds the saved board and
        // best score when it starts up.
        var game = new TestGame(store =>
        {
            store.Set("2048.json_save", "{\"s\":0}");
            // The key "0" is the index of the board type, here 4 by 4. Other types get neither a
            // best score nor a board, so they count as never played.
            store.Set("2048.json_history", $"{{\"v\":0,\"g\":0,\"b\":{{\"0\":{best}}},\"l\":{{\"0\":\"{grid}\"}}}}");
            store.Set("losses", losses);
        });
        Enter();
        return game;
    }

    static void Enter()
    {
        MyMainAll.Instance.Play(Board2048.Game);
        // Half a second lets the change of scene end; only then can Menu be relied on.
        HeadlessHost.Run(0.5f);
    }

    static void Leave()
    {
        MainAll.BackMM();
        HeadlessHost.Run(0.5f);
    }

    /// <summary>
    /// The wait is simulated time after the click, by default enough for a panel to open or close.
    /// Tests pass a shorter one to look at, or press into, a running animation.
    /// </summary>
    static void Click(Element element, float wait = 1)
    {
        HeadlessHost.Click(element);
        HeadlessHost.Run(wait);
    }

    /// <summary>
    /// Goes one step further than Open: the play button continues the saved board, so arrow keys
    /// reach the cells at once.
    /// </summary>
    static TestGame Play(string grid, int best = 600, int losses = 0)
    {
        var game = Open(grid, best, losses);
        Click(Menu.ui.StartContainer.PlayButton);
        return game;
    }

    /// <summary>Another run of the program, on the stored board.</summary>
    static TestGame GoOn(Dictionary<string, object> stored)
    {
        // The TestGame before this one must be disposed already. Nothing is carried over but the
        // store, so whatever the new run knows has been saved.
        var game = new TestGame(store => TestGame.Restore(store, stored));
        Enter();
        Click(Menu.ui.StartContainer.PlayButton);
        return game;
    }

    /// <summary>
    /// Expects a board that ends with a move to the left, such as LastMerge. Fanfares are counted
    /// over the whole life of the given TestGame, not just this move, so a second call on the same
    /// one would count the first fanfare again.
    /// </summary>
    static void Lose(TestGame game, string title, int fanfares)
    {
        HeadlessHost.Press(Key.Left);
        HeadlessHost.Run(2);
        Assert.Equal((title, fanfares),
            (Menu.ui.LostContainer.LostBody.titleText.Text, game.Sounds.Count(sound => sound == "Sound/G2048/best")));
    }

    /// <summary>White digits are large enough for 3 : 1; dark ones have more.</summary>
    [Fact]
    public void Every_number_can_be_read_in_every_theme() =>
        Assert.Empty(from theme in Enumerable.Range(0, ThemeManager.Count)
                     from power in Enumerable.Range(1, 30)
                     let colors = ThemeManager.Get(theme)
                     let contrast = ColorTests.Contrast(ThemeManager.TextOf(1 << power, colors), ThemeManager.ColorOf(1 << power, colors))
                     where contrast < 3
                     select $"theme {theme}, {1 << power}: {contrast:0.0}");

    [Fact]
    public void A_game_that_is_left_within_a_move_goes_on_behind_it()
    {
        using var game = Play(Easy);
        HeadlessHost.Press(Key.Left);
        // Pausing straight after the key, with no time run, catches the move while its animation
        // is still under way. The move must already count in full: merged cell, new cell and
        // score.
        App.Current.Pause(true);
        App.Current.Pause(false);
        Assert.Equal("504", Score);
        Assert.StartsWith("4-", Grid);
        // The last field is the score and is skipped. Two cells remain: the merged 4 and the one
        // that came after the move.
        Assert.Equal(2, Grid.Split('-').SkipLast(1).Count(number => number != "0"));
        Assert.Contains(Grid, App.Store.Text("2048.json_history"));

        HeadlessHost.Press(Key.Right);
        Leave();
        // Taken from the data and not through Grid, so that it shows what leaving itself has
        // saved, without the help of SaveNow.
        var left = Data.savedgrid[0];
        Assert.Equal((SceneDef.LOBBY, 0), (App.Scenes.Active, ((SilentSpeaker)App.Host.Speaker).Playing));
        Enter();
        // Entering again leads straight to the board, not to the start screen, when the game was
        // left from there.
        Assert.Equal(("board", left), (Page, Grid));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_new_game_is_kept_from_its_first_cells_on()
    {
        using var game = Open(Easy);
        Click(Menu.ui.StartContainer.NewGameButton);
        // The first click only asks; the saved game is given up by the second.
        Assert.Equal("start", Page);
        Click(Menu.ui.StartContainer.NewGameButton);
        Assert.Equal(("board", "0"), (Page, Score));
        var fresh = Grid;

        Leave();
        Enter();
        Assert.Equal(fresh, Grid);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        Assert.Equal(("start", "Continue"), (Page, Menu.ui.StartContainer.PlayButton.playText.Text));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Assert.Equal(SceneDef.LOBBY, App.Scenes.Active);
    }

    /// <summary>
    /// The numbers after the first are x and y offsets, each pair measured from the start point and
    /// not from the pair before. Exactly 60 is too short, 61 is enough, and 61 both ways is a tie
    /// without a direction. The last case wanders on through (100, 0), (100, -200) and (-200, -200)
    /// in one touch and still makes a single move.
    /// </summary>
    [Theory]
    [InlineData(0, 60, 0)]
    [InlineData(1, 61, 0)]
    [InlineData(0, 61, 61)]
    [InlineData(1, 0, -61)]
    [InlineData(1, 100, 0, 100, -200, -200, -200)]
    public void A_touch_makes_one_move_after_more_than_sixty_units(int moves, params int[] way)
    {
        using var game = Play("0-2-0-0-0-0-0-0-0-0-0-0-0-0-0-0-0");
        var start = new SKPoint(320, 600);
        HeadlessHost.Drag([start, .. way.Chunk(2).Select(step => start + new SKPoint(step[0], step[1]))]);
        HeadlessHost.Run(0.5f);
        // The board holds a single cell, and a move gives one sound, either move or merge, so
        // counting both kinds counts the moves.
        Assert.Equal(moves, game.Sounds.Count(sound => sound is "Sound/G2048/move" or "Sound/G2048/merge"));
    }

    [Fact]
    public void The_arrow_keys_belong_to_the_board_only_while_nothing_covers_it()
    {
        using var game = Play("128-128-2-2-0-0-0-0-0-0-0-0-0-0-0-0-0");
        Click(Menu.ui.board.btnSettings);
        HeadlessHost.Press(Key.Left);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);

        // The score is still 0, so the arrow pressed over the settings was dropped and not kept
        // for later.
        Assert.Equal(("board", "0"), (Page, Score));
        HeadlessHost.Press(Key.Left);
        HeadlessHost.Run(1);
        // 128 + 128 gives 256 and 2 + 2 gives 4, together 260 points. The 256 also brings up the
        // milestone, which covers the board for the next key.
        Assert.Equal(("260", 256), (Score, Menu.ui.MilestoneBody.NumberCell.Value));
        HeadlessHost.Press(Key.Right);
        HeadlessHost.Run(1);
        Assert.StartsWith("256-4-", Grid);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        HeadlessHost.Press(Key.Right);
        HeadlessHost.Run(1);
        // Only one cell has been added so far, so the first row of 256 and 4 still has a gap and a
        // move to the right must shift it.
        Assert.False(Grid.StartsWith("256-4-"));
    }

    [Fact]
    public void An_arrow_key_that_is_pressed_twice_within_one_frame_makes_two_moves()
    {
        using var game = Play("2-2-4-0-0-0-0-0-0-0-0-0-0-0-0-0-0");
        // Both keys are posted before any frame runs. The first makes 4-4 for 4 points, the second
        // makes 8 for 8 more, 12 in all; with one press lost the score would stay at 4.
        App.Input.PostKey(Key.Left);
        App.Input.PostKey(Key.Left);
        HeadlessHost.Run(0.5f);
        Assert.Equal("12", Score);
    }

    /// <summary>A press every 0.15 s comes before the last move has ended, and counts all the same.</summary>
    [Fact]
    public void A_hasty_player_comes_to_the_end_of_a_game_without_losing_a_press()
    {
        using var game = Open(Easy);
        // Turns to the board type with index 1, for which Open has stored nothing. Hence the index
        // 1 in all that follows.
        Click(Menu.ui.StartContainer.btnNext);
        Click(Menu.ui.StartContainer.PlayButton);
        var (moves, lost) = (0, Menu.ui.LostContainer);
        for (var press = 0; !lost.Visible; press++)
        {
            // Random play has no fixed length, so the bound makes the test fail rather than run
            // forever if the result never shows.
            Assert.InRange(press, 0, 20_000);
            var (key, move) = (press % 4) switch
            {
                0 => (Key.Left, Grid2048.Left),
                1 => (Key.Down, Grid2048.Down),
                2 => (Key.Right, Grid2048.Right),
                _ => (Key.Up, Grid2048.Up),
            };
            HeadlessHost.Press(key);
            // A milestone takes the arrow key for itself, so that press isn't counted as a move;
            // Enter closes it for the next round.
            if (Menu.HasPopUp)
                HeadlessHost.Press(Key.Enter);
            else if (!lost.Visible)
            {
                // What has been saved by now is the board that this press met.
                var board = new Grid2048(GridManager2048.Types[1], Random.Shared);
                Assert.True(board.LoadGrid(Data.savedgrid[1]));
                Assert.Contains($"\"{Data.savedgrid[1]}\"", App.Store.Text("2048.json_history"));
                // The move is repeated on a copy of the board to learn whether it changes
                // anything. A press against a full side doesn't, and must not be expected to
                // sound. The copy's random new cell is of no account, as the next round loads the
                // saved board again.
                moves += board.ManageMoveCells(move) ? 1 : 0;
            }
            // The press has already taken one step of time, which is subtracted to keep the
            // presses 0.15 s apart.
            HeadlessHost.Run(0.15f - Time.Step);
        }

        // The prefix takes in the sounds of moves and merges; the music tracks start with the same
        // letter and are left out.
        Assert.Equal(moves, game.Sounds.Count(sound => sound.StartsWith("Sound/G2048/m") && !sound.Contains("music")));
        // This type had no best score, so the first lost game sets it. N0 adds the thousands
        // separators that the label shows.
        Assert.Equal(lost.LostBody.Score.scoreText2.Text, Data._bestScore[1].ToString("N0"));
        Assert.Contains("\"1\":\"\"", App.Store.Text("2048.json_history"));
    }

    [Fact]
    public void A_milestone_shows_even_while_the_last_one_closes()
    {
        using var game = Play("128-128-128-128-0-0-0-0-0-0-0-0-0-0-0-0-0");
        HeadlessHost.Press(Key.Left);
        HeadlessHost.Run(1);
        HeadlessHost.Press(Key.Enter);
        // Pressed right after Enter, while the milestone for 256 is still closing. The end of that
        // closing must not hide the new one for 512.
        HeadlessHost.Press(Key.Left);
        HeadlessHost.Run(0.4f);
        var cell = Menu.ui.MilestoneBody.NumberCell;
        // After 0.4 s the cell hasn't reached full size, which proves that the opening animation
        // was started anew.
        Assert.True(cell.ScaleX < 1);
        HeadlessHost.Run(0.6f);
        Assert.Equal((true, 512, 1), (Menu.ui.MilestoneBody.Visible, cell.Value, cell.ScaleX));
    }

    [Theory]
    [InlineData(700, true)]
    // The first game of a size always beats nothing.
    [InlineData(0, false)]
    public void A_lost_game_counts_asks_to_rate_and_can_go_one_move_back(int best, bool isCelebrated)
    {
        // Six losses are stored, so this one is the seventh, at which the question to rate comes
        // up.
        using var game = Play(LastMove, best, losses: 6);
        HeadlessHost.Press(Key.Left);
        HeadlessHost.Run(2);
        var lost = Menu.ui.LostContainer.LostBody;
        Assert.Equal(("Nice game!", "900"), (lost.titleText.Text, lost.Score.scoreText2.Text));
        Assert.Equal(isCelebrated, game.Sounds.Contains("Sound/G2048/best"));
        Assert.True(Menu.ui.RateBody.Visible);
        Assert.Equal(7, App.Store.Int("losses"));
        Assert.Contains("\"b\":{\"0\":900},\"l\":{\"0\":\"\"}", App.Store.Text("2048.json_history"));

        // The rating question lies over the result, so it has to be closed before the button below
        // can be clicked.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        Click(lost.btnPreviousMove);
        // Taking the move back restores the board but not the count of losses, which stays at 7.
        Assert.Equal((LastMove, 7), (Grid, App.Store.Int("losses")));

        HeadlessHost.Press(Key.Left);
        HeadlessHost.Run(2);
        // The stored best is 900 by now, the same as the score. The title stays only if the game
        // is measured against the best from before it.
        Assert.Equal("Nice game!", Menu.ui.LostContainer.LostBody.titleText.Text);
    }

    /// <summary>
    /// The game ends with 900 + 256 = 1156. That beats 1000, but merely equals 1156, which is no
    /// record. Against 0 the title is the friendly one, yet without a fanfare, as there was nothing
    /// to beat.
    /// </summary>
    [Theory]
    [InlineData(1000, "Nice game!", 1)]
    [InlineData(1156, "You lost!", 0)]
    // The first game of a size.
    [InlineData(0, "Nice game!", 0)]
    public void A_score_that_has_passed_the_best_is_a_record_with_one_fanfare_also_after_a_move_back(int best, string title, int fanfares)
    {
        Dictionary<string, object> stored;
        using (var game = Play(LastMerge, best))
        {
            Lose(game, title, fanfares);
            Click(Menu.ui.LostContainer.LostBody.btnPreviousMove);
            // Copied after the move back, so the next run starts on LastMerge and ends the same
            // game a second time.
            stored = TestGame.Stored();
        }
        using var next = GoOn(stored);
        // The title is the same as before, but no fanfare is due in any case: that the record has
        // been celebrated must outlast a restart.
        Lose(next, title, 0);
    }

    [Fact]
    public void A_first_game_that_was_given_up_has_left_a_score_to_beat()
    {
        Dictionary<string, object> stored;
        using (Play(Easy, best: 0))
        {
            HeadlessHost.Press(Key.Left);
            HeadlessHost.Run(1);
            Click(Menu.ui.board.btnNewGame);
            // The second click confirms, and the first game is given up with 504 points. That
            // score has to become the one to beat.
            Click(Menu.ui.board.btnNewGame);
            var second = Grid;
            // The first game of another size changes nothing for this one.
            Click(Menu.ui.board.btnMenu);
            Click(Menu.ui.StartContainer.btnNext);
            Click(Menu.ui.StartContainer.PlayButton);
            stored = TestGame.Stored();
            // Puts the nearly finished board in place of the fresh one, found by its exact text,
            // and sets "g" back from 1 to 0 because the other size was chosen last.
            stored["2048.json_history"] = ((string)stored["2048.json_history"]).Replace(second, LastMerge).Replace("\"g\":1", "\"g\":0");
        }
        using var game = GoOn(stored);
        // 1156 beats 504. The fanfare is the proof, since a first game with nothing to beat would
        // get the title without it.
        Lose(game, "Nice game!", 1);
    }

    [Fact]
    public void The_result_grows_over_the_last_board_and_takes_a_press_at_once()
    {
        using var game = Play(LastMove);
        HeadlessHost.Press(Key.Left);
        var lost = Menu.ui.LostContainer;
        // Goes on step by step to stop at the very frame in which the result appears; a longer run
        // would miss the start of its growth.
        while (!lost.Visible)
            HeadlessHost.Run(Time.Step);
        HeadlessHost.Run(0.05f);
        // After 0.05 s the panel is still small and its shade faint, so the click below hits a
        // button in motion.
        Assert.True(lost.LostBody.Motion is { Scale: < 0.6f } && lost.shade.Alpha < 0.3f);
        Click(lost.LostBody.btnPreviousMove);
        Assert.Equal((LastMove, false), (Grid, Menu.ui.LostContainer.Visible));
    }

    [Fact]
    public void The_click_that_brings_the_window_back_doesnt_give_up_the_move_that_can_be_taken_back()
    {
        using var game = Play(LastMove);
        HeadlessHost.Press(Key.Left);
        HeadlessHost.Run(2);
        var lost = Menu.ui.LostContainer;
        foreach (var button in new Button[] { lost.LostBody.btnAgain, lost.btnBack })
        {
            // Each round pauses again, since the click right after coming back is the one that is
            // swallowed. If either button had worked, the move could no longer be taken back.
            App.Current.Pause(true);
            App.Current.Pause(false);
            Click(button);
        }
        Click(lost.LostBody.btnPreviousMove);
        Assert.Equal((LastMove, false), (Grid, Menu.ui.LostContainer.Visible));
    }

    [Fact]
    public void Whoever_leaves_a_lost_game_at_once_isnt_asked_to_rate_on_the_next_page()
    {
        using var game = Play(LastMove, losses: 6);
        HeadlessHost.Press(Key.Left);
        // The result is already up after 0.4 s, while the question to rate comes later. Leaving in
        // between has to cancel it.
        HeadlessHost.Run(0.4f);
        Assert.Equal((true, false), (Menu.ui.LostContainer.Visible, Menu.ui.RateBody.Visible));
        // Two seconds are enough for the question to have come if it were still pending.
        Click(Menu.ui.LostContainer.btnBack, 2);
        Assert.Equal(("start", false), (Menu.ui.screen.SelectedPage, Menu.ui.RateBody.Visible));
    }

    [Fact]
    public void A_milestone_in_the_last_move_gives_way_to_the_end()
    {
        // The last move makes a 256, which would otherwise show a milestone. A best of 5000 keeps
        // the 1156 points from being a record.
        using var game = Play(LastMerge, best: 5000);
        HeadlessHost.Press(Key.Left);
        HeadlessHost.Run(1);
        Assert.Equal((true, false, "You lost!"),
            (Menu.ui.LostContainer.Visible, Menu.ui.MilestoneBody.Visible, Menu.ui.LostContainer.LostBody.titleText.Text));
    }

    [Fact]
    public void A_new_game_on_the_board_asks_first_and_has_its_own_score_to_beat()
    {
        // The game starts level with the best score and passes it by 4, so the abandoned game is a
        // record. The new one must not inherit that.
        using var game = Play("2-2-0-0-0-0-0-0-0-0-0-0-0-0-0-0-100000", best: 100_000);
        HeadlessHost.Press(Key.Left);
        HeadlessHost.Run(0.5f);
        Click(Menu.ui.board.btnNewGame);
        Assert.Equal("100,004", Score);
        Click(Menu.ui.board.btnNewGame);
        Assert.Equal("0", Score);

        var (keys, lost) = (new[] { Key.Left, Key.Down, Key.Right, Key.Up }, Menu.ui.LostContainer);
        for (var press = 0; !lost.Visible; press++)
        {
            Assert.InRange(press, 0, 5000);
            // No time is run between the presses. Enter closes a milestone, which would otherwise
            // take the arrow keys.
            HeadlessHost.Press(Menu.HasPopUp ? Key.Enter : keys[press % 4]);
        }
        Assert.Equal("You lost!", lost.LostBody.titleText.Text);
    }

    [Fact]
    public void A_new_game_asked_for_within_the_last_move_comes_after_its_result()
    {
        using var game = Play(LastMove);
        Click(Menu.ui.board.btnNewGame);
        HeadlessHost.Press(Key.Left);
        // The first click has asked and this one confirms, but the move in between has ended the
        // game. The result with 900 points must win over a fresh board with 0.
        Click(Menu.ui.board.btnNewGame);
        Assert.Equal((true, "900"), (Menu.ui.LostContainer.Visible, Score));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void After_a_new_game_by_keys_or_the_question_before_it_the_arrows_move_the_cells(bool isSure)
    {
        using var game = Play(Easy);
        // With the focus on the button, Enter presses it. Arrow keys must go to the cells
        // afterwards and not move the focus, whether the question was answered or left open.
        App.Stage.Focus = Menu.ui.board.btnNewGame;
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(0.5f);
        if (isSure)
            HeadlessHost.Press(Key.Enter);
        var first = Grid;
        HeadlessHost.Press(Key.Left);
        // If the cells already stand at the left, the first key does nothing and this one moves
        // them. The board can't come back to its first state, as a move adds a cell and so raises
        // the sum.
        HeadlessHost.Press(Key.Right);
        Assert.NotEqual(first, Grid);
    }

    /// <summary>
    /// Stars are numbered from 0, so star 3 is the fourth. With 60 or more losses even the first
    /// star ends the question for good.
    /// </summary>
    [Theory]
    [InlineData(0, 2, false)]
    [InlineData(0, 3, true)]
    [InlineData(60, 0, true)]
    [InlineData(63, 0, true)]
    public void Four_stars_end_the_question_for_good_and_so_do_sixty_lost_games(int losses, int star, bool isRated)
    {
        using var game = Open(Easy, losses: losses);
        Click(Menu.ui.StartContainer.btnSettings);
        Click(Menu.ui.SettingsContainer.btnRate);
        var question = Menu.ui.RateBody;
        Click(question.GetChild($"star{star}")!);
        Click(question.RateButton, 1.5f);
        // Some answers leave the panel open after the first press; a second press then closes it.
        if (question.Visible)
            Click(question.RateButton);
        Assert.Equal((false, isRated), (question.Visible, App.Store.Has("rated")));
    }

    [Fact]
    public void Sharing_saves_a_picture_and_gives_the_panel_back()
    {
        using var game = Play(LastMove);
        HeadlessHost.Press(Key.Left);
        HeadlessHost.Run(1);
        Click(Menu.ui.LostContainer.LostBody.btnShare, 0.2f);
        using var picture = SKBitmap.Decode(Path.Combine(App.Host.Pictures, "2048-900.png"));
        Assert.Equal((1280, 1536), (picture.Width, picture.Height));
        // The panel must be fully visible and usable again after the picture has been taken.
        Assert.Equal((1, true), (Menu.ui.LostContainer.Alpha, Menu.ui.LostContainer.Touchable));

        // With the folder gone, the second attempt checks that the panel comes back whatever
        // becomes of the picture.
        Directory.Delete(App.Host.Pictures, true);
        Click(Menu.ui.LostContainer.LostBody.btnShare, 0.2f);
        Assert.Equal((1, true), (Menu.ui.LostContainer.Alpha, Menu.ui.LostContainer.Touchable));
    }

    [Fact]
    public void The_settings_hold_for_the_next_visit()
    {
        using var game = Play(Easy);
        Click(Menu.ui.board.btnSettings);
        var settings = Menu.ui.SettingsContainer;
        var before = game.Sounds.Count;
        Click(settings.soundImg, 0.3f);
        Click(settings.musicImg, 0.3f);
        Click(settings.themes.GetChildAt(2), 0.3f);
        // Sound goes off first, so neither that switch nor the two clicks after it may be heard.
        Assert.Equal(before, game.Sounds.Count);
        // Both switches are stored by the mere presence of a key, which stands for off.
        Assert.Equal((true, true, 2), (App.Store.Has("nosound"), App.Store.Has("nomusic"), App.Store.Int("theme")));
        Assert.Equal(0, ((SilentSpeaker)App.Host.Speaker).Playing);
        Click(settings.soundImg, 0.3f);
        Assert.Equal("Sound/G2048/toggle", game.Sounds[^1]);
        Assert.Equal(("on", "off"), (settings.soundImg.toggle.state.SelectedPage, settings.musicImg.toggle.state.SelectedPage));

        Leave();
        // Removing the key from the store while in the hub shows that the music setting is read
        // again on entering. Either of two tracks may play.
        App.Store.Delete("nomusic");
        Enter();
        Assert.Contains(game.Sounds[^1], new[] { "Sound/G2048/music1", "Sound/G2048/music2" });
        Click(Menu.ui.board.btnSettings);
        Assert.Equal(2, Menu.ui.SettingsContainer.themes.SelectedIndex);
    }

    [Fact]
    public void The_boards_stand_in_a_ring()
    {
        using var game = Open(Easy);
        var start = Menu.ui.StartContainer;
        // The cards are children in the reverse order of the types, with the chosen type 0 last.
        Assert.Equal(GridManager2048.Types.Select(type => type.typeText),
            start.GridBody.Children.OfType<UI.G2048.UIPreview>().Reverse().Select(card => card.typeText.Text));
        Assert.Equal(("played", "fresh"), (start.GridBody.grid0.state.SelectedPage, start.GridBody.grid1.state.SelectedPage));
        HeadlessHost.Click(start.btnPrevious);
        HeadlessHost.Click(start.btnPrevious);
        HeadlessHost.Run(1);
        // Two steps back from 0 wrap round to 2. No game is stored there, so the button says Play
        // and the one for a new game is shrunk away.
        Assert.Equal((2, "Play", 0), (Data._gridType, start.PlayButton.playText.Text, start.NewGameButton.ScaleX));
        HeadlessHost.Click(start.btnNext);
        Click(start.btnNext);
        Assert.Equal((0, "Continue", 1), (Data._gridType, start.PlayButton.playText.Text, start.NewGameButton.ScaleX));

        // Those beside it can be pressed, too. A double click doesn't turn the ring on.
        SKPoint left = new(-90, 400), right = new(730, 400);
        // Starting from 0, left wraps to 3, right returns to 0 and right again gives 1. The second
        // click comes 0.2 s after the first, within the turn, and must not add a step.
        foreach (var (at, type) in new[] { (left, 3), (right, 0), (right, 1) })
        {
            HeadlessHost.Click(at);
            HeadlessHost.Run(0.2f);
            HeadlessHost.Click(at);
            HeadlessHost.Run(1);
            Assert.Equal(type, Data._gridType);
        }

        Click(start.PlayButton);
        Assert.Equal(("board", "Board - 5x5"), (Page, Menu.ui.board.typeText.Text));
    }

    [Fact]
    public void Another_board_asks_anew_before_its_game_is_given_up()
    {
        using var game = Open(Easy);
        // Set in memory only to mark the second size as having a game to lose. Without it there
        // would be nothing to ask about.
        Data.savedgrid[1] = Easy;
        var start = Menu.ui.StartContainer;
        Click(start.NewGameButton, 0.5f);
        Click(start.btnNext, 0.5f);
        // The question was already asked for the first size. If that still counted here, this
        // click would throw away the second board at once.
        Click(start.NewGameButton, 0.5f);
        Assert.Equal(("start", Easy, "Sure?"), (Page, Data.savedgrid[1], start.NewGameButton.Title));
    }

    [Fact]
    public void Only_the_first_run_opens_with_a_welcome()
    {
        // Nothing is put into the store, unlike in Open, so this counts as the first run.
        using var game = new TestGame();
        Enter();
        Assert.True(Menu.ui.WelcomeBody.Visible);
        Click(Menu.ui.WelcomeBody.btnTuto);
        Assert.Equal((true, "1"), (Menu.ui.TutoBody.Visible, Menu.ui.TutoBody.pageText.Text));
        HeadlessHost.Run(0.5f);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Press(Key.Enter);
        Assert.Equal("3", Menu.ui.TutoBody.pageText.Text);
        // Two presses have led from page 1 to page 3, the last; a third closes the tutorial.
        HeadlessHost.Press(Key.Enter);
        Assert.False(Menu.HasPopUp);
        Leave();
        Enter();
        Assert.False(Menu.ui.WelcomeBody.Visible);
    }

    /// <summary>Enter goes from the start screen through a lost game into the next one, and always means something.</summary>
    [Fact]
    public void Enter_plays_and_plays_again()
    {
        using var game = Open(LastMove);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Press(Key.Left);
        HeadlessHost.Run(0.5f);
        Assert.True(Menu.ui.LostContainer.Visible);
        HeadlessHost.Press(Key.Enter);
        Assert.Equal(("board", "0", false), (Page, Score, Menu.ui.LostContainer.Visible));

        // A press of the back key within the way to another screen counts, too.
        HeadlessHost.Press(Key.Escape);
        // Sent without waiting: the first press heads for the start screen, and the second must
        // still count and lead on to the hub.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Assert.Equal(SceneDef.LOBBY, App.Scenes.Active);
    }
}
