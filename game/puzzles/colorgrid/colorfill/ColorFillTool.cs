using Parlour.ColorGrid;

namespace Parlour;

/// <summary>How the colours and arrows of a board look.</summary>
public static class ColorFillTool
{
    /// The puzzle colours in the order of <see cref="ColorType"/>.
    static readonly int[] Colors = [4, 8, 3, 10, 5, 11, 6, 7, 1, 2];

    /// <summary>The palette's token of a colour; "Rim" behind it gives its lip.</summary>
    public static string GetColorToken(ColorType color) => PuzzleColors.Token(Colors[(int)color] - 1);

    /// <summary>The arrow's picture. The straight one points down; those that bend are drawn in place.</summary>
    public static string GetArrowUrlName(ArrowType arrow) =>
        arrow < ArrowType.DOWN_LEFT ? "arrow" : arrow.ToString().ToLowerInvariant().Replace('_', '-');

    public static float GetArrowRotation(ArrowType arrow) =>
        arrow switch { ArrowType.UP => 180, ArrowType.RIGHT => -90, ArrowType.LEFT => 90, _ => 0 };
}
