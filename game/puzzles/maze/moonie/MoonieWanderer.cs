namespace Parlour;

/// <summary>
/// Somebody who plays without looking ahead: slides where something gets painted, else anywhere but straight back, and begins anew as soon
/// as no way leads on. Boards on which that works well ask for no thought.
/// </summary>
public static class MoonieWanderer
{
    const int Plays = 100;
    /// After so many times the fewest slides a play ends: some boards are never solved like this.
    const int Patience = 20;

    /// <summary>How far such a player goes astray: all slides of a play on average, for each one of the shortest solution.</summary>
    public static double Astray(MoonieWays ways, int fewest)
    {
        var (random, made) = (new Random(0), 0);
        for (var play = 0; play < Plays; play++)
        {
            var (state, last) = (ways.Start, default(Direction?));
            for (var slide = 0; slide < fewest * Patience && !ways.IsSolved(state); slide++, made++)
            {
                var next = Choose(ways.From(state.Place), state.Painted, last, random);
                (state, last) = (state.After(next), next.Direction);
                if (next.Leaves && !ways.HasWay(state))
                    (state, last) = (ways.Start, null);
            }
        }
        return (double)made / Plays / fewest;
    }

    /// <summary>Any of the best slides, each as likely as the others.</summary>
    static MoonieSlide Choose(MoonieSlide[] slides, ulong painted, Direction? last, Random random)
    {
        var (chosen, best, equals) = (slides[0], 0, 0);
        foreach (var slide in slides)
        {
            var worth = (slide.Paints & ~painted) != 0 ? 2 : last is { } before && IsBack(before, slide.Direction) ? 0 : 1;
            if (worth > best)
                (best, equals) = (worth, 0);
            if (worth == best && random.Next(++equals) == 0)
                chosen = slide;
        }
        return chosen;
    }

    static bool IsBack(Direction before, Direction next)
    {
        var ((columns, rows), (back, up)) = (MoonieModel.Step(before), MoonieModel.Step(next));
        return columns == -back && rows == -up;
    }
}
