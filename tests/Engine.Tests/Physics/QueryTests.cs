/*
 * Asks the physics world what rays, moving shapes and overlaps meet, and compares the answers with
 * plain geometry or with the colliders' own answers. Most tests place still colliders and query at
 * once, without a step, since queries take in transform changes by themselves. Make supplies one
 * collider of each kind for the shape test. Others cover filters, the order of results, templates
 * and allocation.
 */
using System.Numerics;
using Engine.Physics;

namespace Engine.Tests.Physics;

public sealed class QueryTests : IDisposable
{
    private readonly PhysicsScene _scene = new();
    /// <summary>
    /// Its 8 slots also serve as the buffer that is too small in the test of full buffers.
    /// </summary>
    private readonly Collider[] _found = new Collider[8];

    public void Dispose() => _scene.Dispose();

    /// <summary>
    /// Reach is how far the shape extends from its centre along X; for the box turned by 45 degrees
    /// that is half its diagonal, 1.4142.
    /// </summary>
    [Theory]
    [InlineData("box", 1, 1.4f)]
    [InlineData("turned box", 1.4142f, 0.6f)]
    [InlineData("sphere", 1, 1.4f)]
    [InlineData("capsule", 1, 1.4f)]
    [InlineData("hull", 1, 1.4f)]
    [InlineData("surface", 1, 1.4f)]
    public void EveryShapeIsMetAtItsSurface(string kind, float reach, float sideways)
    {
        var collider = Make(kind);
        var world = _scene.World;
        // The direction has length 3, yet the distance comes back in world units. The ray runs at
        // a height of 0.1, where a round shape of radius 1 is 0.995 wide, still within the
        // tolerance of 0.01.
        Assert.True(world.Raycast(new Vector3(-5, 0.1f, 0), Vector3.UnitX * 3, out var ray));
        Assert.Equal(5 - reach, ray.Distance, 0.01f);
        // The limit of 0.6 leaves room for the turned box, which is met at an edge whose sides
        // face 45 degrees away, giving 0.707.
        Assert.True(Vector3.Dot(ray.Normal, -Vector3.UnitX) > 0.6f);
        Assert.Same(collider, ray.Collider);
        // The permitted length ends 0.1 before the surface.
        Assert.False(world.Raycast(new Vector3(-5, 0.1f, 0), Vector3.UnitX, 4.9f - reach));

        Assert.True(world.SphereCast(new Vector3(-5, 0.1f, 0), 0.5f, Vector3.UnitX, out var sphere));
        // The distance is that of the sphere's centre, which stops its radius of 0.5 before the
        // surface; the point reported is on the surface.
        Assert.Equal(4.5f - reach, sphere.Distance, 0.01f);
        Assert.Equal(-reach, sphere.Point.X, 0.01f);

        Assert.True(world.BoxCast(new Vector3(-5, 0.1f, 0), new Vector3(0.5f), Vector3.UnitX, Quaternion.Identity, out var box));
        Assert.Equal(4.5f - reach, box.Distance, 0.01f);
        // Passing at reach + 0.6 with a half width of 0.5 leaves a gap of 0.1.
        Assert.False(world.BoxCast(new Vector3(-5, 0.1f, reach + 0.6f), new Vector3(0.5f), Vector3.UnitX, Quaternion.Identity, out _));

        // These pairs stand 0.01 outside and 0.01 inside the limit, so an error of a few
        // hundredths in a shape would show.
        Assert.Equal(0, world.OverlapSphere(new Vector3(-reach - 0.51f, 0.1f, 0), 0.5f, _found));
        Assert.Equal(1, world.OverlapSphere(new Vector3(-reach - 0.49f, 0.1f, 0), 0.5f, _found));
        Assert.Equal(0, world.OverlapBox(new Vector3(-reach - 0.51f, 0.1f, 0), new Vector3(0.5f), Quaternion.Identity, _found));
        Assert.Equal(1, world.OverlapBox(new Vector3(-reach - 0.49f, 0.1f, 0), new Vector3(0.5f), Quaternion.Identity, _found));
        // Turned by 45 degrees, the query box reaches 0.707 along X instead of 0.5, and so touches
        // from 0.69 away.
        Assert.Equal(1, world.OverlapBox(new Vector3(-reach - 0.69f, 0.1f, 0), new Vector3(0.5f), Rotation.Yaw(45), _found));

        Assert.Equal(-reach, collider.ClosestPoint(new Vector3(-4, 0.1f, 0)).X, 0.01f);
        Assert.Equal(reach, collider.Bounds.Max.X, 0.01f);
        // The ray passes beside the shape at Z = 1.8. For the turned box it runs at Z = 1, inside
        // the corner that reaches 1.41, so that kind is exempt.
        Assert.False(collider.Raycast(new Vector3(-5, 0.1f, sideways + 0.4f), Vector3.UnitX, out _) && kind != "turned box");
    }

    [Fact]
    public void QueriesSeeATransformWrittenJustBefore()
    {
        var body = PhysicsScene.Character(0, 0);
        // Two ticks at speed 2 bring the body to Z = 0.2.
        _scene.Run(2, _ => body.Velocity = new Vector3(0, 0, 2));
        Assert.Equal(1, _scene.World.OverlapSphere(new Vector3(0, 1, 0.2f), 0.1f, _found));

        body.Velocity = Vector3.Zero;
        var present = body.Transform.Position;
        body.Transform.Position = new Vector3(20, 0, 0);
        // No push or step lies between the write and the query, so the query itself has to notice
        // the new transform, and equally the return below.
        Assert.Equal(1, _scene.World.OverlapSphere(new Vector3(20, 1, 0), 0.1f, _found));
        Assert.True(_scene.World.Raycast(new Vector3(15, 1, 0), Vector3.UnitX));
        body.Transform.Position = present;
        Assert.Equal(0, _scene.World.OverlapSphere(new Vector3(20, 1, 0), 0.1f, _found));

        _scene.Run(1);
        // The excursion was seen by queries alone and must leave no trace in the body after a
        // step.
        Assert.Equal(present, body.Position);
    }

    [Fact]
    public void MasksTriggersAndFullBuffersChooseWhatIsFound()
    {
        // Ten overlapping boxes, alternating between layers 0 and 1; with the trigger there are 11
        // colliders in reach.
        for (var i = 0; i < 10; i++)
            PhysicsScene.Box(i * 0.1f, 0, 1, 1).SceneObject.Layer = i % 2;

        var trigger = PhysicsScene.Trigger(0, 0, 1);
        var world = _scene.World;
        var all = new List<Collider>();
        Assert.Equal(11, world.OverlapSphere(Vector3.Zero, 3, all));
        // Results come in the order of InstanceId, so a full buffer holds the first 8 of the whole
        // list rather than a random choice.
        Assert.Equal(all.OrderBy(collider => collider.InstanceId), all);
        Assert.Equal(8, world.OverlapSphere(Vector3.Zero, 3, _found));
        Assert.Equal(all.Take(8), _found);
        // The filter is a bit mask: 1 << 1 selects layer 1, which the five boxes with odd numbers
        // have.
        Assert.Equal(5, world.OverlapSphere(Vector3.Zero, 3, _found, 1 << 1));
        Assert.Equal(10, world.OverlapSphere(Vector3.Zero, 3, new List<Collider>(), PhysicsWorld.AllLayers, TriggerQuery.Ignore));

        // This sets what a query does with triggers by default; an explicit TriggerQuery overrides
        // it.
        world.QueriesHitTriggers = false;
        Assert.Equal(10, world.OverlapSphere(Vector3.Zero, 3, new List<Collider>()));
        Assert.Equal(11, world.OverlapSphere(Vector3.Zero, 3, new List<Collider>(), PhysicsWorld.AllLayers, TriggerQuery.Collide));

        trigger.SceneObject.SetActive(false);
        Assert.Equal(10, world.OverlapSphere(Vector3.Zero, 3, new List<Collider>(), PhysicsWorld.AllLayers, TriggerQuery.Collide));
    }

    [Fact]
    public void AllHitsComeNearestFirstAndOnlyAMovingShapeCountsWhatItTouchesAtItsStart()
    {
        // Created out of order, so that the sorting by distance is put to the test.
        foreach (var x in new[] { 7f, 0f, 3f, 5f })
            PhysicsScene.Box(x, 0, 1, 1);

        var hits = new List<RaycastHit>();
        // The ray starts inside the box at 0 and does not report it. The others are met half a
        // unit before their centres.
        Assert.Equal(3, _scene.World.RaycastAll(Vector3.Zero, Vector3.UnitX, hits));
        Assert.Equal([2.5f, 4.5f, 6.5f], hits.Select(hit => hit.Distance));

        hits.Clear();
        // The moving box does report the one it starts in, at distance 0. The others come 0.25
        // earlier than for the ray, and the box at 7 would be met at 6.25, beyond the limit of 5.
        Assert.Equal(3, _scene.World.BoxCastAll(Vector3.Zero, new Vector3(0.25f), Vector3.UnitX, Quaternion.Identity, hits, 5));
        Assert.Equal([0, 2.25f, 4.25f], hits.Select(hit => hit.Distance));
        // A contact at the start has no direction of impact, so the normal is set against the
        // movement.
        Assert.Equal((Vector3.Zero, -Vector3.UnitX), (hits[0].Point, hits[0].Normal));
        // The single cast, unlike BoxCastAll, passes over the box that it starts in and finds the
        // one at 3.
        Assert.True(_scene.World.SphereCast(Vector3.Zero, 0.25f, Vector3.UnitX, out var first));
        Assert.Equal(3, first.Collider.Transform.Position.X);

        // A cast of length 0 still finds the colliders that it touches.
        hits.Clear();
        // The sphere reaches from 0.7 back to 0.4 and so touches the box, whose face at 0.5
        // becomes the reported point.
        Assert.Equal(1, _scene.World.SphereCastAll(new Vector3(0.7f, 0, 0), 0.3f, Vector3.Zero, hits));
        Assert.Equal((0, 0.5f), (hits[0].Distance, hits[0].Point.X));
        Assert.Equal(1, _scene.World.SphereCastAll(new Vector3(0.7f, 0, 0), 0.3f, Vector3.UnitX, hits, maxDistance: 0));
    }

    [Fact]
    public void WhatTheWorldFindsIsWhatEachColliderSaysItself()
    {
        // The fixed seed makes a failure repeatable. Each round adds a collider, moves one and
        // sometimes destroys one, so that the world's search structure has to keep up with the
        // changes.
        var random = new System.Random(8);
        var colliders = new List<Collider>();
        for (var round = 0; round < 400; round++)
        {
            var (x, z) = (random.NextSingle() * 40, random.NextSingle() * 40);
            colliders.Add(round % 2 == 0 ? PhysicsScene.Box(x, z, 1, 3, x * 9) : PhysicsScene.Trigger(x, z, 1));
            // The moved collider may be the one just added; the list is then at least one long, so
            // the draw has a valid range.
            colliders[random.Next(colliders.Count)].Transform.Position = new Vector3(z, 0, x);
            if (round % 3 == 0)
            {
                var gone = random.Next(colliders.Count);
                colliders[gone].SceneObject.DestroyNow();
                // Removing by index keeps the rest in order of creation, which the comparison with
                // the world's sorted result relies on.
                colliders.RemoveAt(gone);
            }

            var place = new Vector3(random.NextSingle() * 40, 0.5f, random.NextSingle() * 40);
            var found = new List<Collider>();
            _scene.World.OverlapSphere(place, 4, found);
            // The expected list asks each collider in turn, a slow but simple check of the same
            // distance of 4, borders included.
            Assert.Equal(colliders.Where(collider => Vector3.Distance(collider.ClosestPoint(place), place) <= 4), found);

            var way = new Vector3(random.NextSingle() - 0.5f, 0, random.NextSingle() - 0.5f);
            // MaxValue stands for a miss on both sides. Appending it also keeps Min from throwing
            // on an empty list, which happens in round 0, where the first collider is added and
            // destroyed at once.
            var nearest = colliders.Select(collider => collider.Raycast(place, way, out var own) ? own.Distance : float.MaxValue).Append(float.MaxValue).Min();
            Assert.Equal(nearest, _scene.World.Raycast(place, way, out var hit) ? hit.Distance : float.MaxValue);
        }
    }

    [Fact]
    public void ARayOnTheGroundHitsAWallThatStandsOnIt()
    {
        for (var i = 0; i < 20; i++)
        {
            var wall = PhysicsScene.Box(5, i * 10, 1, 1, height: 3.3f + i * 0.1f);
            wall.Transform.LocalScale = new Vector3(1, 0.7f, 1);
            // The wall is raised by half its scaled height, so its lower face lies at Y = 0, give
            // or take rounding; for a height of 3.3 that is 3.3 * 0.7 / 2 = 1.155. The ray runs
            // exactly along that face and must hit at each of the 20 heights.
            wall.Transform.Position = new Vector3(5, wall.Size.Y * 0.7f / 2, i * 10);
            Assert.True(_scene.World.Raycast(new Vector3(0, 0, i * 10), Vector3.UnitX, 10));
        }
    }

    [Fact]
    public void TemplatesAnswerWithoutLivingAndCopiesHaveTheirShapes()
    {
        var template = SceneObject.CreateTemplate("Rock");
        template.Transform.LocalScale = new Vector3(2);
        template.AddComponent<BoxCollider>().Size = new Vector3(1, 2, 3);
        var capsule = template.AddComponent<CapsuleCollider>();
        (capsule.Radius, capsule.Height, capsule.Center, capsule.IsTrigger) = (0.25f, 6, new Vector3(0, 1, 0), true);
        // The scale of 2 turns half the size, (0.5, 1, 1.5), into (1, 2, 3). Bounds are available
        // although the template does not take part in the world, as the empty query shows.
        Assert.Equal(new Vector3(1, 2, 3), template.GetComponent<BoxCollider>()!.Bounds.Max);
        Assert.Equal(0, _scene.World.OverlapSphere(Vector3.Zero, 9, _found));

        var copy = template.Instantiate(new Vector3(10, 0, 0), Quaternion.Identity);
        Assert.Equal(2, _scene.World.OverlapSphere(new Vector3(10, 0, 0), 1, _found));
        // The copy's capsule has a radius of 0.5, half a height of 6 and its centre at Y = 2, all
        // after scaling, so its top is at 8.
        Assert.Equal([new Vector3(11, 2, 3), new Vector3(10.5f, 8, 0.5f)], copy.GetComponents<Collider>().Select(collider => collider.Bounds.Max));
        Assert.True(copy.GetComponent<CapsuleCollider>()!.IsTrigger);
    }

    [Fact]
    public void SteppingAndAskingAllocatesNothing()
    {
        for (var i = 0; i < 100; i++)
            PhysicsScene.Box(i % 10 * 3, i / 10 * 3, 1, 1, i * 7);

        PhysicsScene.Trigger(10, 10, 8);
        var bodies = Enumerable.Range(0, 20).Select(i => PhysicsScene.Character(i + 0.5f, i * 1.3f)).ToArray();
        // A first run lets lists and caches grow; what is measured afterwards is the steady state.
        Act(200);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Act(100);
        // The counter covers the current thread, so it speaks for work done on the thread that
        // steps and asks.
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Act(int ticks)
        {
            for (var tick = 0; tick < ticks; tick++)
            {
                // Sines and cosines change the direction smoothly and differently per body, so
                // that contacts keep forming and ending.
                for (var i = 0; i < bodies.Length; i++)
                    bodies[i].Velocity = new Vector3(MathF.Sin(i + tick * 0.05f), 0, MathF.Cos(i * 2 + tick * 0.05f)) * 8;

                _scene.World.PushTransforms();
                _scene.World.Step(PhysicsScene.Tick);
                _scene.World.OverlapSphere(bodies[0].Position, 5, _found);
                _scene.World.Raycast(bodies[0].Position, Vector3.UnitX, out _);
                _scene.World.BoxCast(bodies[0].Position, Vector3.One, Vector3.UnitZ, Rotation.Yaw(30), out _, 9);
            }
        }
    }

    private static Collider Make(string kind)
    {
        var target = new SceneObject(kind);
        switch (kind)
        {
            case "sphere":
                // The scale is uneven on purpose: the largest axis counts, so a default radius of
                // 0.5 becomes 1.
                target.Transform.LocalScale = new Vector3(2, 1, 1);
                return target.AddComponent<SphereCollider>();
            case "capsule":
                var capsule = target.AddComponent<CapsuleCollider>();
                (capsule.Radius, capsule.Height) = (1, 5);
                return capsule;
            case "hull" or "surface":
                // A cube from -1 to 1 with 8 corners and 12 triangles. Both kinds share it, and
                // IsConvex decides whether it is treated as a filled hull or as a surface of
                // triangles.
                var mesh = PhysicsScene.Solid(
                    kind,
                    [new(-1, -1, -1), new(1, -1, -1), new(-1, 1, -1), new(1, 1, -1), new(-1, -1, 1), new(1, -1, 1), new(-1, 1, 1), new(1, 1, 1)],
                    [0, 2, 1, 1, 2, 3, 4, 5, 6, 5, 7, 6, 0, 4, 2, 2, 4, 6, 1, 3, 5, 3, 7, 5, 0, 1, 4, 1, 5, 4, 2, 6, 3, 3, 6, 7]);
                mesh.IsConvex = kind == "hull";
                return mesh;
            // Serves both "box" and "turned box", which differ in the yaw of 45 degrees.
            default:
                var box = target.AddComponent<BoxCollider>();
                box.Size = new Vector3(2);
                target.Transform.Rotation = Rotation.Yaw(kind == "box" ? 0 : 45);
                return box;
        }
    }
}
