namespace Parlour;

/// <summary>The way of the rate and score dialogs to where the game is rated.</summary>
public static class AppTool
{
    public static void OpenScorePage() => MainAll.Rating2();
}
