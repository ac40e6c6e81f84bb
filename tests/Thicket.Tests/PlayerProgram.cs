using System.Reflection;
using Engine.Network;
using Engine.Ui;
using Game.Account;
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

/// <summary>A program that runs as long as a test lets it.</summary>
internal interface IProgram
{
    void Step();
}

/// <summary>The program of a player who has come home, without a window. Several can run side by side.</summary>
internal sealed class PlayerProgram : IProgram, IDisposable
{
    private const double Frame = 1 / 60.0;

    private readonly DirectoryInfo _folder;
    private readonly ManualClock? _clock;
    private readonly MatchProgram _program;
    private readonly AppDelegate _app;

    /// <param name="hostsMatches">Else they run on servers beside that of the accounts, in real time.</param>
    /// <param name="isNew">Somebody who has yet to learn the game, and is nowhere near home.</param>
    /// <param name="content">Where later content waits, which does not come.</param>
    public PlayerProgram(AccountHost accounts, bool hostsMatches, bool isNew = false, string content = "")
        : this(Directory.CreateTempSubdirectory("player"), hostsMatches ? new ManualClock(Runtime.Current.Options.RealClock.UtcNow) : null, isNew, program =>
        {
            program.Runtime.Set<IMatchHost>(new MatchHost(program, hostsMatches ? accounts.CreateCluster() : null));
            Connect(accounts);
            if (content.Length == 0)
                return;

            // A download would be given up at once where time flies.
            program.Runtime.Set(new EnvironmentData { BundlesUrl = content });
            ((AssetSystem)program.Runtime.Get<IAssetSystem>()).IsPaused = true;
        })
    {
    }

    /// <summary>Somebody whose accounts are in another program. Time flies.</summary>
    /// <param name="folder">Has what his device remembers.</param>
    /// <param name="connect">Tells the program where the accounts are.</param>
    /// <param name="day">Today unless given.</param>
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

    /// <summary>The program of the same player on another device, which begins with all that this one remembers.</summary>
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

    /// <summary>The game runs, wherever it has begun.</summary>
    public bool IsReady => _app.IsReady;

    /// <inheritdoc cref="AppDelegate.IsCovered"/>
    public bool IsCovered => _app.IsCovered;

    /// <summary>There may be a popup over it.</summary>
    public bool IsAtHome => _app.IsReady && Runtime.Get<Menus>().IsAtHome;

    private bool IsWaiting => Runtime.Find<IMetagameClient>() is MetagameClient { IsWaiting: true };

    public void WaitForHome() => Until(() => IsAtHome);

    public void Play(MatchWish? wish = null)
    {
        using var _ = Runtime.Enter();
        Runtime.Get<MatchEntry>().Play(wish);
    }

    /// <summary>Leaves the match that is on.</summary>
    /// <param name="others">Programs that run on meanwhile.</param>
    /// <returns>What it has brought.</returns>
    public SummaryScreenModel LeaveMatch(params IProgram[] others)
    {
        using (Runtime.Enter())
            Runtime.Get<MatchExit>().Leave();

        Until(() => Top is SummaryScreenViewController, others);
        return ((SummaryScreenViewController)Top!).Model;
    }

    /// <summary>Opens a screen on top of what is there.</summary>
    public void Open<T>(object? model = null) where T : ViewController, new()
    {
        using (Runtime.Enter())
            Runtime.Get<Game.Screens.Screens>().Open<T>(model).Forget();

        Until(() => Top is T);
    }

    /// <summary>Starts the game anew as soon as the server has heard of everything that the player has done. That brings the account as the server has it.</summary>
    public void Restart()
    {
        Until(() => !IsWaiting);
        BeginAnew();
    }

    /// <summary>Starts the game anew whatever the server has heard until now.</summary>
    public void BeginAnew()
    {
        using (Runtime.Enter())
            _app.RestartGame();

        Until(() => !_app.IsReady);
        WaitForHome();
    }

    /// <summary>Presses the key that leads back.</summary>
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

    private static void Press(IViewController screen, string handler)
    {
        var type = screen.GetType();
        while (type.GetMethod(handler, BindingFlags.Instance | BindingFlags.NonPublic) == null)
            type = type.BaseType!;

        type.GetMethod(handler, BindingFlags.Instance | BindingFlags.NonPublic)!.Invoke(screen, null);
    }

    /// <summary>Loses the line to the accounts, and tries again until the player is back.</summary>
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

    /// <summary>Clicks the first button of a kind as soon as it is there.</summary>
    public void Click<T>(Func<T, bool> isMeant) where T : Button
    {
        T? button = null;
        Until(() => (button = Runtime.Scenes.FindAll<T>().FirstOrDefault(isMeant)).Exists());
        Wait(1);
        using var _ = Runtime.Enter();
        button!.Click();
    }

    /// <summary>Taps the topmost screen itself, which shows what comes next.</summary>
    public void TapScreen()
    {
        using var _ = Runtime.Enter();
        Top!.ViewSceneObject!.GetComponentsInChildren<Button>().Where(static button => button.Name == "screen").ToList().ForEach(static button => button.Click());
    }

    /// <summary>Looks at everything, and draws again while that costs nothing.</summary>
    /// <typeparam name="T">The screen to which that leads back.</typeparam>
    /// <param name="seconds">How long that may take him.</param>
    /// <returns>How often the player has drawn from a chest, if there was one.</returns>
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

    /// <summary>Does something and waits for its end.</summary>
    /// <param name="others">Programs that run on meanwhile.</param>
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

    /// <param name="others">Programs that run on meanwhile.</param>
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

    /// <summary>Is busy with a single frame for so long.</summary>
    public void Hang(double seconds)
    {
        using var _ = Runtime.Enter();
        Runtime.Frame(seconds);
    }

    public void Dispose()
    {
        _program.Dispose();
        _folder.Delete(recursive: true);
    }

    /// <summary>Time flies, unless the server of accounts has to answer: on a busy machine it would seem to be gone.</summary>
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

        // A program ends with all that it was ever given, but other players are on that server, too.
        Runtime.Current.Remove<IMetagameDialer>();
        Runtime.Current.Set<IMetagameDialer>(new LineTo(accounts));
    }

    private sealed class LineTo(AccountHost accounts) : IMetagameDialer
    {
        public Task<Stream> Dial(string host, int port, CancellationToken cancellation) => accounts.Dial(host, port, cancellation);
    }
}

/// <summary>A match server, which runs in real time.</summary>
internal sealed class ServerProgram : IProgram, IDisposable
{
    private static readonly RuntimeOptions Setup = new() { Headless = true, SkipsPresentation = true };

    private const int LobbySeconds = 600;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("server");
    private readonly MatchProgram _program;
    private readonly MetagameLink? _link;

    /// <param name="accounts">Where it finds the accounts, unless they are in a cluster.</param>
    /// <param name="enter">Names the cluster.</param>
    public ServerProgram(AccountHost? accounts = null, Action<ServerDefines>? enter = null)
    {
        var options = RoleOptions.Read(["--port", $"{FreePort.Find()}"], hasHost: false)!;
        _program = new MatchProgram(isHeadless: true, options, Setup with { PersistentFolder = _folder.FullName }, isAlone: false);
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

        // Players of a busy machine need long to come. A test that wants the match to begin says so.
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

    /// <summary>The match that it holds.</summary>
    public string MatchId
    {
        get
        {
            using var _ = _program.Runtime.Enter();
            return GameNetworkServer.CurrentMatchId;
        }
    }

    /// <summary>How many players are connected.</summary>
    public int Players => _program.Runtime.Get<NetworkServer>().Connections.Count;

    /// <summary>It keeps results that nobody has accepted yet.</summary>
    public bool HasResults => _folder.EnumerateFiles("*.result", SearchOption.AllDirectories).Any();

    /// <summary>Waits for nobody else.</summary>
    public void StartMatch()
    {
        using var _ = _program.Runtime.Enter();
        _program.Runtime.Get<ServerDefines>().CheatsEnabled = true;
        GameCore.MatchReferee!.Cheats.ForceStartMatch();
    }

    /// <summary>Cuts the line to everybody.</summary>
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
