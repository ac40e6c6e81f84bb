/*
 * Guards against an owner that keeps hold of a trap or turret after it has gone back for reuse.
 * Both tests take the same path: the first animal uses its special, the object disappears, a
 * second animal of the same kind uses its own, and then the first one is destroyed or killed. The
 * second one's object has to survive that.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Tests.Specials;

/// <summary>The server reuses objects. What once belonged to one player may belong to another now.</summary>
public sealed class ReusedObjectTests
{
    [Fact]
    public void Quills_outlast_an_echidna_whose_old_ones_they_were()
    {
        using var match = new SpecialMatch("Echidna", foes: new Vector3(3.2f, 0, 0));
        match.World.Register("QuillTrapController");
        var other = match.Join("EchidnaController", new Vector3(0, 0, -8));
        Assert.True(match.Use());
        match.World.Ticks(160);
        // The first quills must be gone before the other echidna acts; otherwise no object would
        // be free for reuse and the test would prove nothing.
        Assert.Empty(match.World.Server.Runtime.Scenes.FindAll<QuillTrapController>());

        Use(match, other);
        match.World.Ticks(40);
        var trap = Assert.Single(match.World.Server.Runtime.Scenes.FindAll<QuillTrapController>());
        Assert.Equal(other.NetId, trap.GetOwnerId());
        // An echidna that still counted the reused trap as its own would take it along here.
        match.OnServer(() => match.Animal.SceneObject.Destroy());
        match.World.Ticks(4);
        Assert.Single(match.World.Server.Runtime.Scenes.FindAll<QuillTrapController>());
    }

    [Fact]
    public void A_turret_outlasts_a_bee_whose_old_one_it_was()
    {
        using var match = SpecialMatch.InTheOpen("Bee", host: false, static _ => { }, new Vector3(20, 0, 0));
        var other = match.Join("BeeController", new Vector3(0, 0, -8));
        Assert.True(match.Use());
        match.World.Ticks(20);
        match.OnServer(() => match.Of<HoneycombTurretSpawnController>().Turret!.Health.DoOnDieLogic());
        match.World.Ticks(180);
        Assert.Empty(match.World.Server.Runtime.Scenes.FindAll<HoneycombTurretBotController>());

        Use(match, other);
        match.World.Ticks(20);
        Assert.True(match.OnServer(() => other.GetComponent<HoneycombTurretSpawnController>()!.Turret.Exists()));
        // The first bee's reference must not come back to life when the object it once pointed to
        // stands again for the other bee.
        Assert.False(match.OnServer(() => match.Of<HoneycombTurretSpawnController>().Turret.Exists()));
        match.OnServer(() => match.Of<HealthController>().TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageRedZone, true, false));
        match.World.Ticks(4);
        Assert.True(match.OnServer(() => other.GetComponent<HoneycombTurretSpawnController>()!.Turret.Exists()));
    }

    /// <summary>
    /// The input is dated InputDelay ticks ahead, so nothing has happened yet when this returns;
    /// the callers tick the world before they look for the result.
    /// </summary>
    private static void Use(SpecialMatch match, PlayerController other) => match.OnServer(() => Assert.True(other.GetComponent<GameInputController>()!.AddInput(
        new SpecialGameInput(InventorySlotType.Special, GameCore.Tick + GameConstants.InputDelay, 0, Vector2.UnitX), sendToServer: true, serverValidation: false)));
}
