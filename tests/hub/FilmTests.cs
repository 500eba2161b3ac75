/*
 * Checks the timing of a film's steps, and that crowded stages still get one.
 */
namespace Parlour.Tests.Hub;

public sealed class FilmTests
{
    [Fact]
    public void Steps_follow_each_other_unless_they_are_meant_to_go_together()
    {
        var film = new Film().Put(Way(1), "@ink").Then(Way(4), 0.5f, "@ink").Beside(Way(2), 0.5f, "@ink").Then(0, new(2, 0));
        // What is put Beside shares its neighbour's step, so four parts make three steps. Halfway
        // through the drawing the short first line is done and the longer second isn't.
        Assert.Equal([0, 1, 3], new[] { Film.Before, Film.Before + Film.Drawing / 2, Film.Length }.Select(film.StepsAt));

        static SKPath Way(float length) => Film.Line(default, new SKPoint(length, 0));
    }

    [Theory]
    [InlineData(GameName.ESCAPE, GameMode.ELITE2, 40)]
    [InlineData(GameName.MAZE_DASH, GameMode.ELITE, 40)]
    [InlineData(GameName.MAZE_DASH, GameMode.ELITE2, 12)]
    [InlineData(GameName.MOONIE, GameMode.ELITE2, 40)]
    [InlineData(GameName.BLOCK, GameMode.ELITE, 50)]
    [InlineData(GameName.TANGRAM_SHAPES, GameMode.HARD, 20)]
    public void Even_stages_with_many_moving_parts_have_a_film(GameName game, GameMode mode, int stage)
    {
        using var world = TestGame.InLobby();
        // A stage without a film would fail here too, on the null.
        Assert.True(GameManager.inst.FilmOf(game, mode, stage)!.StepsAt(Film.Length) > 0);
    }
}
