/*
 * Checks the geometry in GraphLogicProxy that cuts a rectangular board into polygons and joins
 * them again. The random functions run over fixed seeds, so a failure comes back with the same
 * seed, and they are judged by what must hold for any seed: piece count, total area, ascending
 * cuts. The functions without chance are checked against small shapes built by Shape and Square,
 * whose corner order counts, since merged and split outlines are compared corner by corner.
 */
namespace Parlour.Tests.Puzzles;

public sealed class GraphLogicTests
{
    static Polygon Shape(params (double x, double y)[] corners) => new(corners.Select(c => new Vector2d(c.x, c.y)));
    static Polygon Square(double x, double y) => Shape((x, y), (x + 1, y), (x + 1, y + 1), (x, y + 1));

    [Theory]
    [InlineData(10, 10, 36)]
    [InlineData(5, 5, 9)]
    [InlineData(4, 10, 12)]
    public void Quadrilaterals_fill_the_board_whatever_chance_brings(int lines, int columns, int count)
    {
        for (var seed = 0; seed < 60; seed++)
        {
            var pieces = GraphLogicProxy.RandomShapeHandle(lines, columns, new(seed));
            // Rounded to six digits, because the tuple compares exactly while the area is a sum of
            // floating-point parts.
            Assert.Equal((count, lines * columns), (pieces.Count, Math.Round(pieces.Sum(piece => piece.Area), 6)));
            // A right sum alone would allow overlaps and gaps; the pieces must also join into one
            // outline of the full area.
            Assert.Equal(lines * columns, GraphLogicProxy.Join(pieces)!.Area, 6);
        }
    }

    [Fact]
    public void Cuts_ascend_between_the_ends_and_leave_room_for_every_part()
    {
        Assert.Equal([0, 10], GraphLogicProxy.GetRandom(0, 10, 1, new(1)));
        for (var seed = 0; seed < 50; seed++)
        {
            var cuts = GraphLogicProxy.GetRandom(3, 13, 6, new(seed));
            // Six parts need seven cuts, as both ends are in the list.
            Assert.Equal((7, 3, 13), (cuts.Count, cuts[0], cuts[^1]));
            Assert.All(cuts.Zip(cuts.Skip(1)), pair => Assert.True(pair.First < pair.Second));
        }
    }

    /// <summary>
    /// In the sixth row (0, 0)-(4, 2) and (6, 3)-(2, 1) run oppositely and share the stretch from
    /// (2, 1) to (4, 2). In the third row the sides only touch at (0, 2), which isn't enough.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 2, 0, 2, 0, 0, true)]
    [InlineData(0, 0, 0, 2, 0, 0, 0, 2, false)]
    [InlineData(0, 0, 0, 2, 0, 4, 0, 2, false)]
    [InlineData(0, 0, 0, 2, 1, 2, 1, 0, false)]
    [InlineData(0, 0, 0, 2, 0, 1, 0, 1, false)]
    [InlineData(0, 0, 4, 2, 6, 3, 2, 1, true)]
    [InlineData(0, 0, 4, 2, 6, 3, 4, 2, false)]
    [InlineData(0, 0, 4, 2, 4, 3, 0, 1, false)]
    [InlineData(0, 0, 4, 2, 4, 1, 0, 0, false)]
    [InlineData(0, 0, 4, 0, 0, 2, 0, 0, false)]
    public void Sides_belong_together_when_they_run_against_each_other_on_one_line(
        double ax, double ay, double bx, double by, double cx, double cy, double dx, double dy, bool expected) =>
        Assert.Equal(expected, GraphLogicProxy.IsLineOverlap(new(ax, ay), new(bx, by), new(cx, cy), new(dx, dy)));

    [Fact]
    public void Two_pieces_are_joined_along_their_first_common_side()
    {
        var first = Square(0, 0);
        GraphLogicProxy.MergeShape(first, Square(5, 5));
        Assert.Equal(Square(0, 0).vertices, first.vertices);
        GraphLogicProxy.MergeShape(first, Square(1, 0));
        Assert.Equal(Shape((0, 0), (1, 0), (2, 0), (2, 1), (1, 1), (0, 1)).vertices, first.vertices);
        // Whoever joins all sides at once needs no corner between them.
        Assert.Equal(4, GraphLogicProxy.Join([Square(0, 0), Square(1, 0)])!.vertices.Count);
        Assert.Null(GraphLogicProxy.Join([Square(0, 0), Square(1, 1)]));
    }

    [Fact]
    public void The_smallest_pieces_grow_until_so_many_are_left_or_none_has_a_neighbour()
    {
        var pieces = GraphLogicProxy.GenerateSmallQuad(10, 10, new(4));
        GraphLogicProxy.MergeShape(pieces, 7, new(4));
        Assert.Equal((7, 100), (pieces.Count, Math.Round(pieces.Sum(piece => piece.Area), 6)));

        List<Polygon> apart = [Square(0, 0), Square(1, 0), Square(5, 5)];
        // One piece is asked for, but the square at (5, 5) touches nothing, so two remain.
        GraphLogicProxy.MergeShape(apart, 1, new(4));
        Assert.Equal(2, apart.Count);
    }

    [Fact]
    public void A_piece_is_cut_in_two_from_its_inner_corner()
    {
        // An arrowhead, whose inner corner is the third, a pentagon and a triangle.
        List<Polygon> pieces = [Shape((0, 0), (4, 2), (1, 2), (0, 4)),
        Shape((0, 0), (2, 0), (3, 1), (2, 2), (0, 2)), Shape((0, 0), (1, 0), (0, 1))];
        var area = pieces.Sum(piece => piece.Area);
        GraphLogicProxy.SplitQuad(pieces, new(1));
        // Five out of three means two cuts. The areas 5, 5 and 0.5 are exact in binary, so no
        // rounding is needed.
        Assert.Equal((5, area), (pieces.Count, pieces.Sum(piece => piece.Area)));
        Assert.Equal([Shape((1, 2), (0, 4), (0, 0)).vertices, Shape((0, 0), (4, 2), (1, 2)).vertices],
            pieces.TakeLast(2).Select(piece => piece.vertices));
    }

    [Fact]
    public void The_box_of_nothing_can_be_joined_with_any_other()
    {
        Assert.Equal(new SKRect(0, -1, 4, 3), GraphLogicProxy.GetRect(Shape((0, 0), (4, -1), (1, 3))));
        // With its limits reversed, an empty box gives way to any real one in a minimum or
        // maximum.
        Assert.Equal(new SKRect(float.MaxValue, float.MaxValue, float.MinValue, float.MinValue), GraphLogicProxy.GetRect(new()));
    }
}
