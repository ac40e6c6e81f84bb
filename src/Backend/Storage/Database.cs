using Backend.Hosting;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Backend.Storage;

/// <summary>The file with everything that the server must not forget.</summary>
/// <remarks>
/// One thread uses it. A feature that needs tables of its own makes them in a file beside its classes, Clans/Clans.01.sql;
/// what was once released is changed by the next file, Clans/Clans.02.sql.
/// </remarks>
internal sealed class Database : IDisposable
{
    private const string Check = "PRAGMA quick_check(1)";
    private const string Sound = "ok";
    private const int ReadOnlyFile = 8;
    private const int DamagedFile = 11;
    private const int ClosedFile = 14;
    private const int OtherFile = 26;
    private const int KilobytesPerPage = 4;

    /// <summary>The accounts of some thousand players who are there, which would be read from the file again and again.</summary>
    private const int KilobytesInMemory = 64 << 10;

    /// <summary>A larger file is looked through while players are there already: a disk that has to read all of it takes half a minute for each gigabyte.</summary>
    private const long LargestToCheckFirst = 64 << 20;

    /// <summary>What a database consists of, by what follows the name of the file.</summary>
    private static readonly string[] Parts = ["", "-wal", "-shm"];

    private readonly SqliteConnection _connection;
    private readonly Dictionary<string, Statement> _statements = [];

    /// <summary>SQLite parses each question for it anew (pragma), and every request asks.</summary>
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

    /// <summary>Opens a file, or makes it.</summary>
    /// <param name="path">The file; none for one that lasts as long as this object.</param>
    /// <param name="report">Hears of damage.</param>
    /// <param name="beginsAnew">A damaged file is put aside, where somebody may save what can be saved, and an empty one takes its place.</param>
    /// <exception cref="DatabaseException">The file is of no use to this program, but may be to another.</exception>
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
            // Another program has begun at the same moment, and shares it.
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

    /// <summary>Says in an operator's words why a file is of no use.</summary>
    public static DatabaseException Explain(string? path, SqliteException exception) => new(exception.SqliteErrorCode switch
    {
        DamagedFile or OtherFile => $"{path} is damaged. Go back to a backup. To begin with no accounts at all, move the file away, with those beside it that begin with its name.",
        ClosedFile or ReadOnlyFile => $"{path} cannot be changed by {Environment.UserName}, for whom this program runs. The file, its folder, and those beside it that begin with its name have to belong to this user.",
        _ => $"{path}: {exception.Message}",
    }, exception)
    { IsLasting = exception.SqliteErrorCode is DamagedFile or OtherFile or ClosedFile or ReadOnlyFile };

    /// <summary>Where the file lies in whose place this one has come; none if that was sound.</summary>
    public string? Damaged { get; private set; }

    /// <summary>How many rows were ever changed; it tells whether anything was.</summary>
    public long ChangedRows { get; private set; }

    /// <summary>Another one than before when another program has changed the file meanwhile.</summary>
    public long Version { get; private set; }

    /// <summary>How large the file is, or will be once the changes are stored, in kilobytes.</summary>
    public long Size => _size ??= (long)Find("PRAGMA page_count")! * KilobytesPerPage;

    /// <summary>Begins a transaction.</summary>
    public void Begin()
    {
        Change("BEGIN IMMEDIATE");
        (Version, _size) = ((long)Find("PRAGMA data_version")!, null);
    }

    /// <summary>Takes back what was changed since a savepoint.</summary>
    public void ReturnTo(string savepoint)
    {
        Change($"ROLLBACK TO {savepoint}");
        _size = null;
    }

    /// <summary>Runs a statement, whose values stand in it as ?1, ?2 and so on, and tells how many rows it changed.</summary>
    public int Change(string sql, params ReadOnlySpan<object?> values)
    {
        var before = raw.sqlite3_total_changes(_connection.Handle!);
        var statement = Prepare(sql, values);
        try
        {
            while (statement.Step())
            {
                // What it may tell, nobody has asked for.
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

    /// <summary>Runs several statements.</summary>
    public void Run(string script) => SqliteException.ThrowExceptionForRC(raw.sqlite3_exec(_connection.Handle!, script), _connection.Handle!);

    /// <summary>Reads all rows that a query finds.</summary>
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

    /// <summary>Reads the one value that a query finds; none without a row.</summary>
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

    private static bool IsLarge(string path) => File.Exists(path) && new FileInfo(path).Length > LargestToCheckFirst;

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
