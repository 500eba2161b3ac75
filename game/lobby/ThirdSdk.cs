namespace Parlour;

/// <summary>What outside services would hand over.</summary>
public static class ThirdSdk
{
    /// <summary>The notification that the player has pressed.</summary>
    /// <param name="Id">0 tells of free hints, 1 of a new game.</param>
    /// <param name="Data">Further values; nothing reads them.</param>
    public sealed record UTNotifyData(int Id, Dictionary<string, string> Data);
}
