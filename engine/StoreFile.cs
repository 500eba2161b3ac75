using System.Diagnostics;
using Microsoft.Data.Sqlite;

namespace Parlour.Engine;

/// <summary>The store's database file with its lock and its copies.</summary>
sealed class StoreFile : IDisposable
{
    const string Name = "parlour.db", CopyPrefix = "copy-";
    const int CopiesKept = 2;

    /// So many seconds a start waits for a game that was just closed and still saves, then for another program that holds the file.
    const int GuardPatience = 2, OpenPatience = 4;

    /// What SQLite keeps beside a file.
    static readonly string[] Rests = ["-wal", "-shm"];

    /// How Windows, Linux and macOS say that another program holds a file.
    const int SharingViolation = unchecked((int)0x80070020), LinuxWouldBlock = 11, MacWouldBlock = 35;

    readonly string folder;
    readonly FileStream guard;
    SqliteConnection connection = null!;
    string? lastCopy;

    StoreFile(string folder, FileStream guard) => (this.folder, this.guard) = (folder, guard);

    public static StoreFile Open(string folder, List<string> notices)
    {
        Directory.CreateDirectory(folder);
        var file = new StoreFile(folder, Guard(folder));
        try
        {
            file.OpenSound(notices);
            return file;
        }
        catch
        {
            file.Dispose();
            throw;
        }
    }

    /// <summary>The values of a folder that can't be written: from its file, or else from the newest sound copy.</summary>
    public static IReadOnlyList<(string, object)> Peek(string folder)
    {
        var files = new List<string> { Path.Combine(folder, Name) };
        try
        {
            files.AddRange(Copies(folder));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The folder can't be listed: {failure.Message}");
        }

        foreach (var file in files.Where(File.Exists))
            foreach (var source in Sources(file))
            {
                try
                {
                    using var reader = Connect(source, SqliteOpenMode.ReadOnly);
                    // If another program holds the file, the start has waited for it already.
                    reader.DefaultTimeout = 1;
                    return [.. Read(reader)];
                }
                catch (SqliteException failure)
                {
                    Log.Warning($"{source}: {failure.Message}");
                }
            }

        return [];

        static IEnumerable<string> Sources(string file)
        {
            // A killed program has left a log with its newest values.
            if (new FileInfo(file + "-wal") is { Exists: true, Length: > 0 })
                yield return file;
            // Even a reader would make a log, unless it is told that the file never changes.
            yield return $"file:{file.Replace("%", "%25").Replace("?", "%3f").Replace("#", "%23")}?immutable=1";
        }
    }

    /// <summary>So many seconds a change waits for another program that holds the file.</summary>
    public int Patience { set => connection.DefaultTimeout = value; }

    public IEnumerable<(string, object)> Read() => Read(connection);

    static IEnumerable<(string, object)> Read(SqliteConnection connection)
    {
        using var command = connection.CreateCommand();
        command.CommandText = "select key, value from setting";
        using var row = command.ExecuteReader();
        while (row.Read())
            yield return (row.GetString(0), row.GetValue(1) switch
            {
                // The game never writes larger ones. As texts they can still be looked at, but count as absent.
                long number => number is >= int.MinValue and <= int.MaxValue ? (int)number : number.ToString(),
                double fraction => (float)fraction,
                var text => text.ToString()!,
            });
    }

    /// <summary>Writes all values in one transaction; one without a value is deleted.</summary>
    public void Write(IEnumerable<(string Key, object? Value)> changes)
    {
        using var transaction = connection.BeginTransaction();
        using var put = connection.CreateCommand();
        put.CommandText = "insert into setting (key, value) values ($key, $value) on conflict (key) do update set value = excluded.value";
        var key = put.Parameters.Add("$key", SqliteType.Text);
        var value = put.Parameters.Add("$value", SqliteType.Text);
        using var delete = connection.CreateCommand();
        delete.CommandText = "delete from setting where key = $key";
        var deleted = delete.Parameters.Add("$key", SqliteType.Text);

        foreach (var change in changes)
        {
            if (change.Value == null)
            {
                deleted.Value = change.Key;
                delete.ExecuteNonQuery();
                continue;
            }
            key.Value = change.Key;
            value.SqliteType = change.Value switch { int => SqliteType.Integer, float => SqliteType.Real, _ => SqliteType.Text };
            value.Value = change.Value;
            put.ExecuteNonQuery();
        }

        transaction.Commit();
    }

    /// <param name="again">When there are too many, the one that this run made last goes, and not the oldest.</param>
    public void Copy(bool again)
    {
        // It gets its name only once it is whole: half a copy must not push out a sound one.
        var unfinished = Path.Combine(folder, "unfinished.db");
        File.Delete(unfinished);
        using (var copy = Connect(unfinished))
        {
            // Nobody would repair half a copy, and a journal for that makes a slow disk write four times instead of once.
            Ask(copy, "pragma journal_mode = off");
            connection.BackupDatabase(copy);
        }
        var newest = Path.Combine(folder, $"{CopyPrefix}{DateTime.UtcNow:yyyyMMdd-HHmmss-fff}.db");
        // Two within a thousandth of a second share their name: this one takes the other's place.
        File.Move(unfinished, newest, overwrite: true);
        var copies = Copies(folder).ToList();
        if (again && copies.Count > CopiesKept && lastCopy != null && lastCopy != newest && copies.Remove(lastCopy))
            File.Delete(lastCopy);
        lastCopy = newest;
        // A clock that once ran ahead has dated copies later than this one. They would push it out.
        var later = copies.IndexOf(newest);
        foreach (var old in copies.Take(later).Concat(copies.Skip(later + CopiesKept)))
            File.Delete(old);
    }

    public void Dispose()
    {
        connection?.Dispose();
        guard.Dispose();
    }

    /// <summary>The system frees this lock even when the program is killed.</summary>
    static FileStream Guard(string folder)
    {
        var path = Path.Combine(folder, "lock");
        var clock = Stopwatch.StartNew();
        while (true)
            try
            {
                return new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException failure) when (failure.HResult is SharingViolation or LinuxWouldBlock or MacWouldBlock)
            {
                if (clock.Elapsed.TotalSeconds > GuardPatience)
                    throw new AlreadyOpenException(folder);
                Thread.Sleep(50);
            }
    }

    void OpenSound(List<string> notices)
    {
        var path = Path.Combine(folder, Name);
        if (TryOpen(path))
            return;

        if (File.Exists(path))
        {
            var aside = Path.Combine(folder, $"damaged-{DateTime.Now:yyyyMMdd-HHmmss}.db");
            File.Copy(path, aside, overwrite: true);
            Log.Error($"The settings file was damaged and now lies at {aside}.");
        }
        else
            Log.Error("The settings file is missing.");

        foreach (var copy in Copies(folder))
            if (Replace(copy))
            {
                notices.Add($"Your saved progress was damaged."
                    + $" Parlour goes on from the copy of {File.GetLastWriteTime(copy):d MMMM, HH:mm}.");
                return;
            }

        notices.Add("Your saved progress was damaged, and there was no copy of it. Parlour starts afresh; the damaged file is kept.");
        if (!Replace(null))
            throw new IOException($"No settings file can be made in {folder}.");
    }

    /// <summary>
    /// Puts a copy, or an empty file, in the place of the damaged one. It is proven first and takes the place in one step, so that a
    /// program killed here leaves the folder no worse.
    /// </summary>
    bool Replace(string? copy)
    {
        var (path, next) = (Path.Combine(folder, Name), Path.Combine(folder, "next.db"));
        Delete(next);
        if (copy != null)
            File.Copy(copy, next);
        if (!TryOpen(next, mayBeNew: copy == null))
            return false;
        connection.Dispose();

        // What had not been written into the damaged file must not be written into this one.
        foreach (var rest in Rests)
            File.Delete(path + rest);
        File.Move(next, path, overwrite: true);
        Delete(next);
        return TryOpen(path, mayBeNew: true);

        static void Delete(string file)
        {
            foreach (var part in Rests.Prepend(""))
                File.Delete(file + part);
        }
    }

    bool TryOpen(string path, bool mayBeNew = false)
    {
        // A power cut may leave an empty file, or a tidy hand none at all. SQLite would take both for a new one, and even a single byte.
        if (!mayBeNew && new FileInfo(path) is not { Exists: true, Length: > 1 } && Copies(folder).Any())
            return false;

        var opened = Connect(path);
        try
        {
            Ask(opened, "pragma journal_mode = wal");
            Ask(opened, "pragma synchronous = normal");
            if (Ask(opened, "pragma quick_check") is not "ok")
                throw new SqliteException("The quick check found damage.", 11);
            Ask(opened, "create table if not exists setting (key text primary key, value) without rowid");
            Ask(opened, "select count(value) from setting");
            connection = opened;
            return true;
        }
        catch (SqliteException failure) when (failure.SqliteErrorCode is 1 or 11 or 26)
        {
            Log.Warning($"{path}: {failure.Message}");
            opened.Dispose();
            return false;
        }
        catch
        {
            opened.Dispose();
            throw;
        }
    }

    static object? Ask(SqliteConnection connection, string sql)
    {
        using var command = connection.CreateCommand();
        command.CommandText = sql;
        return command.ExecuteScalar();
    }

    static SqliteConnection Connect(string path, SqliteOpenMode mode = SqliteOpenMode.ReadWriteCreate)
    {
        var way = new SqliteConnectionStringBuilder { DataSource = path, Mode = mode, Pooling = false, DefaultTimeout = OpenPatience };
        var connection = new SqliteConnection(way.ToString());
        connection.Open();
        return connection;
    }

    /// <summary>The newest first. One that the player has made and named is none of these: it is neither newer nor to be deleted.</summary>
    static IEnumerable<string> Copies(string folder) =>
        Directory.GetFiles(folder, CopyPrefix + "????????-??????-???.db").OrderDescending();
}
