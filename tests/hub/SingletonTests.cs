/*
 * Checks three different rules for what happens when a second object of a single kind is added to
 * the scenes: the newcomer ends, nothing comes back, or the newcomer wins.
 */
namespace Parlour.Tests.Hub;

public class SingletonTests
{
    sealed class Lamp : SingletonDonDestroy<Lamp>;

    [Fact]
    public void The_first_of_a_kind_stays_and_a_later_one_ends_itself()
    {
        using var game = new TestGame();
        var first = Lamp.Instance;
        var second = App.Scenes.Add(new Lamp());
        Assert.True(second.IsDestroyed);
        Assert.Same(first, Lamp.Instance);
        // Clearing the instance frees the place, so the next one added is kept.
        Lamp.Instance = null;
        var third = App.Scenes.Add(new Lamp());
        Assert.Same(third, Lamp.Instance);
        third.Destroy();
        Assert.NotSame(third, Lamp.Instance);
    }

    sealed class Candle : SA_Singleton<Candle>;

    [Fact]
    public void A_single_object_that_has_ended_never_comes_back()
    {
        using var game = new TestGame();
        var placed = App.Scenes.Add(new Candle());
        Assert.Same(placed, Candle.Instance);
        placed.Destroy();
        App.Scenes.Add(new Candle());
        // Once the placed one is destroyed, adding another does not fill the place again.
        Assert.Equal((null, false), (Candle.Instance, Candle.HasInstance));
    }

    [Fact]
    public void A_hub_that_comes_with_a_scene_takes_over_from_one_made_too_early()
    {
        using var game = new TestGame();
        // Reading Instance makes a hub when there is none; the one added later must replace it.
        var early = MyMainAll.Instance;
        var built = App.Scenes.Add(new MyMainAll());
        Assert.True(early.IsDestroyed);
        Assert.Same(built, MyMainAll.Instance);
        Assert.Empty(game.Complaints);
    }
}
