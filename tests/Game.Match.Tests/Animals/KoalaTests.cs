/*
 * Plays matches with a koala and checks its special, a pole that takes damage in its place, and
 * its passive, which heals and hides it among leaves. The first test hurts the koala on the pole,
 * ends the special in several ways and hurts it again. The second reports changes of ground to the
 * koala and compares its health after fixed numbers of ticks.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Specials;
using Game.Match.Visibility;

namespace Game.Match.Tests.Animals;

public sealed class KoalaTests
{
    /// <summary>
    /// An empty reason lets the special run out by itself. A pole cut down with an axe must be
    /// shown as broken, unlike one that ends in another way.
    /// </summary>
    [Theory]
    [InlineData(false, "", "-Pole")]
    [InlineData(true, "", "-Pole")]
    [InlineData(false, "cancel", "-Pole")]
    [InlineData(false, "stun", "-Pole")]
    [InlineData(false, "axe", "-BrokenPole")]
    public void It_sits_safely_on_its_pole_until_that_is_gone(bool host, string what, string end)
    {
        using var match = new SpecialMatch("Koala", host);
        var health = match.Of<HealthController>();
        var pole = match.Number<int>(NetworkDataType.SecondaryHealth);
        Assert.True(match.Use());
        match.World.Ticks(15);
        var place = match.Position;
        // One blow takes two thirds of the pole's own health and spares the koala. A second one
        // exceeds what is left: of 900, the first 600 leave 300, and the next 600 break it.
        Hurt(pole * 2 / 3);
        match.Run(Vector2.UnitX, 10);
        Assert.Equal(health.MaxHealth, health.CurrentHealth);
        Assert.Equal(place, match.Position);
        Assert.Equal(3, match.Of<GameInventoryController>().RangeWeaponModifier);

        if (what == "axe")
            Hurt(pole * 2 / 3);
        else if (what == "cancel")
            match.Cancel();
        else
            match.Suffer(what);

        // An interrupted special must be gone within 15 ticks; one left alone gets 130 to run its
        // course.
        match.World.Ticks(what.Length > 0 ? 15 : 130);
        Assert.All(match.World.Clients, side => Assert.Contains(match.Shown(side), shown => shown.StartsWith(end, StringComparison.Ordinal)));
        Assert.Equal(0, match.Of<GameInventoryController>().RangeWeaponModifier);
        match.World.Ticks(15);
        // The same kind of damage that the pole took before must now reach the koala in full.
        Hurt(100);
        Assert.Equal(health.MaxHealth - 100, health.CurrentHealth);
        match.AssertNothingLeft();

        void Hurt(int damage) => match.OnServer(() => health.TakeDamage(damage, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: false, isCritical: false));
    }

    [Fact]
    public void It_eats_leaves_where_there_are_some()
    {
        using var match = new SpecialMatch("Koala", foes: new Vector3(0, 0, 5));
        var health = match.Of<HealthController>();
        // The koala is wounded first, because healing could not be seen at full health.
        match.OnServer(() => health.TakeDamage(1000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        var wounded = health.CurrentHealth;
        match.World.Ticks(100);
        Assert.Equal(wounded, health.CurrentHealth);

        Go(BiomeType.GrassDefault, BiomeType.BushDefault);
        // Being told of the bush and hiding in it are separate, so the test has to set up both.
        match.OnServer(() => match.Of<VisibilityController>().InjectConfiguration(GameCore.Config.Load<VisibilityConfig>("HidingInBush")!));
        match.World.Ticks(45);
        Assert.Equal([VisibilityStatus.Invisible], match.SeenBy(match.World.Server));
        // Two meals fall into 45 ticks, and each is cut to a whole number before they are added:
        // with 5050 health one gives 90, together 180 and not 181.
        Assert.Equal(wounded + 2 * (int)(health.MaxHealth * 0.018f), health.CurrentHealth);

        Go(BiomeType.BushDefault, BiomeType.GrassDefault);
        match.World.Ticks(45);
        Assert.Equal(wounded + 2 * (int)(health.MaxHealth * 0.018f), health.CurrentHealth);
        Assert.All(match.World.Clients, side => Assert.Equal(["passive +LeafDiet", "passive -LeafDiet"], match.Shown(side)));

        void Go(BiomeType from, BiomeType to) => match.OnServer(() =>
        {
            foreach (var observer in match.Animal.GetComponents<IBiomeObserver>())
                observer.OnBiomeChange(from, to);
        });
    }
}
