/*
 * Tests the Rhino's charge, in which it picks up enemies on its horn, carries them and throws them
 * off. Most checks read positions and health after a fixed number of ticks, chosen to fall during
 * or after the charge. The tests also steer a running charge, interrupt it while somebody is
 * carried, and let two rhinos collide. The collision test starts both charges directly on their
 * controllers, without going through the special's normal use.
 */
using System.Numerics;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class RhinoTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_carries_enemies_along_and_throws_them_off(bool host)
    {
        // The first foe stands slightly beside the line of the charge and must still be caught;
        // the second stands behind the rhino and must stay unhurt.
        using var match = new SpecialMatch("Rhino", host, new Vector3(5, 0, 0.4f), new Vector3(-3, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(35);
        var prey = match.Foes[0];
        // Each side simulates its own copy, so the prey must sit 2 to 3 in front of the rhino on
        // all of them, not just on the server.
        Assert.All(match.World.Sides, side => side.Run(() =>
        {
            var (horn, carried) = (side.Find(match.Animal).Transform.Position, side.Find(prey).Transform.Position);
            Assert.InRange(carried.X - horn.X, 2, 3);
        }));
        Assert.InRange(match.Position.X, 7, 14);
        Assert.True(match.Animal.GetComponent<IDynamicSkill>()!.InUse());

        match.World.Ticks(60);
        Assert.Equal([true, false], match.AreHurt);
        match.AssertNothingLeft();
        Assert.False(match.World.Server.Run(() => match.Of<GameInventoryController>().CanUseSkill(InventorySlotType.Special)));
    }

    [Fact]
    public void Its_player_steers_it()
    {
        using var match = new SpecialMatch("Rhino");
        Assert.True(match.Use());
        match.World.Ticks(16);
        match.Run(Vector2.UnitY, 25);
        Assert.True(match.Position.Z > 3, $"{match.Position}");
        match.World.Ticks(40);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData("stun")]
    [InlineData("death")]
    [InlineData("cancel")]
    public void Whoever_is_on_its_horn_gets_free(string what)
    {
        using var match = new SpecialMatch("Rhino", foes: new Vector3(4, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(28);
        Assert.Equal([true], match.AreHurt);
        match.Suffer(what);
        match.World.Ticks(40);
        // Health is noted once the prey is free, and must be the same 40 ticks later: nothing may
        // go on hurting it.
        var health = match.Foes[0].CurrentHealth;
        match.AssertNothingLeft();
        match.World.Ticks(40);
        Assert.Equal(health, match.Foes[0].CurrentHealth);
    }

    [Theory]
    [InlineData(12)]
    [InlineData(12.4f)]
    [InlineData(12.8f)]
    [InlineData(13.2f)]
    public void Two_of_them_who_meet_bounce_off(float distance)
    {
        using var match = new SpecialMatch("Rhino");
        // The starting distances differ by 0.4, so the two meet at different points within a
        // tick's movement.
        var rival = match.World.Spawn<HealthController>("RhinoController", position: new Vector3(distance, 0, 0));
        match.World.Ticks(5);
        match.OnServer(() =>
        {
            // Both charges start in one server call with the same tick, which gives neither rhino
            // a head start.
            match.Of<Game.Match.Animals.ChargedHornController>().StartChargedHornAttack(Vector3.UnitX, GameCore.Tick);
            rival.GetComponent<Game.Match.Animals.ChargedHornController>()!.StartChargedHornAttack(-Vector3.UnitX, GameCore.Tick);
        });
        match.World.Ticks(50);
        // Both must be hurt, but neither may be knocked out.
        Assert.All([rival, match.Of<HealthController>()], static rhino => Assert.InRange(rhino.CurrentHealth, 1, rhino.MaxHealth - 1));
        // The rival must still be on its own side, so the two have not passed through each other.
        Assert.True(rival.Transform.Position.X - match.Position.X > 2);
        match.AssertNothingLeft();
    }
}
