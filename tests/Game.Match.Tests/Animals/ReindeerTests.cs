/*
 * Covers the Reindeer's thrown horns and its resistance to the storm. The horn tests use the
 * special, advance the match and check hits, pulled enemies and whether a further throw is
 * accepted. A horn in flight counts against new throws until it returns, independently of the
 * cooldown. The storm test asks the damage reducer directly and then reads which passive effects
 * the clients displayed.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class ReindeerTests
{
    [Theory]
    [InlineData(false, "")]
    [InlineData(true, "")]
    [InlineData(false, "death")]
    public void Its_horn_flies_through_everybody_and_draws_them_along_on_the_way_back(bool host, string what)
    {
        using var match = new SpecialMatch("Reindeer", host, new Vector3(4, 0, 0), new Vector3(7.5f, 0, 0), new Vector3(0, 0, 5));
        Assert.True(match.Use());
        match.World.Ticks(14);
        Assert.Equal([true, true, false], match.AreHurt);
        match.Suffer(what);
        // The second foe's greatest X is followed tick by tick, since its final position alone
        // would not show that it was first pushed out and then drawn back.
        var farthest = match.Foes[1].Transform.Position.X;
        for (var ticks = 0; ticks < 45; ticks++)
        {
            match.World.Ticks(1);
            farthest = Math.Max(farthest, match.Foes[1].Transform.Position.X);
        }

        var damage = match.Number<int>(NetworkDataType.Damage);
        // Both foes are hit once on the way out and once on the way back, even if the reindeer
        // dies in between.
        Assert.All(match.Foes[..2], foe => Assert.Equal(foe.MaxHealth - (2 * damage), foe.CurrentHealth));
        Assert.InRange(farthest, 7.6f, 9);
        Assert.True(match.Foes[1].Transform.Position.X < farthest - 0.8f);
        Assert.All(match.Spectators, side => Assert.Equal([$"+ViolentHorns {damage}", $"-ViolentHorns {damage}"], match.Shown(side).Where(static shown => shown.Contains("Horns", StringComparison.Ordinal))));
        match.World.Ticks(20);
        match.AssertNothingLeft();
    }

    [Fact]
    public void Two_horns_can_be_out()
    {
        using var match = new SpecialMatch("Reindeer", foes: new Vector3(0, 0, 9));
        Assert.True(match.Use());
        match.World.Ticks(12);
        Assert.True(match.Use(-Vector2.UnitX));
        match.World.Ticks(12);
        // With two horns out, a third throw is refused.
        Assert.False(match.Use());
    }

    /// <summary>A trophy belt can shorten the cooldown while both horns are out.</summary>
    [Fact]
    public void A_horn_that_is_out_cannot_be_shot_again()
    {
        using var match = new SpecialMatch("Reindeer", foes: new Vector3(0, 0, 9));
        Assert.True(match.Use());
        match.World.Ticks(12);
        Assert.True(match.Use(-Vector2.UnitX));
        match.World.Ticks(6);
        // With the cooldown out of the way, only the horns in flight can be the reason for the
        // refusals below.
        match.LetItBeReady();
        Assert.False(match.Use());
        Assert.False(match.OnServer(() => match.Of<GameInventoryController>().CanUseSkill(InventorySlotType.Special)));
        // The first horn was thrown 18 ticks before this wait, so after it 34 have passed and it
        // is back.
        match.World.Ticks(16);
        Assert.True(match.Use());
    }

    [Fact]
    public void The_storm_hurts_it_half_as_much_and_lights_its_nose()
    {
        using var match = new SpecialMatch("Reindeer", foes: new Vector3(9, 0, 0));
        var reducer = match.Of<StormproofController>();
        // Of 100 storm damage 50 remains, while 100 from a bow passes unchanged.
        Assert.Equal([50, 100], match.OnServer(() => new[] { reducer.ReduceDamage(100, ChangeHealthOrigin.DamageRedZone), reducer.ReduceDamage(100, ChangeHealthOrigin.DamageBow) }));
        match.World.Ticks(50);
        Assert.All(match.World.Clients, side => Assert.Equal(["passive +RedNose", "passive -RedNose"], match.Shown(side)));
    }
}
