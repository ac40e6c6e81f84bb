using Engine.Desktop;
using Engine.Network;
using Game.Account.Routes;
using Game.Match.Flow;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Metagame.Connection;
using Game.Platform.Dialogs;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Screens.Hud;
using Game.Screens.Widgets;
using Protos;

namespace Thicket.Roles;

/// <summary>A player of a match on another machine.</summary>
internal sealed class JoinRole : IGameNetworkClientObserver, IMatchRefereeObserver
{
    private const double SecondsToComeBack = 2;
    private const int TriesToComeBack = 3;
    private const int TriesToFindMatch = 3;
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
    private bool _wasConnected;
    private bool _isLost;
    private bool _isPlaying;
    private MatchExit? _exitFromWinners;
    private int _triesLeft;

    private JoinRole(MatchProgram program, DesktopHost host, RoleOptions options, PlayerCredentials guest)
    {
        (_program, _host, _options, _guest, _address) = (program, host, options, guest, $"{options.Host}:{options.Port}");
        AccountServices.Use(options.Host);
        _player = options.IsGuest ? null : new AccountPlayer();
    }

    public static int Run(RoleOptions options)
    {
        using var program = new MatchProgram(isHeadless: false, options);
        if (LocalMetagame.CreatePlayer(options) is not { } player)
            return 2;

        using var host = new DesktopHost(program.Runtime, new WindowOptions { Title = $"Thicket: {options.Name}", Background = MatchProgram.Sky });
        var role = new JoinRole(program, host, options, player);
        role.Join().Forget();
        host.Run();
        role._client?.Leave();

        // The word leaves on another thread; without it, the server would keep the player's place for him.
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
        Enter(sceneName).Forget();
    }

    public void OnWaitForNextMatch() => _program.Wireframe.CurrentLoadingViewController?.Explain("match_next_soon");

    /// <summary>The server closes soon; whoever looks at the winners does so as long as he likes.</summary>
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

        _isLost = true;
        if (_wasConnected)
        {
            Log.Error($"The match server at {_address} does not answer any more ({reason}).");
            AskToTryAgain(reason);
        }
        else
        {
            Log.Error($"There is no match server at {_address}. This starts one there: ./play server");
            Leave(LocalizationManager.GetLocalizedString("connection_failed"), LocalizationManager.GetLocalizedString("connection_failed_message", _address));
        }
    }

    private void AskToTryAgain(DisconnectReason reason)
    {
        if (_host.Window.IsOffscreen)
        {
            _program.Runtime.Quit();
            return;
        }

        _program.Wireframe.PresentLoadingView(LostConnection);
        _program.Wireframe.PresentConnectionError(LostConnection, reason.ToString(), () => JoinAgain().Forget());
    }

    /// <summary>Ends the program once the player has read why.</summary>
    private void Leave(string title, string message)
    {
        if (_host.Window.IsOffscreen)
        {
            _program.Runtime.Quit();
            return;
        }

        NativePopups.ShowMessage(title, message, LocalizationManager.GetLocalizedString("close"), _ => _program.Runtime.Quit());
    }

    /// <summary>Goes back to a match that still runs, or to the server's next one, which opens as soon as the last is over.</summary>
    private async Task JoinAgain()
    {
        if (_exitFromWinners is { } exit)
        {
            await exit.Left;
            _exitFromWinners = null;
            _program.Wireframe.PresentLoadingView(LostConnection);
        }

        await GameTask.Delay(SecondsToComeBack, Clock.Unscaled);
        var arena = GameCore.Instance!.CurrentRuleset.ArenaSceneName;
        _client!.Stop();
        _program.Matches.UnloadMatch(arena);
        await Join();
    }

    /// <summary>Takes a player who has seen enough to the server's next match, as soon as the connection has ended.</summary>
    private async Task FollowExit(MatchExit exit)
    {
        await exit.Left;

        // Whoever has lost the connection is on his way already.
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
            (_client, mode) = await FindMatch();
        }
        catch (RequestException failure) when (failure.Code == QuenzaCodes.Unauthorized)
        {
            Leave(LocalizationManager.GetLocalizedString("connection_failed"), LocalizationManager.GetLocalizedString("connection_other_server", _options.Host, KnownServers.DefaultFile));
            return;
        }

        _holders = _program.Matches.CreateMultiplayerMatch(_client, mode);
        _holders.MatchRefereeHolder.AddObserver(this);
        _client.AddObserver(this);
        _client.Connect();
    }

    /// <summary>Goes back to the player's match or finds him the next; guests take part in what the server plays.</summary>
    /// <exception cref="RequestException">Another server answers there than at the player's first visit.</exception>
    private async Task<(GameNetworkClientRemote Client, string Mode)> FindMatch()
    {
        try
        {
            if (_player != null && (await _player.Login() ?? await Search(_player)) is { } match)
                return (_player.Join(match), match.GameMode);
        }
        catch (Exception exception) when (exception is RequestException { Code: not QuenzaCodes.Unauthorized } or OperationCanceledException)
        {
            // A machine that keeps no accounts may still host matches.
            Log.Warning($"This match is one of a guest, and nothing of it is kept: {exception.Message}");
        }

        ConnectionEndpoint[] endpoints = [new(ConnectionProtocol.UDP, _options.Port), new(ConnectionProtocol.TCP, _options.Port)];
        return (new GameNetworkClientRemote(_options.Host, endpoints, "", _guest), _options.Mode);
    }

    /// <summary>A server that opens one more room for the player may need a while.</summary>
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
