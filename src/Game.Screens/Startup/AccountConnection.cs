using System.Threading.Channels;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Platform.Device;
using Game.Platform.Loading;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Web;
using Game.Screens.Navigation;

namespace Game.Screens.Startup;

/// <summary>Keeps the player connected and logged in from the start of a run to its end, whatever comes between.</summary>
/// <remarks>
/// While the account is out of reach, it tries again by itself, and the menus are covered; who waits there can hurry it. A match and the
/// opening of a chest go on in sight.
/// </remarks>
/// <param name="logIn">Brings the account, at first and after each interruption.</param>
internal sealed partial class AccountConnection(Func<Task> logIn) : IDisposable
{
    public const string Requester = "connection";
    public const string ConnectProgress = "connect_progress";
    public const string ConfigProgress = "config_progress";

    private const int LongestBackoff = 8;

    private readonly Channel<Interruption> _news = Channel.CreateUnbounded<Interruption>();
    private readonly CancellationTokenSource _end = new();
    private readonly TaskCompletionSource _firstLogin = new();
    private bool _hasConnected;
    private bool _isLoggedIn;
    private int _retries;

    /// <summary>When the last try began. On a line that swallows everything, each takes long by itself.</summary>
    private double _triedAt;

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial IMetagameClient Client { get; }
    [Dependency] private partial MetagameClientQueue Requests { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial Notices Notices { get; }
    [Dependency] private partial EnvironmentData Servers { get; }

    /// <summary>Ends when the player is known for the first time.</summary>
    public Task FirstLogin => _firstLogin.Task;

    /// <summary>The player is busy with something that needs no server, and must not be disturbed.</summary>
    /// <remarks>No chest goes on opening behind the loading screen: who waited for it there would wait for ever.</remarks>
    private bool IsQuiet => Session.InGameplay || (Session.IsOpeningChest && Wireframe.CurrentLoadingViewController == null);

    /// <summary>The chest that the player opens stays closed until the server has answered.</summary>
    private bool IsStuck => !Session.InGameplay && Requests.HasDeeds;

    /// <summary>Goes on until it is disposed of.</summary>
    public async Task Keep()
    {
        Client.Changed += OnChanged;
        CoverMenus().Forget();
        while (true)
        {
            var interruption = await Open();
            if (interruption.Event is ConnectionEvent.Connected or ConnectionEvent.Reconnected)
                interruption = await LogIn() ?? await Next();

            _isLoggedIn = false;
            Requests.HoldRequests();
            await Answer(interruption);
        }
    }

    /// <summary>Begins anew with a connection that nobody else reports as lost.</summary>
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
    }

    private void OnChanged(ConnectionEvent news, RequestException? error) => _news.Writer.TryWrite(new Interruption(news, error));

    private async Task<Interruption> Next() => await _news.Reader.ReadAsync(_end.Token);

    private async Task<Interruption> Open()
    {
        // What is still told of an earlier connection concerns nobody any more.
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

    /// <returns>Why it was in vain; none when the player is there.</returns>
    private async Task<Interruption?> LogIn()
    {
        _hasConnected = true;
        Wireframe.ResetConnectionErrorTimer();
        Wireframe.AddLoadProgress(new CompletedLoadProgress(ConnectProgress));

        // A match may have the network for itself, and nobody would be asked.
        await GameTask.Until(() => !Client.IsSilenced, _end.Token);
        try
        {
            await logIn();
        }
        catch (Exception failure) when (!_end.IsCancellationRequested)
        {
            // Whoever has ended the connection says more.
            if (!Client.IsConnected)
                return await Next();

            if (failure is RequestException refusal)
                return new Interruption(null, refusal);

            Log.Exception(failure);
            return new Interruption(null, new RequestException(QuenzaCodes.Unknown));
        }

        _end.Token.ThrowIfCancellationRequested();
        (_isLoggedIn, _retries) = (true, 0);
        Wireframe.AddLoadProgress(new CompletedLoadProgress(ConfigProgress));
        Wireframe.DismissLoading(Requester);
        _firstLogin.TrySetResult();
        return null;
    }

    /// <summary>Tells the player what is the matter, and ends when it is time to connect again.</summary>
    private async Task Answer(Interruption interruption)
    {
        if (interruption is { Event: null, Error: null })
            return;

        if (interruption.Event is null)
            Client.Disconnect();

        // What has not left yet may never do so, and whoever waits for it would never hear why.
        if (interruption.Event is ConnectionEvent.UpdateNeeded or ConnectionEvent.Maintenance or ConnectionEvent.Migration)
            Requests.GiveUpUndone(interruption.Error!.Code);

        if (interruption.Event == ConnectionEvent.Disconnected && !Session.InGameplay && !PlayerPreferences.ShouldIgnoreSafeDisconnectEvent)
            Analytics.Send(new SafelyDisconnected(Region.Id, Session.IsOpeningChest ? "OpeningChest" : "Unknown"));

        if (interruption.Event is ConnectionEvent.Failed or ConnectionEvent.Disconnected && IsQuiet && !(IsStuck && _retries > 0))
        {
            await WaitQuietly();
            return;
        }

        await GameTask.Until(() => !IsQuiet || IsStuck, _end.Token);
        Wireframe.PresentLoadingView(Requester);
        if (!await Notices.Tell(interruption, _end.Token))
            await AskToTryAgain(interruption);
    }

    private Task AskToTryAgain(Interruption interruption)
    {
        // Whoever was sent away by another program of the player would send that one away in turn.
        var (isWanted, due) = (false, interruption.Event == ConnectionEvent.Kicked ? double.PositiveInfinity : GetNextTry());
        Wireframe.PresentConnectionError(Requester, interruption.Code, () => isWanted = true, FindWords(interruption));
        return GameTask.Until(() => isWanted || Runtime.Current.Time.UnscaledNow >= due, _end.Token);
    }

    private string FindWords(Interruption interruption) => interruption switch
    {
        { Event: ConnectionEvent.Kicked } => "error_plays_elsewhere",
        { Event: null, Error.Code: QuenzaCodes.Internal } when Servers.IsInThisProgram => "error_account_not_saved",
        _ => "error_connection_message",
    };

    private double GetNextTry() => (_retries == 0 ? Runtime.Current.Time.UnscaledNow : _triedAt) + NetworkUtils.CalculateRetryBackoff(++_retries, LongestBackoff);

    private async Task WaitQuietly()
    {
        var due = GetNextTry();
        await GameTask.Until(() => !IsQuiet || Runtime.Current.Time.UnscaledNow >= due, _end.Token);
    }

    /// <summary>Nobody can do anything in the menus while the account is away, also if it went before they opened.</summary>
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

/// <summary>What has come between the player and his account; nothing of both if the game itself wants to begin anew.</summary>
/// <param name="Event">What became of the connection; none when the server has refused the login.</param>
/// <param name="Error">What the server, or the network, said of it.</param>
internal sealed record Interruption(ConnectionEvent? Event = null, RequestException? Error = null)
{
    /// <summary>What players can tell the help desk.</summary>
    public string Code => Event switch
    {
        ConnectionEvent.Failed => "901",
        ConnectionEvent.Disconnected => "902",
        ConnectionEvent.Kicked => "903",
        _ => Error?.Code ?? "",
    };
}
