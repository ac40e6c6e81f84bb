using Game.Match.Flow;
using Game.Match.Guards;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Rulesets;

namespace Game.Match.Tests.Flow;

public sealed class CampTests
{
    [Fact]
    public void For_the_first_guard_who_falls_in_a_camp_another_one_comes()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        for (var waited = 0; match.Referee.State != MatchState.Running && waited < 60; waited++)
            match.Wait(1);

        var teams = match.ServerSide.Run(() => match.Referee.RulesCollection!.GetRulesComponent<TeamRules>()!.GuardTeams.ToArray());
        Assert.Equal((int)match.Referee.Mode.NumberOfGuards, teams.Sum(static team => team.GuardsInGame.Count));

        var camp = teams.OfType<RespawnGuardTeam>().First();
        Assert.Equal((2, 2, 1), (camp.GuardsInGame.Count, CountAfterOneFell(), CountAfterOneFell()));
        Assert.Equal(2, ann.Own!.GetComponent<PlayerStatsController>()!.Kills);

        int CountAfterOneFell()
        {
            match.ServerSide.Run(() => camp.GuardsInGame[0].GetComponent<HealthController>()!.TakeDamage(99999, ann.Own!.SceneObject, ChangeHealthOrigin.DamageBow, true, false));
            match.Wait(camp.RespawnCooldownInSeconds + 1);
            return camp.GuardsInGame.Count;
        }
    }
}
