using Parlour.UI.Common;

namespace Parlour.Tests.Puzzles;

/// <summary>Whoever has paid for hints has as many free in the same stage when the program starts anew.</summary>
public sealed class PaidHintTests
{
    const int Price = GlobalData.GAME_TIPS_COST;

    public static TheoryData<GameName> Puzzles => HintTests.Puzzles;

    /// <summary>Here a reset also takes back what hints have done.</summary>
    static readonly GameName[] TakenBack =
        [GameName.COLOR_FILL, GameName.FILL_ONE_LINE, GameName.PLUMBER, GameName.MAZE_DASH, GameName.MOONIE, GameName.SUDOKU];

    static UIAdGameTipsCom Button => HintTests.All<UIAdGameTipsCom>(GamePlayMonitor.PlayWindow!.ContentPane!).Single();

    /// <summary>Plays from one start of the program to its end.</summary>
    /// <param name="stored">What the last run has left; the first one begins with nothing.</param>
    /// <param name="gold">The player's coins. He has used up what is free for everybody.</param>
    /// <param name="play">What he does.</param>
    /// <returns>What is stored then, and what he has spent.</returns>
    static (Dictionary<string, object> Stored, int Spent) Run(Dictionary<string, object> stored, int gold, Action play)
    {
        using var game = TestGame.InLobby(store =>
        {
            TestGame.Restore(store, stored);
            store.Set(PrefsDef.GOLD, gold);
            store.Set(PrefsDef.FREE_TIPS_USED_CNT, GlobalData.FREE_TIP_CNT);
        });
        play();
        Assert.Empty(game.Complaints);
        return (TestGame.Stored(), gold - CharModel.inst.gold);
    }

    /// <summary>Asks for hints as long as they are free.</summary>
    static int CountFree()
    {
        for (var free = 0; ; free++)
        {
            HeadlessHost.Run(0.1f);
            if (Button.ctrlState.SelectedPage == "paid")
                return free;
            HintTests.HintAndFollow();
            Assert.False(WindowManager.Opened(WindowId.PURCHASE));
        }
    }

    [Theory]
    [MemberData(nameof(Puzzles))]
    public void So_many_hints_are_free_after_a_start_as_were_paid_for_before(GameName name)
    {
        // The first one of Escape tells all.
        var most = name == GameName.ESCAPE ? 1 : 2;
        var (stored, spent) = Run([], 1000, () =>
        {
            HintTests.EnterLast(name);
            for (var hints = 0; hints < most; hints++)
                HintTests.HintAndFollow();
            // Told once more, and the button says that it costs nothing.
            HintTests.BeginAnew();
            Assert.Equal(1, CountFree());
            HintTests.ResetBoard();
            Assert.Equal(TakenBack.Contains(name) ? 1 : 0, CountFree());
        });
        Assert.Equal(most * Price, spent);

        // Telling them again doesn't make more of them, nor less.
        for (var start = 0; start < 2; start++)
            (stored, _) = Run(stored, 0, () =>
            {
                HintTests.EnterLast(name, before: 1);
                Assert.Equal(0, CountFree());
                HintTests.EnterLast(name);
                Assert.Equal(most, CountFree());
                LobbyUtils.BackToStage();
                HintTests.EnterLast(name);
                // There he is free of it.
                Assert.Equal(name == GameName.ESCAPE ? 1 : 0, CountFree());
            });
    }

    [Fact]
    public void The_number_grows_with_each_hint_that_is_paid_for_and_goes_with_the_solution()
    {
        var stored = new Dictionary<string, object>();
        for (var start = 0; start < 3; start++)
        {
            (stored, var spent) = Run(stored, 1000, () =>
            {
                HintTests.EnterLast(GameName.FLOW);
                Assert.Equal(start, CountFree());
                HintTests.HintAndFollow();
            });
            Assert.Equal(Price, spent);
        }

        (stored, _) = Run(stored, 10_000, () =>
        {
            HintTests.EnterLast(GameName.FLOW);
            while (!HintTests.IsSolved)
                HintTests.HintAndFollow();
        });
        Run(stored, 0, () =>
        {
            HintTests.EnterLast(GameName.FLOW);
            Assert.Equal(0, CountFree());
        });
    }

    [Theory]
    [InlineData(-7)]
    [InlineData("many")]
    public void A_damaged_number_takes_no_hint_away_that_is_paid_for_later(object damage)
    {
        var (stored, _) = Run([], Price, Buy);
        stored[stored.Keys.Single(key => key.StartsWith(PrefsDef.TOLD_HINTS))] = damage;
        (stored, var spent) = Run(stored, Price, Buy);
        Assert.Equal(Price, spent);
        Run(stored, 0, () =>
        {
            HintTests.EnterLast(GameName.FLOW);
            Assert.Equal(1, CountFree());
        });

        static void Buy()
        {
            HintTests.EnterLast(GameName.FLOW);
            HintTests.HintAndFollow();
        }
    }
}
