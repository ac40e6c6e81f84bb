/*
 * Checks that the bat's flight ends in one bite that heals it, and that an interrupted flight ends
 * in a landing. SpecialMatch sets up the animal and its foes, Use starts the special, and Run
 * steers it along X.
 */
using System.Numerics;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class BatTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_drinks_from_the_first_whom_it_reaches(bool host)
    {
        using var match = new SpecialMatch("Bat", host, new Vector3(7, 0, 0), new Vector3(0, 0, 9));
        var health = match.Of<HealthController>();
        // The wound makes room for the healing, which would not show at full health.
        match.OnServer(() => health.TakeDamage(1000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        var before = health.CurrentHealth;
        Assert.True(match.Use());
        match.Run(Vector2.UnitX, 40);
        Assert.Equal([true, false], match.AreHurt);
        // Heal is a percentage of the damage dealt: a value of 50 would give back half of what the
        // first foe lost.
        var kept = match.Number<byte>(NetworkDataType.Heal) / 100f;
        Assert.Equal(before + (kept * (match.Foes[0].MaxHealth - match.Foes[0].CurrentHealth)), health.CurrentHealth, 1f);
        match.World.Ticks(30);
        Assert.All(match.Spectators, side => Assert.Equal(["+LowFlight", "-LowFlight_Bite"], match.Shown(side)));
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData("stun")]
    [InlineData("death")]
    [InlineData("cancel")]
    public void It_lands_when_it_is_stopped(string what)
    {
        using var match = new SpecialMatch("Bat", foes: new Vector3(0, 0, 9));
        Assert.True(match.Use());
        match.Run(Vector2.UnitX, 20);
        match.Suffer(what);
        match.World.Ticks(60);
        match.AssertNothingLeft();
        // The filter drops what the interruption itself shows, leaving the start and end of the
        // flight.
        Assert.All(match.World.Clients, side => Assert.Equal(["+LowFlight", "-LowFlight_Land"], match.Shown(side).Where(static entry => entry.Contains("Flight"))));
    }
}
