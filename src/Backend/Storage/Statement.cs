using System.Diagnostics;
using System.Globalization;
using System.Text;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Backend.Storage;

/// <summary>A prepared statement that is reused. It allocates no memory, as thousands of requests a second run ten statements each.</summary>
internal sealed class Statement : IDisposable
{
    private const int MaxCharactersOnStack = 256;
    private const int PrimaryCode = 0xFF;
    private const int MillisecondsWhileBusy = 150;

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    private readonly sqlite3 _database;
    private readonly sqlite3_stmt _statement;

    /// <exception cref="SqliteException">The statement is invalid.</exception>
    public Statement(sqlite3 database, string sql)
    {
        _database = database;
        Check(raw.sqlite3_prepare_v2(database, sql, out _statement));
    }

    /// <summary>Starts the statement anew with the values for ?1, ?2 and so on.</summary>
    public void Bind(ReadOnlySpan<object?> values)
    {
        for (var i = 0; i < values.Length; i++)
            Check(Bind(i + 1, values[i]));
    }

    /// <summary>Moves to the next row; false if there is none.</summary>
    public bool Step()
    {
        var (result, begin) = (raw.sqlite3_step(_statement), Stopwatch.GetTimestamp());

        // SQLite's own busy timeout does not cover every lock of other processes.
        while ((result & PrimaryCode) is raw.SQLITE_BUSY or raw.SQLITE_LOCKED && Stopwatch.GetElapsedTime(begin) < Patience)
        {
            Reset();
            Thread.Sleep(MillisecondsWhileBusy);
            result = raw.sqlite3_step(_statement);
        }

        Check(result);
        return result == raw.SQLITE_ROW;
    }

    /// <summary>Ends the statement and releases its lock on the data that it has read.</summary>
    public void Reset() => raw.sqlite3_reset(_statement);

    public long GetInt64(int column) => raw.sqlite3_column_int64(_statement, column);

    public int GetInt32(int column) => checked((int)GetInt64(column));

    public bool GetBoolean(int column) => GetInt64(column) != 0;

    public string GetString(int column) => raw.sqlite3_column_text(_statement, column).utf8_to_string();

    public byte[] GetBytes(int column) => raw.sqlite3_column_blob(_statement, column).ToArray();

    /// <summary>A column's value as number, text or bytes.</summary>
    public object? GetValue(int column) => raw.sqlite3_column_type(_statement, column) switch
    {
        raw.SQLITE_NULL => null,
        raw.SQLITE_INTEGER => GetInt64(column),
        raw.SQLITE_FLOAT => raw.sqlite3_column_double(_statement, column),
        raw.SQLITE_TEXT => GetString(column),
        _ => GetBytes(column),
    };

    public void Dispose() => _statement.Dispose();

    private int Bind(int place, object? value) => value switch
    {
        null => raw.sqlite3_bind_null(_statement, place),
        string text => Bind(place, text),
        byte[] bytes => raw.sqlite3_bind_blob(_statement, place, bytes),
        double or float => raw.sqlite3_bind_double(_statement, place, Convert.ToDouble(value, CultureInfo.InvariantCulture)),
        _ => raw.sqlite3_bind_int64(_statement, place, Convert.ToInt64(value, CultureInfo.InvariantCulture)),
    };

    private int Bind(int place, string text)
    {
        if (text.Length > MaxCharactersOnStack)
            return raw.sqlite3_bind_text(_statement, place, Encoding.UTF8.GetBytes(text));

        Span<byte> bytes = stackalloc byte[3 * MaxCharactersOnStack];
        return raw.sqlite3_bind_text(_statement, place, bytes[..Encoding.UTF8.GetBytes(text, bytes)]);
    }

    private void Check(int result) => SqliteException.ThrowExceptionForRC(result, _database);
}
