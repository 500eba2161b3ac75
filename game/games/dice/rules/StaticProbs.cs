namespace Parlour.Dice;

/// <summary>How likely a turn ends as hoped, for one and two more rolls. Any other number of them promises nothing.</summary>
public static class StaticProbs
{
    /// <summary>Small and large straights: the chance that the turn ends with one of them and not the other.</summary>
    readonly record struct Prob(float smallProbAfterFirstRoll, float smallProbAfterSecondRoll,
        float largeProbAfterFirstRoll, float largeProbAfterSecondRoll);

    /// <summary>Pips that have no place in the table, with those of them that help most.</summary>
    static readonly Dictionary<string, string> combToChange = new()
    {
        ["125"] = "25", ["256"] = "25", ["135"] = "35", ["145"] = "45", ["236"] = "23", ["246"] = "24", ["134"] = "34", ["346"] = "34",
    };

    /// <summary>While a small straight would do, the pips beside a gap aren't worth keeping.</summary>
    static readonly Dictionary<string, string> combToCheck = new()
    {
        ["1235"] = "123", ["1245"] = "245", ["2356"] = "235", ["2456"] = "456", ["1345"] = "345", ["2346"] = "234",
    };

    static readonly Dictionary<string, Prob> AllStraightProb = SetStraightProbs(
        ("12 56", new(0.19212963f, 0.11111111f, 0.11535494f, 0.027777778f)),
        ("25", new(0.09284979f, 0.083333336f, 0.18415637f, 0.055555556f)),
        ("23 24 45 35", new(0.3287037f, 0.19444445f, 0.18415637f, 0.055555556f)),
        ("34", new(0.42352536f, 0.2962963f, 0.18415637f, 0.055555556f)),
        ("235 245", new(0.17824075f, 0.19444445f, 0.2777778f, 0.11111111f)),
        ("123 456 124 356", new(0.31944445f, 0.25f, 0.16358025f, 0.055555556f)),
        ("234 345", new(0.4814815f, 0.44444445f, 0.2777778f, 0.11111111f)),
        ("1245 1235 2356 2456", new(0, 0, 0.30555555f, 0.16666667f)),
        ("1345 2346", new(0.25f, 0.16666667f, 0.30555555f, 0.16666667f)),
        ("1234 3456", new(0.6944444f, 0.8333333f, 0.30555555f, 0.16666667f)),
        ("2345", new(0.44444445f, 0.6666667f, 0.5555556f, 0.33333334f)),
        ("12345 23456", new(1, 1, 1, 1)));

    /// <summary>The chances of a full house after one more roll and after two, by what lies on the table.</summary>
    static readonly Dictionary<FullHouseStart, (float One, float Two)> AllFullHouseProb = new()
    {
        [FullHouseStart.Nothing] = (0.038580246f, 0.1836134f),
        [FullHouseStart.Pair] = (0.09259259f, 0.2494856f),
        [FullHouseStart.Three] = (0.1388889f, 0.21604939f),
        [FullHouseStart.TwoPairs] = (0.33333334f, 0.5555556f),
    };

    /// <summary>The chances that one to five dice show a face at the end, when those that show it are kept.</summary>
    public static float[] ProbForThisKind(int dices, int rollsLeft)
    {
        var probs = new float[DiceManager.numberOfDice];
        if (rollsLeft is not (1 or 2))
            return probs;
        var (free, miss) = (DiceManager.numberOfDice - dices, Math.Pow(5 / 6d, rollsLeft));
        var ways = 1d;
        for (var hits = 0; hits <= free; hits++)
        {
            probs[dices + hits - 1] = (float)(ways * Math.Pow(1 - miss, hits) * Math.Pow(miss, free - hits));
            ways = ways * (free - hits) / (hits + 1);
        }

        return probs;
    }

    public static float ProbForFullHouse(FullHouseStart start, int rollsLeft) =>
        rollsLeft switch { 1 => AllFullHouseProb[start].One, 2 => AllFullHouseProb[start].Two, _ => 0 };

    /// <param name="comb">A result of <see cref="CheckComb"/> that isn't empty.</param>
    public static (float Small, float Large) StraightProbForThisString(string comb, int rollsLeft)
    {
        var prob = AllStraightProb[comb];
        return rollsLeft switch
        {
            1 => (prob.smallProbAfterSecondRoll, prob.largeProbAfterSecondRoll),
            2 => (prob.smallProbAfterFirstRoll, prob.largeProbAfterFirstRoll),
            _ => (0, 0),
        };
    }

    /// <summary>Which of the pips on the table to keep for a straight; empty when none are worth it.</summary>
    /// <param name="comb">Different pips in ascending order.</param>
    public static string CheckComb(string comb, int rollsLeft, bool smallDone)
    {
        comb = combToChange.GetValueOrDefault(comb, comb);
        if (!AllStraightProb.ContainsKey(comb))
            return "";
        if (!smallDone)
            return combToCheck.GetValueOrDefault(comb, comb);
        return (comb, rollsLeft) switch { ("123", 2) => "23", ("456", 2) => "45", _ => comb };
    }

    static Dictionary<string, Prob> SetStraightProbs(params (string Combs, Prob Prob)[] rows) =>
        rows.SelectMany(row => row.Combs.Split(' ').Select(comb => (comb, row.Prob))).ToDictionary(row => row.comb, row => row.Prob);
}

/// <summary>What there is to make a full house of.</summary>
public enum FullHouseStart { Nothing, Pair, Three, TwoPairs }
