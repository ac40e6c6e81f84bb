/*
 * Tests the peacock's tail, which dazzles those who look at it, and its posture, which depends on
 * its health. Dazzled foes carry an active TimedShootModifier that turns their shots aside. Some
 * tests reach that state through the special, while the last activates the modifier directly on a
 * shooter to try it with several kinds of weapon. The helpers at the end read the modifier on a
 * chosen side and fetch a skill to pass to it.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Tests.Animals;

public sealed class PeacockTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_looks_at_its_tail_cannot_shoot_straight(bool host)
    {
        // One foe is close and almost straight ahead, one stands to the side and one is too far
        // away. Only the first may be dazzled.
        using var match = new SpecialMatch("Peacock", host, new Vector3(4, 0, 1), new Vector3(0, 0, 6), new Vector3(12, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(20);
        Assert.All(match.World.Sides, side => Assert.Equal([true, false, false], AreDazzled(match, side)));
        match.OnServer(() =>
        {
            // The input points along Z, so Atan2(X, Z) gives the angle by which it was turned, 0
            // if untouched. A result of (0.71, 0, 0.71) is 45 degrees. Abs accepts both sides, and
            // the odd limits leave 0.1 degrees for rounding around 30 to 60.
            var bent = Aim(match, match.World.Server, 0).DirectionModifier(Weapon(match), Vector3.UnitZ);
            Assert.InRange(MathF.Abs(MathF.Atan2(bent.X, bent.Z)) * 180 / MathF.PI, 29.9f, 60.1f);
        });

        // The effect lasts longer, the longer the player has looked at the tail.
        match.World.Ticks(70);
        Assert.Equal([true, false, false], AreDazzled(match, match.World.Server));
        match.World.Ticks(90);
        // 180 ticks after the use the effect is gone, though it was still there at 90.
        Assert.All(match.World.Sides, side => Assert.Equal([false, false, false], AreDazzled(match, side)));
        match.AssertNothingLeft();
    }

    /// <summary>A fallen player can be helped up, or returns by himself.</summary>
    [Fact]
    public void Whoever_falls_is_not_dazzled_any_more()
    {
        using var match = new SpecialMatch("Peacock", foes: new Vector3(4, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(20);
        // The amount is far beyond any health and ignores invincibility, so the foe falls for
        // certain. Its modifier must then be off on every side.
        match.OnServer(() => match.Foes[0].TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false));
        match.World.Ticks(10);
        Assert.All(match.World.Sides, side => Assert.Equal([false], AreDazzled(match, side)));

        // The tail folds, which prolongs the effect on those who have looked at it.
        match.World.Ticks(50);
        Assert.All(match.World.Sides, side => Assert.Equal([false], AreDazzled(match, side)));
    }

    [Theory]
    [InlineData("stun")]
    [InlineData("death")]
    [InlineData("cancel")]
    public void It_folds_its_tail_when_it_is_stopped(string what)
    {
        using var match = new SpecialMatch("Peacock", foes: new Vector3(4, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(20);
        match.Suffer(what);
        match.World.Ticks(10);
        // The tail has to be folded on each side within 10 ticks, not just on the server that took
        // the blow.
        Assert.All(match.World.Sides, side => side.Run(() => Assert.False(side.Find(match.Animal).GetComponent<MesmerizeController>()!.IsActive)));
        match.World.Ticks(90);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData(0.9f, 0.25f, false)]
    [InlineData(0.5f, 0, false)]
    [InlineData(0.2f, 0, true)]
    public void Its_health_decides_how_it_carries_itself(float health, float sparedCooldown, bool isFast)
    {
        // At 90 % health the peacock spares a quarter of its cooldown, at 50 % it gets neither
        // benefit, and at 20 % it is faster instead.
        using var match = new SpecialMatch("Peacock", foes: new Vector3(9, 0, 0));
        var own = match.Of<HealthController>();
        // The damage is the missing share of full health: for 0.2 that is 80 % of the maximum, cut
        // to a whole number.
        match.OnServer(() => own.TakeDamage((int)(own.MaxHealth * (1 - health)), null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        match.World.Ticks(10);
        Assert.Equal(sparedCooldown, match.Of<GracefulPostureController>().GetCooldownReduction(InventorySlotType.FirstWeapon, 0));
        Assert.Equal(isFast, match.OnServer(() => match.Of<MovementController>().Speed > match.Of<MovementController>().RawSpeed));

        match.OnServer(() => own.HealAmount(own.MaxHealth, ChangeHealthOrigin.HealConsumable, force: true));
        match.World.Ticks(10);
        // After full healing, a peacock that had dropped below 80 % must have shown its graceful
        // passive again as the last one. At 90 % it never changed posture, so there is no passive
        // entry and FindLast returns null.
        Assert.All(match.World.Clients, side => Assert.Equal(health < 0.8f ? "passive +Graceful" : null, match.Shown(side).FindLast(static entry => entry.StartsWith("passive", StringComparison.Ordinal))));
        match.AssertNothingLeft();
    }

    /// <summary>The effect also works on guns that are ability graphs, and on spears that rise from the ground.</summary>
    [Theory]
    [InlineData("Elephant", SkillCategory.Gun)]
    [InlineData("Ladybug", SkillCategory.Gun)]
    [InlineData("Crab", SkillCategory.Spear)]
    public void Whoever_is_dazzled_shoots_astray(string animal, SkillCategory weapon)
    {
        using var match = SpecialMatch.InTheOpen(animal, host: false, static _ => { }, new Vector3(9, 0, 0));
        var slot = match.OnServer(() => match.Of<GameInventoryController>().GetSlotsWithCategory(weapon)[0]);
        match.TakeUpWeapon(slot);
        // No peacock is present. The modifier is switched on for the shooter itself, on the
        // server, where the directions are read as well.
        match.OnServer(() => match.Of<TimedShootModifier>().Activate());
        match.World.Ticks(10);
        Assert.True(match.Shoot(slot));
        var directions = new List<Vector2>();
        // Directions are gathered during the ticks rather than after them, so a shot that is gone
        // by the end still counts. Projectiles and spears are different types, and either may
        // supply the entries.
        match.World.Ticks(10, () =>
        {
            var scenes = match.World.Server.Runtime.Scenes;
            directions.AddRange(scenes.FindAll<ProjectileController>().Select(static shot => shot.ProjectileProperties.Dir));
            directions.AddRange(scenes.FindAll<SpartanSpearController>().Select(static spears => spears.Properties.Direction.ToVector2()));
        });
        Assert.NotEmpty(directions);
        // Adding up the directions and normalizing the sum gives the middle of a spread, so single
        // pellets flying wide matter little.
        var way = Vector2.Normalize(directions.Aggregate(Vector2.Add));
        // The foe is along X, so an unbent shot would give 0 degrees. The range is 5 degrees wider
        // at each end than the bend of 30 to 60, which leaves room for the weapon's own spread.
        Assert.InRange(MathF.Abs(MathF.Atan2(way.Y, way.X)) * 180 / MathF.PI, 25, 65);
    }

    /// <summary>
    /// The discarded parameter is the foe and i its index, by which Aim finds that foe's copy on
    /// the given side. ToArray makes this happen while the side is running.
    /// </summary>
    private static IEnumerable<bool> AreDazzled(SpecialMatch match, MatchSide side) => side.Run(() => match.Foes.Select((_, i) => Aim(match, side, i).IsActive).ToArray());

    private static TimedShootModifier Aim(SpecialMatch match, MatchSide side, int foe) => side.Find(match.Foes[foe]).GetComponent<TimedShootModifier>()!;

    /// <summary>
    /// The modifier asks for a skill profile along with the direction, and the peacock's own
    /// special serves for that.
    /// </summary>
    private static SkillProfile Weapon(SpecialMatch match) => match.Of<GameInventoryController>().GetSkillInSlot(InventorySlotType.Special)!;
}
