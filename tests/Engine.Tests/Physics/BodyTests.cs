/*
 * Covers how rigid bodies move, slide, rest and push, with places that can be computed from a few
 * numbers. Each test puts characters and obstacles into a fresh PhysicsScene and runs it in ticks
 * of 0.05 s, usually setting the velocity before each tick. Characters have a radius of 0.5, so a
 * body stopped by a wall stands 0.5 before its face. Some tests call PushTransforms and Step
 * themselves, to look between the two halves of a tick.
 */
using System.Numerics;
using Engine.Physics;

namespace Engine.Tests.Physics;

public sealed class BodyTests : IDisposable
{
    private readonly PhysicsScene _scene = new();

    public void Dispose() => _scene.Dispose();

    [Fact]
    public void AFreeBodyCoversExactlyVelocityTimesTime()
    {
        var body = PhysicsScene.Character(3.1f, -7.7f);
        var expected = body.Position;
        _scene.Run(50, tick =>
        {
            body.Velocity = new Vector3(4.2f * MathF.Sin(tick), 0, 37.3f);
            // This sums in the same order and precision as the step must do, which is why exact
            // equality can be asked for below.
            expected += body.Velocity * PhysicsScene.Tick;
        });

        Assert.Equal(expected, body.Position);
        Assert.Equal(expected, body.Transform.Position);
    }

    [Fact]
    public void ABodySlidesAlongARowOfBoxesWithoutLosingWay()
    {
        // Twenty boxes side by side form a wall with its face at Z = 1. The seams between them
        // must not catch the body.
        for (var i = 0; i < 20; i++)
            PhysicsScene.Box(i, 2, 1, 2);

        var body = PhysicsScene.Character(0, 0);
        _scene.Run(40, _ => body.Velocity = new Vector3(4, 0, 4));

        // 40 ticks are 2 s, so X advances by 4 * 2 = 8 as if there were no wall, while Z stops at
        // 1 - 0.5.
        Assert.Equal(8, body.Position.X, 0.001f);
        Assert.Equal(0.5f, body.Position.Z, 0.001f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    [InlineData(-20)]
    public void ABodyComesToRestInACorner(float yaw)
    {
        PhysicsScene.Box(0, 3, 20, 1);
        PhysicsScene.Box(6, 0, 1, 20, yaw);
        var body = PhysicsScene.Character(0, 0);
        _scene.Run(200, _ => body.Velocity = new Vector3(3, 0, 3));
        var rested = body.Position;
        _scene.Run(20, _ => body.Velocity = new Vector3(3, 0, 3));

        // Exact equality means that the resting body does not tremble, though it is still driven
        // into the corner.
        Assert.Equal(rested, body.Position);
        Assert.Equal(2, rested.Z, 0.001f);
        // A sphere slightly thinner than the body finds one collider, the body's own, so it has
        // not sunk into either wall.
        Assert.Equal(1, _scene.World.OverlapSphere(rested with { Y = 1 }, 0.499f, new Collider[4]));
    }

    [Fact]
    public void OneStepFreesABodyFromWhateverItStandsIn()
    {
        PhysicsScene.Box(0, 0, 3, 2, 20);
        PhysicsScene.Trigger(10, 0, 2).IsTrigger = false;
        // A closed pyramid with a three-cornered base on the ground and its tip 3 units up.
        var wedge = PhysicsScene.Solid("Wedge", [new(-2, 0, -2), new(2, 0, -2), new(0, 0, 2), new(0, 3, 0)], [0, 1, 2, 0, 1, 3, 1, 2, 3, 2, 0, 3]);
        wedge.Transform.Position = new Vector3(20, 0, 0);
        var bodies = new[] { PhysicsScene.Character(0.4f, 0.1f), PhysicsScene.Character(10, 0.5f), PhysicsScene.Character(20.2f, 0) };
        _scene.Run(1);

        foreach (var body in bodies)
        {
            var hits = new Collider[4];
            Assert.Equal(1, _scene.World.OverlapSphere(body.Position with { Y = 0.5f }, 0.499f, hits));
            Assert.Same(body.SceneObject, hits[0].SceneObject);
            // The way out has to be sideways; a body must not be lifted onto the obstacle.
            Assert.Equal(0, body.Position.Y);
        }
    }

    [Theory]
    [InlineData(CollisionDetection.Continuous, true)]
    [InlineData(CollisionDetection.Discrete, false)]
    public void OnlyContinuousDetectionStopsADashAtAThinWall(CollisionDetection detection, bool stops)
    {
        PhysicsScene.Box(0, 2, 10, 0.1f);
        var body = PhysicsScene.Character(0, 0);
        body.Detection = detection;
        _scene.Run(1, _ => body.Velocity = new Vector3(0, 0, 100));

        // One tick covers 100 * 0.05 = 5 units. The wall's face is at 2 - 0.05 = 1.95, so a
        // continuous body stops at 1.45, while a discrete one is tested at its end place and has
        // already passed.
        Assert.Equal(stops ? 1.45f : 5, body.Position.Z, 0.001f);
    }

    [Fact]
    public void BodiesPushEachOtherAndYieldToWalls()
    {
        var pusher = PhysicsScene.Character(0, 0);
        var free = PhysicsScene.Character(1, 0);
        // The two touch at first. The pusher's step of 0.2 becomes an overlap of 0.2, which both
        // share equally: 0.1 back for one, 0.1 forward for the other.
        _scene.Run(1, _ => pusher.Velocity = new Vector3(4, 0, 0));
        Assert.Equal(0.1f, pusher.Position.X, 0.0001f);
        Assert.Equal(1.1f, free.Position.X, 0.0001f);

        PhysicsScene.Box(2.5f, 0, 1, 10);
        _scene.Run(60, _ => pusher.Velocity = new Vector3(4, 0, 0));
        // The wall's face is at 2, so the free body ends at 1.5 and the pusher one diameter behind
        // it; the pressure must not squeeze either into the wall.
        Assert.Equal(1.5f, free.Position.X, 0.001f);
        Assert.Equal(0.5f, pusher.Position.X, 0.001f);
    }

    [Fact]
    public void LayersAndPairsPassThroughEachOtherWhenToldSo()
    {
        var wall = PhysicsScene.Box(0, 2, 10, 1);
        var ghost = PhysicsScene.Character(0, 0);
        var diver = PhysicsScene.Character(3, 0);
        diver.SceneObject.Layer = 9;
        // Two separate exceptions: one for this pair of colliders, one for whole layers. Both let
        // a body cover the full 4 units.
        _scene.World.IgnoreCollision(wall, ghost.GetComponent<Collider>()!);
        _scene.World.SetLayerCollision(0, 9, false);
        _scene.Run(20, _ => ghost.Velocity = diver.Velocity = new Vector3(0, 0, 4));
        Assert.Equal(4, ghost.Position.Z, 0.001f);
        Assert.Equal(4, diver.Position.Z, 0.001f);

        // The layers are named in the other order on purpose, as the setting holds in both
        // directions. The ignored pair stays ignored, so only the diver now stops at 1.5 - 0.5 =
        // 1.
        _scene.World.SetLayerCollision(9, 0, true);
        ghost.Transform.Position = diver.Transform.Position = Vector3.Zero;
        diver.Transform.Position = new Vector3(3, 0, 0);
        _scene.Run(20, _ => ghost.Velocity = diver.Velocity = new Vector3(0, 0, 4));
        Assert.Equal(4, ghost.Position.Z, 0.001f);
        Assert.Equal(1, diver.Position.Z, 0.001f);
    }

    [Fact]
    public void TransformAndBodyAreTwoPositionsUntilTheyArePushedOrStepped()
    {
        var body = PhysicsScene.Character(0, 0);
        body.Transform.Position = new Vector3(5, 0, 0);
        Assert.Equal(Vector3.Zero, body.Position);
        // A step alone does not read transforms; the body learns of the new place through
        // PushTransforms.
        _scene.World.Step(PhysicsScene.Tick);
        Assert.Equal(Vector3.Zero, body.Position);

        _scene.World.PushTransforms();
        Assert.Equal(new Vector3(5, 0, 0), body.Position);

        body.Position = new Vector3(7, 0, 0);
        Assert.Equal(new Vector3(5, 0, 0), body.Transform.Position);
        // The transform has not been written since the last push, so it does not overwrite the 7;
        // the step then carries the body's place over to it.
        _scene.Run(1);
        Assert.Equal(new Vector3(7, 0, 0), body.Transform.Position);
    }

    [Fact]
    public void ABodySwitchedOnBetweenTwoStepsIsPushedOutInTheNext()
    {
        PhysicsScene.Box(0, 0, 4, 4);
        var probe = PhysicsScene.Character(50, 0);
        probe.SceneObject.SetActive(false);
        _scene.Run(1);
        for (var i = 0; i < 3; i++)
        {
            probe.SceneObject.SetActive(true);
            // Both positions are written because this loop steps without pushing transforms.
            probe.Transform.Position = probe.Position = new Vector3(1.8f, 0, 0.3f);
            _scene.World.Step(PhysicsScene.Tick);
            // The nearest way out of the box is its side at X = 2, and the radius puts the body at
            // 2.5. Repeating the round shows that switching off and on again leaves no stale
            // state.
            Assert.Equal(new Vector3(2.5f, 0, 0.3f), probe.Position);
            probe.SceneObject.SetActive(false);
        }
    }

    [Fact]
    public void ABodyWithABrokenVelocityHarmsNobody()
    {
        var broken = PhysicsScene.Character(0, 0);
        var neighbour = PhysicsScene.Character(0.9f, 0);
        _scene.Run(2, _ => broken.Velocity = new Vector3(float.NaN, 0, float.PositiveInfinity));

        // The unusable velocity moves nothing. What remains is the overlap of 1 - 0.9 = 0.1, of
        // which both bodies take half.
        Assert.Equal(-0.05f, broken.Position.X, 0.001f);
        Assert.Equal(0.95f, neighbour.Position.X, 0.001f);
    }

    [Fact]
    public void AWallThatMovesIntoABodyPushesItOut()
    {
        var body = PhysicsScene.Character(0, 0);
        var wall = PhysicsScene.Box(5, 0, 2, 6);
        _scene.Run(3);
        wall.Transform.Position = new Vector3(1.2f, 0, 0);
        _scene.Run(1);

        // The wall's left face has come to 1.2 - 1 = 0.2, so the body has to yield to 0.2 - 0.5 =
        // -0.3.
        Assert.Equal(-0.3f, body.Position.X, 0.001f);
    }
}
