/*
 * Checks what lies on the ground in the server's world: traps, bombs and fires are found by their
 * tags, and a trap still bites after it has missed ticks.
 */
using System.Numerics;
using Game.Match.Tests.Health;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Tests.Weapons;

public sealed class HazardTests
{
    [Theory]
    [InlineData("TrapController", "Trap")]
    [InlineData("TimeBombInflictDamageController", "TimeBomb")]
    [InlineData("BombFireAreaController", "FireArea")]
    public void Bots_find_what_lies_there_by_its_tag(string template, string tag)
    {
        using var world = new HealthWorld();
        world.Match.Register(template);
        var hazard = world.Server.Run(() => world.Server.Instantiate(template, new Vector3(3, 0, 0)));
        // There must be exactly one object with the tag, and it must be the one just made.
        Assert.Same(hazard, Assert.Single(world.Server.Run(() => SceneObjectContainer.GetSceneObjectsWithTag(tag).ToArray())));
    }

    /// <summary>A server that lags behind skips some ticks of some objects.</summary>
    [Fact]
    public void A_trap_bites_also_when_its_tick_was_left_out()
    {
        using var world = new HealthWorld();
        world.Match.Register("TrapController");
        var (owner, victim) = (world.Spawn(position: new Vector3(9, 0, 0)), world.Spawn(position: new Vector3(0.2f, 0, 0)));
        var trap = world.Match.Spawn<TrapController>("TrapController");
        world.Server.Run(() => trap.Setup(damage: 30, ticksDuration: 6, owner.NetId));
        world.Match.Ticks(3);
        // int.MaxValue means that no activation is set. The victim is 0.2 units away, and three
        // ticks are enough to set it.
        Assert.NotEqual(int.MaxValue, trap.ActivationTick);

        // Switched off, the trap misses the tick at which it would bite. Once it is on again that
        // tick has passed, and it must still take 30 of the 100.
        world.Server.Run(() => trap.Enabled = false);
        world.Match.Ticks(8);
        Assert.Equal(100, victim.CurrentHealth);
        world.Server.Run(() => trap.Enabled = true);
        world.Match.Ticks(8);
        Assert.Equal(70, victim.CurrentHealth);
    }
}
