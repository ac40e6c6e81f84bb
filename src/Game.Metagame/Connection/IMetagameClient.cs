using Game.Account.Routes;
using Google.Protobuf;

namespace Game.Metagame.Connection;

/// <summary>What happens to the connection of its own accord.</summary>
public enum ConnectionEvent
{
    Connected,
    Reconnected,
    Failed,
    Disconnected,
    Kicked,

    /// <summary>The server wants a newer program. As with the two below, the client has disconnected.</summary>
    UpdateNeeded,

    /// <summary>The server rests; the metadata of the error may say for how long.</summary>
    Maintenance,

    /// <summary>The account is being moved.</summary>
    Migration,
}

/// <summary>The one connection to the metagame server.</summary>
/// <remarks>
/// Requests sent here pass by the queue: log-in and health check do so, all else goes through <see cref="IRequestSender"/>.
/// Whoever waits for a request that nobody answers, because it was silenced or the server had to turn everybody away, is cancelled.
/// </remarks>
public interface IMetagameClient : IRequestSender, IDisposable
{
    /// <summary>Nobody hears of an end that was ordered by <see cref="Disconnect"/>. Errors come along with what they caused.</summary>
    event Action<ConnectionEvent, RequestException?>? Changed;

    bool IsConnected { get; }

    bool IsDisposed { get; }

    /// <summary>True during matches that are to have the network for themselves: requests are dropped, news of the connection too.</summary>
    bool IsSilenced { get; }

    void Connect();
    void Reconnect();
    void Disconnect();

    /// <summary>Disconnects in a way that <see cref="Changed"/> tells.</summary>
    void ForceDisconnect();

    /// <summary>Asks for the server's time, in seconds since 1970, and does not wait for long.</summary>
    Task<ulong> HealthCheck();

    /// <summary>Sends what may change something. When its answer is lost, it is cancelled if it can be sent again by the same name, and fails if nobody can say any more whether it was done.</summary>
    Task<T> Send<T>(Route route, IMessage args, Deed deed) where T : IMessage<T>, new() => Send<T>(route, args);

    /// <summary>Whether the server would take a call now, also while the connection is silenced.</summary>
    Task<bool> IsReachable() => Task.FromResult(true);

    /// <summary>Calls the handler on the main thread whenever the push arrives. A push has one handler.</summary>
    void Subscribe<T>(Push<T> push, Action<T> handler) where T : IMessage<T>, new();

    void Unsubscribe<T>(Push<T> push) where T : IMessage<T>, new();
}
