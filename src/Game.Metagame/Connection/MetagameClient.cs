/*
 * Keeps one connection to the metagame server, sends requests and push subscriptions over it, and
 * turns its network states into events for the game. Connect and Reconnect go through Open, which
 * records the operation in _operation; OnNetworkStateChanged reports changes through Changed only
 * while that field is set. A refusal that concerns all players is found in Send instead, which
 * closes the connection and raises Changed itself. While GameStateChanged has the client silenced,
 * Send rejects requests and the latest network change waits in _missed until the silence ends.
 */
using System.Net.Sockets;
using System.Security.Authentication;
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Platform.Device;
using Game.Platform.Phases;
using Game.Platform.Preferences;
using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;
using Google.Protobuf;
using Player = Game.Metagame.Players.Player;

namespace Game.Metagame.Connection;

/// <inheritdoc cref="IMetagameClient"/>
public sealed partial class MetagameClient : IMetagameClient, IGameStateObserver
{
    /// <summary>
    /// Limits both the request of HealthCheck and the dialing in IsReachable.
    /// </summary>
    private const double HealthCheckTimeoutSeconds = 2;

    private readonly string _host;
    private readonly int _port;
    private readonly QuenzaClient _client = new();

    /// <summary>The operation that opened the connection; null if its changes are no longer reported.</summary>
    private Operation? _operation;

    /// <summary>The last change of the connection while it was silenced; null if there was none.</summary>
    private (QuenzaNetworkState State, NetworkError? Error)? _missed;

    /// <summary>The refusal that concerned all players; null after the next attempt to connect.</summary>
    private RequestException? _dismissal;

    /// <summary>The reason for which the game itself ends the connection; null if the connection is lost otherwise.</summary>
    private RequestException? _reason;

    public MetagameClient(string host, int port = ConnectionSockets.Port)
    {
        (_host, _port) = (host, port);
        _client.NetworkStateChanged += OnNetworkStateChanged;
        Phases.AddObserver(this);
    }

    /// <summary>
    /// Decides whether a Connected state is announced as Connected or Reconnected, and is sent
    /// along with the analytics of each reported change.
    /// </summary>
    private enum Operation
    {
        Connect,
        Reconnect,
    }

    [Dependency] private static partial GameStateObserverController Phases { get; }
    [Dependency] private static partial GameAnalytics Analytics { get; }
    [Dependency] private static partial Player? Credentials { get; }
    [Dependency] private static partial IMetagameDialer Dialer { get; }
    [Dependency] private static partial IServerTrust? Trust { get; }

    /// <summary>
    /// The exception is null after a successful connect. After a loss it comes from the network
    /// error or, without one, from the reason given to ForceDisconnect, which may be null too.
    /// </summary>
    public event Action<ConnectionEvent, RequestException?>? Changed;

    public bool IsConnected => _client.State == QuenzaClientState.Connected;

    public bool IsDisposed { get; private set; }

    public bool IsSilenced { get; private set; }

    /// <inheritdoc cref="QuenzaClient.IsWaiting"/>
    public bool IsWaiting => _client.IsWaiting;

    public void Connect()
    {
        Open(Operation.Connect);
        Analytics.Send(new Connecting(Region.Id));
    }

    public void Reconnect()
    {
        Open(Operation.Reconnect);
        Analytics.Send(new Reconnecting(Region.Id));
    }

    public void Disconnect()
    {
        var wasOpen = _operation != null;
        // Must be cleared before the client closes, because OnNetworkStateChanged drops changes
        // without an operation. A deliberate disconnect therefore raises no event. A second call
        // finds null and sends no further Disconnected event, but still flushes the analytics.
        _operation = null;
        _client.Disconnect();
        if (wasOpen)
            Analytics.Send(new Disconnected(Region.Id));

        Analytics.StopRecordingAndSendEvents();
    }

    /// <summary>
    /// Unlike Disconnect, leaves _operation set, so the loss is still reported through Changed. The
    /// reason is stored before closing so that it is there when the state change arrives.
    /// </summary>
    public void ForceDisconnect(RequestException? reason = null)
    {
        _reason = reason;
        PlayerPreferences.ShouldIgnoreSafeDisconnectEvent = true;
        _client.Disconnect();
        Analytics.Send(new ForceDisconnected(Region.Id));
    }

    public void Dispose()
    {
        Phases.RemoveObserver(this);
        // Drops the handlers before the client is disposed, so that closing it notifies nobody.
        Changed = null;
        _client.Dispose();
        IsDisposed = true;
    }

    /// <summary>
    /// Goes through ImpatientSender, so that the request gets the short timeout rather than the -1
    /// of ordinary requests. It fails in the same ways as any other Send, including cancellation
    /// while silenced.
    /// </summary>
    public async Task<ulong> HealthCheck() => (await IConnectionHealth.Over(new ImpatientSender(this)).HealthCheck()).TimestampUtc;

    /// <summary>
    /// Dials a separate connection and closes it at once, leaving _client and its state untouched.
    /// Running out of time counts as unreachable, while exceptions of other types reach the caller.
    /// </summary>
    public async Task<bool> IsReachable()
    {
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(HealthCheckTimeoutSeconds));
        try
        {
            await using var line = await Dialer.Dial(_host, _port, patience.Token);
            return true;
        }
        catch (Exception failure) when (failure is IOException or SocketException or AuthenticationException or OperationCanceledException)
        {
            return false;
        }
    }

    public Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new() => Send<T>(route, args, timeout: -1);

    public Task<T> Send<T>(Route route, IMessage args, Deed deed) where T : IMessage<T>, new() => Send<T>(route, args, timeout: -1, deed);

    public void Subscribe<T>(Push<T> push, Action<T> handler) where T : IMessage<T>, new() => _client.OnRoute(push.Route, handler);

    public void Unsubscribe<T>(Push<T> push) where T : IMessage<T>, new() => _client.OffRoute(push.Route);

    public void GameStateChanged(GameState state)
    {
        // The stand-in account of the tutorial works without a connection. The player must connect after the first match, so it is never silenced.
        IsSilenced = state.HasFlag(GameState.Gameplay) && Credentials is not { HasServerAccount: false } && RemoteConfig.Get<NetworkingRemoteConfig>(NetworkingRemoteConfig.Section).ShouldSilenceMetagameDuringGameplay;
        // If several changes came during the silence, only the last is replayed, since each
        // overwrites _missed.
        if (IsSilenced || _missed is not { } missed)
            return;

        _missed = null;
        OnNetworkStateChanged(missed.State, missed.Error);
    }

    /// <summary>
    /// Sets the operation before connecting, since changes without one are dropped. Clearing the
    /// other two fields keeps an earlier connection's refusal or reason from being attached to
    /// failures of this one.
    /// </summary>
    private void Open(Operation operation)
    {
        (_operation, _dismissal, _reason) = (operation, null, null);
        _client.Connect(_host, _port, new Dictionary<string, string> { ["host"] = _host, ["region"] = Region.Id, ["locale"] = Region.Locale, ["bundle_id"] = BuildInfo.Data?.BundleIdentifier ?? "", ["build"] = BuildInfo.BuildNumber });
    }

    private async Task<T> Send<T>(Route route, IMessage args, double timeout, Deed? deed = null) where T : IMessage<T>, new()
    {
        if (IsSilenced)
        {
            Log.Error($"Request [{route}] was silenced and ignored");
            // Callers see a cancellation, not a RequestException, because the request never went
            // out.
            throw new OperationCanceledException();
        }

        try
        {
            return await _client.Request<T>(route.Name, args, timeout, deed);
        }
        catch (RequestException failure)
        {
            // After a lost connection, no request gets an answer. The loss is logged once for all of them.
            var report = $"[{route}]\n Code[{failure.Code}]: {failure.Message}";
            if (IsConnected && failure.Code == QuenzaCodes.Timeout)
                Log.Warning(report);
            else if (IsConnected)
                Log.Error(report);

            // Without an event, the code concerns only this request and is rethrown. If the
            // connection was closed by an earlier refusal, that one is reported instead: after a
            // Maintenance refusal, another open request that fails with Timeout throws
            // Maintenance.
            if (EventOf(failure.Code) is not { } news)
                throw _dismissal == null ? failure : new RequestException(_dismissal.Code, _dismissal.Message);

            // Set before disconnecting, so that requests failing through the closure already find
            // it. Handlers run last because they may connect again: Open then clears this field,
            // and a later Disconnect would close their new connection.
            _dismissal = failure;
            Disconnect();
            Changed?.Invoke(news, failure);
            throw new OperationCanceledException(failure.Message, failure);
        }
    }

    /// <summary>The event for a code by which the server refuses all requests; null for the refusal of a single request.</summary>
    public static ConnectionEvent? EventOf(string code) => code switch
    {
        QuenzaCodes.NeedUpdate => ConnectionEvent.UpdateNeeded,
        QuenzaCodes.Maintenance => ConnectionEvent.Maintenance,
        QuenzaCodes.Migration => ConnectionEvent.Migration,
        _ => null,
    };

    private static string? NullIfEmpty(string? text) => string.IsNullOrEmpty(text) ? null : text;

    private void OnNetworkStateChanged(QuenzaNetworkState state, NetworkError? error)
    {
        // Null after Disconnect or once a loss has been reported, so one loss is not announced
        // twice.
        if (_operation is not { } operation)
            return;

        if (IsSilenced)
        {
            Log.Error("Quenza client network state change was ignored and callbacks not called.");
            _missed = (state, error);
            return;
        }

        Analytics.Send(new StateChanged(operation, state, Region.Id, NullIfEmpty(error?.Error), NullIfEmpty(error?.Description)));
        if (state == QuenzaNetworkState.Connected)
        {
            // Reached only once the connection stands, and before handlers learn of it.
            Trust?.Confirm(_host, _port);
            Changed?.Invoke(operation == Operation.Connect ? ConnectionEvent.Connected : ConnectionEvent.Reconnected, null);
            return;
        }

        // An earlier event handler may already have opened the next connection.
        if (_client.State != QuenzaClientState.Inited)
            return;

        // Cleared before Changed is raised, because a handler may call Reconnect, whose new
        // operation must survive.
        _operation = null;
        var news = state switch
        {
            QuenzaNetworkState.FailToConnect => ConnectionEvent.Failed,
            QuenzaNetworkState.Kicked => ConnectionEvent.Kicked,
            _ => ConnectionEvent.Disconnected,
        };
        Log.Warning(error == null ? $"{news}" : $"{news}: {error.Description}");

        // Only an error named AuthenticationException becomes Unauthorized; a SocketException, for
        // example, becomes Unknown, with its description as the message.
        var code = error?.Error == nameof(AuthenticationException) ? QuenzaCodes.Unauthorized : QuenzaCodes.Unknown;
        // A network error takes precedence over the reason from ForceDisconnect.
        Changed?.Invoke(news, error == null ? _reason : new RequestException(code, error.Description));
    }

    /// <summary>Sends requests with the short timeout of health checks.</summary>
    private sealed class ImpatientSender(MetagameClient client) : IRequestSender
    {
        public Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new() => client.Send<T>(route, args, HealthCheckTimeoutSeconds);
    }

    [AnalyticsEvent("MetagameClientConnect", HasCapitalKeys = true)]
    private sealed record Connecting(string Locale);

    [AnalyticsEvent("MetagameClientReconnect", HasCapitalKeys = true)]
    private sealed record Reconnecting(string Locale);

    [AnalyticsEvent("MetagameClientDisconnect", HasCapitalKeys = true)]
    private sealed record Disconnected(string Locale);

    [AnalyticsEvent("MetagameClientForceDisconnect", HasCapitalKeys = true)]
    private sealed record ForceDisconnected(string Locale);

    [AnalyticsEvent("MetagameClientNetworkStateChanged", HasCapitalKeys = true)]
    private sealed record StateChanged(Operation Operation, QuenzaNetworkState NetworkState, string Locale, string? Error, string? DescriptionError);
}
