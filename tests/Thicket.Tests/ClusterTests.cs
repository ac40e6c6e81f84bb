using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Simulation;
using Game.Screens.Hud;
using Game.Screens.Results;
using Game.Testing;

namespace Thicket.Tests;

/// <summary>Players on match servers that reach the accounts only through real processes of NATS and etcd.</summary>
public sealed class ClusterTests : AccountsTest
{
    [Fact]
    public void Players_notice_little_of_what_is_killed()
    {
        using var services = new ClusterServices();
        Enter(Runtime.Current.Get<ServerDefines>());
        Accounts.JoinCluster(Assert.Fail);
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        using var bob = new PlayerProgram(Accounts, hostsMatches: false);
        using var second = WhileFirstServerLives();

        // The players' match server is dead, so they join another one.
        Meet(ann, bob, second);
        second.StartMatch();
        ann.Until(static () => GameCore.MatchReferee is { State: MatchState.Running }, bob, second);

        // Players who leave before that win nothing.
        second.KillBots();
        ann.Until(static () => GameCore.MatchReferee!.TeamManager.AliveTeamsCount == 2, bob, second);

        services.Nats.Kill();
        services.Etcd.Kill();
        ann.LeaveMatch(bob, second);
        var trophies = ann.Account.Player.Data.Trophies;
        services.Nats.Start();
        services.Etcd.Start();
        ann.Until(() => !second.HasResults, bob, second);
        ann.Restart();
        Assert.True(trophies > 0);
        Assert.Equal(trophies, ann.Account.Player.Data.Trophies);

        ServerProgram WhileFirstServerLives()
        {
            using var first = new ServerProgram(enter: Enter);
            ann.Play();
            bob.Play();
            Meet(ann, bob, first);
            return new ServerProgram(enter: Enter);
        }

        void Enter(ServerDefines settings) =>
            (settings.IsInCluster, settings.NatsAddr, settings.EtcdAddr, settings.ClusterKey) = (true, services.NatsAddress, services.EtcdAddress, "key of the cluster");
    }

    /// <summary>Waits until both players are in the lobby of this match server.</summary>
    private static void Meet(PlayerProgram ann, PlayerProgram bob, ServerProgram server)
    {
        foreach (var (player, other) in (ReadOnlySpan<(PlayerProgram, PlayerProgram)>)[(ann, bob), (bob, ann)])
            player.Until(() => server.Players == 2 && GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby }, other, server);
    }
}
