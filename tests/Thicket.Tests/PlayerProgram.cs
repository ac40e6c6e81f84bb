using System.Reflection;
using Engine.Network;
using Engine.Ui;
using Game.Account;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Platform.Assets;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Screens.Hud;
using Game.Screens.Matches;
using Game.Screens.Navigation;
using Game.Screens.Results;
using Game.Screens.Rewards;
using Game.Screens.Startup;
using Game.Screens.Widgets;
using Thicket.Play;
using Thicket.Serve;

namespace Thicket.Tests;

/// <summary>A client or server whose frames the test runs.</summary>
internal interface IProgram
{
    void Step();
}

/// <summary>A player's game without a window, which has reached the home screen. Several can run side by side.</summary>
internal sealed class PlayerProgram : IProgram, IDisposable
{
    private const double Frame = 1 / 60.0;

    private readonly DirectoryInfo _folder;
    private readonly ManualClock? _clock;
    private readonly MatchProgram _program;
    private readonly AppDelegate _app;

    /// <param name="hostsMatches">Whether the game hosts its matches itself. Otherwise they run on match servers, in real time.</param>
    /// <param name="isNew">Whether the player still has to learn the game, and does not begin at home.</param>
    /// <param name="content">The address of newer content, whose download is paused.</param>
    public PlayerProgram(AccountHost accounts, bool hostsMatches, bool isNew = false, string content = "")
        : this(Directory.CreateTempSubdirectory("player"), hostsMatches ? new ManualClock(Runtime.Current.Options.RealClock.UtcNow) : null, isNew, program =>
        {
            program.Runtime.Set<IMatchHost>(new MatchHost(program, hostsMatches ? accounts.CreateCluster() : null));
            Connect(accounts);
            if (content.Length == 0)
                return;

            // With the test's fast clock, the download would reach its timeout at once.
            program.Runtime.Set(new EnvironmentData { BundlesUrl = content });
            ((AssetSystem)program.Runtime.Get<IAssetSystem>()).IsPaused = true;
        })
    {
    }

    /// <summary>Starts a game whose accounts are elsewhere, with a clock that runs faster than real time.</summary>
    /// <param name="folder">The folder with the device's stored files.</param>
    /// <param name="connect">Sets the services that connect the game to the accounts.</param>
    /// <param name="day">The date; today if it is missing.</param>
    public PlayerProgram(DirectoryInfo folder, Action connect, DateTime? day = null)
        : this(folder, new ManualClock(day ?? DateTime.UtcNow), isNew: false, _ => connect())
    {
    }

    private PlayerProgram(DirectoryInfo folder, ManualClock? clock, bool isNew, Action<MatchProgram> prepare)
    {
        (_folder, _clock) = (folder, clock);
        _program = new MatchProgram(isHeadless: true, RoleOptions.Read([], hasHost: false)!, new RuntimeOptions { PersistentFolder = folder.FullName, RealClock = clock ?? Runtime.Current.Options.RealClock });
        _program.Runtime.Set(new TimeSourcesData());
        prepare(_program);
        if (!isNew)
        {
            _program.Runtime.Set<IOnboarding>(new NoOnboarding());
            if (PlayerPreferences.NumberOfMatchesPlayed == 0)
                (PlayerPreferences.MatchesAtFirstHome, PlayerPreferences.NumberOfMatchesPlayed) = (0, 20);
        }

        _app = AppDelegate.Begin();
        if (!isNew)
            WaitForHome();
    }

    /// <summary>Starts the game of the same player on another device, with a copy of all stored files.</summary>
    public PlayerProgram PlayElsewhere(AccountHost accounts)
    {
        var folder = Directory.CreateTempSubdirectory("player");
        foreach (var file in _folder.GetFiles().Where(static file => !file.Name.StartsWith('.')))
            file.CopyTo(Path.Combine(folder.FullName, file.Name));

        return new PlayerProgram(folder, () => Connect(accounts));
    }

    public Runtime Runtime => _program.Runtime;

    public PlayerAccount Account => Runtime.Get<MetagameCacheCollection>().Account;

    public IViewController? Top => Runtime.Get<SceneWireframe>().CurrentViewController?.GetTopMostViewController();

    /// <summary>Whether the game has started, on whatever screen.</summary>
    public bool IsReady => _app.IsReady;

    /// <inheritdoc cref="AppDelegate.IsCovered"/>
    public bool IsCovered => _app.IsCovered;

    /// <summary>Whether the home screen is open. A popup may cover it.</summary>
    public bool IsAtHome => _app.IsReady && Runtime.Get<Menus>().IsAtHome;

    private bool IsWaiting => Runtime.Find<IMetagameClient>() is MetagameClient { IsWaiting: true };

    public void WaitForHome() => Until(() => IsAtHome);

    public void Play(MatchWish? wish = null)
    {
        using var _ = Runtime.Enter();
        Runtime.Get<MatchEntry>().Play(wish);
    }

    /// <summary>Leaves the current match.</summary>
    /// <param name="others">Games and servers that run on meanwhile.</param>
    /// <returns>The results of the match.</returns>
    public SummaryScreenModel LeaveMatch(params IProgram[] others)
    {
        using (Runtime.Enter())
            Runtime.Get<MatchExit>().Leave();

        Until(() => Top is SummaryScreenViewController, others);
        return ((SummaryScreenViewController)Top!).Model;
    }

    /// <summary>Opens a screen on top of the current one.</summary>
    public void Open<T>(object? model = null) where T : ViewController, new()
    {
        using (Runtime.Enter())
            Runtime.Get<Game.Screens.Screens>().Open<T>(model).Forget();

        Until(() => Top is T);
    }

    /// <summary>Restarts the game after the server has answered all requests. The game then has the server's state of the account.</summary>
    public void Restart()
    {
        Until(() => !IsWaiting);
        BeginAnew();
    }

    /// <summary>Restarts the game at once, even if the server has not answered all requests.</summary>
    public void BeginAnew()
    {
        using (Runtime.Enter())
            _app.RestartGame();

        Until(() => !_app.IsReady);
        WaitForHome();
    }

    /// <summary>Presses the back key.</summary>
    public void GoBack()
    {
        using var _ = Runtime.Enter();
        Runtime.Get<SceneWireframe>().OnBackPressed();
    }

    /// <summary>Presses the button of the topmost screen whose handler has this name.</summary>
    public void Press(string handler)
    {
        Wait(0.5);
        using var _ = Runtime.Enter();
        Press(Top!, handler);
    }

    /// <summary>Presses the button of a screen whose handler has this name.</summary>
    public static void Press(IViewController screen, string handler)
    {
        var type = screen.GetType();
        while (type.GetMethod(handler, BindingFlags.Instance | BindingFlags.NonPublic) == null)
            type = type.BaseType!;

        type.GetMethod(handler, BindingFlags.Instance | BindingFlags.NonPublic)!.Invoke(screen, null);
    }

    /// <summary>Disconnects from the account server, and taps "Try again" until the game has logged in again.</summary>
    public void LoseLine()
    {
        var caches = Runtime.Get<MetagameCacheCollection>();
        var logins = caches.Logins;
        using (Runtime.Enter())
            Runtime.Get<IMetagameClient>().ForceDisconnect();

        Until(() =>
        {
            if (Runtime.Get<SceneWireframe>().CurrentLoadingViewController?.GetTopMostViewController() is GenericPopupViewController complaint)
                Press(complaint, "PressRight");

            return caches.Logins > logins;
        });
    }

    /// <summary>Waits for a button that fulfils the condition, and clicks it.</summary>
    public void Click<T>(Func<T, bool> isMeant) where T : Button
    {
        T? button = null;
        Until(() => (button = Runtime.Scenes.FindAll<T>().FirstOrDefault(isMeant)).Exists());
        Wait(1);
        using var _ = Runtime.Enter();
        button!.Click();
    }

    /// <summary>Taps the background of the topmost screen, which then shows the next thing.</summary>
    public void TapScreen()
    {
        using var _ = Runtime.Enter();
        Top!.ViewSceneObject!.GetComponentsInChildren<Button>().Where(static button => button.Name == "screen").ToList().ForEach(static button => button.Click());
    }

    /// <summary>Looks at all rewards, and draws again as long as that is free.</summary>
    /// <typeparam name="T">The screen that opens at the end.</typeparam>
    /// <param name="seconds">The longest time for this in seconds.</param>
    /// <returns>The number of draws from a chest, including the first one.</returns>
    public int SeeRewards<T>(int seconds = 60)
    {
        Until(() => Top is RewardViewController);
        var (draws, inventory) = (1, $"{Account.Inventory.Data}");
        for (var i = 0; i < 10 * seconds && Top is not T; i++)
        {
            TapScreen();
            if (Top is GachaSummaryScreenViewController { CanReRollFree: true })
            {
                Assert.Equal(inventory, $"{Account.Inventory.Data}");
                Press("ReRoll");
                draws++;
            }
            else if (Top is GachaSummaryScreenViewController)
                GoBack();

            Wait(0.1);
        }

        Assert.IsType<T>(Top);
        return draws;
    }

    /// <summary>Starts a task, and waits for its end.</summary>
    /// <param name="others">Games and servers that run on meanwhile.</param>
    public void Wait(Func<Task> start, params IProgram[] others)
    {
        Task task;
        using (Runtime.Enter())
            task = start();

        Until(() => task.IsCompleted, others);
        task.GetAwaiter().GetResult();
    }

    /// <inheritdoc cref="Wait(Func{Task}, IProgram[])"/>
    public T Wait<T>(Func<Task<T>> start, params IProgram[] others)
    {
        Task<T>? task = null;
        Wait(() => (Task)(task = start()), others);
        return task!.Result;
    }

    /// <param name="others">Games and servers that run on meanwhile.</param>
    public void Until(Func<bool> isSo, params IProgram[] others)
    {
        var isDone = SpinWait.SpinUntil(
            () =>
            {
                foreach (var program in (IProgram[])[this, .. others])
                    program.Step();

                using var _ = Runtime.Enter();
                return isSo();
            },
            TimeSpan.FromMinutes(5));
        using var scope = Runtime.Enter();
        Assert.True(isDone, $"The player is on {Top?.GetType().Name ?? "nothing"}.");
    }

    public void Wait(double seconds)
    {
        var end = Runtime.Time.UnscaledNow + seconds;
        while (Runtime.Time.UnscaledNow < end)
            Step();
    }

    /// <summary>Runs a single frame of this length.</summary>
    public void Hang(double seconds)
    {
        using var _ = Runtime.Enter();
        Runtime.Frame(seconds);
    }

    /// <summary>Closes the game's window. No further frame runs.</summary>
    public void Close()
    {
        using var _ = Runtime.Enter();
        Runtime.Quit();
        Assert.True(MatchFactory.StopLocalMatch().Wait(TimeSpan.FromMinutes(1)));
    }

    public void Dispose()
    {
        _program.Dispose();
        _folder.Delete(recursive: true);
    }

    /// <summary>Runs a frame. Time runs fast, except while the account server has to answer: on a busy machine it would seem to be disconnected.</summary>
    public void Step()
    {
        using var _ = Runtime.Enter();
        if (_clock == null)
        {
            Thread.Sleep(4);
            Runtime.Frame(0.004);
            return;
        }

        var seconds = Frame;
        if (IsWaiting)
        {
            Thread.Sleep(1);
            seconds = 0.001;
        }

        _clock.Advance(seconds);
        Runtime.Frame(seconds);
    }

    private static void Connect(AccountHost accounts)
    {
        AccountServices.Use(accounts);

        // A runtime disposes the services that were set, but other players still use this server: only a wrapper may be set.
        Runtime.Current.Remove<IMetagameDialer>();
        Runtime.Current.Set<IMetagameDialer>(new LineTo(accounts));
    }

    private sealed class LineTo(AccountHost accounts) : IMetagameDialer
    {
        public Task<Stream> Dial(string host, int port, CancellationToken cancellation) => accounts.Dial(host, port, cancellation);
    }
}

/// <summary>A match server that runs in real time.</summary>
internal sealed class ServerProgram : IProgram, IDisposable
{
    private const int LobbySeconds = 600;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("server");
    private readonly MatchProgram _program;
    private readonly MetagameLink? _link;

    /// <param name="accounts">The account server to which it connects; null if both are in a cluster.</param>
    /// <param name="enter">Sets the address of the cluster.</param>
    /// <param name="clock">The server's clock, if it shows another day than that of the accounts.</param>
    public ServerProgram(AccountHost? accounts = null, Action<ServerDefines>? enter = null, IRealClock? clock = null)
    {
        var options = RoleOptions.Read(["--port", $"{FreePort.Find()}"], hasHost: false)!;
        var setup = new RuntimeOptions { Headless = true, SkipsPresentation = true, PersistentFolder = _folder.FullName, RealClock = clock ?? Runtime.Current.Options.RealClock };
        _program = new MatchProgram(isHeadless: true, options, setup, isAlone: false);
        using var _ = _program.Runtime.Enter();
        var defines = _program.Runtime.Get<ServerDefines>();
        defines.IsLoopback = true;
        enter?.Invoke(defines);
        _link = accounts == null ? new MetagameLink(options) : null;
        var server = new MatchServer(_program, accounts?.CreateCluster() ?? _link!.Open(), new StandaloneRoom(), guestMode: "");
        var isOpen = false;
        server.Server.Loaded += () => isOpen = true;
        server.Begin();
        Assert.True(SpinWait.SpinUntil(
            () =>
            {
                Step();
                return isOpen;
            },
            TimeSpan.FromMinutes(2)));

        // On a busy machine players need long to connect, so the lobby waits until the test starts the match.
        var settings = LocalMetagame.Config;
        settings.ConfigBattle.MatchmakingTimeouts[-1] = LobbySeconds;
        _program.Matches.Configure(settings);
    }

    public void Step()
    {
        using var _ = _program.Runtime.Enter();
        _program.Runtime.Frame(0.004);
    }

    public ushort Port => _program.Runtime.Get<ServerDefines>().ServerPort;

    /// <summary>The id of the match that this server hosts.</summary>
    public string MatchId
    {
        get
        {
            using var _ = _program.Runtime.Enter();
            return GameNetworkServer.CurrentMatchId;
        }
    }

    /// <summary>The number of connected players.</summary>
    public int Players => _program.Runtime.Get<NetworkServer>().Connections.Count;

    /// <summary>Whether the server stores results that the account server has not accepted yet.</summary>
    public bool HasResults => _folder.EnumerateFiles("*.result", SearchOption.AllDirectories).Any();

    /// <summary>Starts the match without further players.</summary>
    public void StartMatch()
    {
        using var _ = _program.Runtime.Enter();
        _program.Runtime.Get<ServerDefines>().CheatsEnabled = true;
        GameCore.MatchReferee!.Cheats.ForceStartMatch();
    }

    /// <summary>Kills all bots. A player who is alone in the match wins.</summary>
    public void KillBots()
    {
        using var _ = _program.Runtime.Enter();
        GameCore.MatchReferee!.Cheats.KillAllBots();
    }

    /// <summary>Kills a player, who then watches the others.</summary>
    public void Kill(string playerId)
    {
        using var _ = _program.Runtime.Enter();
        var health = GameCore.MatchReferee!.PlayersCollection.RealPlayersPool.GetPlayerObject(playerId)!.GetComponent<HealthController>()!;
        health.TakeDamage(health.MaxHealth, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false);
    }

    /// <summary>Disconnects all players.</summary>
    public void Cut()
    {
        using var _ = _program.Runtime.Enter();
        foreach (var connection in _program.Runtime.Get<NetworkServer>().Connections.Values.ToArray())
            connection.Disconnect();
    }

    public void Dispose()
    {
        _link?.Dispose();
        _program.Dispose();
        _folder.Delete(recursive: true);
    }
}
