/*
 * Runs a hosted match with one volcano and checks its bombs twice, first as harmless warnings and
 * nine seconds later as real ones. AssertThrown does both checks and picks the volcano's bombs by
 * their owner, so other bombs in the match do not disturb the count.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Tests.Flow;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Tests.Arena;

public sealed class VolcanoTests
{
    [Fact]
    public void A_volcano_warns_first_and_then_throws_bombs_that_hurt()
    {
        var (match, _) = OpenMatch.Hosted("ann");
        using var end = match;
        var volcano = Assert.Single(match.ServerSide.Runtime.Scenes.FindAll<LavaBombSpawnerController>());
        AssertThrown(match, volcano, damage: 0);

        match.Wait(9);
        AssertThrown(match, volcano, damage: 600);
        Assert.All(match.Referee.PlayersCollection.GuardsInGame, guard => Assert.False(match.Referee.TeamManager.IsSameTeam(guard.GetComponent<PlayerController>()!.NetId, volcano.NetId, strongOnly: false)));
    }

    /// <summary>
    /// The count must be exactly four, so bombs of an earlier round must no longer be in the scene.
    /// Distance is measured on the ground plane and rounded, so a target between 15.5 and 16.5
    /// units away passes.
    /// </summary>
    private static void AssertThrown(OpenMatch match, LavaBombSpawnerController volcano, short damage)
    {
        var thrown = match.ServerSide.Run(() => Runtime.Current.Scenes.FindAll<TimeBombInflictDamageController>()
            .Select(static bomb => bomb.TimeBombProperties).Where(bomb => bomb.PlayerNetId == volcano.NetId).ToArray());
        Assert.Equal(4, thrown.Length);
        Assert.All(thrown, bomb => Assert.Equal((damage, 16f), (bomb.Damage, MathF.Round(Vector2.Distance(bomb.Target, volcano.Transform.Position.ToVector2())))));
    }
}
