using Game.Account.Teams;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Simulation;
using Game.Metagame;
using Game.Metagame.Teams;
using Game.Screens.Home;
using Game.Screens.Hud;
using Game.Screens.Matchmaking;
using Game.Screens.Navigation;
using Game.Screens.Results;
using Game.Screens.Widgets;
using Protos;
using Thicket.Roles;

namespace Thicket.Tests;

/// <summary>Whole ways from home into a match, and back.</summary>
public sealed class MatchEntryTests : IDisposable
{
    private static readonly RoleOptions Options = RoleOptions.Read(["--port", "7695"], hasHost: false)!;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("accounts");
    private readonly Runtime _runtime;
    private readonly Runtime.Scope _scope;
    private readonly AccountHost _accounts;

    public MatchEntryTests()
    {
        GameContentTypes();
        _runtime = new Runtime(new RuntimeOptions { PersistentFolder = _folder.FullName });
        _scope = _runtime.Enter();
        _accounts = new AccountHost(Options);
    }

    [Fact]
    public void A_won_match_ends_at_home_with_what_it_has_brought()
    {
        using var ann = new PlayerProgram(_accounts, hostsMatches: true);
        var (trophies, gold) = (ann.Account.Player.Data.Trophies, ann.Account.Player.Data.Gold);
        ann.Runtime.Get<ServerDefines>().CheatsEnabled = true;
        ann.Entry.Play();
        ann.Entry.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby });
        Assert.IsType<GameplayViewController>(ann.Top);
        ann.Until(static () => GameCore.MatchReferee is { State: MatchState.Running });
        GameCore.MatchReferee!.Cheats.ToggleAllBotsAttack();
        ann.Wait(20);
        GameCore.MatchReferee.Cheats.KillAllBots();
        ann.Until(static () => GameCore.MatchReferee is { State: MatchState.Finish });
        ann.Runtime.Get<MatchExit>().Leave();
        ann.Until(() => ann.Top is SummaryScreenViewController);

        var result = ((SummaryScreenViewController)ann.Top!).Model;
        Assert.Equal(1, result.Match.RankPosition);
        Assert.True(result.TrophiesDelta > 0);
        Assert.Equal((int)trophies + result.TrophiesDelta, (int)ann.Account.Player.Data.Trophies);
        Assert.Equal((int)gold + result.Gold.TotalGoldReceived, (int)ann.Account.Player.Data.Gold);
        ann.Runtime.Get<SceneWireframe>().OnBackPressed();
        ann.WaitForHome();
        ann.Wait(1);
        Assert.False(GameCore.Enabled);

        var here = (ann.Account.Player.Data.Clone(), ann.Account.Chests.Data.Clone());
        ann.Runtime.Get<Game.Screens.Startup.IAppDelegate>().RestartGame();
        ann.Wait(0.1);
        ann.WaitForHome();
        Assert.Equal(here, (ann.Account.Player.Data, ann.Account.Chests.Data));
    }

    public void Dispose()
    {
        _accounts.Dispose();
        _scope.Dispose();
        _runtime.Dispose();
        _folder.Delete(recursive: true);
    }

    private static void GameContentTypes() => GameContent.IncludeTypes();
}
