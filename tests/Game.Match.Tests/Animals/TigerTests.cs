/*
 * Plays a tiger in a simulated match and checks how fast its special makes it, and whom it hurts
 * without one. Both tests build a SpecialMatch, advance it by ticks and end with
 * AssertNothingLeft.
 */
using System.Numerics;
using Game.Match.Movement;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class TigerTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_runs_fast_and_then_slower(bool host)
    {
        using var match = new SpecialMatch("Tiger", host, new Vector3(0, 0, 9));
        Assert.True(match.Use());
        match.World.Ticks(20);
        // The ticks add up, so the speed is read 20, 65 and 105 ticks after the use.
        Assert.Equal(7.9f, Speed(), 0.01f);
        match.World.Ticks(45);
        Assert.Equal(5.5f, Speed(), 0.01f);
        match.World.Ticks(40);
        Assert.Equal(4.3f, Speed(), 0.01f);
        Assert.All(match.World.Clients, client => Assert.Equal(5, match.Shown(client).Count));
        match.AssertNothingLeft();

        float Speed() => match.OnServer(() => match.Of<MovementController>().Speed);
    }

    [Fact]
    public void It_scratches_who_comes_too_close()
    {
        // Use is not called here: the scratch at 1.5 units must come by itself, and 4 units must
        // be out of reach.
        using var match = new SpecialMatch("Tiger", foes: [new Vector3(1.5f, 0, 0), new Vector3(4, 0, 0)]);
        match.World.Ticks(200);
        Assert.Equal([true, false], match.AreHurt);
        match.AssertNothingLeft();
    }
}
