/*
 * Checks that stored values survive restarts, damaged or locked files, folders that can't be
 * written and clocks that run ahead. Each test works in a temporary folder of its own, and
 * typically fills a Store, closes it, changes files behind its back and opens another one on the
 * same folder. Closing matters, because it writes what is pending, leaves a copy beside parlour.db
 * and frees the folder for the next Store. Copies and Gold look into the copies directly, without
 * a Store in between.
 */
using System.Diagnostics;
using Microsoft.Data.Sqlite;

namespace Parlour.Tests.Engine;

public sealed class StoreTests : IDisposable
{
    /// So many seconds a busy machine may take where the store waits for a few. SQLite by itself would wait for thirty.
    const int Patience = 25;

    /// <summary>
    /// xUnit makes a new instance for each test case, so no two cases share this folder.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("parlour").FullName;

    /// <summary>
    /// Runs after the test method, when the stores it declared with using are closed and their
    /// files can be deleted.
    /// </summary>
    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void Values_keep_their_types_over_a_restart()
    {
        using (var store = new Store(folder))
        {
            store.Set("text", "π & <b>");
            // Four billion doesn't fit into an int and wraps to -294967296. Reading it back as
            // uint has to give the same number again.
            store.Set("time", unchecked((int)4_000_000_000));
            store.Set("share", 0.1f);
            store.Set("gone", 1);
            store.Flush();
            // The flush has already written this value, so the deletion has to reach the file as
            // well. The value set after it relies on Dispose alone to be written.
            store.Delete("gone");
            store.Set("late", 2);
        }

        using var again = new Store(folder);
        Assert.Equal("π & <b>", again.Text("text"));
        Assert.Equal(4_000_000_000, unchecked((uint)again.Int("time")));
        Assert.Equal(0.1f, again.Float("share"));
        // A text that is asked for as a number gives the fallback, here 7.
        Assert.Equal(7, again.Int("text", 7));
        Assert.False(again.Has("gone"));
        Assert.Equal(2, again.Int("late"));
        Assert.Empty(again.Notices);
    }

    [Fact]
    public void A_missing_file_is_made_of_its_newest_copy()
    {
        using (var store = new Store(folder))
            store.Set("gold", 7);
        File.Delete(Path.Combine(folder, "parlour.db"));
        using var again = new Store(folder);
        Assert.Equal(7, again.Int("gold"));
        Assert.Single(again.Notices);
        Assert.Single(Directory.GetFiles(folder, "copy-*"));
    }

    [Fact]
    public void A_number_that_is_too_large_counts_as_absent()
    {
        using (var store = new Store(folder))
            store.Set("gold", 7);
        // Without pooling the file is really closed with the connection; a pooled one could keep
        // it open for the next Store.
        using (var file = new SqliteConnection($"Data Source={folder}/parlour.db;Pooling=False"))
        {
            file.Open();
            using var command = file.CreateCommand();
            // The largest int is 2147483647, so this value can't be returned, and Int answers its
            // default 0.
            command.CommandText = "update setting set value = 9999999999";
            command.ExecuteNonQuery();
        }
        using var again = new Store(folder);
        Assert.Equal(0, again.Int("gold"));
    }

    /// <summary>
    /// The length of the junk that replaces a file. Zero is a case of its own: SQLite takes an
    /// empty file for a new database, yet here it has to count as damaged.
    /// </summary>
    [Theory]
    [InlineData(5000)]
    [InlineData(0)]
    [InlineData(1)]
    public void A_damaged_file_is_kept_aside_and_play_goes_on_from_the_newest_sound_copy(int length)
    {
        // After three sessions the file and the newest copy hold 3, and the copy before holds 2.
        // With the first two damaged below, 2 is what remains.
        for (var coins = 1; coins <= 3; coins++)
            using (var store = new Store(folder))
                store.Set("gold", coins);
        Damage(Path.Combine(folder, "parlour.db"));
        // The names carry the time, so the greatest name is the newest copy.
        Damage(Directory.GetFiles(folder, "copy-*").Max()!);

        using var again = new Store(folder);
        Assert.Equal(2, again.Int("gold"));
        Assert.Single(again.Notices);
        Assert.Single(Directory.GetFiles(folder, "damaged-*"));

        void Damage(string file) => File.WriteAllText(file, new string('x', length));
    }

    /// <summary>A program ends step by step, and each may store something: the focus goes, games save, the last windows close.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(70, 2)]
    public void One_end_makes_one_copy_and_keeps_the_one_from_before(float secondsBefore, int kept)
    {
        using (var store = new Store(folder))
            store.Set("gold", 1);
        using (var app = new App(new HeadlessHost(), new Store(folder)))
        {
            App.Store.Set("gold", 2);
            app.Pause(true);
            // One second later, quitting still belongs to the same end, and the pause's copy gives
            // way: 1 and 4 remain. After 70 seconds it counts as an earlier one, so 2 and 4
            // remain.
            HeadlessHost.Run(secondsBefore);
            App.Store.Set("gold", 3);
            app.Quit();
            // The store still takes values after Quit, and the copy has to hold this one, too.
            App.Store.Set("gold", 4);
        }

        Assert.Equal([kept, 4], Copies.Select(Gold));
    }

    [Fact]
    public void Whoever_often_looks_elsewhere_has_two_copies_from_the_first_day_on()
    {
        using var app = new App(new HeadlessHost(), new Store(folder));
        Assert.Equal([1, 3], LookAway(1, 2, 3));
        // Also after a tidy hand has taken the older one.
        File.Delete(Copies[0]);
        Assert.Equal([3, 4], LookAway(4));

        IEnumerable<int> LookAway(params int[] coins)
        {
            foreach (var gold in coins)
            {
                App.Store.Set("gold", gold);
                app.Pause(true);
                HeadlessHost.Run(10);
                app.Pause(false);
                // Two copies within a thousandth of a second would share their name.
                Thread.Sleep(2);
            }
            return Copies.Select(Gold);
        }
    }

    /// <summary>A fast machine makes several within a thousandth of a second, and their names tell no more than that.</summary>
    [Fact]
    public void Copies_that_follow_at_once_leave_the_newest_and_the_one_from_before()
    {
        using (var store = new Store(folder))
            store.Set("gold", 0);
        using var again = new Store(folder);
        for (var gold = 1; gold <= 300; gold++)
        {
            // One that the player has put back is the first to go.
            File.Copy(Copies[0], Path.Combine(folder, "copy-20200101-000000-000.db"));
            again.Set("gold", gold);
            again.Flush();
            // This call has to remove the copy from 2020 as well: File.Copy throws if the name is
            // still taken in the next round.
            again.Copy();
            if (gold % 3 == 0)
                Assert.Equal([0, gold], Copies.Select(Gold));
        }
    }

    /// <summary>The oldest first.</summary>
    string[] Copies => [.. Directory.GetFiles(folder, "copy-*").Order()];

    /// <summary>
    /// SQLite hands integers over as long, and a boxed long has to be unboxed as such before it
    /// becomes an int. A copy without gold fails the test with an exception.
    /// </summary>
    static int Gold(string copy)
    {
        using var file = new SqliteConnection($"Data Source={copy};Pooling=False");
        file.Open();
        using var command = file.CreateCommand();
        command.CommandText = "select value from setting where key = 'gold'";
        return (int)(long)command.ExecuteScalar()!;
    }

    [Fact]
    public void Copies_from_a_clock_that_ran_ahead_push_out_no_newer_one()
    {
        using (var store = new Store(folder))
            store.Set("gold", 5);
        var copy = Directory.GetFiles(folder, "copy-*").Single();
        // Begins like a copy but carries no time. By name it would sort behind the dated ones, and
        // still it may be neither used nor deleted.
        var own = Path.Combine(folder, "copy-of-mine.db");
        File.Copy(copy, own);
        File.Copy(copy, Path.Combine(folder, "copy-20991231-235958-000.db"));
        File.Move(copy, Path.Combine(folder, "copy-20991231-235959-000.db"));
        // The copy made at this closing has today's date in its name and sorts before those of
        // 2099, though it is the newest.
        using (var store = new Store(folder))
            store.Set("gold", 9000);

        // With the file damaged, the value must come from a copy: 9000 shows that the one made
        // last was taken, not one named 2099.
        File.WriteAllText(Path.Combine(folder, "parlour.db"), "damaged");
        using var again = new Store(folder);
        Assert.Equal(9000, again.Int("gold"));
        Assert.True(File.Exists(own));
    }

    [Fact]
    public void A_second_start_on_the_same_folder_is_refused()
    {
        using var store = new Store(folder);
        Assert.Throws<AlreadyOpenException>(() => new Store(folder));
    }

    [Fact]
    public void A_start_waits_for_the_game_that_was_just_closed()
    {
        var closing = new Store(folder);
        closing.Set("gold", 5);
        // A busy disk may take longer to save than the start waits.
        closing.Flush();
        closing.Copy();
        // A timer may come too late while other tests keep the thread pool busy.
        new Thread(() =>
        {
            Thread.Sleep(200);
            closing.Dispose();
        }).Start();
        // Has to wait here until the thread closes the first store, instead of throwing as for a
        // store that stays open.
        using var next = new Store(folder);
        Assert.Equal(5, next.Int("gold"));
    }

    [Fact]
    public void A_file_that_is_held_at_the_start_is_soon_read_without_it_and_stays_as_it_was()
    {
        using (var store = new Store(folder))
            store.Set("gold", 5);
        using (var other = new SqliteConnection($"Data Source={folder}/parlour.db;Pooling=False"))
        {
            other.Open();
            using var command = other.CreateCommand();
            // An exclusive transaction keeps out readers as well as writers, so the Store can't
            // even read its file.
            command.CommandText = "pragma locking_mode = exclusive; begin exclusive";
            command.ExecuteNonQuery();

            var clock = Stopwatch.StartNew();
            using var held = new Store(folder);
            Assert.InRange(clock.Elapsed.TotalSeconds, 1, Patience);
            // The locked file can't have given this value; the copy left by the first store holds
            // it as well.
            Assert.Equal(5, held.Int("gold"));
            Assert.Contains("Another program", Assert.Single(held.Notices));
        }
        using var again = new Store(folder);
        Assert.Equal(5, again.Int("gold"));
        // The file wasn't set aside or replaced meanwhile: once it is free, it opens without a
        // notice.
        Assert.Empty(again.Notices);
    }

    /// <summary>
    /// The folder's name belongs to a file, its path leads through a file, or its name has 300
    /// characters, more than common file systems allow.
    /// </summary>
    [Theory]
    [InlineData("file", "There is a file of that name.")]
    [InlineData("file/below/it", "file is a file.")]
    [InlineData("LONG", "A folder can't have that name")]
    public void Play_goes_on_without_saving_where_nothing_can_be_written(string name, string reason)
    {
        File.WriteAllText(Path.Combine(folder, "file"), "");
        using var store = new Store(Path.Combine(folder, name.Replace("LONG", new('a', 300))));
        store.Set("gold", 5);
        store.Flush();
        Assert.Equal(5, store.Int("gold"));
        Assert.Contains(reason, Assert.Single(store.Notices));
    }

    [Fact]
    public void Play_goes_on_while_another_program_holds_the_file_and_all_is_saved_afterwards()
    {
        using (var app = new App(new HeadlessHost(), new Store(folder)))
        {
            using var other = new SqliteConnection($"Data Source={folder}/parlour.db;Pooling=False");
            other.Open();
            // This transaction keeps out other writers but not readers. The store can't save while
            // it lasts, and play has to go on with one notice.
            using (other.BeginTransaction())
            {
                var clock = Stopwatch.StartNew();
                App.Store.Set("gold", 5);
                HeadlessHost.Run(5);
                Assert.InRange(clock.Elapsed.TotalSeconds, 0.5, Patience);
                Assert.Contains("Another program", Assert.Single(App.Notices));
            }
            HeadlessHost.Run(6);
            // Asks through the other connection, so the answer is what has really reached the file
            // and not what the store remembers.
            Assert.Equal(5L, Ask("select value from setting where key = 'gold'"));

            // The last time it waits longer, even right after it has failed.
            var held = other.BeginTransaction();
            App.Store.Set("gold", 6);
            // One step lets the saving fail once, so that the closing below comes right after a
            // failure.
            HeadlessHost.Run(Time.Step);
            using var release = new Timer(_ => held.Dispose(), null, 2500, Timeout.Infinite);
            // Blocks until the timer frees the file after 2.5 seconds. The using disposes the app
            // once more at the end, which has to do no harm.
            app.Dispose();
            Assert.Equal(6L, Ask("select value from setting where key = 'gold'"));

            object? Ask(string sql)
            {
                using var command = other.CreateCommand();
                command.CommandText = sql;
                return command.ExecuteScalar();
            }
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_is_stored_can_be_read_where_nothing_can_be_written(bool isDamaged)
    {
        // The percent signs, the # and the space have a meaning of their own in a URI, so a path
        // that isn't escaped there would lead elsewhere.
        var folder = Path.Combine(this.folder, "50% of #1%20");
        using (var store = new Store(folder))
            store.Set("gold", 777);
        if (isDamaged)
            File.WriteAllText(Path.Combine(folder, "parlour.db"), new string('x', 5000));
        // Nobody can lock a folder.
        File.Delete(Path.Combine(folder, "lock"));
        // Where a folder has the name of the lock file, locking fails as it does in a
        // write-protected place.
        Directory.CreateDirectory(Path.Combine(folder, "lock"));
        // A full disk leaves this much of a log.
        File.WriteAllText(Path.Combine(folder, "parlour.db-wal"), "");

        var before = Directory.GetFiles(folder);
        // Opened by a relative path, while the notice has to name the full one.
        using var again = new Store(Path.GetRelativePath(".", folder));
        Assert.Equal(777, again.Int("gold"));
        Assert.EndsWith("Is the folder write-protected?\n" + folder, Assert.Single(again.Notices));
        // Reading has to leave the folder alone: no new copy, and no damaged file set aside.
        Assert.Equal(before, Directory.GetFiles(folder));
    }
}
