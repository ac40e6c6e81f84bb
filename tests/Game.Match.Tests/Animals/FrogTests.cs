using System.Numerics;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class FrogTests
{
    [Theory]
    [InlineData(false, 7)]
    [InlineData(true, 7)]
    [InlineData(false, 1.2f)]
    public void Its_tongue_holds_an_enemy_and_the_frog_leaps_after_it(bool host, float distance)
    {
        using var match = new SpecialMatch("Frog", host, new Vector3(distance, 0, 0), new Vector3(0, 0, 4));
        Assert.True(match.Use());
        match.World.Ticks(40);
        Assert.Equal([true, false], match.AreHurt);
        Assert.InRange(match.Position.X, distance - 2.2f, distance);
        Assert.All(match.World.Clients, client => Assert.Equal(["+LittleKiss 0", "+LittleKiss 1", "+LittleKiss 2"], match.Shown(client).Where(static entry => entry.Contains("Kiss"))));
        match.World.Ticks(20);
        match.AssertNothingLeft();
    }

    /// <summary>The cooldown begins when the tongue is back.</summary>
    [Fact]
    public void It_stays_where_it_is_when_nobody_is_there()
    {
        using var match = new SpecialMatch("Frog", foes: new Vector3(0, 0, 4));
        Assert.True(match.Use());
        match.World.Ticks(60);
        Assert.InRange(match.Position.Length(), 0, 0.1f);
        Assert.InRange(match.Of<GameInventoryController>().GetSkillInSlot(InventorySlotType.Special)!.SkillData.Get<int>(NetworkDataType.NextAvailableTick) - match.World.Server.Tick, 130, 165);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData("stun", 5)]
    [InlineData("death", 5)]
    [InlineData("stun", 14)]
    [InlineData("death", 14)]
    public void It_is_free_again_when_it_is_stopped(string what, int ticks)
    {
        using var match = new SpecialMatch("Frog", foes: new Vector3(7.5f, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(ticks);
        match.Suffer(what);
        match.World.Ticks(60);
        match.AssertNothingLeft();
    }

    [Fact]
    public void Whoever_is_near_when_it_is_hurt_is_poisoned()
    {
        using var match = new SpecialMatch("Frog", foes: [new Vector3(2, 0, 0), new Vector3(5, 0, 0)]);
        match.OnServer(() => match.Of<HealthController>().TakeDamage(100, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        match.World.Ticks(45);
        Assert.Equal([true, false], match.AreHurt);
    }
}
