namespace Parlour;

/// <summary>
/// Guards what comes to light when something above it goes by itself. A press at that moment was meant for what has gone, and must not
/// start a game or change a theme.
/// </summary>
public static class Shield
{
    /// <summary>Nothing takes a press for so many seconds.</summary>
    public static void Hold(float seconds)
    {
        var shield = App.Root.AddChild(new Component { Name = "shield", Opaque = true });
        shield.Resize(App.Root.Width, App.Root.Height);
        TimeManager.Add(seconds, shield.Dispose, false, shield);
    }
}
