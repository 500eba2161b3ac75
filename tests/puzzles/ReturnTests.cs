using System.Globalization;
using Parlour.ColorGrid;
using Parlour.UI.Flow;

namespace Parlour.Tests.Puzzles;

/// <summary>A press may mean no more than to bring the window back. On these boards no undo would bring back what it takes away.</summary>
public sealed class ReturnTests
{
    /// <summary>
    /// What happens around the second cell of a line of five, and how many cells the line has then. A number is a pause in seconds,
    /// "beside" a press on the third cell, "wipe" leads the finger through the second, and "on" from there to the fourth.
    /// </summary>
    static readonly (string Events, int Left)[] Hands =
    [
        ("leave back press", 5),
        // After a slow picture the loop makes up five steps before it hears of the press.
        ("leave back 0.083 press", 5),
        ("leave press back", 5),
        ("leave press 0.05 back 0.3 press", 5),
        ("leave back press 0.6 press", 2),
        ("leave back press 0.2 beside", 3),
        ("leave back 0.15 press", 2),
        ("leave back slip", 5),
        ("leave back wipe", 5),
        ("leave back on", 4),
        ("leave press back on", 4),
        // Some windows get a press, but never the focus.
        ("leave press 0.6 press", 2),
        ("back press", 2),
    ];

    static Component Play => (Component)GamePlayMonitor.PlayWindow!.ContentPane!.Find("frmPlay")!;

    [Theory]
    [InlineData(GameName.FILL_ONE_LINE)]
    [InlineData(GameName.COLOR_FILL)]
    [InlineData(GameName.FLOW)]
    public void The_press_that_brings_the_window_back_cuts_no_line_before_it_draws(GameName name)
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(7, GameMode.EASY, name);
        HeadlessHost.Run(1);
        var way = name switch
        {
            GameName.FLOW => ((FlowWindow)GamePlayMonitor.PlayWindow!).Level.lstAnswer.ConvertAll(answer => answer.lstGridIndex),
            GameName.COLOR_FILL => Ways(ColorFillModel.inst),
            _ => Ways(FillOneLineModel.inst),
        };
        var line = way.MaxBy(cells => cells.Count)!.Take(5).Select(MiddleOf).ToArray();

        foreach (var (events, left) in Hands)
        {
            App.Current.Pause(false);
            HeadlessHost.Run(1);
            HeadlessHost.Drag(line);
            HeadlessHost.Run(1);
            Assert.Equal(5, CountFilled(name));
            foreach (var e in events.Split(' '))
                Do(e, line);
            HeadlessHost.Run(1);
            Assert.Equal((events, left), (events, CountFilled(name)));
        }
        Assert.Empty(game.Complaints);
    }

    /// <summary>Nobody waits until all cells are there.</summary>
    [Fact]
    public void A_line_drawn_at_the_return_is_whole_on_a_board_that_still_comes()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(8, GameMode.EASY, GameName.FLOW);
        HeadlessHost.Run(1);
        // It goes up to cells that come before those below them.
        var line = ((FlowWindow)GamePlayMonitor.PlayWindow!).Level.lstAnswer[1].lstGridIndex.TakeLast(3).Reverse()
            .Select(MiddleOf).ToArray();
        LobbyUtils.BackToStage();
        LeftStages.inst.Forget();
        LobbyUtils.JoinGame(8, GameMode.EASY, GameName.FLOW);
        App.Current.Pause(true);
        App.Current.Pause(false);
        HeadlessHost.Drag(line);
        HeadlessHost.Run(1);
        Assert.Equal(3, CountFilled(GameName.FLOW));
    }

    static void Do(string e, SKPoint[] line)
    {
        switch (e)
        {
            case "leave" or "back":
                App.Current.Pause(e == "leave");
                break;
            case "press":
                HeadlessHost.Click(line[1]);
                break;
            case "beside":
                HeadlessHost.Click(line[2]);
                break;
            case "slip":
                // Only just over the edge of the next cell.
                HeadlessHost.Drag(Between(0.45f), Between(0.55f));
                break;
            case "wipe":
                HeadlessHost.Drag(Between(-0.4f), Between(0.4f));
                break;
            case "on":
                var begun = 0;
                Play.TouchBegin.Add(() => begun++);
                HeadlessHost.Drag(line[1], line[2], line[3]);
                Assert.Equal(1, begun);
                break;
            default:
                HeadlessHost.Run(float.Parse(e, CultureInfo.InvariantCulture));
                break;
        }

        SKPoint Between(float share) => new(line[1].X + (line[2].X - line[1].X) * share, line[1].Y + (line[2].Y - line[1].Y) * share);
    }

    static List<List<int>> Ways(ColorGridModel model) =>
        [.. model.lstColorPointTip.Values.Select(snake => snake.ConvertAll(cell => cell.idx))];

    static SKPoint MiddleOf(int index)
    {
        var cell = Play.GetChild("ListGrid") is ListView cells ? cells.GetChildAt(index) : FlowCells.ElementAt(index);
        return cell.LocalToGlobal(new SKPoint(cell.Width / 2, cell.Height / 2));
    }

    static IEnumerable<UIFlowGridFrame> FlowCells => Play.Children.OfType<UIFlowGridFrame>();

    /// <summary>The cells of the only line on the board.</summary>
    static int CountFilled(GameName name) => name switch
    {
        GameName.FLOW => FlowCells.Count(cell => cell.frmLineBg.Visible),
        GameName.COLOR_FILL => ColorFillModel.inst.lstColorPoint.Values.Max(snake => snake.Count),
        _ => FillOneLineModel.inst.lstColorPoint[ColorType.BLACK].Count,
    };
}
