using Parlour.SudokuLib;

namespace Parlour;

/// <summary>What cells, areas and lists of them are called in sentences.</summary>
public static class SudokuNames
{
    /// <summary>By the numbers at the board's edge: R3C5.</summary>
    public static string Name(SudokuNode node) => $"R{node.row}C{node.col}";

    /// <summary>Boxes have no numbers on the board, so they go by their places.</summary>
    public static string Name((AreaKind Kind, int Number) area) => area switch
    {
        (AreaKind.ROW, _) => Text("row {0}", area.Number),
        (AreaKind.COL, _) => Text("column {0}", area.Number),
        (_, 1) => Text("the top left box"),
        (_, 2) => Text("the top centre box"),
        (_, 3) => Text("the top right box"),
        (_, 4) => Text("the middle left box"),
        (_, 5) => Text("the centre box"),
        (_, 6) => Text("the middle right box"),
        (_, 7) => Text("the bottom left box"),
        (_, 8) => Text("the bottom centre box"),
        _ => Text("the bottom right box"),
    };

    /// <summary>Cells, in the order of the board: R1C2, R1C7 and R3C2.</summary>
    public static string All(IEnumerable<SudokuNode> nodes) => All(nodes.OrderBy(node => node.index).Select(Name));
    public static string Any(IEnumerable<SudokuNode> nodes) => Any(nodes.OrderBy(node => node.index).Select(Name));

    /// <summary>1, 2 and 3.</summary>
    public static string All<T>(IEnumerable<T> things) => Join(things, "{0} and {1}");

    /// <summary>1, 2 or 3.</summary>
    public static string Any<T>(IEnumerable<T> things) => Join(things, "{0} or {1}");

    /// <summary>A sentence in the player's language.</summary>
    public static string Text(string text, params object[] values) => string.Format(GameText._(text), values);

    static string Join<T>(IEnumerable<T> things, string last)
    {
        var list = things.ToList();
        return list.Count < 2 ? string.Concat(list) : Text(last, string.Join(", ", list.SkipLast(1)), list[^1]!);
    }
}
