namespace Parlour;

public static class TextTool
{
    static readonly (int Value, string Symbol)[] Roman =
    [
        (1000, "M"), (900, "CM"), (500, "D"), (400, "CD"), (100, "C"), (90, "XC"), (50, "L"), (40, "XL"), (10, "X"), (9, "IX"), (5, "V"),
        (4, "IV"), (1, "I"),
    ];

    /// <summary>The text in a colour, as the toolkit's markup has it.</summary>
    public static string FormatUBBColor(string txt, string color) => $"[color={color}]{txt}[/color]";

    /// <summary>
    /// Replaces a pattern until it is nowhere left, also where a replacement has made it anew. A replacement that holds the
    /// pattern itself is put in once.
    /// </summary>
    public static string ReplaceAll(string content, string pattern, object repl)
    {
        var text = repl.ToString() ?? "";
        if (pattern.Length == 0)
            return content;
        do
            content = content.Replace(pattern, text);
        while (!text.Contains(pattern) && content.Contains(pattern));
        return content;
    }

    public static string IntToRoman(int number)
    {
        var text = new System.Text.StringBuilder();
        foreach (var (value, symbol) in Roman)
            for (; number >= value; number -= value)
                text.Append(symbol);
        return text.ToString();
    }
}

public static class NumberTool
{
    public const int THOUSAND = 1000, MILLION = 1_000_000;

    /// <summary>A number in little room: 9,999 as it is, then 12.3K and 15.9M. What doesn't fit is cut, never rounded up.</summary>
    public static string FormatShortNumber(int num) => num switch
    {
        >= 10 * MILLION => $"{Math.Floor(num * 10.0 / MILLION) / 10:N1}M",
        >= 10 * THOUSAND => $"{Math.Floor(num * 10.0 / THOUSAND) / 10:N1}K",
        _ => $"{num:N0}",
    };
}

public static class MathTool
{
    /// <summary>The least common multiple of two numbers from 1 up.</summary>
    public static int CalculateLCM(int a, int b)
    {
        var (divisor, rest) = (a, b);
        while (rest != 0)
            (divisor, rest) = (rest, divisor % rest);
        return a / divisor * b;
    }
}
