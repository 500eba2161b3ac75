/*
 * Plays the whole game without a screen to check what the player earns and what the windows say
 * about it: gifts, wheel, missions, achievements, coins, brain values and rankings. A test
 * prepares the store through Start, which brings the game to the lobby, then presses keys or
 * clicks, lets game time pass with HeadlessHost.Run, and compares balances, texts and open
 * windows. The models and managers are reached through static instances, so a game is held in a
 * using and ends before the next begins. Passing time matters as much as input, because coin
 * windows, celebrations and the change of day all depend on it.
 */
using Parlour.UI.Lobby;

namespace Parlour.Tests;

public class RewardTests
{
    /// <summary>
    /// The balance that Start stores. Expected balances are written as Gold plus the winnings, so
    /// 1025 after the first gift reads Gold + 25.
    /// </summary>
    const int Gold = 1000;
    /// <summary>
    /// Thirty seconds before 5 May in UTC. HeadlessHost.Run moves the game's clock, so a run of 40
    /// seconds from here ends some ten seconds into the new day.
    /// </summary>
    static readonly DateTimeOffset BeforeMidnight = new(2026, 5, 4, 23, 59, 30, TimeSpan.Zero);

    /// <summary>A player who has solved some stages and taken today's gift, so that nothing opens by itself.</summary>
    static TestGame Start(Action<Store>? more = null, DateTimeOffset? now = null) => TestGame.InLobby(store =>
    {
        // These values are written before the game reads them. 25 passed stages hold two full
        // tens, which is why the brain screen later shows 4 for logic: 2 for each ten. The mission
        // "stages" with its count of 30 has a reward waiting, so a test that needs an empty
        // mission screen has to delete it.
        store.Set(PrefsDef.GOLD, Gold);
        store.Set("IsPassStageInit", 1);
        store.Set("PassFLOW_EASY", 25);
        // The day is kept as its number in the year, 124 for 4 May 2026. It has to follow the
        // given clock, or the gift would count as untaken and its window would open at the start.
        store.Set(PrefsDef.LAST_REWARD_TIME, (now?.Date ?? new(2026, 5, 4)).DayOfYear);
        store.Set("MissionInfostages", """{"stageIndex":0,"checkCount":30,"checkCountLastUpdateTime":"05/04/2026 09:00:00"}""");
        // This runs last, so that a test can overwrite or delete what was set above. Deleting
        // LAST_REWARD_TIME, for instance, makes the day's gift wait again.
        more?.Invoke(store);
    }, now);

    static Component Open(WindowId id)
    {
        // The second that passes lets the window finish opening before a test clicks in it. If the
        // window didn't open, the next line fails here and not somewhere later in the test.
        WindowManager.Open(id);
        HeadlessHost.Run(1);
        return WindowManager.Get(id)!.ContentPane!;
    }

    static void Collect()
    {
        // Needs a coin window that has just opened. It goes by itself between one and about two
        // seconds after the payment, so half a second is late enough for a press and early enough
        // to find it still there. The two seconds afterwards leave time for what follows its
        // closing.
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(WindowManager.Get(WindowId.COIN_ACHIEVE)!.ContentPane!);
        HeadlessHost.Run(2);
    }

    /// <summary>
    /// Ends the program in every frame between a claim and its coins. The next start has either the coins or the reward that waits.
    /// </summary>
    [Theory]
    [InlineData("mission", 20)]
    [InlineData("gift", 25)]
    [InlineData("welcome gift", 100)]
    [InlineData("wheel", 20)]
    public void A_reward_is_paid_exactly_once_whenever_the_program_ends(string kind, int coinsWon)
    {
        // One copy of the store for each frame, from before the claim until the coins are
        // collected. Each stands for a program that ended right there.
        var moments = new List<Dictionary<string, object>>();
        int before, after;
        // This first game must be over before the snapshots are tried out below, because the next
        // games use the same static models.
        using (Start(store =>
        {
            if (kind == "gift")
                store.Delete(PrefsDef.LAST_REWARD_TIME);
        }))
        {
            // The waiting gift has opened by itself in the case "gift". It is closed so that the
            // claim starts from the same state in each case, with the watcher already running.
            WindowManager.Close(WindowId.LB_SEVENT_REWARD);
            // The watcher has to start before the claim. Otherwise the state in which the reward
            // still waits would be missing from the snapshots, and the comparison at the end
            // expects it first.
            Core.Inst.Start(Watch());
            before = CharModel.inst.gold;
            switch (kind)
            {
                case "mission":
                    Open(WindowId.MISSION);
                    // Claiming and paying are two calls here: the first marks the missions as
                    // collected and hands out the sum, the second pays it. A program that ends in
                    // between is just what the snapshots have to show.
                    Assert.True(MissionManager.inst.TryGetAllMissionReward(out var coins));
                    Rewards.Pay(coins, ObtainType.OT_MISSION_REWARD);
                    break;
                case "gift":
                    HeadlessHost.Click(((UISevenDayReward)Open(WindowId.LB_SEVENT_REWARD)).btnObtain);
                    break;
                case "welcome gift":
                    HeadlessHost.Click(((UI.Common.UINewGiftPackageFrame)Open(WindowId.NEW_GIFT_PACKAGE)).btnBuy);
                    break;
                default:
                    Open(WindowId.ROULETTE2);
                    // The first prize is coins.
                    RouletteModel.inst.UseTurn(true);
                    // The index is set after the turn was used, so the result doesn't depend on
                    // the draw and this case can expect 20 coins. The four seconds let the wheel
                    // come to rest and the coin window open, which Collect needs.
                    RouletteModel.inst.rewardIndex = 0;
                    HeadlessHost.Run(4);
                    break;
            }
            Collect();
            after = CharModel.inst.gold;
        }
        Assert.Equal(coinsWon, after - before);

        // Dictionaries compare by reference, so the snapshots are compared by their JSON. That
        // leaves one for each state that was really stored, and a new game is started only for
        // those.
        var balances = moments.DistinctBy(Json.Write).Select(moment =>
        {
            using var game = TestGame.InLobby(store => TestGame.Restore(store, moment));
            return (CharModel.inst.gold, Waits: kind switch
            {
                "mission" => MissionManager.inst.HasRewardMission(),
                "gift" => SevenRewardTool.inst.IsUntaken,
                "welcome gift" => !NewGiftPackageTimeDownTool.hasExp,
                _ => !RouletteModel.inst.HasTurnedToday,
            });
        }).ToList();
        // For the mission these are (1000, true) and (1020, false), in this order, as Distinct
        // keeps the first appearance. A pair (1000, false) would be a reward that is lost, and
        // (1020, true) one that could be had twice.
        Assert.Equal([(before, true), (after, false)], balances.Distinct());

        // The loop has no end of its own, so it must run as a coroutine that gives way after each
        // frame. Enumerating it directly would never return.
        IEnumerable<Wait> Watch()
        {
            while (true)
            {
                moments.Add(TestGame.Stored());
                yield return Wait.EndOfFrame;
            }
        }
    }

    /// <summary>
    /// Only one payment can be on show, so another one that comes meanwhile is credited at once,
    /// while the first is still owed until its window closes.
    /// </summary>
    [Fact]
    public void A_second_reward_is_credited_while_the_first_is_shown()
    {
        using var game = Start();
        var closed = 0;
        Rewards.Pay(40, ObtainType.OT_MISSION_REWARD, () => closed++);
        Rewards.Pay(7, ObtainType.OT_ROULETTE);
        // The 7 are in the balance already, the 40 not yet: 1000 + 7.
        Assert.Equal(Gold + 7, CharModel.inst.gold);
        WindowManager.CloseAllWindow();
        // Closing all windows pays the 40 that were owed but doesn't call the callback, which
        // belongs to a coin window that closes in the usual way. Hence 1047 and still 0.
        Assert.Equal((Gold + 47, 0), (CharModel.inst.gold, closed));

        HeadlessHost.Run(2);
        Rewards.Pay(3, ObtainType.OT_MISSION_REWARD, () => closed++);
        Collect();
        Assert.Equal((Gold + 50, 1), (CharModel.inst.gold, closed));
        // What is owed is kept in the store, so it has to be back at zero once it is paid, or
        // there would still be a debt at the next start.
        Assert.Equal(0, App.Store.Int(PrefsDef.OWED_COINS));
    }

    /// <summary>
    /// The prize is random here, so the expectations are worked out from what was drawn. Coins
    /// leave an extra turn, a hint doesn't.
    /// </summary>
    [Fact]
    public void A_wheel_that_is_left_while_it_turns_has_paid_and_keeps_its_extra_turn_for_the_day()
    {
        Dictionary<string, object> stored;
        using (Start())
        {
            var wheel = (UIRoulette2Frame)Open(WindowId.ROULETTE2);
            HeadlessHost.Click(wheel.btnStartRoulette);
            Assert.False(wheel.btnStartRoulette.Enabled);
            // The prize is settled by the press, not when the wheel stops. That is why it can be
            // read now and is paid when the window closes in mid-turn.
            var prize = RouletteDefine.REWARD_LIST2[RouletteModel.inst.rewardIndex];
            var isCoins = prize.rewardType == RouletteRewardType.ADD_COIN;
            WindowManager.Close(WindowId.ROULETTE2);
            Assert.Equal(Gold + (isCoins ? prize.rewardCount : 0), CharModel.inst.gold);
            Assert.Equal(isCoins, RouletteModel.inst.CanTurn);
            // A hint is free from now on, however many were used before.
            Assert.Equal(isCoins ? 0 : -1, CharModel.inst.FreeTipCnt);

            // After coins this uses the extra turn. Though it wins coins again, there is no third
            // one, so nothing can be turned any more whichever prize came first.
            RouletteModel.inst.UseTurn(true);
            Assert.False(RouletteModel.inst.CanTurn);
            stored = TestGame.Stored();
        }

        // The same store one day later: the used turns belong to 4 May, so the wheel is free
        // again.
        using var tomorrow = TestGame.InLobby(store => TestGame.Restore(store, stored), new(2026, 5, 5, 9, 0, 0, TimeSpan.Zero));
        Assert.True(RouletteModel.inst.CanTurn);
    }

    /// <summary>
    /// The program stays open over midnight, so the reset has to come from the running game and not
    /// from a start.
    /// </summary>
    [Fact]
    public void At_midnight_the_day_begins_anew_and_pays_what_was_left_lying()
    {
        using var game = Start(store =>
        {
            store.Set("MissionInfotoday_stages", """{"stageIndex":0,"checkCount":4,"checkCountLastUpdateTime":"05/04/2026 09:00:00"}""");
            // Reached, and nothing more: that is enough.
            store.Set("MissionInfotoday_minutes", """{"stageIndex":0,"checkCount":20,"checkCountLastUpdateTime":"05/04/2026 09:00:00"}""");
            // Collected already.
            store.Set("MissionInfotoday_unaided", """{"stageIndex":1,"checkCount":6,"checkCountLastUpdateTime":"05/04/2026 09:00:00"}""");
            store.Set(PrefsDef.ROULETTE_DAY, "2026-05-04");
        }, BeforeMidnight);
        // Five videos are what a day offers. They are used up here, from 5 to 0, so that the 5
        // after midnight can only come from the reset.
        for (var i = 0; i < 5; i++)
            DailyDataModel.inst.WatchedDailyVideo();
        Assert.Equal((false, false, 0), (SevenRewardTool.inst.IsUntaken, RouletteModel.inst.CanTurn, DailyDataModel.inst.dailyVideoCount));

        HeadlessHost.Run(40);
        Assert.Equal((true, true, 5), (SevenRewardTool.inst.IsUntaken, RouletteModel.inst.CanTurn, DailyDataModel.inst.dailyVideoCount));
        // The count of the day starts at 0 again, while "days" goes on: 1 for 4 May, 2 with 5 May.
        Assert.Equal((0, 2),
            (MissionModel.inst.dicMissionInfo["today_stages"].checkCount, MissionModel.inst.dicMissionInfo["days"].checkCount));
        // These 15 coins are credited without a press, for what was reached on 4 May and not
        // collected. They have to be paid before the counts are cleared, since nothing would show
        // afterwards that they were earned.
        Assert.Equal(Gold + 15, CharModel.inst.gold);
    }

    /// <summary>Everything of 5 May was had, and then the clock says another date.</summary>
    [Theory]
    [InlineData("2026-05-05", false)]
    [InlineData("2026-05-04", false)]
    [InlineData("2026-05-06", true)]
    [InlineData("2026-05-03", true)]
    [InlineData("2025-05-05", true)]
    [InlineData("2027-05-05", true)]
    public void Every_day_counts_once_also_on_a_flight_to_the_west(string date, bool isNew)
    {
        // Day 125 is 5 May. One day back, 4 May, still counts as the same day, because a time zone
        // further west can turn the date back by one. Two days back, 3 May, can't come from that
        // and is new, like any of the later dates below and the other years.
        using var game = Start(store =>
        {
            store.Set(PrefsDef.LAST_REWARD_TIME, 125);
            // The number of the day alone isn't enough: 5 May is day 125 in 2025 and 2027 as well.
            // The year next to it makes those two cases new.
            store.Set(PrefsDef.LAST_REWARD_YEAR, 2026);
            store.Set(PrefsDef.ROULETTE_DAY, "2026-05-05");
            store.Set(PrefsDef.DAILY_DATA, """{"dayOfYear":125,"dailyVideo":0,"consecutiveDay":1,"totalDay":1}""");
            store.Set(PrefsDef.DAILY_DATA + ".year", 2026);
            store.Set("MissionInfotoday_stages", """{"stageIndex":2,"checkCount":12,"checkCountLastUpdateTime":"05/05/2026 09:00:00"}""");
            store.Set("MissionInfodays", """{"stageIndex":0,"checkCount":1,"checkCountLastUpdateTime":"05/05/2026 09:00:00"}""");
        }, DateTimeOffset.Parse(date + "T08:00Z"));
        // The change of day is noticed by a check that comes once a second, so two seconds are
        // sure to contain one.
        HeadlessHost.Run(2);
        var (today, days) = (MissionModel.inst.dicMissionInfo["today_stages"], MissionModel.inst.dicMissionInfo["days"]);
        Assert.Equal(isNew, SevenRewardTool.inst.IsUntaken);
        Assert.Equal(isNew, RouletteModel.inst.CanTurn);
        // The store says that no video is left. On a new day the number goes back to the full
        // five.
        Assert.Equal(isNew ? 5 : 0, DailyDataModel.inst.dailyVideoCount);
        Assert.Equal(isNew ? 0 : 2, today.stageIndex);
        Assert.Equal(isNew ? 2 : 1, days.checkCount);

        // What happens on such a day must not make 5 May new when it comes again.
        MissionManager.inst.AddCheckCount(MissionCheckType.COMPLETE_GAME_ANY_LEVEL, 1, (int)GameName.FLOW, "1_1");
        // On 4 May the stamp must stay at 5 May. If it were turned back to the 4th, the real 5 May
        // would look like a new day afterwards, and its rewards could be collected a second time.
        Assert.Equal(isNew ? App.Host.Now.Date : new(2026, 5, 5), today.checkCountLastUpdateTime.Date);
        RouletteModel.inst.UseTurn(winsCoins: false);
        Assert.Equal(isNew ? date : "2026-05-05", App.Store.Text(PrefsDef.ROULETTE_DAY));
    }

    /// <summary>The look at the clock comes once a second; a stage may be solved before it.</summary>
    [Fact]
    public void What_is_solved_right_after_midnight_counts_for_the_new_day_alone()
    {
        // The clock starts at half a second, so that midnight falls between two of the checks that
        // come once a second.
        using var game = Start(store =>
            store.Set("MissionInfotoday_stages", """{"stageIndex":2,"checkCount":12,"checkCountLastUpdateTime":"05/04/2026 09:00:00"}"""),
            new(2026, 5, 4, 23, 59, 56, 500, TimeSpan.Zero));
        // Steps of 0.02 seconds stop in the first frames of 5 May, before the next check. A longer
        // step could run past it, and the case would no longer be tested.
        while (App.Host.Now.Day == 4)
            HeadlessHost.Run(0.02f);
        // Still the old 12: the new day has begun, but the reset hasn't come yet.
        Assert.Equal(12, MissionModel.inst.dicMissionInfo["today_stages"].checkCount);
        MissionManager.inst.AddCheckCount(MissionCheckType.COMPLETE_GAME_ANY_LEVEL, 1, (int)GameName.FLOW, "1_1");
        HeadlessHost.Run(2);
        var today = MissionModel.inst.dicMissionInfo["today_stages"];
        // The stage itself has to bring about the reset before it is counted. Counted on the old
        // day it would give (2, 13), and a reset that came after it would leave (0, 0).
        Assert.Equal((0, 1), (today.stageIndex, today.checkCount));
    }

    /// <summary>
    /// Without a date of the last reward the gift waits, and its window opens by itself in the
    /// lobby. Escape takes the gift instead of declining it, which is why coins follow.
    /// </summary>
    [Fact]
    public void The_gift_opens_over_nothing_but_the_hub()
    {
        using var game = Start(store => store.Delete(PrefsDef.LAST_REWARD_TIME));
        Assert.True(WindowManager.Opened(WindowId.LB_SEVENT_REWARD));
        HeadlessHost.Press(Key.Escape);
        Collect();
        Assert.Equal((Gold + 25, 1), (CharModel.inst.gold, CharModel.inst.rewardDayCount));
        LobbyUtils.BackToLobby();
        Assert.False(WindowManager.Opened(WindowId.LB_SEVENT_REWARD));

        // A day of the same number in another year is another day.
        App.Store.Set(PrefsDef.LAST_REWARD_YEAR, 2025);
        WindowManager.Open(WindowId.SETTING);
        // The gift waits again now, but IsGetReward also asks whether another window is open. It
        // says no over the settings and yes as soon as they are closed.
        Assert.False(SevenRewardTool.inst.IsGetReward());
        WindowManager.Close(WindowId.SETTING);
        Assert.True(SevenRewardTool.inst.IsGetReward());
    }

    /// <summary>
    /// The first number is how many gifts of the row were taken. With 6 the seventh comes, pays 100
    /// and sets the count back to 0. Stored values outside the row, such as -1, 7 and 8, are
    /// treated like 0: they give the first gift of 25 and leave 1.
    /// </summary>
    [Theory]
    [InlineData(-1, 25, 1)]
    [InlineData(0, 25, 1)]
    [InlineData(6, 100, 0)]
    [InlineData(7, 25, 1)]
    [InlineData(8, 25, 1)]
    public void The_seventh_gift_is_the_largest_and_the_first_comes_again(int taken, int coins, int count)
    {
        using var game = Start(store =>
        {
            store.Delete(PrefsDef.LAST_REWARD_TIME);
            store.Set(PrefsDef.REWARD_DAY_COUNT, taken);
        });
        var gifts = (UISevenDayReward)WindowManager.Get(WindowId.LB_SEVENT_REWARD)!.ContentPane!;
        // Single also checks that no second card is marked as today's.
        var today = gifts.Children.OfType<UIBtnDayReward>().Single(day => day.rewardState.SelectedPage == "today");
        Assert.Equal(("Today", $"+{coins}"), (today.txtDay.Text, today.txtRewardNum.Text));
        HeadlessHost.Click(gifts.btnObtain);
        Collect();
        Assert.Equal((Gold + coins, count), (CharModel.inst.gold, CharModel.inst.rewardDayCount));
    }

    /// <summary>
    /// The gift of the old day is on show while the date changes. On 31 December the year changes
    /// with it, and the number of the day falls from 365 to 1.
    /// </summary>
    [Theory]
    [InlineData("2026-05-04T23:59:30Z")]
    [InlineData("2026-12-31T23:59:30Z")]
    public void A_gift_that_is_collected_after_midnight_leaves_the_new_days_gift(string late)
    {
        using var game = Start(store => store.Delete(PrefsDef.LAST_REWARD_TIME), DateTimeOffset.Parse(late));
        HeadlessHost.Run(40);
        HeadlessHost.Press(Key.Escape);
        Collect();
        // The payment is booked on the day for which the gift was offered. Booked on the day of
        // the press, it would use up the gift of the new day.
        Assert.Equal((Gold + 25, true), (CharModel.inst.gold, SevenRewardTool.inst.IsUntaken));
        SevenRewardTool.inst.Offer();
        HeadlessHost.Press(Key.Escape);
        Collect();
        // The second gift of the row brings 30, so 25 + 30 = 55.
        Assert.Equal((Gold + 55, false), (CharModel.inst.gold, SevenRewardTool.inst.IsUntaken));
    }

    /// <summary>The coins that follow a gift don't cover it, and the card takes no touches but isn't gone in one frame either.</summary>
    [Theory]
    [InlineData(WindowId.LB_SEVENT_REWARD)]
    [InlineData(WindowId.BRAIN_ADD_EFFECT, BrainType.LOGIC)]
    public void What_celebrates_can_be_seen_to_go(WindowId id, params object[] about)
    {
        using var game = Start(store =>
        {
            if (id == WindowId.LB_SEVENT_REWARD)
                store.Delete(PrefsDef.LAST_REWARD_TIME);
        });
        WindowManager.Open(id, null, about);
        HeadlessHost.Run(1);
        HeadlessHost.Picture().Dispose();
        HeadlessHost.Press(Key.Escape);
        // For the window manager the window is gone at once, so it takes no more presses. What is
        // still seen is an element named "leaving" on the root, which has disappeared 0.2 seconds
        // later.
        Assert.False(WindowManager.Opened(id));
        Assert.Contains(App.Root.Children, child => child.Name == "leaving");
        HeadlessHost.Run(0.2f);
        Assert.DoesNotContain(App.Root.Children, child => child.Name == "leaving");
    }

    [Fact]
    public void A_gift_that_is_taken_already_closes_without_coins()
    {
        using var game = Start(store => store.Delete(PrefsDef.LAST_REWARD_TIME));
        // Marks today's gift as taken while its window is still open. Escape would take it
        // otherwise, so the window has to check again at the press and may only close.
        CharModel.inst.UpdateLastRewardTime(App.Host.Now.DayOfYear, false);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        Assert.Equal((false, Gold), (WindowManager.Opened(WindowId.LB_SEVENT_REWARD), CharModel.inst.gold));
    }

    [Fact]
    public void A_lifetime_and_the_wheel_earn_what_they_should()
    {
        using var game = Start();
        // The thirty achievements together pay 1000 coins. Whoever changes one reward has to
        // balance it with another or adapt this sum.
        Assert.Equal(1000, Enumerable.Range(1, 30).Sum(id => AchievementTemplateData.GetData(id)!.nRewardGolden));

        // Expected winnings of a single turn: coins is the average number of coins, hints the
        // probability of winning a hint.
        double coins = 0, hints = 0;
        foreach (var prize in RouletteDefine.REWARD_LIST2)
            if (prize.rewardType == RouletteRewardType.ADD_COIN)
                coins += prize.probability * prize.rewardCount;
            else
                hints += prize.probability;
        // A second turn comes only after coins, so with the probability 1 - hints. With hints at
        // about 0.2 that gives 0.2 + 0.2 * 0.8 = 0.36 hints a day, and about 26.7 coins a turn
        // become 26.7 * 1.8 = 48.
        Assert.Equal((48, 0.36), (Math.Round(coins + coins * (1 - hints)), Math.Round(hints + hints * (1 - hints), 2)));
    }

    /// <summary>Ten new stages on each of thirty days, without hints, and everything collected that waits.</summary>
    [Fact]
    public void A_month_of_play_pays_three_or_four_hints_a_day()
    {
        const int days = 30;
        // Carries the player from one day to the next. It is empty at first, so the month begins
        // with a new player and without the values of Start.
        var stored = new Dictionary<string, object>();
        // Once in some thousand months the wheel hardly pays.
        var draws = new Random(0);
        int levels = 0, gifts = 0, wheels = 0, missions = 0;
        for (var day = 0; day < days; day++)
        {
            // Each day is a start of its own at nine o'clock, with what the day before has stored.
            using var game = TestGame.InLobby(store => TestGame.Restore(store, stored),
                new(new DateTime(2026, 5, 1, 9, 0, 0).AddDays(day), TimeSpan.Zero));
            FakePuzzle.Add();
            // The model belongs to the game of this day, so it gets the generator anew. The
            // generator itself lives on, or each day would repeat the same draws.
            RouletteModel.inst.Random = draws;
            levels += Earn(() =>
            {
                // 200 stages of one game and then 100 of another, so that rewards which belong to
                // a single game are part of the sum, too.
                var name = day < 20 ? GameName.FLOW : GameName.COLOR_FILL;
                for (var i = 0; i < 10; i++)
                {
                    LobbyUtils.GetFirstNotPassLevel(name, out var mode, out var stage);
                    LobbyUtils.JoinGame(stage, mode, name);
                    GamePlayMonitor.CompleteGame();
                }
            });
            gifts += Earn(() =>
            {
                WindowManager.CloseAllWindow();
                HeadlessHost.Click(((UISevenDayReward)Open(WindowId.LB_SEVENT_REWARD)).btnObtain);
                Collect();
            });
            wheels += Earn(() =>
            {
                // One round after a hint, two after coins. Closing the window pays the prize at
                // once, so there is no need to wait until the wheel stops.
                while (RouletteModel.inst.CanTurn)
                {
                    HeadlessHost.Click(((UIRoulette2Frame)Open(WindowId.ROULETTE2)).btnStartRoulette);
                    WindowManager.Close(WindowId.ROULETTE2);
                }
            });
            missions += Earn(() =>
            {
                // The minutes are added by hand, since the stages above are solved without time
                // passing.
                MissionManager.inst.AddCheckCount(MissionCheckType.GAME_MINUTE, 20);
                if (MissionManager.inst.TryGetAllMissionReward(out var coins))
                    Rewards.Pay(coins, ObtainType.OT_MISSION_REWARD);
                // Closing the coin window credits what is still owed. Without it the sum would be
                // missing from missions, as Earn reads the balance right after this.
                WindowManager.CloseAllWindow();
            });
            stored = TestGame.Stored();
        }

        // These are whole-number divisions: 48 to 52 a day allows totals from 1440 to 1589.
        Assert.InRange(levels / days, 48, 52);
        Assert.InRange(gifts / days, 44, 48);
        Assert.InRange(wheels / days, 25, 75);
        // 40 a day, and what a month brings of the lifetime's 1,290.
        Assert.InRange(missions - 40 * days, 200, 800);

        // Takes the difference of the balance, so whatever play earns must be credited before it
        // returns. Coins that are still owed would be counted for the next source.
        static int Earn(Action play)
        {
            var before = CharModel.inst.gold;
            play();
            return CharModel.inst.gold - before;
        }
    }

    /// <summary>
    /// The draw goes from 0 to 1, both included. A slot includes its upper end: 0.5 still belongs
    /// to slot 1 and 0.51 to slot 2. A draw of 1 must find the last slot, 5, and not run past the
    /// end of the list.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(0.5f, 1)]
    [InlineData(0.51f, 2)]
    [InlineData(1, 5)]
    public void The_wheel_stops_where_the_draw_falls(float draw, int slot) =>
        Assert.Equal(slot, RouletteDefine.Pick(RouletteDefine.REWARD_LIST, draw));

    /// <summary>
    /// A value that just reaches the limit keeps it, as 100 and 140 do, and one more moves to the
    /// next: 101 gives 120. An untrained player has a scale of 5, not 0, so that a bar can be
    /// divided by it. The place among all players is a percentage that gets smaller with the value.
    /// </summary>
    [Theory]
    [InlineData(0, 5, 100)]
    [InlineData(52, 70, 49)]
    [InlineData(100, 100, 25)]
    [InlineData(101, 120, 25)]
    [InlineData(140, 140, 15)]
    [InlineData(250, 260, 1)]
    public void The_chart_grows_with_its_largest_value(int value, int scale, int top)
    {
        using var game = new TestGame();
        BrainModel.inst.AddBrainValue(BrainType.LOGIC, value);
        Assert.Equal((scale, top), (BrainModel.inst.currBrainValueUpperLimit, BrainModel.inst.GetBrainTop(value)));
    }

    [Fact]
    public void The_brain_screen_shows_what_is_trained_and_grows_with_it()
    {
        using var game = Start();
        var pane = (UI.Brain.UIBrainFrame)Open(WindowId.BRAIN);
        var header = pane.Children.OfType<UI.Common.UICoinBackModalBG>().Single();
        var detail = header.txtDetail;
        // The line has to contain something and fit into its field without being cut.
        Assert.InRange(TextLayout.Measure(detail.Text, detail.Style), 1, detail.Width);
        Assert.True(detail.Y + detail.Height / 2 < header.txtTitle.Y);
        // 25 solved stages give 4 for logic. The scale ends at 5 for such a value, so the bar is
        // filled to 4 / 5 = 80 percent.
        Assert.Equal(("4", "4 96% 80"), (pane.txtTotalBrain.Text, Row(BrainType.LOGIC)));
        BrainModel.inst.AddBrainValue(BrainType.DIGITAL, 8);
        // With 8 as the largest value the scale ends at 10. The bar of logic shrinks to 4 / 10 =
        // 40 percent though its value is the same, and the new one stands at 80. The open screen
        // shows this without being opened again.
        Assert.Equal(("12", "4 96% 40", "8 92% 80"), (pane.txtTotalBrain.Text, Row(BrainType.LOGIC), Row(BrainType.DIGITAL)));

        // The value, its place among all players, and how far its bar is filled.
        string Row(BrainType type)
        {
            // The rows have the order of arrBrainType, so the index there is the index of the row.
            var place = Array.IndexOf(BrainModel.inst.arrBrainType, type);
            var row = (UI.Brain.UIBrainAttributeRender)pane.frmBrainAttribute.lstBrainAttribute.GetChildAt(place);
            return $"{row.txtBrainValue.Text} {row.txtBrainTop.Text} {row.barFill.Width * 100 / row.bar.Width:0}";
        }
    }

    /// <summary>
    /// Zero is the tight case: nobody can be worse, so the players behind must have 0 as well.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    [InlineData(40)]
    public void In_the_rank_list_the_player_stands_between_better_and_worse(int value)
    {
        using var game = Start();
        BrainModel.inst.dicBrainValue[BrainType.LOGIC] = value;
        // The other players are drawn at random, so one list would prove little.
        for (var i = 0; i < 20; i++)
        {
            var list = BrainModel.inst.SimulateBrainRank(LobbyModel.inst, NpcModel.inst, GameName.FLOW, out var rank);
            // The player is the last entry of the list wherever the rank is; the place is given by
            // rank alone. With rank 9 there are 8 better players, then 6 who aren't better, then
            // "You": 15 in all.
            Assert.Equal((15, "You", value), (list.Count, list[^1].name, list[^1].brain));
            Assert.Contains(rank, new[] { 9, 11 });
            Assert.All(list.Take(rank - 1), player => Assert.True(player.brain > value));
            Assert.All(list.Skip(rank - 1).SkipLast(1), player => Assert.InRange(player.brain, 0, value));
            Assert.Equal(15, list.DistinctBy(player => player.name).Count());
        }
    }

    /// <summary>
    /// The store says 8, so stage 9 must change nothing and stage 10 completes the ten. The loop
    /// checks the total before each stage, which also shows that stage 9 gave nothing.
    /// </summary>
    [Fact]
    public void Ten_stages_train_the_brain_at_once_and_say_so()
    {
        using var game = Start(store => store.Set("PassFLOW_EASY", 8));
        FakePuzzle.Add();
        for (var stage = 9; stage <= 10; stage++)
        {
            Assert.Equal(0, BrainModel.inst.totalBrainValue);
            LobbyUtils.JoinGame(stage, GameMode.EASY, GameName.FLOW);
            GamePlayMonitor.CompleteGame();
            HeadlessHost.Run(1.5f);
            Assert.Equal(stage == 10, WindowManager.Opened(WindowId.BRAIN_ADD_EFFECT));
        }
        Assert.Equal(2, BrainModel.inst.GetBrainValue(BrainType.LOGIC));
        HeadlessHost.Run(2.5f);
        // Four seconds after the stage the celebration has gone without a press, and the window
        // for the finished stage is still there below it.
        Assert.Equal((false, true), (WindowManager.Opened(WindowId.BRAIN_ADD_EFFECT), WindowManager.Opened(WindowId.FINISH)));
    }

    /// <summary>Whoever can't wait for the celebration is in the next stage, or wherever else the press leads.</summary>
    [Theory]
    [InlineData("btnNext", 11)]
    [InlineData("btnHome", 10)]
    [InlineData("Enter", 11)]
    public void The_celebration_of_ten_stages_takes_no_press(string pressed, int stage)
    {
        // With 9 stages passed the tenth brings the celebration, which lies over the finish
        // window.
        using var game = Start(store => store.Set("PassFLOW_EASY", 9));
        FakePuzzle.Add();
        LobbyUtils.JoinGame(10, GameMode.EASY, GameName.FLOW);
        GamePlayMonitor.CompleteGame();
        HeadlessHost.Run(1.5f);
        Assert.True(WindowManager.Opened(WindowId.BRAIN_ADD_EFFECT));
        if (pressed == "Enter")
            HeadlessHost.Press(Key.Enter);
        else
            HeadlessHost.Click("FinishPanel." + pressed);
        // One press has closed both windows and done what it was meant for. Next and Enter lead to
        // stage 11, while Home leaves the number at 10.
        Assert.Equal((false, false, stage), (WindowManager.Opened(WindowId.BRAIN_ADD_EFFECT), WindowManager.Opened(WindowId.FINISH),
            GameSltInfo.num));
    }

    /// <summary>
    /// A single press ends the celebration, as the test above shows. Someone who has been pressing
    /// all the time before it appeared must still get to see it, so such presses may not count.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_presses_on_and_on_sees_what_ten_stages_have_trained(bool isKey)
    {
        using var game = Start(store => store.Set("PassFLOW_EASY", 9));
        FakePuzzle.Add();
        using var panel = UI.Hub.UIFinishPanel.CreateInstance();
        LobbyUtils.JoinGame(10, GameMode.EASY, GameName.FLOW);
        GamePlayMonitor.CompleteGame();
        // The hand gets the condition to watch for and the button to press, or null for the key.
        // The measured value has to lie between 1.5 and 2.
        Assert.InRange(HurriedHand.See(() => WindowManager.Opened(WindowId.BRAIN_ADD_EFFECT), isKey ? null : panel.btnNext, 0.3f), 1.5, 2);
    }

    /// <summary>
    /// The same press closes the celebration and moves the focus in the window below, so no second
    /// one is needed to reach the button.
    /// </summary>
    [Fact]
    public void An_arrow_key_ends_the_celebration_of_ten_stages_and_counts_below()
    {
        using var game = Start(store => store.Set("PassFLOW_EASY", 9));
        FakePuzzle.Add();
        LobbyUtils.JoinGame(10, GameMode.EASY, GameName.FLOW);
        GamePlayMonitor.CompleteGame();
        HeadlessHost.Run(1.5f);
        HeadlessHost.Press(Key.Left);
        Assert.Equal((false, "btnHome"), (WindowManager.Opened(WindowId.BRAIN_ADD_EFFECT), App.Stage.Focus?.Name));
    }

    /// <summary>Nothing has to be taken twice: what was collected shows itself, and goes.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData(Key.Enter)]
    [InlineData(Key.Space)]
    [InlineData(Key.Escape)]
    [InlineData(null, true)]
    public void Coins_that_were_won_go_by_themselves_or_by_a_press(Key? key, bool isTouched = false)
    {
        using var game = Start();
        var closed = 0;
        Rewards.Pay(40, ObtainType.OT_MISSION_REWARD, () => closed++);
        HeadlessHost.Run(1);
        var coins = (UI.Common.UICoinAchieveFrame)WindowManager.Get(WindowId.COIN_ACHIEVE)!.ContentPane!;
        // After one second the coins are still shown and the callback hasn't run. This is the
        // state that the press or the waiting below must end.
        Assert.Equal(("+40", 0), (coins.txtContent.Text, closed));
        if (key is { } pressed)
            HeadlessHost.Press(pressed);
        else if (isTouched)
            HeadlessHost.Click(coins);
        else
            HeadlessHost.Run(1.1f);
        // The callback has run once in each case, however the window was closed.
        Assert.Equal((false, 1, Gold + 40), (WindowManager.Opened(WindowId.COIN_ACHIEVE), closed, CharModel.inst.gold));
    }

    /// <summary>Whoever waits for another tile, or has moved on to it, means it.</summary>
    [Theory]
    [InlineData("ONE_LINE", 0, true)]
    [InlineData("ONE_LINE", 0.3f, false)]
    [InlineData("COLOR_FILL", 0, false)]
    public void A_press_that_just_misses_the_coins_starts_no_game(string tile, float later, bool isLost)
    {
        using var game = Start();
        FakePuzzle.Add();
        var below = App.Root.Find("HubMenu.ONE_LINE")!;
        // Puts the pointer on the middle of the tile that lies below the coins, as for a hand that
        // was about to close them.
        App.Input.PostMove(below.LocalToGlobal(new SKPoint(below.Width / 2, below.Height / 2)));
        // What follows a gift leaves that as it is.
        Rewards.Pay(40, ObtainType.OT_SEVEN_REWARD, App.Stage.LetSee);
        // Goes frame by frame, so that the wait below starts right when the window has closed.
        // Only a click on the tile under the pointer, and only directly after that, is taken for
        // one that was meant for the coins. After 0.3 seconds it counts again.
        while (WindowManager.Opened(WindowId.COIN_ACHIEVE))
            HeadlessHost.Run(Time.Step);
        HeadlessHost.Run(later);
        HeadlessHost.Click(tile);
        Assert.Equal(isLost, WindowManager.Opened(WindowId.LOBBY));
    }

    [Fact]
    public void Enter_collects_the_gift_and_a_dot_says_what_waits_in_the_shop()
    {
        using var game = Start(store =>
        {
            store.Delete(PrefsDef.LAST_REWARD_TIME);
            // The wheel has been turned today, so the dot can only stand for the two gifts.
            store.Set(PrefsDef.ROULETTE_DAY, "2026-05-04");
        });
        var dot = ((UI.Hub.UIHubMenu)App.Root.Find("HubMenu")!).tabs.btnPurchase.imgReward;
        Assert.True(dot.Visible);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(4);
        // The beginner's gift waits, too. The dot doesn't start its time.
        Assert.Equal((Gold + 25, true, false), (CharModel.inst.gold, dot.Visible, App.Store.Has(PrefsDef.NEW_GIFT_AUTO_OPEN_TIME)));
        // Only this opens the beginner's gift and begins its time. The dot must stay until the
        // gift is taken, not just until it was seen.
        NewGiftPackageTimeDownTool.Open();
        HeadlessHost.Run(1);
        Assert.True(dot.Visible);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(4);
        // 25 from the daily gift and 100 from the beginner's gift. With the wheel used as well,
        // nothing waits any more.
        Assert.Equal((Gold + 125, false), (CharModel.inst.gold, dot.Visible));
    }

    /// <summary>One press takes the gift and one closes its coins. The next one comes too soon, and the one after that is meant.</summary>
    [Theory]
    [InlineData(WindowId.LB_SEVENT_REWARD)]
    [InlineData(WindowId.NEW_GIFT_PACKAGE)]
    public void A_press_too_many_on_a_gift_starts_no_game(WindowId gift)
    {
        using var game = Start(store => store.Delete(PrefsDef.LAST_REWARD_TIME));
        if (gift == WindowId.NEW_GIFT_PACKAGE)
        {
            // The daily gift has opened by itself and would take the first press.
            WindowManager.Close(WindowId.LB_SEVENT_REWARD);
            NewGiftPackageTimeDownTool.Open();
        }
        // The values say that no game is running after each press. They come 0.4 seconds apart:
        // the first takes the gift, the second closes the coins, the third is ignored and the
        // fourth starts a game.
        Assert.Equal([true, true, true, false], Enumerable.Range(0, 4).Select(_ =>
        {
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(0.4f);
            return GamePlayMonitor.PlayWindow == null;
        }));
    }

    [Theory]
    [InlineData(WindowId.PURCHASE, "ShopPanel.btnClose", WindowId.LOBBY)]
    [InlineData(WindowId.ROULETTE2, "btnBack", WindowId.LOBBY)]
    [InlineData(WindowId.LB_ACHIEVEMENT, "btnBack", WindowId.LOBBY)]
    [InlineData(WindowId.BRAIN, "btnTip", WindowId.BRAIN_TIP)]
    [InlineData(WindowId.BRAIN, "btnBrainFriendRank", WindowId.BRAIN_RANK)]
    public void Each_screen_leads_on_and_back(WindowId screen, string button, WindowId leadsTo)
    {
        // A game that was played last is needed for the way from the brain screen to the ranking,
        // which belongs to the attribute of a game.
        using var game = Start(store => store.Set(PrefsDef.LAST_GAME, (int)GameName.FLOW));
        Open(screen);
        HeadlessHost.Click(button);
        HeadlessHost.Run(0.5f);
        Assert.Equal(leadsTo, ((WindowExtend)App.Root.TopWindow!).windowId);
    }

    [Theory]
    [InlineData(GameName.FLOW)]
    [InlineData(GameName.SUDOKU)]
    public void The_ranking_is_that_of_the_attribute_on_its_button(GameName last)
    {
        using var game = Start(store => store.Set(PrefsDef.LAST_GAME, (int)last));
        var button = ((UI.Brain.UIBrainFrame)Open(WindowId.BRAIN)).btnBrainFriendRank;
        HeadlessHost.Click(button);
        HeadlessHost.Run(0.5f);
        var list = (UI.Brain.UIBrainRankFrame)App.Root.TopWindow!.ContentPane!;
        // Two empty titles would be equal, too, and the next check would say nothing.
        Assert.NotEmpty(button.Title);
        Assert.Equal(button.Title, list.frame.Title);
    }

    [Fact]
    public void The_shop_leads_to_what_can_be_had_today()
    {
        using var game = Start(store => store.Delete(PrefsDef.LAST_REWARD_TIME));
        // The gift opens by itself in the lobby. It is closed untaken, so that the shop has
        // something to lead to.
        WindowManager.Close(WindowId.LB_SEVENT_REWARD);
        Open(WindowId.PURCHASE);
        var shop = (UI.Hub.UIShopPanel)App.Root.GetChild("ShopPanel")!;
        Assert.Equal(("25 coins · day 1 of 7", "Up to 100 coins", "100 coins, 5 times"),
            (shop.lblGift.Text, shop.lblWheel.Text, shop.lblLeft.Text));

        Choose(shop.btnGift);
        HeadlessHost.Click(((UISevenDayReward)WindowManager.Get(WindowId.LB_SEVENT_REWARD)!.ContentPane!).btnObtain);
        Collect();
        Choose(shop.btnVideo);
        // Long enough for the video to end and its 100 coins to be credited.
        HeadlessHost.Run(17);
        Assert.Equal(Gold + 25 + 100, CharModel.inst.gold);
        Choose(shop.btnWheel);
        Assert.True(WindowManager.Opened(WindowId.ROULETTE2));
        // Uses up the wheel for today. A turn that wins coins would leave an extra one, and the
        // button would stay enabled.
        RouletteModel.inst.UseTurn(winsCoins: false);
        HeadlessHost.Press(Key.Escape);
        // After this time the next video can be watched. Of the five one is used, so the shop says
        // 4.
        HeadlessHost.Run(50);
        Assert.Equal((false, false, true), (shop.btnGift.Enabled, shop.btnWheel.Enabled, shop.btnVideo.Enabled));
        // Two of the buttons are disabled now. The focus has to pass over them, or Enter would do
        // nothing.
        HeadlessHost.Press(Key.Tab);
        Assert.True(App.Stage.Focus!.Enabled);
        Assert.Equal(("The next one comes tomorrow", "Again tomorrow", "100 coins, 4 times"),
            (shop.lblGift.Text, shop.lblWheel.Text, shop.lblLeft.Text));

        // What led here doesn't lie over the next button.
        static void Choose(Element way)
        {
            // Asks for ten times the stored coins to bring up the message about missing coins. A
            // choice in the shop has to remove it within 0.2 seconds, as it would lie over what
            // opens next.
            Game.ShowLackOfCoins(Gold * 10, "Another way");
            HeadlessHost.Click(way);
            HeadlessHost.Run(0.2f);
            Assert.False(App.Root.GetChild("Toast")!.Visible);
        }
    }

    [Fact]
    public void A_reached_achievement_says_so_until_it_is_collected()
    {
        // The stored count of 30 would give a mission to collect. Without it the screen begins
        // with nothing ready, and later changes come from achievements alone.
        using var game = Start(store => store.Delete("MissionInfostages"));
        var tab = ((UI.Hub.UIHubMenu)App.Root.Find("HubMenu")!).tabs.btnMission.imgReward;
        var missions = (UI.Mission.UIMissionFrame)Open(WindowId.MISSION);
        var (dot, collect) = (missions.btnAchievement.imgReward, missions.btnAllReward);
        Assert.Equal((false, false, "Nothing to collect yet"), (tab.Visible, dot.Visible, missions.txtReady.Text));
        Assert.Equal(("Collect all", false), (collect.Title, collect.Enabled));
        // 25 stages reach exactly one achievement, "First steps".
        for (var i = 0; i < 25; i++)
            Message.Send(MsgType.STAGE_PASS);
        HeadlessHost.Run(0.1f);
        Assert.Equal((true, true, "An achievement is ready"), (tab.Visible, dot.Visible, missions.txtReady.Text));
        // The button changes its task: achievements aren't collected on this screen, so it leads
        // to the one where they are.
        Assert.Equal("Show it", collect.Title);
        HeadlessHost.Click(collect);
        HeadlessHost.Run(1);
        var achievements = (UIAchievementFrame)WindowManager.Get(WindowId.LB_ACHIEVEMENT)!.ContentPane!;
        HeadlessHost.Click(((UIAchievementRender)achievements.lstAchievement.GetChildAt(0)).btnReceive);
        // It was the only one, so both dots and the button go off at once, also in the window that
        // lies below.
        Assert.Equal((false, false, false), (tab.Visible, dot.Visible, collect.Enabled));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        HeadlessHost.Press(Key.Tab);
        Assert.True(App.Stage.Focus!.Enabled);

        // Goes on from 25 to 400 stages, which reaches two more. The texts then have to be in the
        // plural.
        for (var i = 25; i < 400; i++)
            Message.Send(MsgType.STAGE_PASS);
        HeadlessHost.Run(0.1f);
        Assert.Equal(("2 achievements ready", "Show them"), (missions.txtReady.Text, collect.Title));
    }

    /// <summary>
    /// The choice is kept outside the window and survives its closing. A waiting reward overrides
    /// it, since it could belong to a group that isn't shown.
    /// </summary>
    [Fact]
    public void A_chosen_group_of_achievements_stays_chosen_until_a_reward_waits()
    {
        using var game = Start();
        AchievementManager.Inst.SortByAchievementType(AchievementSort.Sudoku);
        Assert.Equal("Sudoku", ((UIAchievementFrame)Open(WindowId.LB_ACHIEVEMENT)).comboxSort.Value);
        WindowManager.Close(WindowId.LB_ACHIEVEMENT);

        for (var i = 0; i < 25; i++)
            Message.Send(MsgType.STAGE_PASS);
        var pane = (UIAchievementFrame)Open(WindowId.LB_ACHIEVEMENT);
        Assert.Equal(("All", true), (pane.comboxSort.Value, AchievementManager.Inst.GetAchievementTask(0, out _).IsReached));
        // Enter alone is enough: the reached row is the one that a key takes first after opening.
        HeadlessHost.Press(Key.Enter);
        Assert.False(AchievementManager.Inst.HasReward);
    }

    /// <summary>A row that isn't reached yet leads to the stages that it counts, in its own game or in the one played last.</summary>
    [Theory]
    [InlineData("Color Fill: Elite", GameName.COLOR_FILL, GameMode.ELITE)]
    [InlineData("Color Fill apprentice", GameName.COLOR_FILL, GameMode.NORMAL)]
    // A look at another mode changes nothing for who has got on in Easy.
    [InlineData("First steps", GameName.FLOW, GameMode.EASY)]
    public void An_achievement_leads_to_its_stages(string name, GameName leadsTo, GameMode mode)
    {
        using var game = Start();
        (GameSltInfo.name, GameSltInfo.mode) = (GameName.FLOW, GameMode.NORMAL);
        var pane = (UIAchievementFrame)Open(WindowId.LB_ACHIEVEMENT);
        if (leadsTo == GameName.COLOR_FILL)
        {
            HeadlessHost.Click(pane.comboxSort);
            // The list that drops down hangs on the root and not in the window, so it is looked up
            // by its path there. Its entries have the order of AchievementSort.
            var groups = (ListView)App.Root.Find("popupShade.ComBoxAchievementSort_popup.list")!;
            HeadlessHost.Click(groups.GetChildAt((int)AchievementSort.ColorFill));
            Assert.Equal(7, pane.lstAchievement.ItemCount);
        }
        // The button that collects a reached achievement leads to the stages as long as the row
        // isn't reached.
        HeadlessHost.Click(pane.lstAchievement.Children.Cast<UIAchievementRender>().Single(row => row.txtAchName.Text == name).btnReceive);
        Assert.Equal((true, leadsTo, mode), (WindowManager.Opened(WindowId.LB_GAME_STAGE), GameSltInfo.name, GameSltInfo.mode));
    }

    /// <summary>After a start Easy is selected, whatever has been solved.</summary>
    [Theory]
    [InlineData(1, GameMode.EASY)]
    [InlineData(0, GameMode.NORMAL)]
    public void An_achievement_for_any_stages_leads_to_some_that_can_still_be_solved(int left, GameMode mode)
    {
        using var game = Start();
        var info = LobbyModel.inst.GetLevelInfo(GameMode.EASY, GameName.FLOW);
        // With 1 left, Easy still has a stage to solve and stays the goal. With 0 it is complete,
        // and the row has to lead on to Normal.
        LobbyModel.inst.SavePassStageNum(GameName.FLOW, GameMode.EASY, info.stageNum - left, true);
        (GameSltInfo.name, GameSltInfo.mode) = (GameName.FLOW, GameMode.EASY);
        var pane = (UIAchievementFrame)Open(WindowId.LB_ACHIEVEMENT);
        var rows = pane.lstAchievement.Children.Cast<UIAchievementRender>();
        HeadlessHost.Click(rows.Single(row => row.txtAchName.Text == "First steps").btnReceive);
        Assert.Equal((GameName.FLOW, mode), (GameSltInfo.name, GameSltInfo.mode));
    }

    /// <summary>It led back to Easy after every start.</summary>
    [Fact]
    public void An_achievement_for_any_stages_leads_to_where_the_player_has_got_on()
    {
        // Nothing is selected by hand here, as after a fresh start. The saved game and mode have
        // to decide, although Easy has open stages as well.
        using var game = Start();
        LobbyModel.inst.SavePassStageNum(GameName.FLOW, GameMode.EASY, 3, true);
        LobbyModel.inst.SavePassStageNum(GameName.FLOW, GameMode.NORMAL, 8, true);
        LobbyModel.inst.SaveGotOn(GameName.FLOW, GameMode.NORMAL);
        LobbyModel.inst.SaveLastGame(GameName.FLOW);
        var pane = (UIAchievementFrame)Open(WindowId.LB_ACHIEVEMENT);
        var rows = pane.lstAchievement.Children.Cast<UIAchievementRender>();
        HeadlessHost.Click(rows.Single(row => row.txtAchName.Text == "First steps").btnReceive);
        Assert.Equal((GameName.FLOW, GameMode.NORMAL), (GameSltInfo.name, GameSltInfo.mode));
    }

    /// <summary>
    /// Hard is selected in one game, and the row belongs to another. The mode isn't carried over,
    /// and the way leads to Easy there.
    /// </summary>
    [Fact]
    public void An_achievement_leads_past_a_mode_that_is_bought_only_in_another_game()
    {
        using var game = Start();
        (GameSltInfo.name, GameSltInfo.mode) = (GameName.FLOW, GameMode.HARD);
        var pane = (UIAchievementFrame)Open(WindowId.LB_ACHIEVEMENT);
        var rows = pane.lstAchievement.Children.Cast<UIAchievementRender>();
        HeadlessHost.Click(rows.Single(row => row.txtAchName.Text == "OneLine apprentice").btnReceive);
        Assert.Equal((GameName.ONE_LINE, GameMode.EASY), (GameSltInfo.name, GameSltInfo.mode));
    }

    [Theory]
    [InlineData(Key.Down)]
    [InlineData(Key.Tab)]
    public void Whoever_collects_achievements_by_keys_goes_on_to_the_next_one(Key next)
    {
        using var game = Start(store =>
        {
            // A progress of 2000 is enough for the rows used here, so each of them has something
            // to collect.
            for (var id = 1; id <= 30; id++)
                store.Set(string.Format(PrefsDef.ACHIEVEMENT_PROGRESS, id), 2000);
        });
        var rows = ((UIAchievementFrame)Open(WindowId.LB_ACHIEVEMENT)).lstAchievement.Children.Cast<UIAchievementRender>().ToList();
        App.Stage.Focus = rows[0].btnReceive;
        foreach (var row in rows.Take(4))
        {
            // Collecting must leave the focus on the row that was pressed, and the next key must
            // move it by just one, although the button behind it has nothing more to give.
            Assert.Equal(row.btnReceive, App.Stage.Focus);
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Press(next);
        }
    }

    [Fact]
    public void The_achievements_fill_a_tall_window()
    {
        using var game = Start();
        using var screen = new Screen();
        screen.Resize(new(640, 1500));
        screen.Draw();
        var list = ((UIAchievementFrame)Open(WindowId.LB_ACHIEVEMENT)).lstAchievement;
        // Scrolled to the very end, because that is where a window that grows would leave a gap
        // below the last row.
        list.ScrollPane!.PosY = list.ScrollPane.MaxY;
        Assert.Equal(Root.DesignHeight + 182, list.Y + list.Height);

        // The last rows stay where they are when the window grows.
        screen.Resize(new(640, 1900));
        screen.Draw();
        HeadlessHost.Run(0.1f);
        // The window is 400 pixels taller and the list ends 200 units lower, as one unit takes two
        // pixels at this width. A taller list has less to scroll, so the position must follow MaxY
        // down.
        Assert.Equal((Root.DesignHeight + 382, list.ScrollPane.MaxY), (list.Y + list.Height, list.ScrollPane.PosY));
    }

    [Fact]
    public void A_mission_that_nobody_can_fulfil_is_left_out()
    {
        using var game = Start();
        // The puzzles exist for each game but FLOW, so a mission that asks for FLOW has no stages.
        FakePuzzle.Add((name, _, _) => name != GameName.FLOW);
        // Of the three only "known" can be fulfilled. "lost" needs the game without stages, and
        // "new" has a kind of check that the game doesn't know.
        MissionManager.inst.Begin($$"""
            {
              "lost": {"id": "lost", "desc_t": "Solve", "checkType": 6, "stageList": "1-5", "specifiedGame": "{{(int)GameName.FLOW}}"},
              "new": {"id": "new", "desc_t": "Fly", "checkType": 42, "stageList": "1-5"},
              "known": {"id": "known", "desc_t": "Play", "checkType": 1, "stageList": "1-5"}
            }
            """);
        Assert.Equal("known", MissionModel.inst.dicMissionData.Keys.Last());
        Assert.DoesNotContain(MissionModel.inst.dicMissionData.Keys, id => id is "new" or "lost");
        // There is exactly one complaint, about the unknown kind. The mission without stages is
        // left out silently.
        Assert.Contains("\"new\"", Assert.Single(game.Complaints));
    }

    /// <summary>Places from 11 on stand at the end of the list; beyond it there is nothing to see.</summary>
    [Fact]
    public void The_ranking_stops_at_its_last_row_and_gives_each_player_one()
    {
        using var game = Start();
        // The place of the player is drawn anew with each ranking, so one opening could miss the
        // places near the end of the list.
        for (var i = 0; i < 10; i++)
        {
            GameSltInfo.name = GameName.FLOW;
            var list = ((UI.Brain.UIBrainRankFrame)Open(WindowId.BRAIN_RANK)).frmRenders;
            var rows = list.Children.OfType<UI.Brain.UIBrainRankRender>().ToList();
            var places = rows.ConvertAll(row => row.Y);
            HeadlessHost.Run(3);
            Assert.InRange(list.ScrollPane!.PosY, 0, list.ScrollPane.MaxY);
            // Sorted by their rank the rows must have the same heights as in their order in the
            // list before the movement. Two rows in one place or in the wrong order would show
            // here.
            Assert.Equal(places, rows.OrderBy(row => int.Parse(row.txtRank.Text)).Select(row => row.Y));
            WindowManager.Close(WindowId.BRAIN_RANK);
        }
    }

    /// <summary>Rows that are pressed stay where they are, and none goes missing.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(700)]
    public void The_achievements_keep_their_order_while_they_are_collected(float scrolled)
    {
        using var game = Start(store =>
        {
            for (var id = 1; id <= 30; id++)
                store.Set(string.Format(PrefsDef.ACHIEVEMENT_PROGRESS, id), 2000);
        });
        var list = ((UIAchievementFrame)Open(WindowId.LB_ACHIEVEMENT)).lstAchievement;
        list.ScrollPane!.ScrollTo(0, scrolled, false);
        HeadlessHost.Run(0.1f);
        var before = Rows();
        // The rows are picked before the first click, so that the choice doesn't depend on what
        // the clicks change.
        foreach (var row in list.Children.Cast<UIAchievementRender>().Where(row => row.Y > scrolled).Take(5).ToArray())
            HeadlessHost.Click(row.btnReceive);
        HeadlessHost.Run(1);
        // The five rows pay at least 10 each, and more than the 1000 of all thirty achievements
        // can't come.
        Assert.InRange(CharModel.inst.gold, Gold + 50, Gold + 1000);
        Assert.Equal(before, Rows());
        Assert.Equal(scrolled, list.ScrollPane.PosY);

        // The row itself stays, too: a button that has just been pressed must not become another's.
        List<(UIAchievementRender Row, float Y, string Name)> Rows() =>
            [.. list.Children.Cast<UIAchievementRender>().Select(row => (row, row.Y, row.txtAchName.Text)).OrderBy(row => row.Y)];
    }

    [Fact]
    public void The_last_ten_stages_of_a_mode_train_too_but_leave_the_celebration_to_the_mode()
    {
        using var game = Start();
        FakePuzzle.Add();
        var stages = LobbyModel.inst.GetLevelInfo(GameMode.EASY, GameName.FLOW).stageNum;
        LobbyModel.inst.SavePassStageNum(GameName.FLOW, GameMode.EASY, stages - 1, true);
        // Works out the brain values from the stages just saved, so that before holds all full
        // tens but the last.
        BrainModel.inst.InitBrainValue(LobbyModel.inst);
        var before = BrainModel.inst.GetBrainValue(BrainType.LOGIC);
        LobbyUtils.JoinGame(stages, GameMode.EASY, GameName.FLOW);
        GamePlayMonitor.CompleteGame();
        HeadlessHost.Run(1.5f);
        Assert.Equal(before + 2, BrainModel.inst.GetBrainValue(BrainType.LOGIC));
        // Where the celebration for ten stages would be on show, there is none, as the one for the
        // whole mode follows a second later.
        Assert.False(WindowManager.Opened(WindowId.BRAIN_ADD_EFFECT));
        HeadlessHost.Run(1);
        var end = (UIGameModeAllPassFrame)WindowManager.Get(WindowId.LB_GAME_MODE_ALL_PASS)!.ContentPane!;
        Assert.Equal(("Flow · Easy", $"All {stages} stages are solved."), (end.txtMode.Text, end.txtStages.Text));
    }

    /// <summary>
    /// The dropped list lies on the root, so two things need care: Escape must reach it before the
    /// window, and a window that is closed otherwise has to take its list along.
    /// </summary>
    [Fact]
    public void Escape_closes_a_list_that_has_dropped_down_before_the_window_below()
    {
        using var game = Start();
        var pane = (UIAchievementFrame)Open(WindowId.LB_ACHIEVEMENT);
        HeadlessHost.Click(pane.comboxSort);
        HeadlessHost.Press(Key.Escape);
        Assert.True(WindowManager.Opened(WindowId.LB_ACHIEVEMENT));
        HeadlessHost.Click(pane.comboxSort);
        WindowManager.Close(WindowId.LB_ACHIEVEMENT);
        Assert.Null(App.Root.GetChild("popupShade"));
    }

    /// <summary>Five days in a row were the most until now. Of the present row, which goes on at midnight, this is the second.</summary>
    [Fact]
    public void The_present_row_of_days_counts_until_one_was_long_enough()
    {
        using var game = Start(store =>
        {
            // Day 123 is 3 May and the clock starts on 4 May, so the start makes the present row 2
            // days long. The longest row so far is stored apart from it as 5.
            store.Set(PrefsDef.DAILY_DATA, """{"dayOfYear":123,"consecutiveDay":1,"totalDay":40}""");
            store.Set(PrefsDef.CONSECUTIVE_DAY, 5);
            foreach (var (id, days) in new[] { (24, 3), (25, 10), (26, 30), (27, 3), (28, 5), (29, 5) })
                store.Set(string.Format(PrefsDef.ACHIEVEMENT_PROGRESS, id), days);
        }, BeforeMidnight);
        var list = ((UIAchievementFrame)Open(WindowId.LB_ACHIEVEMENT)).lstAchievement;
        // Five days were enough for three in a row, so this one stays full although the present
        // row has only two.
        Assert.Equal("3/3", Row("Three in a row"));
        list.ScrollPane!.PosY = list.ScrollPane.MaxY;
        // Five days weren't enough for a week, so the present row counts: 2 and not 5.
        Assert.Equal(("2/7", "2/14"), (Row("A whole week"), Row("A fortnight")));
        // Together with the second in Open this leads just past midnight, and the row grows to 3
        // in the open window.
        HeadlessHost.Run(30);
        Assert.Equal(("3/7", "3/14"), (Row("A whole week"), Row("A fortnight")));

        string Row(string name) => list.Children.Cast<UIAchievementRender>().Single(row => row.txtAchName.Text == name).txtCheck.Text;
    }

    [Fact]
    public void Achievements_count_deeper_modes_for_more_and_pay_once()
    {
        using var game = Start();
        var manager = AchievementManager.Inst;
        AchievementTask Task(string name) => Enumerable.Range(0, manager.GetAchievementListCount())
            .Select(i => manager.GetAchievementTask(i, out _)).First(task => task._template.szName == name);

        (GameSltInfo.name, GameSltInfo.mode) = (GameName.ONE_LINE, GameMode.HARD);
        for (var i = 0; i < 9; i++)
            Message.Send(MsgType.STAGE_PASS);
        Message.Send(MsgType.MODE_CLEAR);
        // A stage in Hard counts three times: 9 * 3 = 27. "First steps" stops at its goal of 25.
        // The cleared mode counts for Hard alone, and another game gets nothing.
        Assert.Equal((25, 27, 0, 1, 0), (Task("First steps")._progress, Task("OneLine apprentice")._progress,
            Task("Color Fill apprentice")._progress, Task("OneLine: Hard")._progress, Task("OneLine: Easy")._progress));
        Assert.Equal((true, false), (Task("OneLine: Hard").IsReached, Task("OneLine: Easy").IsReached));

        // What can be received comes first, in the order of the table.
        var list = (UIAchievementFrame)Open(WindowId.LB_ACHIEVEMENT);
        // Its number above counts the points of achievements, not those of stages, of which the line below it speaks.
        Assert.Equal("0", list.txtPoint.Text);
        Assert.Contains(list.Children.OfType<TextField>(), line => line.Text.StartsWith("Stage points"));
        HeadlessHost.Click(((UIAchievementRender)list.lstAchievement.GetChildAt(0)).btnReceive);
        // The row stays in its place after the first click, so this one hits the same button
        // again. It must neither pay twice nor collect another row.
        HeadlessHost.Click(((UIAchievementRender)list.lstAchievement.GetChildAt(0)).btnReceive);
        Assert.Equal((Gold + 10, 5, "5"), (CharModel.inst.gold, AchieveModel.Inst._achievementPoint, list.txtPoint.Text));
        Assert.True(AchieveModel.Inst.IsAchievementCompleted(1));

        // By the next time it has gone to the end.
        WindowManager.Close(WindowId.LB_ACHIEVEMENT);
        Open(WindowId.LB_ACHIEVEMENT);
        // A received achievement moves to the end only when the list is opened anew, so that rows
        // don't jump while somebody is pressing.
        var last = manager.GetAchievementTask(manager.GetAchievementListCount() - 1, out var isReceived);
        Assert.Equal(("First steps", true), (last._template.szName, isReceived));
    }
}
