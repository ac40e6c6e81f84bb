/*
 * Checks the zebra's kick, which hits backwards while it runs forwards, and the gallop it reaches
 * by running on. Both tests move it with Run, which takes a direction and a number of ticks.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class ZebraTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_kicks_who_is_behind_and_runs(bool host)
    {
        using var match = new SpecialMatch("Zebra", host, new Vector3(0, 0, -3), new Vector3(0, 0, 4));
        // The short run along Z puts the first foe behind the zebra and the second ahead of it.
        match.Run(Vector2.UnitY, 3);
        Assert.True(match.Use());
        match.World.Ticks(18);
        Assert.Equal([true, false], match.AreHurt);
        Assert.True(match.Foes[0].Transform.Position.Z < -4);
        Assert.True(match.Position.Z > 1);
        match.World.Ticks(60);
        match.AssertNothingLeft();
    }

    [Fact]
    public void It_gallops_after_running_on_until_it_stops()
    {
        using var match = new SpecialMatch("Zebra");
        match.Run(Vector2.UnitY, 35);
        Assert.False(match.Of<GallopController>().IsGalloping);
        // The two runs count as one: 35 ticks are too few for a gallop, 55 are enough. The ticks
        // without a run further down end it.
        match.Run(Vector2.UnitY, 20);
        Assert.True(match.Of<GallopController>().IsGalloping);
        Assert.Contains("effect +Fury", match.Shown(match.World.Clients[1]));
        match.World.Ticks(40);
        Assert.False(match.Of<GallopController>().IsGalloping);
        match.AssertNothingLeft();
    }
}
