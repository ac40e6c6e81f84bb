using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Engine.Ui;
using Game.Account.AbTests;
using Game.Account.Configuration;
using Game.Account.Routes;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Effects;
using Game.Match.Hosting;
using Game.Match.Simulation;
using Game.Metagame;
using Game.Metagame.AbTests;
using Game.Metagame.Connection;
using Game.Metagame.Players;
using Game.Metagame.Tutorials;
using Game.Platform.Ads;
using Game.Platform.Cheats;
using Game.Platform.Loading;
using Game.Platform.Phases;
using Game.Platform.Preferences;
using Game.Platform.Profiling;
using Game.Platform.Publisher;
using Game.Platform.Sound;
using Game.Screens.Cheats;
using Game.Screens.Home;
using Game.Screens.Matches;
using Game.Screens.Navigation;
using Game.Screens.Settings;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Screens.Startup;

/// <summary>One run of the game: takes the player from the loading screen to the menus, and stays connected until the game restarts.</summary>
internal sealed partial class GameInitializer : IDisposable
{
    public const string StartRequester = "starting";

    private const string SceneProgress = "scene";
    private const string BackgroundRequester = "background";

    /// <summary>Seconds in the background after which the game restarts, since too much may have changed.</summary>
    private const double SecondsToRestart = 61;

    /// <summary>Seconds after which home has drawn everything for the first time, and the preparation of other screens is over.</summary>
    private const double SecondsToSettle = 20;

    private readonly CancellationTokenSource _end = new();
    private readonly Player _player;
    private readonly MetagameLoaderClient _loader;
    private readonly (IMetagameDialer Dialer, IMetagameConfigClient Configs) _server;

    /// <summary>Whether the server may know the player under another address. Only its first answer tells which one.</summary>
    private readonly bool _isAtUnknownServer;

    private AccountConnection? _connection;
    private MetagameCacheCollection? _caches;
    private IDisposable[] _cheats = [];

    public GameInitializer()
    {
        Phases.ClearGameState();
        Session.Initialize();
        _player = new Player(Names?.Find(Servers.MetagameUrl) ?? Servers.MetagameUrl);
        _player.Enter();
        _isAtUnknownServer = Names?.IsOpen(Servers.MetagameUrl) == true;
        (_loader, _server) = (new MetagameLoaderClient(_player, _end.Token), (Dialer, Configs));
        Tests.AddTest(LocalABTest.TutorialHighlight);
        Tests.DrawTests();
    }

    /// <summary>Whether the player is in the tutorial, without a server.</summary>
    public bool IsOnboarding { get; private set; }

    [Dependency] private partial EnvironmentData Servers { get; }
    [Dependency] private partial AccountNames? Names { get; }
    [Dependency] private partial GameStateObserverController Phases { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial LocalABTestManager Tests { get; }
    [Dependency] private partial IOnboarding Onboarding { get; }
    [Dependency] private partial IMetagameDialer Dialer { get; }
    [Dependency] private partial IMetagameConfigClient Configs { get; }
    [Dependency] private partial IMetagameClient Client { get; }
    [Dependency] private partial MetagameClientQueue Requests { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial PublisherLogin Publisher { get; }
    [Dependency] private partial AccountRecovery Recovery { get; }
    [Dependency] private partial StartupPlan Plan { get; }
    [Dependency] private partial SessionReports Reports { get; }
    [Dependency] private partial BenchmarkController Benchmark { get; }
    [Dependency] private partial MatchEntry Entry { get; }
    [Dependency] private partial AdsSystem Ads { get; }
    [Dependency] private partial GameSettings Settings { get; }
    [Dependency] private partial CharacterLoading Characters { get; }
    [Dependency] private partial SoundBankListLoader Sounds { get; }
    [Dependency] private partial AudioSystem Audio { get; }
    [Dependency] private partial IAppDelegate App { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial ServerDefines Defines { get; }
    [Dependency] private partial DebugConsole Console { get; }

    /// <summary>Completes when the player sees the first screen.</summary>
    public async Task Start(LoadProgressMap progress)
    {
        Wireframe.Start(progress);
        Benchmark.Begin(BenchmarkController.Metagame);
        foreach (var part in (ReadOnlySpan<string>)[AccountConnection.ConnectProgress, AccountConnection.ConfigProgress, SceneProgress])
            Wireframe.AddLoadProgress(new ZeroLoadProgress(part));

        await Publisher.LogIn(_end.Token);
        if (!Publisher.SeeksAccount)
            await Recovery.Offer(_player, _end.Token);

        Connect();
        if (!IsOnboarding)
            ReadHome().Forget();

        await _connection!.FirstLogin.WaitAsync(_end.Token);

        // Takes the match from this login, since another one may be under way when the steps are done.
        var match = _loader.Answer?.DataMatchInfo;
        Plan.IsInMatch = !IsOnboarding && HasRoom(match);
        await Plan.Run(_end.Token);
        Plan.IsInMatch = false;
        Wireframe.AddLoadProgress(new CompletedLoadProgress(SceneProgress));
        await GameTask.NextFrame(_end.Token);
        if (Defines.CheatsEnabled)
            _cheats = [Console.Listen(App), new CharacterCheats(), .. IsOnboarding ? [new OfflineCheats()] : Array.Empty<IDisposable>()];

        Enter(match);
        await GameTask.NextFrame(_end.Token);
        Wireframe.DismissLoading(StartRequester);
        LoadSounds().Forget();
    }

    /// <summary>Runs when the program goes to the background or comes back.</summary>
    public void OnApplicationPause(bool isPaused)
    {
        PlayerPreferences.ShouldIgnoreSafeDisconnectEvent = true;
        if (_caches == null)
            return;

        if (isPaused)
        {
            Reports.EnterBackground();
            if (!IsOnboarding && !Session.PreventBackgroundDisconnect && !StaysConnected)
                Client.Disconnect();
        }
        else
        {
            Reports.EnterForeground();
            if (!IsOnboarding)
                ComeBack().Forget();
        }
    }

    /// <summary>Saves the time played. Skipped for a player who has just deleted the account.</summary>
    public void OnApplicationQuit()
    {
        Benchmark.End();
        Benchmark.SendTechnicalPerformanceTrackingData();
        if (_caches != null && _player.PublicId.Length > 0)
            Reports.EnterBackground();
    }

    /// <summary>Closes the connection without telling the player.</summary>
    public void Leave()
    {
        if (_end.IsCancellationRequested)
            return;

        OnApplicationQuit();
        _end.Cancel();
        if (_connection == null)
            return;

        _connection.Dispose();
        Requests.Dispose();
        Client.Disconnect();
        Client.Dispose();
    }

    public void Dispose()
    {
        Leave();
        foreach (var cheats in _cheats)
            cheats.Dispose();

        Wireframe.Dispose();
        Runtime.Current.Set(_server.Dialer);
        Runtime.Current.Set(_server.Configs);
    }

    private bool StaysConnected => _caches!.RemoteAbTestCache.IsConnectivityRefactorApplicationPauseEnabled;

    /// <summary>Loads the sounds after the first screen shows, since they would delay it. On a first start they are even calculated.</summary>
    private async Task LoadSounds()
    {
        await GameTask.Until(() => Wireframe.CurrentLoadingViewController == null, _end.Token);
        await GameTask.NextFrame(_end.Token);
        await Sounds.LoadSoundBanks();
        await Audio.Calculation;
        await GameTask.NextFrame(_end.Token);
        if (Runtime.Current.Options.Headless)
            return;

        await SpareMemory.ReleaseStart();

        // Until then, graphics drivers and pictures free tens of megabytes, which the native heap would keep. The end of a match trims it anyway.
        await GameTask.Delay(SecondsToSettle, Clock.Unscaled, _end.Token);
        if (!GameCore.Enabled)
            await Task.Run(SpareMemory.Trim);
    }

    /// <summary>Loads the home page's template and the weapons' data while the server answers.</summary>
    private async Task ReadHome()
    {
        if (!(await Assets.Main.LoadAsync<SceneObject>(ScreenAttribute.TemplateOf(typeof(MainMenuController)), _end.Token).OrCanceled()).IsCanceled)
            await Assets.Main.LoadAsync<DataAsset>("SkillsConfigData", _end.Token).OrCanceled();
    }

    private void Connect()
    {
        var runtime = Runtime.Current;
        IsOnboarding = Onboarding.IsOffered && !Publisher.SeeksAccount && !_isAtUnknownServer && _player.IsBeginner && !Player.IsLockedOut;
        var tutorial = new LocalMetagameServer(_player, static () => LocalMetagameConfigClient.GetLocalGameConfig());
        if (IsOnboarding)
        {
            runtime.Set<IMetagameDialer>(new LocalDialer(tutorial.Accept));
            runtime.Set<IMetagameConfigClient>(new LocalMetagameConfigClient());
        }
        else if (!Publisher.SeeksAccount && !_isAtUnknownServer)
        {
            // The player may have begun a tutorial that is no longer offered. The next login creates an account with the same progress.
            tutorial.BreakOff();
        }

        runtime.Set<IMetagameClient>(new MetagameClient(Servers.MetagameUrl));
        _connection = new AccountConnection(LogIn);
        _connection.Keep().Forget();
    }

    private async Task LogIn()
    {
        if (_caches is { } caches)
        {
            var id = _player.PublicId;

            // Afterwards, nobody in a team that has found a match is ready any more.
            var wasReady = caches.TeamCache.IsPlayerBound;
            var match = await _loader.Reload(caches);
            if (_player.PublicId != id)
            {
                // Another player has logged in. The time played by the one before is not saved.
                _caches = null;
                await BeginAnew();
            }

            // The match of the other device goes on here. At home, the player would lose it.
            if (_connection!.IsTakingOver && HasRoom(match))
                await BeginAnew();

            TakePartInTests(caches.RemoteAbTestCache);

            // The news that the team has found the match was lost with the connection. The player may also be in the match already, on another device.
            if (wasReady && match is { AwaitsPlayer: true })
                caches.TeamCache.OnFindMatch(new FindMatchAnswer { Code = QuenzaCodes.Ok, MatchInfo = match });

            Plan.CatchUp();
            return;
        }

        if (_isAtUnknownServer && (_player.IsBeginner || Names!.Find(Servers.MetagameUrl) != _player.Env))
            await BeginAnew();

        if (Publisher.SeeksAccount)
        {
            await Publisher.FindAccount(_player);

            // The publisher knows no account for this login. The restart offers the tutorial, which needs no server.
            if (_player.IsBeginner)
                await BeginAnew();
        }

        _caches = await _loader.Load();
        Session.Admit(_caches.PlayerCache.PublicId);
        _player.Backup.Save(_caches.PlayerCache.Name);
        PlayerPreferences.Name = _caches.PlayerCache.Name;
        if (_caches.RemoteAbTestCache.TryToGetRestartGameDelay(out var seconds))
            PlayerPreferences.RestartGameDelay = seconds;

        TakePartInTests(_caches.RemoteAbTestCache);
        Publisher.Report(_loader.Answer!, _caches.PlayerCache, Servers.Id);
    }

    /// <summary>Restarts the game, and never completes, so that the caller does not go on with the old account.</summary>
    private Task BeginAnew()
    {
        App.RestartGame();
        return new TaskCompletionSource().Task.WaitAsync(_end.Token);
    }

    /// <summary>Applies the A/B tests that concern performance.</summary>
    private void TakePartInTests(MetagameRemoteAbTestCache tests)
    {
        if (Characters.FollowsTests && bool.TryParse(tests.GetAbTestGroupByKey("async-load-models"), out var isAsync))
            Characters.IsAsync = isAsync;

        if (bool.TryParse(tests.GetAbTestGroupByKey("cache-chars"), out var isCached))
            Characters.IsCached = isCached;

        if (int.TryParse(tests.GetAbTestGroupByKey("ps_factory_pool_capacity"), CultureInfo.InvariantCulture, out var capacity))
            ParticleSystemFactory.MainPoolCapacity = capacity;

        Settings.TryFrameRate(tests.GetAbTestGroupByKey("frames_per_second") switch
        {
            "fps_30" => FrameRate.Thirty,
            "fps_60" => FrameRate.Sixty,
            _ => FrameRate.Automatic,
        });
    }

    /// <summary>Whether the player can return to the match. One without an address was hosted by this program, and is over.</summary>
    /// <remarks>A player who has seen the own result, and closed the game while watching the others, is done with the match.</remarks>
    private static bool HasRoom([NotNullWhen(true)] DataMatchInfo? match) =>
        match is { MatchId.Length: > 0, Address.Length: > 0 } && !(match.HasResult && match.MatchId == PlayerPreferences.LastMatchId);

    private void Enter(DataMatchInfo? match)
    {
        if (IsOnboarding)
            Onboarding.Begin();
        else if (HasRoom(match))
            Entry.Play(new MatchWish { Match = match, IsReturn = true });
        else
            Wireframe.PresentMetagame(static () => new NavigationViewController(), static menus => menus.GoHome());
    }

    /// <summary>Checks the connection after a time in the background, and restarts the game if that was long.</summary>
    private async Task ComeBack()
    {
        var away = Runtime.Current.SecondsAway;
        var isCovered = !StaysConnected && !Session.InGameplay;
        if (isCovered)
            Wireframe.PresentLoadingView(BackgroundRequester);

        try
        {
            // Fails at once if the game has closed the connection for the time in the background, and leads to a new one.
            _caches!.Clock.SetServerTimestamp((long)await Client.HealthCheck());
            if (_end.IsCancellationRequested)
                return;

            if (StaysConnected ? away > _caches.RemoteAbTestCache.GetConnectivityRefactorApplicationPauseThreshold() : away >= SecondsToRestart && !Ads.IsWatchingAd)
                App.RestartGame();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            if (!_end.IsCancellationRequested)
                _connection!.Renew();
        }
        finally
        {
            if (isCovered && !_end.IsCancellationRequested)
                Wireframe.DismissLoading(BackgroundRequester);
        }
    }
}
