/*
 * Tests the panther's leap and its vanishing when it leaves a bush. The leap is played through the
 * special: the panther can't be hurt in the air, strikes around its landing point and then turns
 * invisible for a while. The bush trait is triggered by handing biome changes to
 * OutGrassInvisibility on the server, and what the foes see is compared on all sides.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Specials;
using Game.Match.Tests.Specials;
using Game.Match.Visibility;

namespace Game.Match.Tests.Animals;

public sealed class PantherTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_strikes_where_it_lands_and_is_gone(bool host)
    {
        // The foes stand next to the landing point, just behind the start and far beyond the
        // target. Only the first may be hurt, so neither take-off nor flight does damage.
        using var match = new SpecialMatch("Panther", host, new Vector3(7, 0, 1), new Vector3(-1.5f, 0, 0), new Vector3(14, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(9);
        // This shot comes in mid-air and must have no effect, which the comparison with full
        // health below confirms. The same shot counts once the panther is visible again.
        match.OnServer(() => match.Of<HealthController>().TakeDamage(100, match.Foes[0].SceneObject, ChangeHealthOrigin.DamageShotgun, false, false));
        Assert.Equal([false, false, false], match.AreHurt);
        match.World.Ticks(14);
        Assert.InRange(match.Position.X, 5.5f, 7);
        // No corrections means that the client's own course of the leap agreed with the server's.
        Assert.Equal(0, match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<MovementController>()!.CorrectionCount));
        Assert.Equal([true, false, false], match.AreHurt);
        Assert.Equal(match.Of<HealthController>().MaxHealth, match.Of<HealthController>().CurrentHealth);

        match.World.Ticks(15);
        Assert.All(match.World.Sides, side => Assert.Equal([VisibilityStatus.Invisible, VisibilityStatus.Invisible, VisibilityStatus.Invisible], match.SeenBy(side)));
        match.World.Ticks(60);
        Assert.All(match.Spectators, side => Assert.Equal(["+Jump", "+Invisibility", "-Invisibility"], match.Shown(side)));
        match.OnServer(() => match.Of<HealthController>().TakeDamage(100, match.Foes[0].SceneObject, ChangeHealthOrigin.DamageShotgun, false, false));
        Assert.True(match.Of<HealthController>().CurrentHealth < match.Of<HealthController>().MaxHealth);
        match.World.Ticks(20);
        match.AssertNothingLeft();
    }

    [Fact]
    public void Who_dies_in_the_air_strikes_nobody()
    {
        using var match = new SpecialMatch("Panther", foes: new Vector3(6, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(8);
        // Eight ticks after the start the panther is still in the air, so the strike that belongs
        // to the landing must not happen.
        match.Suffer("death");
        match.World.Ticks(30);
        Assert.Equal([false], match.AreHurt);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData(BiomeType.BushDefault, BiomeType.Sand, true)]
    [InlineData(BiomeType.BushJungle, BiomeType.BushSnow, true)]
    [InlineData(BiomeType.BushSnow, BiomeType.Sand, false)]
    [InlineData(BiomeType.Sand, BiomeType.BushDefault, false)]
    public void It_takes_the_shade_of_a_bush_along(BiomeType from, BiomeType to, bool vanishes)
    {
        // What counts is the kind of bush being left, not the ground entered. Leaving BushDefault
        // or BushJungle hides the panther, even when the next ground is BushSnow, but leaving
        // BushSnow or stepping into a bush does not.
        using var match = new SpecialMatch("Panther", foes: new Vector3(9, 0, 0));
        // Audience is attached on the player's side before anything happens, so that its text can
        // later show whether the wait was displayed.
        var shown = match.Player.Run(() => match.Player.Find(match.Animal).AddComponent<Audience>());
        Leave();
        match.World.Ticks(30);
        var hidden = vanishes ? VisibilityStatus.Invisible : VisibilityStatus.Visible;
        Assert.All(match.World.Sides, side => Assert.Equal([hidden], match.SeenBy(side)));

        // The panther cannot vanish twice in a row. Its player sees the wait only once the panther is visible again.
        Assert.DoesNotContain("bar", shown.Read(), StringComparison.Ordinal);
        match.World.Ticks(40);
        Assert.Equal(vanishes, shown.Read().Contains("bar 9s", StringComparison.Ordinal));
        // The panther leaves a bush again while the wait still runs, so it must stay visible this
        // time.
        Leave();
        match.World.Ticks(30);
        Assert.False(match.Of<InvisibilityController>().IsInvisible);
        match.AssertNothingLeft();

        void Leave() => match.OnServer(() => match.Of<OutGrassInvisibility>().OnBiomeChange(from, to));
    }
}
