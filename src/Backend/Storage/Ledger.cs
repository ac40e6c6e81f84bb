using System.Diagnostics;
using Game.Account.Routes;
using Microsoft.Data.Sqlite;

namespace Backend.Storage;

/// <summary>Runs all transactions that read or change accounts, one at a time, on its own thread.</summary>
/// <remarks>
/// Transactions that arrive while the disk is busy are committed together, and each request is answered only after its commit (group commit).
/// So no request waits for a lock, deadlocks cannot occur, and many players share one disk write. Addresses take turns, so that nobody waits behind a
/// flood of requests.
/// </remarks>
internal sealed class Ledger : IDisposable
{
    private const int MaxEntriesTogether = 500;

    private static readonly TimeSpan LongestGathering = TimeSpan.FromMilliseconds(5);

    private static readonly TimeSpan PauseBetweenComplaints = TimeSpan.FromMinutes(1);

    private readonly FairQueue<Entry> _entries = new();
    private readonly Database _database;
    private readonly Action<Exception> _storingFailed;
    private readonly Thread _thread;

    /// <summary>True after a failed commit. Each transaction is then committed alone, so that those which only read still succeed.</summary>
    private bool _isDiskInDoubt;

    /// <summary>The time of the last complaint. On a full disk, each request fails, and the log would fill it further.</summary>
    private long _told;

    /// <param name="storingFailed">Called when changes could not be stored, at most once a minute.</param>
    public Ledger(Database database, Action<Exception> storingFailed)
    {
        (_database, _storingFailed) = (database, storingFailed);
        _thread = new Thread(Run) { IsBackground = true, Name = "accounts" };
        _thread.Start();
    }

    /// <summary>Runs work as a transaction: its changes are stored before the result is returned, and rolled back if it throws.</summary>
    /// <param name="begin">Creates the transaction when its turn comes.</param>
    /// <param name="origin">The address that caused the work; null for the server's own.</param>
    /// <param name="continuation">By default, code that awaits the result continues on another thread.
    /// Otherwise it runs on the ledger's thread, before the next transaction, and must be short.</param>
    public Task<T> Do<T>(Func<Transaction> begin, Func<Transaction, T> work, string? origin, TaskCreationOptions continuation = TaskCreationOptions.RunContinuationsAsynchronously)
    {
        var entry = new Entry<T>(begin, work, continuation);
        return _entries.TryAdd(origin, entry) ? entry.Result : Task.FromException<T>(new RequestException(QuenzaCodes.Maintenance, "The server is closing."));
    }

    /// <summary>Closes the queue and waits for all transactions in it.</summary>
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
        while (!_isDiskInDoubt && together.Count < MaxEntriesTogether && Stopwatch.GetElapsedTime(begin) < LongestGathering && _entries.TryTake(out var next))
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
        if (_told == 0 || Stopwatch.GetElapsedTime(_told) > PauseBetweenComplaints)
        {
            _told = Stopwatch.GetTimestamp();
            _storingFailed(exception);
        }

        try
        {
            _database.Change("ROLLBACK");
        }
        catch (SqliteException)
        {
            // The database has already rolled back by itself.
        }

        foreach (var entry in together)
            entry.Fail(new RequestException(QuenzaCodes.Internal, "Nothing can be stored at the moment."));
    }

    private abstract class Entry
    {
        /// <summary>Throws a <see cref="SqliteException"/> only for errors that concern all transactions, such as a full disk.</summary>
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

    /// <summary>Error codes of single statements. All others concern the disk or the whole database.</summary>
    private static class SqliteCodes
    {
        public const int Error = 1;
        public const int Constraint = 19;
    }
}
