namespace Parlour;

/// <summary>What the player did, for the local log alone: nothing leaves this computer.</summary>
public static class Analytics
{
    public static void LogEvent(string name, string parameter, string value) => Log.Info($"event {name}: {parameter} = {value}");
}
