using Game.Account.Routes;
using Google.Protobuf;

namespace Game.Metagame.Connection;

/// <summary>Events of the connection that the client has not requested.</summary>
public enum ConnectionEvent
{
    Connected,
    Reconnected,
    Failed,
    Disconnected,
    Kicked,

    /// <summary>The server requires a newer client. As for the next two events, the client has disconnected.</summary>
    UpdateNeeded,

    /// <summary>The server is in maintenance. The error's metadata may contain the duration.</summary>
    Maintenance,

    /// <summary>The account is being moved to another server.</summary>
    Migration,
}

/// <summary>The client's only connection to the metagame server.</summary>
/// <remarks>
/// Requests sent here directly skip the queue. Only login and health check do so; all others use <see cref="IRequestSender"/>.
/// A request without an answer is cancelled if the connection was silenced, or if the server refuses all players.
/// </remarks>
public interface IMetagameClient : IRequestSender, IDisposable
{
    /// <summary>Raised when the connection changes, with the error that caused it. Not raised after a call of <see cref="Disconnect"/>.</summary>
    event Action<ConnectionEvent, RequestException?>? Changed;

    bool IsConnected { get; }

    bool IsDisposed { get; }

    /// <summary>True during matches that need the whole network bandwidth. Requests
    /// are then dropped, and changes of the connection are reported later.</summary>
    bool IsSilenced { get; }

    void Connect();
    void Reconnect();
    void Disconnect();

    /// <summary>Disconnects and raises <see cref="Changed"/>.</summary>
    /// <param name="reason">The error that the event reports.</param>
    void ForceDisconnect(RequestException? reason = null);

    /// <summary>Returns the server's time in Unix seconds. Has a short timeout.</summary>
    Task<ulong> HealthCheck();

    /// <summary>Sends a request that may change something. If its answer is lost, the task is cancelled if
    /// the request can be retried under the same name, else it fails, as the result is unknown.</summary>
    Task<T> Send<T>(Route route, IMessage args, Deed deed) where T : IMessage<T>, new() => Send<T>(route, args);

    /// <summary>Tells whether the server accepts connections now. Also works while this connection is silenced.</summary>
    Task<bool> IsReachable() => Task.FromResult(true);

    /// <summary>Calls the handler on the main thread for each push of this type. There is one handler for each type.</summary>
    void Subscribe<T>(Push<T> push, Action<T> handler) where T : IMessage<T>, new();

    void Unsubscribe<T>(Push<T> push) where T : IMessage<T>, new();
}
