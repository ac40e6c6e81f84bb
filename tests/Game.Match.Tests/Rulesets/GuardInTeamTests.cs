/*
 * Tests that a guard who follows a player counts as a member of the team without being treated as
 * a player when a match is won, when the knocked down are judged, when a match ends and when
 * spectators choose whom to watch. Each test starts a dedicated match, joins ann, and waits until
 * bots and guards are there. WinOver then makes the first guard a follower, and the test kills or
 * scores on the server and looks at the result after some more time.
 */
using Game.Match.Flow;
using Game.Match.Guards;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Tests.Flow;
using Game.Platform.Objects;

namespace Game.Match.Tests.Rulesets;

/// <summary>Guards whom a player has won over belong to the team, but are no players.</summary>
public sealed class GuardInTeamTests
{
    /// <summary>
    /// The guard gets a kill of its own, so it has a reason to appear in the ranking. The 1000
    /// points for ann then end the match, and the client's observer receives the winners.
    /// </summary>
    [Fact]
    public void They_win_no_deathmatch()
    {
        using var match = OpenMatch.Dedicated(gameMode: "deathmatch");
        var ann = match.Join("ann");
        match.Wait(6);
        var finish = new Finish();
        ann.Side.Run(() => GameCore.MatchReferee!.AddObserver(finish));
        var guard = WinOver(match, "ann");
        match.ServerSide.Run(() =>
        {
            guard.GetComponent<PlayerStatsController>()!.KillPlayer(match.Referee.PlayersCollection.BotsInGame[^1], otherOnRedzone: false);
            match.Referee.RulesCollection!.GetRulesComponent<ScoreVictoryRules>()!.Score(Of(match, "ann").GetComponent<PlayerController>()!, 1000);
        });
        match.Wait(1);
        Assert.Equal(5, finish.Data.Winners!.Length);
        Assert.DoesNotContain(finish.Data.Winners, static winner => winner.IsGuard);
        // The best player must be one of the winners, which also rules out the guard, as no winner
        // is a guard.
        Assert.Contains(finish.Data.Winners, winner => winner.PlayerNetId == finish.Data.MvpNetId);
    }

    [Fact]
    public void They_keep_nobody_on_the_ground_whom_they_cannot_help()
    {
        using var match = OpenMatch.Dedicated(gameMode: "trio");
        match.Join("ann");
        match.Wait(4);
        var ann = Of(match, "ann");
        // Collected before the guard joins, so the list holds just the two mates of a trio.
        var mates = match.ServerSide.Run(() => match.Referee.TeamManager.GetTeamObjects(ann.GetComponent<PlayerController>()!.NetId, strongOnly: true).Where(mate => mate != ann).ToArray());
        Assert.Equal(2, mates.Length);
        WinOver(match, "ann");
        // With the whole trio struck down, the guard is the last of the team on its feet. It
        // cannot revive anybody, so ann must be dead and not lie waiting for help.
        match.Kill([.. mates, ann]);
        match.Wait(1);
        // A dead player's object may already be gone, which counts as dead too.
        Assert.True(match.ServerSide.Run(() => !ann.Exists() || ann.GetComponent<HealthController>()!.IsReallyDead()));
    }

    [Fact]
    public void They_do_not_go_on_without_players()
    {
        using var match = OpenMatch.Dedicated();
        match.Join("ann");
        match.Wait(4);
        WinOver(match, "ann");
        // With the bots gone ann is the last player, yet the match goes on while she lives among
        // hostile guards.
        match.Kill(match.Referee.PlayersCollection.BotsInGame);
        Assert.Equal(MatchState.Running, match.Referee.State);
        // The killer is a guard outside the team. The won guard is still alive afterwards, but
        // must not keep the match running.
        match.Kill([Of(match, "ann")], match.Referee.GetGuardsWithoutTeam()[0]);
        match.Wait(1);
        Assert.Equal(MatchState.Finish, match.Referee.State);
    }

    [Fact]
    public void They_are_not_watched_in_place_of_players()
    {
        using var match = OpenMatch.Dedicated(gameMode: "trio");
        match.Join("ann");
        match.Wait(4);
        var ann = Of(match, "ann");
        var mates = match.ServerSide.Run(() => match.Referee.TeamManager.GetTeamObjects(ann.GetComponent<PlayerController>()!.NetId, strongOnly: true).Where(mate => mate != ann).ToArray());
        // The guard follows a mate and not ann, so its owner is still alive when ann starts to
        // watch.
        WinOver(match, mates[0]);
        match.ServerSide.Run(() => ann.GetComponent<HealthController>()!.DoOnDieLogic());
        match.Wait(3);
        var spectator = match.ServerSide.Run(static () => Runtime.Current.Scenes.FindFirst<PlayerSpectatorController>()!);
        // Six steps go round two mates three times. A guard among the candidates would turn up in
        // the set, and a mate who is skipped would be missing from it.
        var watched = match.ServerSide.Run(() => Enumerable.Range(0, 6).Select(_ =>
        {
            spectator.ChangePlayerServer(isPrevious: false);
            return spectator.TargetObj!;
        }).ToHashSet());
        Assert.Equal(mates.ToHashSet(), watched);
    }

    private static SceneObject WinOver(OpenMatch match, string name) => WinOver(match, Of(match, name));

    /// <summary>
    /// Takes the first guard in the game and gives its follower component the guard's own
    /// controller before the setup. Returns the guard, so that a test can let it act.
    /// </summary>
    private static SceneObject WinOver(OpenMatch match, SceneObject owner) => match.ServerSide.Run(() =>
    {
        var guard = match.Referee.PlayersCollection.GuardsInGame[0];
        var mind = guard.GetComponent<GuardBotController>()!;
        var follower = guard.GetOrAddComponent<GuardFollowBotController>();
        follower.DefaultGuardBotController = mind;
        follower.TrySetupForGuardFollow(owner, bonusSpeed: 0.1f);
        return guard;
    });

    /// <summary>
    /// Looks among real players only, so the name must belong to somebody who has joined; bots are
    /// not found here.
    /// </summary>
    private static SceneObject Of(OpenMatch match, string name) => match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject(name)!;

    /// <summary>
    /// Keeps the data of the last finish. Until the match has ended, Data is the default value and
    /// its Winners are null.
    /// </summary>
    private sealed class Finish : IMatchRefereeObserver
    {
        public MatchFinishedStruct Data { get; private set; }

        public void OnMatchFinished(MatchFinishedStruct data) => Data = data;
    }
}
