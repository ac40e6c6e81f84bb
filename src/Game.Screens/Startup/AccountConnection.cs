using System.Net.NetworkInformation;
using System.Threading.Channels;
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Metagame.Matches;
using Game.Platform.Device;
using Game.Platform.Loading;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Web;
using Game.Screens.Navigation;

namespace Game.Screens.Startup;

/// <summary>Keeps the player connected and logged in, from the start of a run of the game to its end.</summary>
/// <remarks>
/// After an interruption it reconnects by itself. Meanwhile the loading screen covers the menus, where the player can also retry at once.
/// A match and the opening of a chest stay visible.
/// </remarks>
/// <param name="logIn">Logs the player in and loads the account, at first and after each interruption.</param>
internal sealed partial class AccountConnection(Func<Task> logIn) : IDisposable
{
    public const string Requester = "connection";
    public const string ConnectProgress = "connect_progress";
    public const string ConfigProgress = "config_progress";

    private const int LongestBackoff = 8;

    /// <summary>Some proxies close a connection on which nobody has spoken for 30 seconds. In the menus, the player would see that.</summary>
    private const double LongestSilence = 25;

    private readonly Channel<Interruption> _news = Channel.CreateUnbounded<Interruption>();

    /// <summary>Holds a token while the device's address has changed and the connection has not been checked since.</summary>
    private readonly Channel<bool> _moves = Channel.CreateBounded<bool>(new BoundedChannelOptions(1) { FullMode = BoundedChannelFullMode.DropWrite });

    private readonly CancellationTokenSource _end = new();
    private readonly TaskCompletionSource _firstLogin = new();
    private bool _hasConnected;
    private bool _isLoggedIn;
    private int _retries;

    /// <summary>When the last attempt to connect began. Retries count from there, since an attempt that times out already takes long.</summary>
    private double _triedAt;

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial IMetagameClient Client { get; }
    [Dependency] private partial MetagameClientQueue Requests { get; }
    [Dependency] private partial MatchmakingClient Matchmaking { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial Notices Notices { get; }
    [Dependency] private partial EnvironmentData Servers { get; }

    /// <summary>Whether the player carries on here after having played on another device.</summary>
    public bool IsTakingOver { get; private set; }

    /// <summary>Completes with the first login.</summary>
    public Task FirstLogin => _firstLogin.Task;

    /// <summary>Whether the player is doing something that needs no server, and the loading screen must not cover it.</summary>
    /// <remarks>
    /// An opening chest counts only while it is visible. Behind the loading screen it would wait for its own end for ever. A search for a match needs the
    /// server, and begins also when a match breaks off.
    /// </remarks>
    private bool IsQuiet => (Session.InGameplay && !Matchmaking.IsSearching) || (Session.IsOpeningChest && Wireframe.CurrentLoadingViewController == null);

    /// <summary>Whether the player is waiting for an answer to a request, such as that for the chest which is being opened.</summary>
    private bool IsStuck => !Session.InGameplay && Requests.HasDeeds;

    /// <summary>Whether a message would not disturb the player.</summary>
    private bool CanTell => !IsQuiet || IsStuck;

    /// <summary>Runs until this object is disposed of.</summary>
    public async Task Keep()
    {
        Client.Changed += OnChanged;
        Client.Subscribe(ILogin.SentAway, _ => Renew());
        FollowAddress().Forget();
        SpeakNowAndThen().Forget();
        CoverMenus().Forget();
        while (true)
        {
            // The last event may have been on its way when the run ended. The next run has another client.
            _end.Token.ThrowIfCancellationRequested();
            var interruption = Session.IsAccountUsedElsewhere ? new Interruption(ConnectionEvent.Kicked) : await Open();
            if (interruption.Event is ConnectionEvent.Connected or ConnectionEvent.Reconnected)
                interruption = await LogIn() ?? await Next();

            _isLoggedIn = false;
            Requests.HoldRequests();
            await Answer(interruption);
        }
    }

    /// <summary>Reconnects after the caller has found out that the connection is lost, which the client has not noticed.</summary>
    public void Renew()
    {
        if (!IsQuiet)
            Wireframe.PresentLoadingView(Requester);

        Client.Disconnect();
        _news.Writer.TryWrite(new Interruption());
    }

    public void Dispose()
    {
        _end.Cancel();
        Client.Changed -= OnChanged;
        NetworkChange.NetworkAddressChanged -= OnAddressChanged;
        Client.Unsubscribe(ILogin.SentAway);
    }

    private void OnAddressChanged(object? sender, EventArgs change) => _moves.Writer.TryWrite(true);

    /// <summary>Reconnects a player who has changed from Wi-Fi to cable, or to a VPN. The old connection is silent, and would be taken for a slow one.</summary>
    private async Task FollowAddress()
    {
        if (Servers.IsInThisProgram)
            return;

        // Throws in a sandbox that hides the device's addresses. Only this method ends then.
        NetworkChange.NetworkAddressChanged += OnAddressChanged;
        while (await _moves.Reader.ReadAsync(_end.Token))
        {
            // The client is silenced while a match needs the network for itself. The connection is checked afterwards.
            await GameTask.Until(() => _isLoggedIn && !Client.IsSilenced, _end.Token);
            try
            {
                await Client.HealthCheck();
            }
            catch (Exception failure) when (failure is RequestException or OperationCanceledException)
            {
                if (_isLoggedIn && !_end.IsCancellationRequested)
                    Renew();
            }
        }
    }

    private async Task SpeakNowAndThen()
    {
        while (!Servers.IsInThisProgram)
        {
            await GameTask.Delay(LongestSilence, Clock.Unscaled, _end.Token);
            if (!_isLoggedIn || IsQuiet || Client.IsSilenced)
                continue;

            // If no answer comes, the client closes the connection.
            Task answer = IConnectionHealth.Over(Client).HealthCheck();
            await answer.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        }
    }

    private void OnChanged(ConnectionEvent news, RequestException? error)
    {
        Session.IsAccountUsedElsewhere |= news == ConnectionEvent.Kicked;
        _news.Writer.TryWrite(new Interruption(news, error));
    }

    private async Task<Interruption> Next() => await _news.Reader.ReadAsync(_end.Token);

    private async Task<Interruption> Open()
    {
        // Drops events of an earlier connection.
        while (_news.Reader.TryRead(out _))
        {
        }

        _triedAt = Runtime.Current.Time.UnscaledNow;
        Wireframe.AddLoadProgress(new ZeroLoadProgress(ConnectProgress));
        if (_hasConnected)
            Client.Reconnect();
        else
            Client.Connect();

        return await Next();
    }

    /// <returns>The reason for a failed login; null on success.</returns>
    private async Task<Interruption?> LogIn()
    {
        _hasConnected = true;
        Wireframe.ResetConnectionErrorTimer();
        Wireframe.AddLoadProgress(new CompletedLoadProgress(ConnectProgress));

        // The client is silenced while a match needs the network for itself. A login would wait in vain.
        await GameTask.Until(() => !Client.IsSilenced, _end.Token);
        try
        {
            await logIn();
        }
        catch (Exception failure) when (!_end.IsCancellationRequested)
        {
            // If the connection is lost, its own event gives a better reason than the failed login.
            if (!Client.IsConnected)
                return await Next();

            if (failure is RequestException refusal)
                return new Interruption(null, refusal);

            Log.Exception(failure);
            return new Interruption(null, new RequestException(QuenzaCodes.Unknown));
        }

        _end.Token.ThrowIfCancellationRequested();
        (_isLoggedIn, IsTakingOver, _retries) = (true, false, 0);
        Wireframe.AddLoadProgress(new CompletedLoadProgress(ConfigProgress));
        Wireframe.DismissLoading(Requester);
        _firstLogin.TrySetResult();
        return null;
    }

    /// <summary>Tells the player the reason, and completes when it is time to connect again.</summary>
    private async Task Answer(Interruption interruption)
    {
        if (interruption is { Event: null, Error: null })
            return;

        if (interruption.Event is null)
            Client.Disconnect();

        // Requests that were not sent yet may have to wait for days. Their callers get an error instead.
        if (interruption.IsForAllRequests)
            Requests.GiveUpUndone(interruption.Error!.Code);

        if (interruption.Event == ConnectionEvent.Disconnected && !Session.InGameplay && !PlayerPreferences.ShouldIgnoreSafeDisconnectEvent)
            Analytics.Send(new SafelyDisconnected(Region.Id, Session.IsOpeningChest ? "OpeningChest" : "Unknown"));

        // On a bad line, a login may get no answer. To others, the player would seem to be gone until the end of the match.
        var isLineBad = interruption is { Event: ConnectionEvent.Failed or ConnectionEvent.Disconnected } or { Event: null, Error.Code: QuenzaCodes.Timeout };
        if (isLineBad && IsQuiet && !(IsStuck && _retries > 0))
        {
            await WaitQuietly();
            return;
        }

        if (!CanTell)
        {
            // The reason may be over by then.
            await GameTask.Until(() => CanTell, _end.Token);
            return;
        }

        Wireframe.PresentLoadingView(Requester);
        if (!await Notices.Tell(interruption, _end.Token))
            await AskToTryAgain(interruption);
    }

    private async Task AskToTryAgain(Interruption interruption)
    {
        var isKicked = interruption.Event == ConnectionEvent.Kicked;
        var (isWanted, due) = (false, isKicked ? double.PositiveInfinity : GetNextTry());
        Wireframe.PresentConnectionError(Requester, interruption.Code, () => isWanted = true, FindWords(interruption));
        await GameTask.Until(() => isWanted || Runtime.Current.Time.UnscaledNow >= due, _end.Token);
        Session.IsAccountUsedElsewhere &= !isKicked;
        IsTakingOver |= isKicked;
    }

    private string? FindWords(Interruption interruption) => interruption switch
    {
        { Event: ConnectionEvent.Kicked } => Localize("error_plays_elsewhere"),
        { Event: null or ConnectionEvent.Disconnected, Error.Code: QuenzaCodes.Internal } when Servers.IsInThisProgram => Localize("error_account_not_saved"),

        // The server has answered, so the player's connection is fine.
        { Event: null, Error.Code: not QuenzaCodes.Timeout } => Localize("error_login"),

        // The address may be wrong or have changed, or a friend has ended the server.
        { Event: ConnectionEvent.Failed } when !Servers.IsInThisProgram => Localize("error_server_not_found", Servers.MetagameUrl),
        _ => null,
    };

    private double GetNextTry() => (_retries == 0 ? Runtime.Current.Time.UnscaledNow : _triedAt) + NetworkUtils.CalculateRetryBackoff(++_retries, LongestBackoff);

    private async Task WaitQuietly()
    {
        var due = GetNextTry();
        await GameTask.Until(() => !IsQuiet || Runtime.Current.Time.UnscaledNow >= due, _end.Token);
    }

    /// <summary>Shows the loading screen over the menus while the player is not logged in.</summary>
    private async Task CoverMenus()
    {
        while (true)
        {
            await GameTask.Until(() => !_isLoggedIn && !IsQuiet, _end.Token);
            Wireframe.PresentLoadingView(Requester);
            await GameTask.Until(() => _isLoggedIn, _end.Token);
        }
    }

    [AnalyticsEvent("MetagameClientSafeDisconnect", HasCapitalKeys = true)]
    private sealed record SafelyDisconnected(string Locale, string GameContext);
}

/// <summary>The reason why the player is not connected or not logged in. Both values are null if the game itself wants to reconnect.</summary>
/// <param name="Event">The connection's event; null if the server has refused the login.</param>
/// <param name="Error">The error of the server or the network.</param>
internal sealed record Interruption(ConnectionEvent? Event = null, RequestException? Error = null)
{
    /// <summary>Whether the server refuses all requests of the player, possibly for days.</summary>
    public bool IsForAllRequests => Event is ConnectionEvent.UpdateNeeded or ConnectionEvent.Maintenance or ConnectionEvent.Migration || Error?.Code == QuenzaCodes.Banned;

    /// <summary>The error code that players can tell the support.</summary>
    public string Code => Event switch
    {
        ConnectionEvent.Failed => "901",
        ConnectionEvent.Disconnected => "902",
        ConnectionEvent.Kicked => "903",
        _ => Error?.Code ?? "",
    };
}
