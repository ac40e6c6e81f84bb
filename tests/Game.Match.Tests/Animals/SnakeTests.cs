using System.Numerics;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class SnakeTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_strikes_from_where_it_is_and_poisons(bool host)
    {
        using var match = new SpecialMatch("Snake", host, new Vector3(4, 0, 0), new Vector3(5.5f, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(15);
        Assert.Equal([true, false], match.AreHurt);
        Assert.InRange(match.Position.Length(), 0, 0.2f);
        var bitten = match.Foes[0].CurrentHealth;
        match.World.Ticks(110);
        Assert.InRange(match.Foes[0].CurrentHealth, bitten - 55 * 5, bitten - 55 * 4);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData("stun")]
    [InlineData("death")]
    public void It_is_free_again_when_it_is_stopped(string what)
    {
        using var match = new SpecialMatch("Snake", foes: new Vector3(8, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(5);
        match.Suffer(what);
        match.World.Ticks(60);
        match.AssertNothingLeft();
    }
}
