/*
 * Plays the Chameleon special in a SpecialMatch and checks what foes at given distances see of it.
 * Both tests use the special, let World.Ticks pass time and then read SeenBy, which lists one
 * status for each foe in the order of the positions passed in. They end with AssertNothingLeft,
 * once the special has run out or was cut short.
 */
using System.Numerics;
using Game.Match.Movement;
using Game.Match.Specials;
using Game.Match.Tests.Specials;
using Game.Match.Visibility;

namespace Game.Match.Tests.Animals;

public sealed class ChameleonTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Others_see_it_only_from_close_by(bool host)
    {
        using var match = new SpecialMatch("Chameleon", host, new Vector3(2, 0, 0), new Vector3(9, 0, 0));
        var speed = match.OnServer(() => match.Of<MovementController>().Speed);
        Assert.True(match.Use());
        match.World.Ticks(10);
        // Hiding takes time: ten ticks after the use, both foes still see the animal on the
        // server.
        Assert.Equal([VisibilityStatus.Visible, VisibilityStatus.Visible], match.SeenBy(match.World.Server));
        match.World.Ticks(25);
        // At tick 35 the foe 2 away gets PartiallyVisible and the one 9 away Invisible.
        Assert.All(match.World.Sides, side => Assert.Equal([VisibilityStatus.PartiallyVisible, VisibilityStatus.Invisible], match.SeenBy(side)));
        Assert.True(match.OnServer(() => match.Of<MovementController>().Speed) > speed);

        match.World.Ticks(110);
        Assert.All(match.World.Sides, side => Assert.Equal([VisibilityStatus.Visible, VisibilityStatus.Visible], match.SeenBy(side)));
        Assert.All(match.Spectators, side => Assert.Equal(["+Invisibility", "-Invisibility"], match.Shown(side)));
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData("hit")]
    [InlineData("stun")]
    [InlineData("death")]
    [InlineData("cancel")]
    public void It_is_seen_again_when_something_happens(string what)
    {
        // The foe stands 9 away, where the other test finds the hidden animal wholly invisible.
        using var match = new SpecialMatch("Chameleon", foes: new Vector3(9, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(40);
        switch (what)
        {
            case "hit":
                match.OnServer(() => match.Of<InvisibilityController>().OnReceiveHit(default));
                break;
            case "cancel":
                match.Cancel();
                break;
            default:
                match.Suffer(what);
                break;
        }

        match.World.Ticks(20);
        Assert.All(match.World.Sides, side => Assert.Equal([VisibilityStatus.Visible], match.SeenBy(side)));
        match.AssertNothingLeft();
    }
}
