/*
 * Plays a hosted match in which Ann kills guards, and checks when a camp refills and what number
 * of guards the player is told. The test warps Ann to the camp and away again, because a
 * replacement comes only while she is not near. Its steps build on each other: the first fallen
 * guard is replaced, the second is not, and the last part kills all rivals to end the match.
 * Headcount observes the referee and holds the latest reported number.
 */
using System.Numerics;
using Game.Match.Flow;
using Game.Match.Guards;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;

namespace Game.Match.Tests.Flow;

public sealed class CampTests
{
    [Fact]
    public void For_the_first_guard_who_falls_in_a_camp_another_one_comes_once_nobody_looks()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        var news = new Headcount();
        match.ServerSide.Run(() => GameCore.Instance!.RefereeHolder.AddObserver(news));
        // Waits in steps of one second, at most 60, so that a match that never starts fails the
        // checks below instead of hanging.
        for (var waited = 0; match.Referee.State != MatchState.Running && waited < 60; waited++)
            match.Wait(1);

        var teams = match.ServerSide.Run(() => match.Referee.RulesCollection!.GetRulesComponent<TeamRules>()!.GuardTeams.ToArray());
        var all = (int)match.Referee.Mode.NumberOfGuards;
        Assert.Equal(all, teams.Sum(static team => team.GuardsInGame.Count));

        var camp = teams.OfType<RespawnGuardTeam>().First();
        var place = camp.GuardsInGame[0].Transform.Position;
        GoTo(place);
        Kill(camp.GuardsInGame[0]);
        match.Wait(camp.RespawnCooldownInSeconds + 2);
        // The camp began with two guards. The cooldown is over by two seconds, yet one is still
        // missing, as Ann stands where the guard fell.
        Assert.Equal((1, all - 1), (camp.GuardsInGame.Count, news.Guards));

        GoTo(place + new Vector3(40, 0, 0));
        match.Wait(2);
        Assert.Equal((2, all), (camp.GuardsInGame.Count, news.Guards));

        // Ann is 40 units away this time, so only the used-up replacement explains why the camp
        // stays at one guard.
        Kill(camp.GuardsInGame[0]);
        match.Wait(camp.RespawnCooldownInSeconds + 2);
        Assert.Equal((1, 2), (camp.GuardsInGame.Count, ann.Own!.GetComponent<PlayerStatsController>()!.Kills));

        // A guard added outside the camp must also reach the player's count, which brings it back
        // to the full number.
        match.ServerSide.Run(() => match.Referee.GuardManager.SpawnGuard(1, isUnique: false));
        match.Wait(0.1);
        Assert.Equal(all, news.Guards);

        // A winner does not wait for a guard who is still to come.
        camp.MaxTotalGuards = int.MaxValue;
        // The list is copied on the server before the first kill, since the collections change as
        // rivals die. The camp's guards come last, so the match ends on the death of a guard whose
        // camp could still refill.
        foreach (var rival in match.ServerSide.Run<SceneObject[]>(() => [.. match.Referee.PlayersCollection.BotsInGame, .. match.Referee.PlayersCollection.GuardsInGame.Except(camp.GuardsInGame), .. camp.GuardsInGame]))
            Kill(rival);

        Assert.Equal(MatchState.Finish, match.Referee.State);

        void GoTo(Vector3 goal) => match.ServerSide.Run(() => ann.Own!.GetComponent<MovementController>()!.SyncWarp(goal));

        // Ann is named as the source of the damage, which is why her kills can be counted above.
        void Kill(SceneObject rival) =>
            match.ServerSide.Run(() => rival.GetComponent<HealthController>()!.TakeDamage(99999, ann.Own!.SceneObject, ChangeHealthOrigin.DamageBow, true, false));
    }

    /// <summary>The number of guards that the player has last been told.</summary>
    private sealed class Headcount : IMatchRefereeObserver
    {
        /// <summary>
        /// Each of the three messages carries the total and not a change, so overwriting is enough
        /// and the newest one counts.
        /// </summary>
        public int Guards { get; private set; }

        public void OnReceiveInitialData(MatchInitialStruct data) => Guards = data.GuardsCount;

        public void OnSomeoneDies(SomeoneDiesStruct data) => Guards = data.GuardsCount;

        public void OnSomeoneDiesDetailed(SomeoneDiesDetailedStruct data) => Guards = data.GuardsCount;
    }
}
