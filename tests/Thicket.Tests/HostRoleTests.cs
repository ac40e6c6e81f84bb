/*
 * Runs a headless game and an account server in one process and checks what a player keeps from
 * one start to the next. `Visit` builds both anew over the same temporary folder, lets the test
 * act, then logs in and returns copies of the account data. The game moves only when `Frame` is
 * called, so `Until` and `Wait` run frames while they wait.
 */
using Game.Account.Routes;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Simulation;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Metagame.Tutorials;
using Protos;
using Thicket.Play;
using Thicket.Serve;
using Player = Game.Metagame.Players.Player;

namespace Thicket.Tests;

/// <summary>A player starts the game, plays, and starts it again.</summary>
public sealed class HostRoleTests : IDisposable
{
    private const float FrameSeconds = 1 / 60f;

    /// <summary>Each second in the match brings a little gold.</summary>
    private const int SecondsToLive = 20;

    /// <summary>
    /// Visits of a test share this folder, which carries the progress from one start to the next.
    /// xUnit creates the class anew for each test, so tests don't share it.
    /// </summary>
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("player");
    private readonly ManualClock _clock = new(new DateTime(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc));

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public void What_a_match_brings_is_there_the_next_time()
    {
        var before = Visit(static _ => { });
        var after = Visit(Win);
        Assert.True(after.Player.Trophies > before.Player.Trophies);
        Assert.True(after.Player.Gold > before.Player.Gold);
        // The third visit plays nothing, so its player and chests must equal what the second one
        // left.
        Assert.Equal(after, Visit(static _ => { }));
    }

    /// <summary>A real server refuses the access token of a player who is still in the tutorial.</summary>
    [Fact]
    public void Whoever_has_left_the_tutorial_in_the_middle_gets_an_account_with_what_he_has_won()
    {
        var (player, _) = Visit(static _ =>
        {
            var newcomer = Runtime.Current.Get<Player>();
            newcomer.AccessToken = Player.OnlyHere;
            // This runs before `Visit` logs in, so the login already finds the saved tutorial
            // player.
            LocalTutorialPlayer.SaveLocalPlayer(newcomer, LocalTutorialPlayer.FetchPlayer(newcomer) with { Name = "Ann", Gold = 50, BoughtUpgrades = ["1.2", "1.3"] });
        });
        Assert.Equal("Ann", player.Name);
        Assert.True(player.Gold > 50, "The price of the upgrades is missing, which the next start buys again.");
    }

    [Fact]
    public void A_search_ends_with_the_connection_to_the_account_server()
    {
        var options = RoleOptions.Read(["--port", "7670"], hasHost: false)!;
        using var program = new MatchProgram(isHeadless: true, options, new RuntimeOptions { PersistentFolder = _folder.FullName, RealClock = _clock });
        using var accounts = new AccountHost(options);
        AccountServices.Use(accounts);
        var player = new AccountPlayer();
        Wait(player.Login());
        accounts.Dispose();
        // The search must start only once the client has noticed the loss.
        Until(() => !program.Runtime.Get<IMetagameClient>().IsConnected);
        var search = player.FindMatch("solo");
        for (var i = 0; i < 3; i++)
            Frame();

        // A search still pending after three frames has a null `Exception` and fails here.
        // `Task.Exception` wraps the thrown one, hence `InnerException`.
        Assert.IsType<RequestException>(search.Exception?.InnerException);
    }

    /// <remarks>A match of a festival counts like the mode that it replaces.</remarks>
    private (DataPlayer Player, DataPlayerChests Chests) Visit(Action<HostRole> play)
    {
        var options = RoleOptions.Read(["--port", "7670", "--mode", "halloween"], hasHost: false)!;
        using var program = new MatchProgram(isHeadless: true, options, new RuntimeOptions { PersistentFolder = _folder.FullName, RealClock = _clock });
        using var accounts = new AccountHost(options);
        AccountServices.Use(accounts);
        var role = new HostRole(program, options, accounts);
        play(role);
        Wait(new AccountPlayer().Login());
        var account = program.Runtime.Get<MetagameCacheCollection>().Account;
        // Cloned because the program and the server are disposed on return.
        return (account.Player.Data.Clone(), account.Chests.Data.Clone());
    }

    private void Win(HostRole role)
    {
        Runtime.Current.Get<ServerDefines>().CheatsEnabled = true;
        // Not awaited: the match needs the frames that this thread runs below.
        role.Play().Forget();
        Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        GameCore.MatchReferee!.Cheats.ToggleAllBotsAttack();
        // 20 seconds at 1/60 second each make 1200 frames.
        for (var i = 0; i < SecondsToLive / FrameSeconds; i++)
            Frame();

        GameCore.MatchReferee.Cheats.KillAllBots();
        Until(static () => GameCore.MatchReferee is { State: MatchState.Finish });
        Wait(MatchFactory.StopLocalMatch());
    }

    private void Wait(Task task)
    {
        Until(() => task.IsCompleted);
        // The task has completed, so this doesn't block. It rethrows a failure as it was thrown,
        // without an `AggregateException`.
        task.GetAwaiter().GetResult();
    }

    /// <summary>
    /// Runs a frame before each check, so at least one always runs. The ten minutes are real time,
    /// not that of `_clock`, and running out fails the test.
    /// </summary>
    private void Until(Func<bool> isSo) => Assert.True(SpinWait.SpinUntil(
        () =>
        {
            Frame();
            return isSo();
        },
        TimeSpan.FromMinutes(10)));

    /// <summary>Runs a frame. Outside of matches time stands still, since the account arrives from another thread.</summary>
    private void Frame()
    {
        var seconds = GameCore.Enabled ? FrameSeconds : 0;
        _clock.Advance(seconds);
        Runtime.Current.Frame(seconds);
    }
}
