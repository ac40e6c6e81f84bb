using System.Numerics;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class CrabTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Its_claw_fetches_the_first_enemy(bool host)
    {
        using var match = new SpecialMatch("Crab", host, new Vector3(7, 0, 0.3f), new Vector3(9, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(60);
        Assert.InRange(match.Foes[0].Transform.Position.X, 0.8f, 2);
        Assert.Equal(9, match.Foes[1].Transform.Position.X, 0.1f);
        Assert.Equal([true, false], match.AreHurt);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData("stun")]
    [InlineData("death")]
    public void It_lets_go_when_it_is_stopped(string what)
    {
        using var match = new SpecialMatch("Crab", foes: new Vector3(7, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(15);
        match.Suffer(what);
        match.World.Ticks(60);
        match.AssertNothingLeft();
    }
}
