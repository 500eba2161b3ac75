namespace Parlour.Chess;

/// <summary>The texts of chess. Layouts name them with a "#" before the name.</summary>
public static class ChessText
{
    sealed class Table
    {
        public readonly TextTable Texts = new("chess");
    }

    public static string Get(string name) => App.One<Table>().Texts[name];

    /// <summary>A text with places for values.</summary>
    public static string Get(string name, params object[] values) => string.Format(Get(name), values);

    /// <summary>Why a game is drawn; nothing when it isn't.</summary>
    public static string Of(Draw draw) => draw == Draw.None ? "" : Get($"draw_{(int)draw}");

    /// <summary>Puts the texts into a component and all below it.</summary>
    public static void Fill(Component component) => App.One<Table>().Texts.Fill(component);
}
