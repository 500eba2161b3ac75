namespace Parlour.Chess;

/// <summary>A look of the board or of the pieces, which crowns can buy.</summary>
/// <param name="name">What it is stored as. Its colours or pictures are called the same.</param>
/// <param name="ThemeType">What it changes.</param>
/// <param name="price">In crowns; 0 belongs to every player from the start.</param>
public sealed record DesignTheme(string name, DesignTheme.Type ThemeType, int price)
{
    public enum Type { Board, Pieces }

    static GameData Data => GDManager.Instance.Data;

    /// <summary>Bought or given. Nothing locks a theme again.</summary>
    public bool Unlocked
    {
        get => Owned(ThemeType).Contains(name);
        set => Owned(ThemeType).AddUnique(name);
    }

    public bool IsSelected => GetSelectedTheme(ThemeType) == this;

    /// <summary>The chosen theme; the first one when the stored name stands for none.</summary>
    public static DesignTheme GetSelectedTheme(Type type) =>
        GetThemeByName(type, type == Type.Board ? Data.selectedTheme_Boards : Data.selectedTheme_Pieces) ?? All(type)[0];

    public static void SetSelectedTheme(DesignTheme theme)
    {
        if (theme.ThemeType == Type.Board)
            Data.selectedTheme_Boards = theme.name;
        else
            Data.selectedTheme_Pieces = theme.name;
    }

    public static DesignTheme? GetThemeByName(Type type, string name) => Array.Find(All(type), theme => theme.name == name);

    public static List<string> DefaultUnlocked(Type type) => [.. All(type).Where(theme => theme.price == 0).Select(theme => theme.name)];

    public static DesignTheme[] All(Type type) => type == Type.Board ? GameConfig.boardThemes : GameConfig.pieceThemes;

    public override string ToString() => name;

    static List<string> Owned(Type type) => type == Type.Board ? Data.unlockedThemes_Boards : Data.unlockedThemes_Pieces;
}
