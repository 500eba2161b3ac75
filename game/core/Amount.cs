namespace Parlour;

/// <summary>How amounts are written, so that they stay short.</summary>
public static class Amount
{
    /// <summary>Groups thousands; from a million on it says "1.2M".</summary>
    public static string Text(int number) => number < 1_000_000 ? number.ToString("N0") : $"{number / 100_000 / 10m:0.#}M";
}
