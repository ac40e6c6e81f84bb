/*
 * Checks the reach, direction and cover of the lion's roar by placing foes around it and reading
 * which of them are hurt. The roar takes some ticks to land, so the tests look at the foes 22
 * ticks after the use, or interrupt the lion earlier.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Movement;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class LionTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_roars_at_those_before_it(bool host)
    {
        using var match = new SpecialMatch("Lion", host, new Vector3(6, 0, 3), new Vector3(-3, 0, 0), new Vector3(9, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(22);
        // The first foe is about 6.7 away and ahead; the second is near but behind, and the third
        // is ahead but 9 away, out of reach.
        Assert.Equal([true, false, false], match.AreHurt);
        Assert.True(match.OnServer(() => match.Foes[0].GetComponent<MovementController>()!.IsLocked));
        match.World.Ticks(70);
        Assert.All(match.Spectators, side => Assert.Equal(["+RoarGun", "-RoarGun"], match.Shown(side).Take(2)));
        match.AssertNothingLeft();
    }

    [Fact]
    public void Its_instinct_roars_as_far_to_all_sides()
    {
        using var match = new SpecialMatch("Lion", foes: [new Vector3(6, 0, 3), new Vector3(-6, 0, 0), new Vector3(9, 0, 0)]);
        match.OnServer(() => match.Of<ChangePropertiesPrimalInstinct>().Enable());
        Assert.True(match.Use());
        match.World.Ticks(22);
        // The instinct widens the roar to the back, where a foe 6 away is now hurt, but adds no
        // reach: 9 ahead is still too far.
        Assert.Equal([true, true, false], match.AreHurt);
    }

    [Theory]
    [InlineData("Obstacle")]
    [InlineData("ObstacleBombPass")]
    public void Rocks_shelter_from_its_roar(string layer)
    {
        using var match = new SpecialMatch("Lion", foes: [new Vector3(5, 0, 2), new Vector3(5, 0, -2)]);
        match.OnServer(() =>
        {
            var rock = new SceneObject("Rock") { Layer = Runtime.Current.Get<LayerNames>().Find(layer) };
            // The line to the first foe at (5, 2) passes z = 1.2 at x = 3, right through the rock;
            // the mirrored line to the second stays free.
            rock.Transform.Position = new Vector3(3, 0, 1.2f);
            rock.AddComponent<BoxCollider>();
        });
        Assert.True(match.Use());
        match.World.Ticks(22);
        Assert.Equal([false, true], match.AreHurt);
    }

    [Theory]
    [InlineData("stun", true)]
    [InlineData("death", false)]
    public void Who_falls_does_not_roar(string what, bool isHurt)
    {
        using var match = new SpecialMatch("Lion", foes: new Vector3(4, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(6);
        // Six ticks in, death still prevents the damage, but a stun does not.
        match.Suffer(what);
        match.World.Ticks(80);
        Assert.Equal([isHurt], match.AreHurt);
        match.AssertNothingLeft();
    }
}
