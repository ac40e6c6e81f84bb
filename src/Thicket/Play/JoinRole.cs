using Engine.Desktop;
using Engine.Network;
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Match.Flow;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Metagame.Connection;
using Game.Metagame.Matches;
using Game.Platform.Dialogs;
using Game.Platform.Sound;
using Game.Screens.Hud;
using Game.Screens.Widgets;
using Protos;
using Thicket.Serve;

namespace Thicket.Play;

/// <summary>Joins matches on another machine without the menus.</summary>
internal sealed class JoinRole : IGameNetworkClientObserver, IMatchRefereeObserver
{
    private const double SecondsToComeBack = 2;
    private const int TriesToComeBack = 3;
    private const int TriesToFindMatch = 3;
    private const int TriesToReachAccounts = 5;
    private const string NoRoomYet = $"CB-{QuenzaCodes.NotFound}";
    private const string NoAnswerYet = $"TO-{QuenzaCodes.Timeout}";
    private const int MillisecondsToSayGoodbye = 50;
    private const string LostConnection = "connection";

    private readonly MatchProgram _program;
    private readonly DesktopHost _host;
    private readonly RoleOptions _options;
    private readonly PlayerCredentials _guest;
    private readonly string _address;
    private readonly AccountPlayer? _player;
    private GameNetworkClientRemote? _client;
    private HolderCollection _holders;
    private Task _entering = Task.CompletedTask;
    private bool _wasConnected;
    private bool _isLost;
    private bool _isPlaying;
    private bool _isReturning;
    private MatchExit? _exitFromWinners;
    private int _triesLeft;

    private JoinRole(MatchProgram program, DesktopHost host, RoleOptions options, PlayerCredentials guest)
    {
        (_program, _host, _options, _guest, _address) = (program, host, options, guest, $"{options.Host}:{options.Port}");
        AccountServices.Use(options.Host);
        if (options.IsGuest)
            return;

        _player = new AccountPlayer();
        _player.Moved += Move;
        _player.Vanished += Doubt;
    }

    public static int Run(RoleOptions options)
    {
        using var program = new MatchProgram(isHeadless: false, options);
        if (!LocalMetagame.HasMode(options.Mode))
            return 2;

        var player = LocalMetagame.CreatePlayer(options);
        using var host = new DesktopHost(program.Runtime, new WindowOptions { Title = options.IsGuest ? $"Thicket: {options.Name}" : "Thicket", Background = MatchProgram.Sky, Memory = program.Runtime.Get<PreferenceStore>() });
        var role = new JoinRole(program, host, options, player);
        role.Join().Forget();
        host.Run();
        role._client?.Leave();

        // Another thread sends the farewell. Without it, the server would keep the player's place.
        Thread.Sleep(MillisecondsToSayGoodbye);
        role._client?.Stop();
        return role._isLost ? 1 : 0;
    }

    public void OnNetworkClientConnect(string address)
    {
        (_wasConnected, _isLost, _triesLeft) = (true, false, TriesToComeBack);
        _program.Wireframe.ResetConnectionErrorTimer();
        _program.Wireframe.DismissLoading(LostConnection);
    }

    public void OnSceneChanged(string sceneName)
    {
        _isPlaying = true;
        _program.Wireframe.CurrentLoadingViewController?.Explain("");
        (_entering = Enter(sceneName)).Forget();
    }

    public void OnWaitForNextMatch() => _program.Wireframe.CurrentLoadingViewController?.Explain("match_next_soon");

    /// <summary>The server closes soon, but the player can look at the winners for any length of time.</summary>
    public void OnMatchFinished(MatchFinishedStruct data) => _exitFromWinners = _host.Window.IsOffscreen ? null : _program.Runtime.Get<MatchExit>();

    public void OnServerShutdown() => _isPlaying = false;

    public void OnNetworkClientDisconnect(DisconnectReason reason)
    {
        if (_triesLeft-- > 0)
        {
            if (_isPlaying)
                _program.Wireframe.ShowMessage("connection_returning", ToastMessageType.Warning);

            JoinAgain().Forget();
            return;
        }

        if (_wasConnected)
        {
            Log.Error($"The match server at {_address} does not answer any more ({reason}).");
            AskToTryAgain($"{reason}", () => JoinAgain().Forget());
        }
        else
        {
            Log.Error($"There is no match server at {_address}. This starts one there: ./play server");
            Leave(Localize("connection_failed"), Localize("connection_failed_message", _address));
        }
    }

    /// <summary>Handles the message that the server of the player's lobby has ended, and that there is a place on another one.</summary>
    private void Move(DataMatchInfo match)
    {
        if (match.MatchId != _client?.MatchId && !(GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running or MatchState.Finish or MatchState.Shutdown }))
            GoOn();
    }

    /// <summary>Handles the report that the server of the player's match has ended. Reconnects only if that server is silent, too.</summary>
    private void Doubt()
    {
        if (_program.Runtime.Get<NetworkSession>().Clock.Silence > MatchmakingClient.LongestSilence)
            GoOn();
    }

    private void GoOn()
    {
        if (_client is { IsConnected: true })
            JoinAgain(pause: 0).Forget();
    }

    private void AskToTryAgain(string reason, Action tryAgain, string? message = null)
    {
        _isLost = true;
        if (_host.Window.IsOffscreen)
        {
            _program.Runtime.Quit();
            return;
        }

        _program.Wireframe.PresentLoadingView(LostConnection);
        _program.Wireframe.PresentConnectionError(LostConnection, reason, tryAgain, message);
    }

    /// <summary>Ends the program after the player has closed a message.</summary>
    private void Leave(string title, string message)
    {
        _isLost = true;
        if (_host.Window.IsOffscreen)
        {
            _program.Runtime.Quit();
            return;
        }

        NativePopups.ShowMessage(title, message, Localize("close"), _ => _program.Runtime.Quit());
    }

    /// <summary>Returns to a match that still runs, or to the server's next match, which opens as soon as the last one is over.</summary>
    private async Task JoinAgain(double pause = SecondsToComeBack)
    {
        // If the account server has reported the end first, the connection breaks a little later and would start a second reconnect.
        if (_isReturning)
            return;

        _isReturning = true;
        if (_exitFromWinners is { } exit)
        {
            await exit.Left;
            _exitFromWinners = null;
            _program.Wireframe.PresentLoadingView(LostConnection);
        }

        await GameTask.Delay(pause, Clock.Unscaled);

        // Waits for the arena, because one that is still loading would appear in the next match.
        await _entering.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        var arena = GameCore.Instance!.CurrentRuleset.ArenaSceneName;
        _client!.Stop();
        _program.Matches.UnloadMatch(arena);
        _isReturning = false;
        await Join();
    }

    /// <summary>Waits until the player leaves the match, then joins the server's next one as soon as the connection has ended.</summary>
    private async Task FollowExit(MatchExit exit)
    {
        await exit.Left;

        // After a lost connection, the player is already reconnecting.
        if (_client is not { IsConnected: true })
            return;

        _isPlaying = false;
        _program.Wireframe.PresentLoadingView(LostConnection);
        OnWaitForNextMatch();
        _client.Leave();
    }

    private async Task Join()
    {
        var exit = new MatchExit();
        _program.Runtime.Set(exit);
        FollowExit(exit).Forget();
        await _program.ShowLoading();
        string mode;
        try
        {
            (_client, mode, exit.IsGuest) = await FindMatch();
        }
        catch (RequestException failure) when (failure.Code == QuenzaCodes.Unauthorized)
        {
            Log.Error($"{_options.Host} does not let the player in.");
            Leave(Localize("connection_failed"), Localize("connection_other_server", _options.Host, KnownServers.DefaultFile));
            return;
        }
        catch (RequestException failure) when (failure.Code == QuenzaCodes.NeedUpdate)
        {
            Log.Error($"{_options.Host} needs a newer version of the game: {failure.Message}");
            Leave(Localize("update_is_available"), Localize("update_desc_other"));
            return;
        }

        _holders = _program.Matches.CreateMultiplayerMatch(_client, mode);
        _holders.MatchRefereeHolder.AddObserver(this);
        _client.AddObserver(this);
        _client.Connect();
    }

    /// <summary>Returns to the player's match or finds the next one. Guests join the present match of the server.</summary>
    /// <exception cref="RequestException">The server is not the one of the player's first visit, or needs a newer version of the game.</exception>
    private async Task<(GameNetworkClientRemote Client, string Mode, bool IsGuest)> FindMatch()
    {
        for (var triesLeft = TriesToReachAccounts; _player != null; triesLeft--)
        {
            try
            {
                var match = await _player.Login() ?? await Search(_player);
                return (_player.Join(match), match.GameMode, IsGuest: false);
            }
            catch (Exception exception) when (exception is RequestException { Code: not QuenzaCodes.Unauthorized } or OperationCanceledException)
            {
                // A server that refuses everybody cancels the request with its reason.
                var refusal = exception as RequestException ?? exception.InnerException as RequestException;
                if (refusal?.Code == QuenzaCodes.NeedUpdate)
                    throw refusal;

                var isResting = refusal?.Code == QuenzaCodes.Maintenance;
                if (!_player.HasAccount && !isResting)
                {
                    // A machine without accounts may still host matches.
                    Log.Warning($"This match is one of a guest, and nothing of it is kept: {exception.Message}");
                    break;
                }

                if (triesLeft == TriesToReachAccounts)
                    Log.Warning($"{_options.Host} finds the player no match: {exception.Message}");

                if (triesLeft > 1 && !isResting)
                    await GameTask.Delay(SecondsToComeBack, Clock.Unscaled);
                else
                    await AskToSearchOn(refusal?.Code ?? "", isResting ? Localize("maintenance_desc") : null);
            }
        }

        ConnectionEndpoint[] endpoints = [new(ConnectionProtocol.UDP, _options.Port), new(ConnectionProtocol.TCP, _options.Port)];
        return (new GameNetworkClientRemote(_options.Host, endpoints, "", _guest), _options.Mode, IsGuest: true);
    }

    private Task AskToSearchOn(string reason, string? message)
    {
        var wish = new TaskCompletionSource();
        AskToTryAgain(reason, wish.SetResult, message);
        return wish.Task;
    }

    /// <summary>Searches again while the server opens another room for the player.</summary>
    private async Task<DataMatchInfo> Search(AccountPlayer player)
    {
        for (var triesLeft = TriesToFindMatch; ; triesLeft--)
        {
            try
            {
                return await player.FindMatch(_options.Mode);
            }
            catch (RequestException failure) when (triesLeft > 1 && failure.Code is NoRoomYet or NoAnswerYet)
            {
                _program.Wireframe.CurrentLoadingViewController?.Explain("match_next_soon");
            }
        }
    }

    private async Task Enter(string sceneName)
    {
        await _program.Matches.LoadClientScene(sceneName, _holders);
        _client!.SendSceneLoaded();
    }
}
