/*
 * Tests the chess leaderboards from sign-up to deletion, with a local HTTP service in place of the
 * real one. The constructor starts the service and writes its address and the codes of two boards
 * to a temporary folder, and Start then runs the whole app on that folder. Serve answers each
 * request from rows, and tests steer it by filling rows or by setting trouble and status. What the
 * client sent is read from asked, often just by counting. Since answers come in their own time,
 * tests wait with Until.
 */
using System.Collections.Concurrent;
using System.Net;
using Parlour.Chess;
using Parlour.UI.Chess;
using WebResponse = Parlour.Chess.WebResponse;

namespace Parlour.Tests;

/// <summary>The leaderboards, against a stand-in for the service on this computer.</summary>
[Collection(nameof(LocalService))]
public sealed class ChessLeaderboardTests : IDisposable
{
    readonly LocalService service;
    /// <summary>
    /// Each request in the order of arrival. Its count shows whether the client asked at all, so
    /// tests compare it with exact numbers.
    /// </summary>
    readonly ConcurrentQueue<(string Path, double At)> asked = [];
    /// <summary>
    /// The key is the board's digit and the player's name, as in "1Bob"; the value is the line sent
    /// to the client, "Bob|0|5|x|day", with the score as its third field.
    /// </summary>
    readonly ConcurrentDictionary<string, string> rows = [];
    /// <summary>
    /// Holds both the service's settings and the app's store, so a second Start in one test finds
    /// what the first has saved.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("parlour").FullName;
    /// <summary>
    /// When set, it is the whole reply, and rows are neither read nor changed.
    /// </summary>
    volatile string? trouble;
    /// <summary>
    /// Sent along with the reply. Unlike trouble it doesn't keep Serve from reading or changing
    /// rows.
    /// </summary>
    volatile int status = 200;

    public ChessLeaderboardTests()
    {
        // The service comes first because the file needs its address. With two dollar signs the
        // single braces are plain JSON and only the double ones are filled in.
        service = new("lb/", Serve);
        File.WriteAllText(Path.Combine(folder, LeaderboardService.File), $$"""
            {"address":"{{service.Address}}","boards":[{"id":1,"publicCode":"pub1","privateCode":"priv1"},
            {"id":2,"publicCode":"pub2","privateCode":"priv2"}]}
            """);
    }

    static GKManager GK => GKManager.Instance;
    static GameData Data => GDManager.Instance.Data;
    static PopUp? Top => App.Scenes.Objects.OfType<PopUp>().LastOrDefault(popup => !popup.IsDestroyed && !popup.IsClosing);

    /// <summary>
    /// One test has already disposed the service to cut the connection, so disposing it must work
    /// twice. The app of a test is closed before this runs, and only then does its folder go.
    /// </summary>
    public void Dispose()
    {
        service.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>Knows each board by its number: "add" stores a row, unless a better one is the client's business.</summary>
    void Serve(HttpListenerContext context)
    {
        // Cuts off "/lb/". Then "priv1/add/Bob/0/6/seal" splits so that parts[1] is the command,
        // parts[2] the name, parts[4] the score and parts[5] the secret code.
        var path = context.Request.RawUrl![4..];
        asked.Enqueue((path, Environment.TickCount64 / 1000.0));
        var parts = path.Trim('/').Split('/');
        // The board is the last character of the code, so "pub1" and "priv1" both lead to board 1.
        // This holds for ids of one digit.
        var (board, name) = (parts[0][^1..], Uri.UnescapeDataString(parts.ElementAtOrDefault(2) ?? ""));
        var reply = trouble ?? parts[1] switch
        {
            "add" => rows[$"{board}{name}"] = $"{name}|0|{parts[4]}|{parts.ElementAtOrDefault(5)}|today|0",
            "delete" => rows.TryRemove($"{board}{name}", out _) ? "OK" : "OK",
            "pipe-get" => rows.GetValueOrDefault($"{board}{name}", ""),
            _ => string.Join('\n', rows.Where(row => row.Key.StartsWith(board)).Select(row => row.Value).Order()),
        };
        context.Response.StatusCode = status;
        context.Response.OutputStream.Write(System.Text.Encoding.UTF8.GetBytes(reply));
        context.Response.Close();
    }

    App Start(out List<string> log)
    {
        // A lambda can't capture an out parameter, so the handler writes through a local that
        // refers to the same list. It is attached before Begin, so that messages from the start
        // are caught too.
        var lines = log = [];
        var app = new App(new HeadlessHost(), new Store(folder));
        Log.Written += entry => lines.Add(entry.Message + entry.Stack);
        App.Store.Set(PrefsDef.COUT_TO_PLAY, 1);
        Parlour.Start.Begin();
        HeadlessHost.Run(3);
        MyMainAll.Instance.PlayChess();
        HeadlessHost.Run(0.5f);
        return app;
    }

    /// <summary>
    /// Gives up after 3000 steps. The condition is asked once more at the end, so a wait in vain
    /// fails here and not at some later line.
    /// </summary>
    static void Until(Func<bool> done)
    {
        for (var i = 0; i < 3000 && !done(); i++)
            HeadlessHost.Run(Time.Step);
        Assert.True(done());
    }

    /// <summary>
    /// Works only while nobody is signed in, as the form comes up just then. It returns with an
    /// alert on top, for success and refusal alike, and the caller has to close it.
    /// </summary>
    static void SignIn(string name, string password)
    {
        LeaderboardScreens.ShowAllLeaderboards();
        HeadlessHost.Run(0.5f);
        var form = Assert.IsType<UIPlayerName>(Top!.Content);
        (form.playerInput.Text, form.secretInput.Text) = (name, password);
        form.okButton.Enabled = true;
        HeadlessHost.Click(form.okButton);
        Until(() => Top?.Content is UIAlert);
        HeadlessHost.Run(0.5f);
    }

    [Fact]
    public void A_player_signs_up_comes_back_and_nobody_else_gets_in()
    {
        using (Start(out _))
        {
            Assert.True(GK.IsOn);
            SignIn(" Ann (1) ", "secret");
            Assert.Equal(("Signup", "Ann (1)"), (((UIAlert)Top!.Content).title.Text, Data.ldb_playerName));
            // The alert comes before the row has to be there, so the row is waited for. Its fourth
            // field is the secret code; the password itself stands in no request.
            Until(() => rows.ContainsKey("1Ann (1)"));
            Assert.DoesNotContain("secret", string.Concat(asked.Select(request => request.Path)));
            Assert.Equal(Data.ldb_secretCode, rows["1Ann (1)"].Split('|')[3]);
            HeadlessHost.Press(Key.Escape);
            Until(() => Top?.Content is UIAllLeaderboards);
            HeadlessHost.Run(0.5f);

            // Signed out, the same name with a wrong password must be refused and leave
            // ldb_playerName empty. The form is still there below the alert, so the right password
            // can be tried at once.
            GK.UnAuthenticatePlayer();
            HeadlessHost.Press(Key.Escape);
            HeadlessHost.Run(0.5f);
            SignIn("Ann (1)", "guess");
            Assert.Equal(("Error!", ""), (((UIAlert)Top!.Content).title.Text, Data.ldb_playerName));
            HeadlessHost.Press(Key.Escape);
            HeadlessHost.Run(0.5f);
            var form = (UIPlayerName)Top!.Content;
            form.secretInput.Text = "secret";
            HeadlessHost.Click(form.secretInput);
            HeadlessHost.Press(Key.Enter);
            Until(() => Top?.Content is UIAlert);
            Assert.Equal(("Login", "Ann (1)"), (((UIAlert)Top!.Content).title.Text, Data.ldb_playerName));
            HeadlessHost.Run(0.5f);
            HeadlessHost.Press(Key.Enter);
            Until(() => Top?.Content is UIAllLeaderboards);
        }
    }

    [Fact]
    public void A_player_signs_up_by_keys_alone()
    {
        using var app = Start(out _);
        LeaderboardScreens.ShowAllLeaderboards();
        HeadlessHost.Run(0.5f);
        // The name field takes text without a click. With the caret moved back by one, the "o"
        // falls between "B" and "b" and makes "Bob".
        App.Input.PostText("Bb");
        HeadlessHost.Press(Key.Left);
        // What may not stand in a name changes nothing, and the next letter comes where the caret was.
        App.Input.PostText("?");
        App.Input.PostText("o");
        HeadlessHost.Press(Key.Tab);
        App.Input.PostText("secret");
        HeadlessHost.Press(Key.Enter);
        Until(() => Top?.Content is UIAlert);
        Assert.Equal(("Signup", "Bob"), (((UIAlert)Top!.Content).title.Text, Data.ldb_playerName));
    }

    [Fact]
    public void Enter_closes_the_word_about_a_name_that_cant_be_and_one_types_on()
    {
        using var app = Start(out _);
        LeaderboardScreens.ShowAllLeaderboards();
        HeadlessHost.Run(0.5f);
        // A row begins with the player's name, and a reply that begins with "error" counts as a
        // refusal, so this name could be mistaken for one.
        App.Input.PostText("error x");
        HeadlessHost.Press(Key.Tab);
        App.Input.PostText("secret");
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(0.5f);
        Assert.IsType<UIAlert>(Top!.Content);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(0.5f);
        Assert.Same(Assert.IsType<UIPlayerName>(Top!.Content).secretInput, App.Stage.Focus);
    }

    [Fact]
    public void Only_better_values_are_sent_and_nothing_after_an_error()
    {
        using var app = Start(out var log);
        (Data.ldb_playerName, Data.ldb_secretCode) = ("Bob", "seal");
        rows["1Bob"] = "Bob|0|5|x|day";
        rows["2Bob"] = "Bob|0|8346|x|day";
        // Board 2 keeps hundredths of a second, so 83.46 is 8346. Both values only equal the
        // stored ones and cost one lookup each, and a score for the board of times isn't even
        // looked up: 2 requests in all.
        GK.SubmitScore(5, GK.allLeaderboards[0]);
        GK.SubmitTime(83.46f, GK.allLeaderboards[1]);
        GK.SubmitScore(9, GK.allLeaderboards[1]);
        Until(() => asked.Count == 2);
        HeadlessHost.Run(1);
        Assert.Equal(2, asked.Count);
        // Now each value is better, 6 above 5 and 8000 below 8346, and costs a lookup and an
        // "add": 2 + 4 = 6 requests.
        GK.SubmitScore(6, GK.allLeaderboards[0]);
        GK.SubmitTime(80.004f, GK.allLeaderboards[1]);
        Until(() => asked.Count == 6);
        Assert.Contains("priv1/add/Bob/0/6/seal", asked.Select(request => request.Path));
        Assert.Contains("priv2/add/Bob/0/8000/seal", asked.Select(request => request.Path));

        // A failed lookup must not be followed by an "add", whether the status tells of the
        // failure or the text does. Each attempt therefore adds one request, to 7 and then 8.
        status = 500;
        GK.SubmitScore(100, GK.allLeaderboards[0]);
        Until(() => asked.Count == 7);
        HeadlessHost.Run(1);
        (status, trouble) = (200, "error nobody knows you");
        GK.SubmitScore(100, GK.allLeaderboards[0]);
        Until(() => asked.Count == 8);
        HeadlessHost.Run(1);
        Assert.Equal(8, asked.Count);
        Assert.DoesNotContain(log, line => line.Contains("priv") || line.Contains("pub1") || line.Contains("127.0.0.1"));
    }

    [Fact]
    public void A_won_classic_game_counts_on_both_boards_even_if_the_window_is_closed_on_it()
    {
        using (Start(out _))
        {
            Assert.Equal(5, App.Scenes.Objects.OfType<ChessMenuManager>().Single().ui.tools.ItemCount);
            (Data.ldb_playerName, Data.ldb_secretCode) = ("Bob", "seal");
            Data.statsDates_Won.Add(0);
            // A draw that took less time counts for nothing.
            Play("7k/5Q2/8/6K1/8/8/8/8", 10, "g5", "g6");
            HeadlessHost.Click(App.Scenes.Objects.OfType<ChessGameManager>().Single().ui.result.continueButton);
            HeadlessHost.Run(1);
            Play("6k1/5ppp/8/8/8/8/5PPP/3R2K1", 60, "d1", "d8");
            App.Current.Quit();
        }

        using var next = Start(out _);
        // The app was quit right after the mate, so whatever was not sent by then has to go out
        // after the next start. One win noted beforehand and this one make 2, and 6000 to 6200 are
        // 60 to 62 seconds. The draw would have shown as about 1000.
        Until(() => rows.Count == 2);
        Assert.StartsWith("Bob|0|2|seal", rows["1Bob"]);
        Assert.InRange(int.Parse(rows["2Bob"].Split('|')[2]), 6000, 6200);

        static void Play(string position, float seconds, string from, string to)
        {
            // StartNewGame goes on with a saved classic board that is marked as playing, so
            // position and elapsed time must be set before it is called.
            Data.classicBoard = new(8, 8)
            {
                playing = true, elapsedTime = seconds, piecePlacements = ChessBoards.Read(position).squares,
            };
            ChessMenuManager.StartNewGame();
            HeadlessHost.Run(0.6f);
            HeadlessHost.Click(from);
            HeadlessHost.Click(to);
            HeadlessHost.Run(0.4f);
        }
    }

    [Fact]
    public void A_board_shows_who_has_a_value_and_the_player_among_them()
    {
        using var app = Start(out _);
        Data.ldb_playerName = "Bob";
        (rows["1Ann"], rows["1Bob"], rows["1Cleo"]) = ("Ann|0|1234|x|day", "Bob|0|7|x|day", "Cleo|0|0|x|day");
        LeaderboardScreens.ShowLeaderboardWithId(1);
        HeadlessHost.Run(Time.Step * 2);
        var list = ((UISingleLeaderboard)Top!.Content).content;
        Until(() => list.ItemCount > 0);
        Assert.Equal([("1.", "Ann", "1,234", "other"), ("2.", "Bob", "7", "own")], list.Children.Cast<UISingleLeaderboard_Cell>()
            .Select(cell => (cell.position.Text, cell.player.Text, cell.score.Text, cell.whose.SelectedPage!)));
    }

    [Fact]
    public void A_long_board_is_read_to_its_end_by_keys()
    {
        using var app = Start(out _);
        Data.ldb_playerName = "Bob";
        for (var i = 10; i < 60; i++)
            rows[$"1{i}"] = $"{i}|0|{i}|x|day";
        LeaderboardScreens.ShowLeaderboardWithId(1);
        HeadlessHost.Run(Time.Step * 2);
        var list = ((UISingleLeaderboard)Top!.Content).content;
        Until(() => list.ItemCount > 0);
        HeadlessHost.Run(0.5f);
        // Sixty presses for fifty rows: those beyond the end must leave the list at its lowest
        // position, with the last item as its last child.
        for (var i = 0; i < 60; i++)
            HeadlessHost.Press(Key.Down);
        HeadlessHost.Run(0.5f);
        Assert.Equal((list.ScrollPane!.MaxY, list.ItemCount - 1), (list.ScrollPane.PosY, list.ItemIndex(list.Children[^1])));
    }

    [Fact]
    public void Who_closes_a_board_early_waits_no_longer()
    {
        using var app = Start(out _);
        Data.ldb_playerName = "Bob";
        LeaderboardScreens.ShowLeaderboardWithId(1);
        HeadlessHost.Run(Time.Step * 2);
        Assert.Contains(GDManager.Instance.RootCanvas!.Children, child => child is UIWaitingCircle);
        // No press reaches the board below.
        HeadlessHost.Click(((UISingleLeaderboard)Top!.Content).btnClose);
        Assert.IsType<UISingleLeaderboard>(Top?.Content);
        // Closed from code because the waiting circle holds off the click. The circle has to go
        // with the board, though it is shown beside it on the root canvas.
        Top!.ClosePopupInstantly();
        HeadlessHost.Run(1);
        Assert.DoesNotContain(GDManager.Instance.RootCanvas!.Children, child => child is UIWaitingCircle);
    }

    [Fact]
    public void The_last_good_list_stands_in_for_a_failure()
    {
        using var app = Start(out _);
        var board = GK.allLeaderboards[1];
        WebResponse? answer = null;
        trouble = "error ";
        GK.GetScores(board, response => answer = response);
        Until(() => answer != null);
        Assert.Equal("", answer!.errorText);

        (trouble, answer) = (null, null);
        // "error" counts only at the start of a reply, so this name is fine and even keeps its
        // last space. Bob's row ends after two fields; the missing score becomes 0 and the missing
        // texts are empty.
        rows["2Ann"] = "Ann error |0|8346|digest|2026-05-04|1";
        rows["2Bob"] = "Bob|5";
        GK.GetScores(board, response => answer = response);
        Until(() => answer != null);
        Assert.Equal([("Ann error ", 8346, 83.46f, "digest", "2026-05-04"), ("Bob", 0, 0, "", "")],
            answer!.scoresArray.Select(row => (row.playerName, row.score, row.Seconds, row.shortText, row.dateString)));
        Assert.EndsWith("pub2/pipe-seconds-asc", asked.Last().Path);

        // With the service gone, board 2 still answers with its two rows from before and no error.
        // Board 1 was never read, so it has nothing to fall back on and reports the failure.
        service.Dispose();
        answer = null;
        GK.GetScores(board, response => answer = response);
        Until(() => answer != null);
        Assert.Equal((false, 2), (answer!.error, answer.scoresArray.Length));
        answer = null;
        GK.GetScores(GK.allLeaderboards[0], response => answer = response);
        Until(() => answer != null);
        Assert.Equal(MyDef.ldb_connectionErrorMessage, answer!.errorText);
    }

    [Fact]
    public void An_account_is_gone_when_every_board_says_so()
    {
        using var app = Start(out _);
        var answers = new List<bool>();
        GK.DeletePlayerFromAllLeaderboards(answers.Add);
        // With nobody signed in the answer is false at once and nothing is requested.
        Assert.Equal([false], answers);
        Data.ldb_playerName = "Bob";
        rows["1Bob"] = rows["2Bob"] = "Bob|0|1";
        GK.DeletePlayerFromAllLeaderboards(answers.Add);
        Until(() => answers.Count == 2);
        Assert.Equal((true, 0), (answers[1], rows.Count));
        // The name is still set after the deletion, so both boards are asked again, 4 requests in
        // all. Two failures must give one answer, not two.
        status = 404;
        GK.DeletePlayerFromAllLeaderboards(answers.Add);
        Until(() => asked.Count == 4);
        HeadlessHost.Run(1);
        Assert.Equal([false, true, false], answers);
    }

    [Fact]
    public void Who_leaves_before_the_scores_are_removed_is_signed_out_all_the_same()
    {
        using var app = Start(out _);
        (Data.ldb_playerName, rows["1Bob"]) = ("Bob", "Bob|0|1");
        LeaderboardScreens.ShowAllLeaderboards();
        HeadlessHost.Run(0.5f);
        var remove = ((UIAllLeaderboards)Top!.Content).removeAccountButton;
        HeadlessHost.Click(remove);
        // The first click only asks and the second removes. Escape closes the board while the two
        // requests may still be under way.
        HeadlessHost.Click(remove);
        HeadlessHost.Press(Key.Escape);
        Until(() => Data.ldb_playerName.Length == 0);
        HeadlessHost.Run(1);
        Assert.Equal((0, 2), (rows.Count, asked.Count));
    }

    [Theory]
    [InlineData(200, "error no such player", "Invalid user name")]
    [InlineData(503, "", "There was a connection error.")]
    public void A_refused_name_is_told_from_a_service_that_has_a_bad_day(int status, string reply, string told)
    {
        using var app = Start(out _);
        (this.status, trouble) = (status, reply);
        WebResponse? answer = null;
        GK.GetSingleScore("Bob", GK.leaderboard_Scores, response => answer = response);
        Until(() => answer != null);
        Assert.StartsWith(told, answer!.errorText);
    }

    [Fact]
    public void Requests_keep_their_distance()
    {
        using var app = Start(out _);
        var (begin, answers) = (App.Time.RealNow, new List<double>());
        for (var i = 0; i < 3; i++)
            GK.GetScores(GK.allLeaderboards[0], _ => answers.Add(App.Time.RealNow - begin));
        // Requests to the same board are spaced by more than 0.3 seconds, so the third answer
        // can't come before 0.6.
        Until(() => answers.Count == 3);
        // On a busy machine an answer may take long, but none can come before its request.
        Assert.True(answers[1] > 0.3 && answers[2] > 0.6);
    }

    [Theory]
    [InlineData("{\"address\":\"http://example.org/lb/\",\"boards\":[{\"id\":1,\"publicCode\":\"a\",\"privateCode\":\"b\"}]}")]
    [InlineData("{\"address\":\"https://example.org/lb/\",\"boards\":[{\"id\":2,\"publicCode\":\"a\",\"privateCode\":\"b\"}]}")]
    [InlineData("{\"address\":\"https://example.org/lb/\"}")]
    [InlineData("{\"address\":topsecret")]
    public void A_file_that_doesnt_fit_leaves_the_boards_closed_and_says_so(string text)
    {
        // Replaces the constructor's file, and has to do so before Start reads it. The log must
        // name the file but not repeat its content.
        File.WriteAllText(Path.Combine(folder, LeaderboardService.File), text);
        using var app = Start(out var log);
        Assert.False(GK.IsOn);
        Assert.DoesNotContain(log, line => line.Contains("topsecret"));
        Assert.Contains(log, line => line.Contains(LeaderboardService.File));
    }

    [Fact]
    public void A_password_is_proven_by_its_seal()
    {
        // Two seals of one password differ, so they can't be compared with each other; only Fits
        // can tell. All 64 characters can stand in a request's path as they are, and a text that
        // is no seal gives false, not an exception.
        var seal = Password.Seal("pass wörd");
        Assert.Matches("^[A-Za-z0-9_-]{64}$", seal);
        Assert.NotEqual(seal, Password.Seal("pass wörd"));
        Assert.Equal((true, false, false),
            (Password.Fits("pass wörd", seal), Password.Fits("password", seal), Password.Fits("pass wörd", "no seal!")));
    }
}
