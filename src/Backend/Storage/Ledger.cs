using System.Diagnostics;
using Game.Account.Routes;
using Microsoft.Data.Sqlite;

namespace Backend.Storage;

/// <summary>Does everything that reads or changes accounts, one thing after the other, on a thread of its own.</summary>
/// <remarks>
/// What has gathered while the last changes went to disk is stored together, and nobody hears how his request went before that.
/// So no request waits for a lock, let alone in a deadlock, and many players share the time that a disk takes. Addresses take turns, so that nobody waits behind a flood.
/// </remarks>
internal sealed class Ledger : IDisposable
{
    private const int MostTogether = 500;

    private static readonly TimeSpan LongestGathering = TimeSpan.FromMilliseconds(5);

    private readonly FairQueue<Entry> _entries = new();
    private readonly Database _database;
    private readonly Action<Exception> _storingFailed;
    private readonly Thread _thread;

    /// <summary>Since the disk refused something, every entry is stored alone, so that those who only read are answered.</summary>
    private bool _isDiskInDoubt;

    /// <param name="storingFailed">Hears of changes that could not be stored.</param>
    public Ledger(Database database, Action<Exception> storingFailed)
    {
        (_database, _storingFailed) = (database, storingFailed);
        _thread = new Thread(Run) { IsBackground = true, Name = "accounts" };
        _thread.Start();
    }

    /// <summary>Does one thing as a whole: what it changes is stored before the result is there, and nothing of it when it fails.</summary>
    /// <param name="begin">Makes what <paramref name="work"/> works on; it is called when its turn has come.</param>
    /// <param name="origin">The address for which it is done; none for the server's own affairs.</param>
    /// <param name="continuation">By default, whoever awaits the result runs on elsewhere. Otherwise he runs on this thread, before the next result is there, and must not keep it.</param>
    public Task<T> Do<T>(Func<Transaction> begin, Func<Transaction, T> work, string? origin, TaskCreationOptions continuation = TaskCreationOptions.RunContinuationsAsynchronously)
    {
        var entry = new Entry<T>(begin, work, continuation);
        return _entries.TryAdd(origin, entry) ? entry.Result : Task.FromException<T>(new RequestException(QuenzaCodes.Maintenance, "The server is closing."));
    }

    /// <summary>Ends once everything that was asked for is done.</summary>
    public void Dispose()
    {
        _entries.Close();
        _thread.Join();
        _database.Dispose();
    }

    private void Run()
    {
        var together = new List<Entry>();
        while (_entries.Take(out var first))
        {
            together.Clear();
            try
            {
                Gather(first, together);
            }
            catch (Exception exception)
            {
                Abandon(together, exception);
                continue;
            }

            foreach (var entry in together)
                entry.Complete();
        }
    }

    private void Gather(Entry first, List<Entry> together)
    {
        var (begin, rows) = (Stopwatch.GetTimestamp(), _database.ChangedRows);
        together.Add(first);
        _database.Begin();
        first.Run(_database);
        while (!_isDiskInDoubt && together.Count < MostTogether && Stopwatch.GetElapsedTime(begin) < LongestGathering && _entries.TryTake(out var next))
        {
            together.Add(next);
            next.Run(_database);
        }

        _database.Change("COMMIT");
        _isDiskInDoubt &= _database.ChangedRows == rows;
    }

    private void Abandon(List<Entry> together, Exception exception)
    {
        _isDiskInDoubt = true;
        _storingFailed(exception);
        try
        {
            _database.Change("ROLLBACK");
        }
        catch (SqliteException)
        {
            // The database has done so by itself.
        }

        foreach (var entry in together)
            entry.Fail(new RequestException(QuenzaCodes.Internal, "Nothing can be stored at the moment."));
    }

    private abstract class Entry
    {
        /// <summary>Fails with a <see cref="SqliteException"/> when not just this entry is concerned.</summary>
        public abstract void Run(Database database);

        public abstract void Complete();
        public abstract void Fail(Exception exception);
    }

    private sealed class Entry<T>(Func<Transaction> begin, Func<Transaction, T> work, TaskCreationOptions continuation) : Entry
    {
        private readonly TaskCompletionSource<T> _end = new(continuation);
        private Transaction? _transaction;
        private T? _result;
        private Exception? _failure;

        public Task<T> Result => _end.Task;

        public override void Run(Database database)
        {
            database.Change("SAVEPOINT entry");
            try
            {
                _transaction = begin();
                _result = work(_transaction);
                if (_transaction.IsRevoked)
                    database.ReturnTo("entry");
                else
                    _transaction.Store();
            }
            catch (Exception exception) when (exception is not SqliteException { SqliteErrorCode: not SqliteCodes.Constraint and not SqliteCodes.Error })
            {
                _failure = exception;
                database.ReturnTo("entry");
            }

            database.Change("RELEASE entry");
        }

        public override void Complete()
        {
            if (_failure != null)
            {
                Fail(_failure);
                return;
            }

            try
            {
                _transaction!.Finish();
                _end.SetResult(_result!);
            }
            catch (Exception exception)
            {
                Fail(exception);
            }
        }

        public override void Fail(Exception exception) => _end.TrySetException(exception);
    }

    /// <summary>Errors of a statement, in contrast to those of the disk.</summary>
    private static class SqliteCodes
    {
        public const int Error = 1;
        public const int Constraint = 19;
    }
}
