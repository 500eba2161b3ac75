using Microsoft.Data.Sqlite;

namespace Parlour.Engine;

/// <summary>
/// The player's stored values: texts, whole numbers and fractions by key. Reads come from memory. What one frame
/// writes lands in the file together or not at all, so nothing is ever taken without the thing it paid for.
/// </summary>
public sealed class Store : IDisposable
{
    const double CopyEvery = 300, TryAgainAfter = 10;

    /// Copies that follow each other within so many seconds count as one. The program's end alone asks for several: as the focus goes, as
    /// the games are saved, and as the last windows close. They must not push out the one from before.
    const double OneMoment = 60;

    /// What Linux and Macs, and what Windows answers where a whole disk can only be read.
    const int ReadOnlyDisk = 30, WriteProtectedDisk = unchecked((int)0x80070013);

    /// So many seconds the game stands still, or has been closed already, while another program holds the file.
    const int Patience = 1, LastPatience = 30;

    readonly StoreFile? file;
    readonly Dictionary<string, object> values = [];
    readonly HashSet<string> changed = [];
    double copiedAt, failedAt = double.NegativeInfinity;
    bool isCopyDue;

    /// <summary>A store that forgets everything: for tools, and where the data folder can't be written.</summary>
    public Store() { }

    /// <summary>Opens the store of a folder. What went wrong with it is told in <see cref="Notices"/>.</summary>
    /// <exception cref="AlreadyOpenException">Another run holds this folder.</exception>
    public Store(string folder)
    {
        try
        {
            folder = Path.GetFullPath(folder);
            file = StoreFile.Open(folder, Notices);
            Take(file.Read());
            file.Patience = Patience;
            Folder = folder;
        }
        catch (Exception failure) when (failure is IOException and not AlreadyOpenException or UnauthorizedAccessException
            or SqliteException)
        {
            file?.Dispose();
            file = null;
            Log.Error($"The data folder {folder} can't be written", failure);
            Notices.Add("Parlour can't write to its data folder, so nothing new will be saved this time."
                + $" {FileAt(folder) ?? Guess(failure)}\n{folder}");
            Take(StoreFile.Peek(folder));
        }

        void Take(IEnumerable<(string, object)> stored)
        {
            foreach (var (key, value) in stored)
                values[key] = value;
        }
    }

    public List<string> Notices { get; } = [];

    /// <summary>The folder that also takes a game's own files, or null when nothing is kept.</summary>
    public string? Folder { get; }

    public IEnumerable<string> Keys => values.Keys;

    /// <summary>A value of another type reads as the fallback.</summary>
    public string Text(string key, string fallback = "") => values.GetValueOrDefault(key) as string ?? fallback;
    public int Int(string key, int fallback = 0) => values.GetValueOrDefault(key) is int value ? value : fallback;
    public float Float(string key, float fallback = 0) => values.GetValueOrDefault(key) is float value ? value : fallback;
    public bool Has(string key) => values.ContainsKey(key);

    public void Set(string key, string value) => Write(key, value);
    public void Set(string key, int value) => Write(key, value);
    public void Set(string key, float value) => Write(key, value);

    public void Delete(string key)
    {
        if (values.Remove(key))
            changed.Add(key);
    }

    static double Now => App.IsRunning ? App.Time.RealNow : 0;

    /// <summary>Writes what has changed. The loop does this at the end of every frame.</summary>
    public void Flush()
    {
        if (changed.Count == 0 || file == null)
        {
            changed.Clear();
            return;
        }
        if (Now - failedAt < TryAgainAfter)
            return;

        try
        {
            file.Write(changed.Select(key => (key, values.GetValueOrDefault(key))));
            changed.Clear();
            failedAt = double.NegativeInfinity;
            isCopyDue = true;
            if (Now - copiedAt > CopyEvery)
                Copy();
        }
        catch (SqliteException failure)
        {
            // The values stay marked as changed, so a later frame tries again; saying it once is enough.
            if (double.IsNegativeInfinity(failedAt))
            {
                Log.Error("Progress can't be saved at the moment", failure);
                Notices.Add($"Your progress can't be saved at the moment. {Guess(failure)} Parlour keeps trying.");
            }
            failedAt = Now;
        }
    }

    /// <summary>Keeps a copy that a damaged file can be replaced with.</summary>
    public void Copy()
    {
        if (!isCopyDue || file == null)
            return;
        isCopyDue = false;
        var again = Now - copiedAt < OneMoment;
        copiedAt = Now;

        try
        {
            file.Copy(again);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or SqliteException)
        {
            Log.Error("The settings can't be copied", failure);
        }
    }

    /// <summary>Writes what is left, and takes more time for it: what isn't written now is lost.</summary>
    public void Dispose()
    {
        failedAt = double.NegativeInfinity;
        file?.Patience = LastPatience;
        Flush();
        Copy();
        file?.Dispose();
    }

    /// <summary>Says where a file lies in the way of the folder.</summary>
    static string? FileAt(string folder)
    {
        for (var part = folder; part != null; part = Path.GetDirectoryName(part))
            if (File.Exists(part))
                return part == folder ? "There is a file of that name." : $"{part} is a file.";
        return null;
    }

    static string Guess(Exception failure) => failure switch
    {
        DirectoryNotFoundException or PathTooLongException => "A folder can't have that name.",
        SqliteException { SqliteErrorCode: 5 or 6 } => "Another program is using its file.",
        UnauthorizedAccessException or SqliteException { SqliteErrorCode: 8 }
            or IOException { HResult: ReadOnlyDisk or WriteProtectedDisk } => "Is the folder write-protected?",
        _ => "Is the disk full?",
    };

    void Write(string key, object value)
    {
        if (values.TryGetValue(key, out var old) && old.Equals(value))
            return;
        values[key] = value;
        changed.Add(key);
    }
}

/// <summary>Another run of the game holds this data folder.</summary>
public sealed class AlreadyOpenException(string folder) : IOException($"Parlour is already open with the data folder {folder}."
    + "\nIf you have just closed it, it is still saving: please start it again in a moment.");
