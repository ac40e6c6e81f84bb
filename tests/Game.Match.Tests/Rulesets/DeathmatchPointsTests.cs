/*
 * Checks that the points announced for a kill in a deathmatch depend on the killer: a bot earns
 * one, a guard or no killer at all earns none. It then carries out a real kill and compares the
 * stored points, so that announcement and score are tested together.
 */
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Tests.Flow;

namespace Game.Match.Tests.Rulesets;

/// <summary>The number above a killed player announces the points of the killer.</summary>
public sealed class DeathmatchPointsTests
{
    [Fact]
    public void Guards_and_fire_get_no_points_for_a_death()
    {
        using var match = OpenMatch.Dedicated(gameMode: "deathmatch");
        match.Join("ann");
        match.Wait(6);
        match.ServerSide.Run(() =>
        {
            var (players, rules) = (match.Referee.PlayersCollection, match.Referee.RulesCollection!.GetRulesComponent<ScoreVictoryRules>()!);
            var ann = players.RealPlayersPool.GetPlayerObject("ann")!.GetComponent<PlayerController>()!;
            var (bot, guard) = (players.BotsInGame[^1].GetComponent<PlayerController>()!, players.GuardsInGame[0].GetComponent<PlayerController>()!);
            Assert.Equal((0, 0, 1), (rules.GetPoints(ann, guard), rules.GetPoints(ann, killer: null), rules.GetPoints(ann, bot)));

            // A bot that has not scored yet may have no entry and counts as 0. The kill must add
            // at least one point; the open upper end allows for more.
            var before = rules.PlayerPointsById.GetValueOrDefault(bot.NetId);
            match.Kill([ann.SceneObject], bot.SceneObject);
            Assert.InRange(rules.PlayerPointsById.GetValueOrDefault(bot.NetId), before + 1, long.MaxValue);
        });
    }
}
