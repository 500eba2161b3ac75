/*
 * Checks the small helpers: short and Roman numbers, replacing, multiples, maps as JSON, the
 * object pool, the number tween, the stopwatch and touch input. The pure functions run without an
 * app. Those that log, count time or take input run inside a TestGame, where Complaints collects
 * the faults and HeadlessHost moves the time on.
 */
using System.Runtime.CompilerServices;

namespace Parlour.Tests;

/// <summary>
/// The first test knows a record by its compiler-generated ToString and looks for instance
/// properties without a setter that return the record's own type. Printing one would print the
/// next, and so on until the stack overflows.
/// </summary>
public class ToolTests
{
    /// <summary>
    /// A record prints its properties, and one that makes the next of its kind would end the whole run of a failing test.
    /// </summary>
    [Fact]
    public void No_record_prints_without_end() => Assert.Empty(
        from type in new[] { typeof(App), typeof(Games) }.SelectMany(one => one.Assembly.GetTypes())
        where type.GetMethod("ToString", [])?.IsDefined(typeof(CompilerGeneratedAttribute), inherit: false) == true
        from property in type.GetProperties()
        where property.PropertyType == type && !property.CanWrite && !property.GetMethod!.IsStatic
        select $"{type}.{property.Name}");

    /// <summary>
    /// Digits are cut, not rounded: 1,234,567 gives 1,234.5K although 1,234.567 would round to .6.
    /// Thousands start at 10,000 and millions at 10,000,000.
    /// </summary>
    [Theory]
    [InlineData(0, "0")]
    [InlineData(9999, "9,999")]
    [InlineData(10_000, "10.0K")]
    [InlineData(12_345, "12.3K")]
    [InlineData(1_234_567, "1,234.5K")]
    [InlineData(10_000_000, "10.0M")]
    [InlineData(15_990_000, "15.9M")]
    [InlineData(int.MaxValue, "2,147.4M")]
    public void Numbers_become_short(int number, string text) => Assert.Equal(text, NumberTool.FormatShortNumber(number));

    /// <summary>
    /// Unlike the short numbers above, these stay whole up to 999,999 and drop an empty decimal, so
    /// a million is 1M and not 1.0M. They are cut too: 1,299,999 gives 1.2M.
    /// </summary>
    [Theory]
    [InlineData(0, "0")]
    [InlineData(999_999, "999,999")]
    [InlineData(1_000_000, "1M")]
    [InlineData(1_299_999, "1.2M")]
    [InlineData(100_000_000, "100M")]
    public void Amounts_stay_short(int number, string text) => Assert.Equal(text, Amount.Text(number));

    [Theory]
    [InlineData(1994, "MCMXCIV")]
    [InlineData(4, "IV")]
    [InlineData(0, "")]
    public void Numbers_become_Roman(int number, string text) => Assert.Equal(text, TextTool.IntToRoman(number));

    /// <summary>
    /// Replacing repeats while that makes the text shorter: aaaa becomes aa and then a. Where the
    /// new text contains the pattern, a repeat would never end, so "-" to "--" is done in one pass.
    /// An empty pattern leaves the text alone.
    /// </summary>
    [Theory]
    [InlineData("aaaa", "aa", "a", "a")]
    [InlineData("a-b-c", "-", "--", "a--b--c")]
    [InlineData("abc", "", "x", "abc")]
    public void Replacing_ends(string text, string pattern, string by, string result) =>
        Assert.Equal(result, TextTool.ReplaceAll(text, pattern, by));

    /// <summary>
    /// The product divided by the greatest common divisor: 4 times 6 is 24, and divided by 2 that
    /// is 12.
    /// </summary>
    [Theory]
    [InlineData(4, 6, 12)]
    [InlineData(5, 7, 35)]
    [InlineData(6, 3, 6)]
    [InlineData(1, 9, 9)]
    public void Multiples_meet(int a, int b, int multiple) => Assert.Equal(multiple, MathTool.CalculateLCM(a, b));

    [Fact]
    public void Maps_go_through_text_and_back()
    {
        using var game = new TestGame();
        var text = JsonUtlis.DicToJson(new Dictionary<int, string> { [3] = "three", [-1] = "less" });
        Assert.Equal("""{"3":"three","-1":"less"}""", text);
        Assert.Equal("less", JsonUtlis.JsonToDic<int, string>(text)[-1]);
        // The same text can be read with other key types, since JSON names are texts anyway.
        Assert.Equal("three", JsonUtlis.JsonToDic<string, string>(text)["3"]);
        Assert.Empty(game.Complaints);
        // What was read before the first fault stays; other keys than texts and numbers don't go at all.
        Assert.Equal([3u], JsonUtlis.JsonToDic<uint, string>(text).Keys);
        // As a uint, "3" is read and "-1" does not fit, which ends the reading with one complaint.
        Assert.Single(game.Complaints);
        Assert.Empty(JsonUtlis.JsonToDic<float, string>(text));
        // The float keys add two complaints to the one before.
        Assert.Equal(3, game.Complaints.Count);
    }

    [Fact]
    public void A_value_of_another_type_leaves_what_was_read_before_it()
    {
        using var game = new TestGame();
        // A number in quotes still counts as a number, so b is read. The list at c ends the
        // reading, and d is lost although it would fit.
        Assert.Equal(new() { ["a"] = 1, ["b"] = 2 }, JsonUtlis.JsonToDic<string, int>("""{"a":1,"b":"2","c":[],"d":4}"""));
        // Empty and null texts are values like others; the number at c is the fault here.
        Assert.Equal(new() { ["a"] = "", ["b"] = null }, JsonUtlis.JsonToDic<string, string?>("""{"a":"","b":null,"c":3}"""));
        Assert.Equal(2, game.Complaints.Count);
    }

    [Fact]
    public void A_pool_gives_back_what_came_last_as_good_as_new()
    {
        var made = 0;
        // Each new list holds its serial number, so its content tells whether it was just made or
        // has been used and cleared.
        var pool = new ObjPool<List<int>>(() => [++made], list => list.Clear());
        var (a, b) = (pool.Get(), pool.Get());
        pool.Store(a);
        pool.Store(b);
        Assert.Same(b, pool.Get());
        Assert.Empty(b);
        // Two lists were made, but b is out again, so one is left in the pool.
        Assert.Single(pool.GetAll());
        pool.Clear();
        // Clear has dropped the stored list, so the pool has to make a third one.
        Assert.Equal([3], pool.Get());
    }

    [Theory]
    [InlineData(0, 100, 4, "0 25 50 75 100")]
    [InlineData(100, 0, 3, "100 66 33 0")]
    public void A_number_counts_in_equal_steps(int start, int end, int steps, string shown)
    {
        using var game = new TestGame();
        var field = new TextField();
        using var tool = new TextNumTweenTool();
        tool.SetNumberTween(field, start, end, 1, steps);
        // Read before any frame has run: the start number has to stand in the field at once.
        var texts = new List<string> { field.Text };

        for (var i = 0; i < 90; i++)
        {
            HeadlessHost.Run(Time.Step);
            // Keeping changes alone makes the result independent of how many frames a step lasts.
            // From 100 to 0 in 3 steps the fractions are cut, which gives 66 and 33.
            if (field.Text != texts[^1])
                texts.Add(field.Text);
        }

        Assert.Equal(shown, string.Join(' ', texts));
    }

    [Fact]
    public void A_stopwatch_leaves_out_its_pauses()
    {
        using var game = new TestGame();
        var watches = ActiveTimeCounter.inst;
        var id = watches.CreateTimeCounter();
        // Time between creating the watch and starting it must not count.
        HeadlessHost.Run(1);
        watches.TimeStart(id);

        HeadlessHost.Run(5);
        watches.TimePause(id);
        HeadlessHost.Run(2);
        // A second pause changes nothing, just as the second of the two continues below must not
        // make the time count double.
        watches.TimePause(id);
        Assert.Equal(5, watches.GetTime(id), 0.01);
        watches.TimeContinue(id);
        watches.TimeContinue(id);
        HeadlessHost.Run(5);
        Assert.Equal(10, watches.GetTime(id), 0.01);
        watches.RemoveTimeCounter(id);
        // A watch that is gone reads zero instead of throwing.
        Assert.Equal(0, watches.GetTime(id));
    }

    [Fact]
    public void Touches_are_told_from_the_lower_left()
    {
        using var game = new TestGame();
        var told = new List<string>();
        InputManager.inst.onTouchBegin += at => told.Add($"begin {at.X} {at.Y}");
        InputManager.inst.onTouchMove += at => told.Add($"move {at.X} {at.Y}");
        InputManager.inst.onTouchEnd += at => told.Add($"end {at.X} {at.Y}");
        App.Input.PostPress(new(10, 36));
        // A finger that rests is told as a move too, so "move" is expected although no move was
        // posted.
        HeadlessHost.Run(Time.Step * 2);
        App.Input.PostRelease(new(20, 36));
        HeadlessHost.Run(Time.Step * 2);
        // The height is 1136 units, so 36 from the top is 1100 from the bottom. The end carries
        // the place of the release, not that of the last move.
        Assert.Equal(["begin 10 1100", "move 10 1100", "end 20 1100"], told);
    }
}
