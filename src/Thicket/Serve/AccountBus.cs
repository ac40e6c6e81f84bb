/*
 * Carries a match server's requests over one connection that all callers share. Call gets it from
 * Connect, which opens a new one if there is none or the last has failed or ended, so a lost
 * connection is replaced only at the next call. The lock guards the stored task and the closed
 * flag, and is not held while a caller waits.
 */
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Match.Hosting;
using Google.Protobuf;

namespace Thicket.Serve;

/// <summary>Sends the requests of a match server to the account server, and reconnects after a lost connection.</summary>
/// <remarks>Thread-safe.</remarks>
internal sealed class AccountBus(Func<Task<ClientConnection>> connect) : IClusterBus, IAsyncDisposable
{
    private readonly Lock _lock = new();
    private Task<ClientConnection>? _connection;
    private bool _isClosed;

    /// <summary>
    /// Null while connecting, after a failure or an end, and once closed. Otherwise the stored
    /// task, not the ClientConnection inside it.
    /// </summary>
    public object? Connection
    {
        get
        {
            lock (_lock)
                return !_isClosed && _connection is { IsCompletedSuccessfully: true, Result.Ended.IsCompleted: false } ? _connection : null;
        }
    }

    public async Task<byte[]> Call(string serverId, Route route, byte[] request, CancellationToken cancellation)
    {
        // Cancellation ends only this caller's wait; the shared attempt continues for the others.
        var connection = await Connect().WaitAsync(cancellation).ConfigureAwait(false);
        // Wraps the array without copying it, so the caller must not change request before the
        // call completes.
        return (await connection.Send(route, UnsafeByteOperations.UnsafeWrap(request)).ConfigureAwait(false)).ToByteArray();
    }

    /// <summary>Disconnects. The account server then sends no more players to this match server.</summary>
    public async ValueTask DisposeAsync()
    {
        Task<ClientConnection>? connection;
        // Connect checks the flag under the same lock, so no later connection can escape this
        // disposal.
        lock (_lock)
            (_isClosed, connection) = (true, _connection);

        // Waits for an attempt that still runs. The continuation turns its outcome into a bool, so
        // a failed attempt does not throw here.
        if (connection != null && await connection.ContinueWith(static connection => connection.IsCompletedSuccessfully, TaskScheduler.Default).ConfigureAwait(false))
            await (await connection.ConfigureAwait(false)).DisposeAsync().ConfigureAwait(false);
    }

    private Task<ClientConnection> Connect()
    {
        lock (_lock)
        {
            if (_isClosed)
                return Task.FromException<ClientConnection>(new RequestException(QuenzaCodes.NotFound, "This match server has ended."));

            // An attempt in progress matches no case, so simultaneous callers share it.
            if (_connection is null or { IsFaulted: true } or { IsCompletedSuccessfully: true, Result.Ended.IsCompleted: true })
                _connection = connect();

            return _connection;
        }
    }
}
