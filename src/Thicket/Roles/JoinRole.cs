using Engine.Desktop;
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Platform.Dialogs;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Screens.Hud;
using Game.Screens.Widgets;

namespace Thicket.Roles;

/// <summary>A player of a match on another machine.</summary>
internal sealed class JoinRole : IGameNetworkClientObserver, IMatchRefereeObserver
{
    private const double SecondsToComeBack = 2;
    private const int TriesToComeBack = 3;
    private const int MillisecondsToSayGoodbye = 50;
    private const string LostConnection = "connection";

    private readonly MatchProgram _program;
    private readonly DesktopHost _host;
    private readonly Func<GameNetworkClientRemote> _createClient;
    private GameNetworkClientRemote _client;
    private readonly string _address;
    private readonly string _mode;
    private HolderCollection _holders;
    private bool _wasConnected;
    private bool _isLost;
    private bool _isPlaying;
    private MatchExit? _exitFromWinners;
    private int _triesLeft;

    private JoinRole(MatchProgram program, DesktopHost host, RoleOptions options, PlayerCredentials player)
    {
        (_program, _host, _address, _mode) = (program, host, $"{options.Host}:{options.Port}", options.Mode);
        ConnectionEndpoint[] endpoints = [new(ConnectionProtocol.UDP, options.Port), new(ConnectionProtocol.TCP, options.Port)];
        _createClient = () => new GameNetworkClientRemote(options.Host, endpoints, "", player);
        _client = _createClient();
    }

    public static int Run(RoleOptions options)
    {
        using var program = new MatchProgram(isHeadless: false, options);
        if (LocalMetagame.CreatePlayer(options) is not { } player)
            return 2;

        using var host = new DesktopHost(program.Runtime, new WindowOptions { Title = $"Thicket: {options.Name}", Background = MatchProgram.Sky });
        var role = new JoinRole(program, host, options, player);
        role.Join().Forget();
        role.Login(new RemoteAccounts(options.Host)).Forget();
        host.Run();
        role._client.Leave();

        // The word leaves on another thread; without it, the server would keep the player's place for him.
        Thread.Sleep(MillisecondsToSayGoodbye);
        role._client.Stop();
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

    /// <summary>Makes the player known there, while he waits for his match.</summary>
    private async Task Login(RemoteAccounts accounts)
    {
        if (await accounts.Login())
            return;

        _client.Stop();
        Leave(LocalizationManager.GetLocalizedString("connection_failed"), LocalizationManager.GetLocalizedString("connection_other_server", accounts.Host, accounts.File));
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
        _client.Stop();
        _program.Matches.UnloadMatch(arena);
        _client = _createClient();
        await Join();
    }

    /// <summary>Takes a player who has seen enough to the server's next match, as soon as the connection has ended.</summary>
    private async Task FollowExit(MatchExit exit)
    {
        await exit.Left;

        // Whoever has lost the connection is on his way already.
        if (!_client.IsConnected)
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
        _holders = _program.Matches.CreateMultiplayerMatch(_client, _mode);
        _holders.MatchRefereeHolder.AddObserver(this);
        _client.Connect();
        _client.AddObserver(this);
    }

    private async Task Enter(string sceneName)
    {
        await _program.Matches.LoadClientScene(sceneName, _holders);
        _client.SendSceneLoaded();
    }
}
