namespace Parlour.Engine;

public enum LogLevel { Info, Warning, Error }

public readonly record struct LogEntry(LogLevel Level, string Message, string? Stack);

/// <summary>The run's log: lines on the error stream, and an event for whoever wants to show them.</summary>
public static class Log
{
    /// Each thread that runs a game hears its own lines only.
    [ThreadStatic] static Action<LogEntry>? written;

    public static event Action<LogEntry> Written { add => written += value; remove => written -= value; }

    /// <summary>Information is written to the stream only when somebody wants to read that much.</summary>
    public static bool Verbose { get; set; }

    public static void Info(string message) => Write(new(LogLevel.Info, message, null));
    public static void Warning(string message) => Write(new(LogLevel.Warning, message, null));
    public static void Error(string message) => Write(new(LogLevel.Error, message, null));
    public static void Error(string message, Exception failure) =>
        Write(new(LogLevel.Error, $"{message}: {failure.Message}", failure.ToString()));

    /// <summary>Writes a line for whoever started the program from a terminal, unless it has been closed since.</summary>
    public static void Say(string line)
    {
        try
        {
            Console.Error.WriteLine(line);
        }
        catch (IOException)
        {
        }
    }

    internal static void Forget() => written = null;

    static void Write(LogEntry entry)
    {
        Print(entry);
        foreach (var listener in written?.GetInvocationList().Cast<Action<LogEntry>>() ?? [])
            try
            {
                listener(entry);
            }
            catch (Exception failure)
            {
                // Told to the listeners it would come back here without end.
                Print(new(LogLevel.Error, $"A listener of the log failed: {failure.Message}", failure.ToString()));
            }
    }

    static void Print(LogEntry entry)
    {
        if (Verbose || entry.Level != LogLevel.Info)
            Say($"{DateTime.Now:HH:mm:ss.fff} {entry.Level.ToString().ToLowerInvariant()}: {entry.Message}"
                + (entry.Stack == null ? "" : Environment.NewLine + entry.Stack));
    }
}
