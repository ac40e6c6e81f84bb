using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Simulation;
using Game.Metagame;
using Game.Screens;
using Game.Screens.Home;
using Game.Screens.Hud;
using Game.Screens.Matchmaking;
using Game.Screens.Navigation;
using Game.Screens.Results;
using Thicket.Roles;

namespace Thicket.Tests;

/// <summary>Whole ways from home into a match of the program's own, and back.</summary>
public sealed class MatchEntryTests : IDisposable
{
    private const float FrameSeconds = 1 / 60f;
    private static readonly RoleOptions Options = RoleOptions.Read(["--port", "7690"], hasHost: false)!;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("player");
    private readonly ManualClock _clock = new();
    private readonly MatchProgram _program;
    private readonly AccountHost _accounts;

    public MatchEntryTests()
    {
        _program = new MatchProgram(isHeadless: true, Options, new RuntimeOptions { PersistentFolder = _folder.FullName, RealClock = _clock });
        _accounts = new AccountHost(Options);
        AccountServices.Use(_accounts);
        _program.Runtime.Set<IMatchHost>(new MatchHost(_program, _accounts.CreateCluster()));
        _program.Runtime.Get<ServerDefines>().CheatsEnabled = true;
        _ = _program.Matches;
        Wait(new AccountPlayer().Login());
        Entry.GoHome();
        Until(() => Top is MainMenuController);
    }

    private static MatchEntry Entry => Runtime.Current.Get<MatchEntry>();

    private static MetagameCacheCollection Caches => Runtime.Current.Get<MetagameCacheCollection>();

    private static IViewController? Top => Runtime.Current.Get<SceneWireframe>().CurrentViewController?.GetTopMostViewController();

    [Fact]
    public void A_won_match_ends_at_home_with_what_it_has_brought()
    {
        var before = (Caches.PlayerCache.Trophies, Caches.PlayerCache.Gold, Caches.ChestCache.MatchChestUnits);
        Entry.Play();
        Entry.Play();
        Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby });
        Assert.IsType<GameplayViewController>(Top);
        Until(static () => GameCore.MatchReferee is { State: MatchState.Running });
        GameCore.MatchReferee!.Cheats.ToggleAllBotsAttack();
        Frames(20 / FrameSeconds);
        GameCore.MatchReferee.Cheats.KillAllBots();
        Until(static () => GameCore.MatchReferee is { State: MatchState.Finish });
        Runtime.Current.Get<MatchExit>().Leave();
        Until(static () => Top is SummaryScreenViewController);

        var result = ((SummaryScreenViewController)Top!).Model;
        Assert.Equal(1, result.Match.RankPosition);
        Assert.True(result.TrophiesDelta > 0);
        Assert.Equal(before.Trophies + result.TrophiesDelta, Caches.PlayerCache.Trophies);
        Assert.Equal(before.Gold + result.Gold.TotalGoldReceived, Caches.PlayerCache.Gold);
        Top!.BackViewController();
        Until(static () => Top is MainMenuController);
        Frames(30);
        Assert.False(GameCore.Enabled);

        var here = (Caches.Account.Player.Data.Clone(), Caches.Account.Chests.Data.Clone());
        Wait(new AccountPlayer().Login());
        Assert.Equal(here, (Caches.Account.Player.Data.Clone(), Caches.Account.Chests.Data.Clone()));
    }

    public void Dispose()
    {
        _accounts.Dispose();
        _program.Dispose();
        _folder.Delete(recursive: true);
    }

    private void Wait(Task task)
    {
        Until(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }

    private void Until(Func<bool> isSo)
    {
        var isDone = SpinWait.SpinUntil(
            () =>
            {
                Frame();
                return isSo();
            },
            TimeSpan.FromSeconds(60));
        Assert.True(isDone, $"The player is on {Top?.GetType().Name ?? "nothing"}.");
    }

    private void Frames(float count)
    {
        for (var i = 0; i < count; i++)
            Frame();
    }

    /// <summary>Time stands still while the account is on its way from another thread.</summary>
    private void Frame()
    {
        var seconds = GameCore.Enabled ? FrameSeconds : 0;
        _clock.Advance(seconds);
        Runtime.Current.Frame(seconds);
    }
}
