using System.Numerics;
using Game.Match.Animals;
using Game.Match.Movement;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class GorillaTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_strikes_where_it_lands(bool host)
    {
        using var match = new SpecialMatch("Gorilla", host, new Vector3(8, 0, 1), new Vector3(-1, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(30);
        Assert.InRange(match.Position.X, 5.5f, 7.5f);
        Assert.Equal([true, false], match.AreHurt);
        match.World.Ticks(20);
        Assert.All(match.Spectators, side => Assert.Equal(["+JumpAttack", "-JumpAttack"], match.Shown(side)));
        Assert.False(match.Animal.GetComponent<JumpAttackController>().Exists());
        match.AssertNothingLeft();
    }

    [Fact]
    public void Its_player_sees_an_even_leap_over_a_slow_line()
    {
        using var match = new SpecialMatch("Gorilla", host: false, delay: 0.22, rules: null, foes: new Vector3(8, 0, 1));
        Assert.True(match.Use());
        match.World.Ticks(60);
        Assert.Equal(0, match.Player.Find(match.Animal).GetComponent<MovementController>()!.CorrectionCount);
    }

    [Fact]
    public void Who_dies_in_the_air_strikes_nobody()
    {
        using var match = new SpecialMatch("Gorilla", foes: new Vector3(6, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(9);
        match.Suffer("death");
        match.World.Ticks(40);
        Assert.Equal([false], match.AreHurt);
        match.AssertNothingLeft();
    }
}
