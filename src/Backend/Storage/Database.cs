using Backend.Hosting;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Backend.Storage;

/// <summary>The SQLite database that stores the accounts and all other data of the server.</summary>
/// <remarks>
/// Used by one thread only. A feature that needs its own tables creates them in a file beside its classes, Clans/Clans.01.sql.
/// Changes to released tables go into the next file, Clans/Clans.02.sql.
/// </remarks>
internal sealed class Database : IDisposable
{
    private const string Check = "PRAGMA quick_check(1)";
    private const string Sound = "ok";
    private const int ReadOnlyFile = 8;
    private const int FailedAccess = 10;
    private const int DamagedFile = 11;
    private const int FullDisk = 13;
    private const int ClosedFile = 14;
    private const int OtherFile = 26;
    private const int KilobytesPerPage = 4;

    /// <summary>Free bytes below which a failed access means that the disk is full. SQLite needs up to 64 kB for the files beside the accounts.</summary>
    private const long LeastFreeSpace = 1 << 20;

    /// <summary>The size of SQLite's page cache, enough for the accounts of some thousand online players.</summary>
    private const int KilobytesInMemory = 64 << 10;

    /// <summary>Size in bytes above which a file is checked for damage in the background, after
    /// the server has started: a slow disk takes half a minute for each gigabyte.</summary>
    private const long MaxBytesToCheckFirst = 64 << 20;

    /// <summary>The suffixes of the files that form a database.</summary>
    private static readonly string[] Parts = ["", "-wal", "-shm"];

    private readonly SqliteConnection _connection;
    private readonly Dictionary<string, Statement> _statements = [];

    /// <summary>Cache for <see cref="Size"/>, which every request reads. SQLite cannot reuse the prepared statement (pragma).</summary>
    private long? _size;

    private Database(string path)
    {
        _connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        try
        {
            _connection.Open();
            Change("PRAGMA busy_timeout = 5000");
            if (!IsLarge(path) && Find(Check) is not Sound)
                throw new SqliteException("The file is damaged.", DamagedFile);

            Change("PRAGMA journal_mode = WAL");
            Change("PRAGMA synchronous = FULL");
            Change($"PRAGMA cache_size = -{KilobytesInMemory}");
            DatabaseSteps.Take(this);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>Opens a database file, or creates it.</summary>
    /// <param name="path">The file's path; null for a database in memory.</param>
    /// <param name="report">Called when the file is damaged.</param>
    /// <param name="beginsAnew">True to rename a damaged file, from which an operator may still recover data, and begin with an empty one.</param>
    /// <exception cref="DatabaseException">The file cannot be used by this process. It may be in order otherwise.</exception>
    public static Database Open(string? path, Action<string> report, bool beginsAnew = true)
    {
        if (path == null)
            return new Database(":memory:");

        try
        {
            if (PrivateFile.IsMissing(path))
                PrivateFile.Create(path).Dispose();
        }
        catch (IOException) when (File.Exists(path))
        {
            // Another process has created the file at the same moment. Both use it.
        }

        try
        {
            var database = new Database(path);
            if (IsLarge(path))
                new Thread(() => CheckLater(path, report)) { IsBackground = true, Name = "check of accounts", Priority = ThreadPriority.Lowest }.Start();

            return database;
        }
        catch (SqliteException exception) when (beginsAnew && exception.SqliteErrorCode is (DamagedFile or OtherFile))
        {
            var aside = $"{path}.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss}";
            foreach (var part in Parts.Where(part => File.Exists(path + part)))
                File.Move(path + part, aside + part);

            report($"{path} is damaged. It lies in {aside} now, and everybody begins anew.");
            var database = Open(path, report);
            database.Damaged = aside;
            return database;
        }
        catch (SqliteException exception)
        {
            throw Explain(path, exception);
        }
    }

    /// <summary>Explains to an operator why a file cannot be used.</summary>
    public static DatabaseException Explain(string? path, SqliteException exception) => new(exception.SqliteErrorCode switch
    {
        DamagedFile or OtherFile => $"{path} is damaged. Go back to a backup. To begin with no accounts at all, move the file away, with those beside it that begin with its name.",
        ClosedFile or ReadOnlyFile => $"{path} cannot be changed by {Environment.UserName}, for whom this program runs. The file, its folder, and those beside it that begin with its name have to belong to this user.",
        FullDisk => TellFull(path),
        FailedAccess when path != null && IsDiskFull(path) => TellFull(path),
        _ => $"{path}: {exception.Message}",
    }, exception)
    { IsLasting = exception.SqliteErrorCode is DamagedFile or OtherFile or ClosedFile or ReadOnlyFile };

    /// <summary>The path of the damaged file that this one has replaced; null if none was.</summary>
    public string? Damaged { get; private set; }

    /// <summary>The total number of changed rows, by which a caller can tell whether anything has changed.</summary>
    public long ChangedRows { get; private set; }

    /// <summary>Changes whenever another process has changed the file.</summary>
    public long Version { get; private set; }

    /// <summary>The size of the file in kilobytes, including changes that are not stored yet.</summary>
    public long Size => _size ??= (long)Find("PRAGMA page_count")! * KilobytesPerPage;

    public void Begin()
    {
        Change("BEGIN IMMEDIATE");
        (Version, _size) = ((long)Find("PRAGMA data_version")!, null);
    }

    /// <summary>Rolls back all changes since a savepoint.</summary>
    public void ReturnTo(string savepoint)
    {
        Change($"ROLLBACK TO {savepoint}");
        _size = null;
    }

    /// <summary>Runs a statement with the values for ?1, ?2 and so on, and returns the number of changed rows.</summary>
    public int Change(string sql, params ReadOnlySpan<object?> values)
    {
        var before = raw.sqlite3_total_changes(_connection.Handle!);
        var statement = Prepare(sql, values);
        try
        {
            while (statement.Step())
            {
                // Skip rows that the statement may return.
            }
        }
        finally
        {
            statement.Reset();
        }

        var rows = raw.sqlite3_total_changes(_connection.Handle!) - before;
        if (rows > 0)
            (ChangedRows, _size) = (ChangedRows + rows, null);

        return rows;
    }

    public void Run(string script) => SqliteException.ThrowExceptionForRC(raw.sqlite3_exec(_connection.Handle!, script), _connection.Handle!);

    /// <summary>Returns all rows of a query.</summary>
    public List<T> Read<T>(string sql, Func<Statement, T> read, params ReadOnlySpan<object?> values)
    {
        var rows = new List<T>();
        var statement = Prepare(sql, values);
        try
        {
            while (statement.Step())
                rows.Add(read(statement));
        }
        finally
        {
            statement.Reset();
        }

        return rows;
    }

    /// <summary>Returns the only value of a query; null without a row.</summary>
    public object? Find(string sql, params ReadOnlySpan<object?> values)
    {
        var statement = Prepare(sql, values);
        try
        {
            return statement.Step() ? statement.GetValue(0) : null;
        }
        finally
        {
            statement.Reset();
        }
    }

    public void Dispose()
    {
        foreach (var statement in _statements.Values)
            statement.Dispose();

        _connection.Dispose();
    }

    private static string TellFull(string? path) => $"The disk is full, so {path} cannot be changed. Make room on it.";

    private static bool IsDiskFull(string path)
    {
        try
        {
            return new DriveInfo(Path.GetDirectoryName(Path.GetFullPath(path))!).AvailableFreeSpace < LeastFreeSpace;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return false;
        }
    }

    private static bool IsLarge(string path) => File.Exists(path) && new FileInfo(path).Length > MaxBytesToCheckFirst;

    private static void CheckLater(string path, Action<string> report)
    {
        var result = "";
        try
        {
            using var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false, Mode = SqliteOpenMode.ReadOnly }.ToString());
            connection.Open();
            using var command = connection.CreateCommand();
            (command.CommandText, command.CommandTimeout) = (Check, 0);
            result = $"{command.ExecuteScalar()}";
        }
        catch (SqliteException exception)
        {
            result = exception.Message;
        }

        if (result != Sound)
            report($"{path} is damaged, and some players may have lost their accounts. Go back to a backup. ({result})");
    }

    private Statement Prepare(string sql, ReadOnlySpan<object?> values)
    {
        if (!_statements.TryGetValue(sql, out var statement))
            _statements.Add(sql, statement = new Statement(_connection.Handle!, sql));

        statement.Bind(values);
        return statement;
    }
}
