/*
 * Checks navigation meshes against the physics world they are built from. A test places boxes,
 * zones or triggers, calls Build to turn 20 by 20 units of ground and the colliders into a mesh,
 * and then asks that mesh for paths, nearest points or rays. Obstacles must stand before Build
 * runs, because the mesh is made from the colliders of that moment. The two crowded tests use
 * seeded random layouts and compare many answers with each other or with the physics queries.
 */
using System.Numerics;
using Engine.Navigation;
using Engine.Physics;
using Engine.Tests.Physics;

namespace Engine.Tests.Navigation;

public sealed class NavigationTests : IDisposable
{
    private readonly PhysicsScene _scene = new();
    private readonly NavigationPath _path = new();

    public void Dispose() => _scene.Dispose();

    [Fact]
    public void APathBendsAroundAnObstacleAtTheAgentsDistance()
    {
        // The box covers x 9 to 11 and z 6 to 14. From z 10.5 the way round the top is shorter
        // than the way round the bottom.
        PhysicsScene.Box(10, 10, 2, 8);
        var mesh = Build();
        Assert.True(mesh.FindPath(new Vector3(5, 0, 10.5f), new Vector3(15, 0, 10.5f), _path));

        Assert.Equal(new Vector3(5, 0, 10.5f), _path[0]);
        Assert.Equal(new Vector3(15, 0, 10.5f), _path[_path.Count - 1]);
        // The path leads around the top of the obstacle, which ends at 14; walkers keep half a unit away.
        Assert.InRange(LengthOf(_path), 2 * MathF.Sqrt(16 + 16) + 2, 2 * MathF.Sqrt(17 + 16.5f) + 2.5f);
        Assert.All(_path.Corners.ToArray(), corner => Assert.True(corner.Z >= 10.5f));

        // At z 2 the line passes below the widened box, which begins at 5.5, so only start and end
        // remain.
        Assert.True(mesh.FindPath(new Vector3(5, 0, 2), new Vector3(15, 0, 2), _path));
        Assert.Equal(2, _path.Count);
    }

    [Fact]
    public void WhatIsWalledInOrTooFarOffCannotBeReached()
    {
        // The four walls overlap at their ends and enclose x and z from 7.5 to 12.5. Less the
        // agent's half unit, the centre can move from 8 to 12, which is the limit of 2 checked for
        // the random points below.
        foreach (var (x, z, width, depth) in new[] { (10f, 7f, 7f, 1f), (10, 13, 7, 1), (7, 10, 1, 7), (13, 10, 1, 7) })
            PhysicsScene.Box(x, z, width, depth);

        var mesh = Build();
        var (inside, outside) = (new Vector3(10, 0, 10), new Vector3(2, 0, 2));
        Assert.True(mesh.FindNearest(inside, 0.1f, out _));
        Assert.False(mesh.FindPath(inside, outside, _path));
        // A search that fails leaves the path empty, so callers can loop over it without checking
        // the result.
        Assert.Equal(0, _path.Count);
        Assert.False(mesh.FindPath(outside, new Vector3(-3, 0, 2), _path));

        Assert.True(mesh.FindNearest(new Vector3(-3, 0, 2), 3.1f, out var nearest));
        // The nearest point lies on the ground's very edge: the radius keeps walkers away from
        // colliders, not from the border of the ground.
        Assert.Equal(new Vector3(0, 0, 2), nearest);
        Assert.False(mesh.FindNearest(new Vector3(-3, 0, 2), 2.9f, out _));
        // Height counts towards the distance: this point is 3 above walkable ground.
        Assert.False(mesh.FindNearest(new Vector3(2, 3, 2), 2.9f, out _));
        Assert.False(mesh.FindNearest(new Vector3(float.NaN), 5, out _));

        var random = new RandomSource(4);
        for (var i = 0; i < 200; i++)
        {
            Assert.True(mesh.FindRandomReachable(inside, random, out var point));
            Assert.True(MathF.Abs(point.X - 10) <= 2.001f && MathF.Abs(point.Z - 10) <= 2.001f);
        }
    }

    [Fact]
    public void NobodyLandsInAGapWithoutAWayOut()
    {
        // The centre of a walker has 0.3 units of room between these walls.
        foreach (var (x, z, width, depth) in new[] { (10f, 8.85f, 3.3f, 1f), (10, 11.15f, 3.3f, 1), (8.85f, 10, 1, 3.3f), (11.15f, 10, 1, 3.3f) })
            PhysicsScene.Box(x, z, width, depth);

        var mesh = Build();
        var gap = new Vector3(10, 0, 10);
        // The inner faces are 1.3 apart, which less two radii leaves the 0.3. That pocket is no
        // part of the mesh, and the ground outside the walls begins 2.15 from the centre, so a
        // reach of 1 finds nothing and a reach of 3 does.
        Assert.False(mesh.FindNearest(gap, 1, out _));
        Assert.True(mesh.FindNearest(gap, 3, out var nearest));
        Assert.True(mesh.FindPath(nearest, new Vector3(2, 0, 2), _path));
    }

    [Theory]
    [InlineData(0, -7.1e21f)]
    [InlineData(float.MaxValue, 0)]
    [InlineData(-3e19f, 3e19f)]
    public void NothingIsNearWhatLiesBeyondReckoning(float x, float z)
    {
        // Squared as floats, these coordinates overflow to infinity: 3e19 squared is 9e38, above
        // the limit of about 3.4e38. The searches must still end and answer no.
        var mesh = Build();
        Assert.False(mesh.FindNearest(new Vector3(x, 0, z), 100, out _));
        Assert.False(mesh.FindPath(new Vector3(2, 0, 2), new Vector3(x, 0, z), _path));
    }

    [Fact]
    public void ARayStopsAtTheFirstEdgeButPassesAlongWallsAndCorners()
    {
        PhysicsScene.Box(10, 10, 2, 8);
        var mesh = Build();
        // The result is true when something stops the ray, and edge is where. The differing
        // heights of 1 and 5 play no part; the box's face at 9 less the radius gives 8.5.
        Assert.True(mesh.Raycast(new Vector3(3, 1, 9), new Vector3(17, 5, 9), out var edge));
        Assert.Equal(8.5f, edge.X, 0.001f);
        Assert.True(mesh.Raycast(new Vector3(3, 0, 9), new Vector3(-4, 0, 9), out edge));
        Assert.Equal(new Vector3(0, 0, 9), edge);

        Assert.False(mesh.Raycast(new Vector3(3, 0, 9), new Vector3(3, 0, 9), out _));
        // This ray runs exactly along the widened wall and the next one along the ground's border;
        // touching an edge does not stop them.
        Assert.False(mesh.Raycast(new Vector3(8.5f, 0, 8), new Vector3(8.5f, 0, 12), out _));
        Assert.False(mesh.Raycast(Vector3.Zero, new Vector3(20, 0, 0), out _));
        // A ray that starts off the mesh reports no edge, although the box stands across its way.
        Assert.False(mesh.Raycast(new Vector3(-3, 0, 9), new Vector3(17, 0, 9), out _));
    }

    [Fact]
    public void ZonesGiveTheirGroundAnAreaTypeAndDoNotBlock()
    {
        var lake = PhysicsScene.Box(10, 10, 6, 4);
        lake.IsTrigger = true;
        lake.AddComponent<NavigationZone>().Area = 3;
        // This slab lies across the lake's border but is only 0.02 high, so it must neither block
        // nor take ground from either area.
        PhysicsScene.Box(13, 10, 1, 1, height: 0.02f);
        var mesh = Build();

        // The lake keeps its own 6 by 4 = 24 units; unlike an obstacle, a zone is not widened by
        // the agent's radius.
        Assert.Equal(24, SizeOf(mesh, 3), 0.01f);
        Assert.Equal(400 - 24, SizeOf(mesh, 0), 0.01f);
        Assert.True(mesh.FindPath(new Vector3(2, 0, 10), new Vector3(18, 0, 10), _path));
        Assert.Equal(2, _path.Count);
    }

    [Fact]
    public void WhoeverDislikesZonesGoesAroundThemAndStillFindsEveryWay()
    {
        AddLake(10, 10, 6, 4);
        var (west, east) = (new Vector3(2, 0, 10), new Vector3(18, 0, 10));
        Assert.True(Build().FindPath(west, east, _path, zoneCost: 4));
        Assert.Contains(_path.Corners.ToArray(), static corner => MathF.Abs(corner.Z - 10) > 1.99f);
        // The shortest detour touches two corners of the lake: twice the root of 5² + 2², plus 6
        // along its side, about 16.77.
        Assert.InRange(LengthOf(_path), 16.5f, 18);

        var random = new System.Random(3);
        for (var i = 0; i < 60; i++)
        {
            var (x, z, size) = (random.NextSingle() * 20, random.NextSingle() * 20, 0.3f + random.NextSingle());
            if (i % 3 == 0)
                AddLake(x, z, size * 3, size * 2);
            else
                PhysicsScene.Box(x, z, size, size * 1.5f, random.NextSingle() * 360);
        }

        var mesh = Build(0.25f);
        for (var i = 0; i < 3000; i++)
        {
            var (from, to) = (new Vector3(random.NextSingle() * 20, 0, random.NextSingle() * 20), new Vector3(random.NextSingle() * 20, 0, random.NextSingle() * 20));
            // A zone cost may change the route but not whether there is one. The second call runs
            // last, so the corners checked below belong to the path with the cost; after a failure
            // there are none.
            Assert.Equal(mesh.FindPath(from, to, _path), mesh.FindPath(from, to, _path, zoneCost: 2));
            for (var corner = 1; corner < _path.Count; corner++)
                Assert.False(mesh.Raycast(_path[corner - 1], _path[corner], out _));
        }

        static void AddLake(float x, float z, float width, float depth)
        {
            var lake = PhysicsScene.Box(x, z, width, depth);
            lake.IsTrigger = true;
            lake.AddComponent<NavigationZone>();
        }
    }

    [Fact]
    public void ACrowdedArenaIsWalkableExactlyWhereNothingStands()
    {
        // The fixed seed makes the layout repeatable. Obstacles and query points draw from the
        // same sequence, so an added or moved draw changes what follows it.
        var random = new System.Random(11);
        for (var i = 0; i < 150; i++)
        {
            var (x, z, size) = (random.NextSingle() * 20, random.NextSingle() * 20, 0.2f + random.NextSingle() * 0.8f);
            if (i % 2 == 0)
                PhysicsScene.Box(x, z, size, size * 1.5f, random.NextSingle() * 360);
            else
                PhysicsScene.Trigger(x, z, size * 0.6f).IsTrigger = false;
        }

        const float radius = 0.25f;
        var mesh = Build(radius);
        var free = new List<Vector3>();
        for (var i = 0; i < 4000; i++)
        {
            var point = new Vector3(random.NextSingle() * 20, 0, random.NextSingle() * 20);
            var isOnMesh = mesh.FindNearest(point, 0.003f, out _);
            // The mesh widens round corners by straight edges, which reach a little too far.
            if (_scene.World.CheckSphere(point, radius - 0.01f))
                Assert.False(isOnMesh);
            else if (!_scene.World.CheckSphere(point, radius + 0.06f))
                Assert.True(isOnMesh);

            if (isOnMesh)
                free.Add(point);
        }

        var found = 0;
        for (var i = 1; i < free.Count; i++)
        {
            // Neighbours in the list may lie in separate pockets, so a missing path is no failure
            // here; the count at the end ensures that enough paths were tested.
            if (!mesh.FindPath(free[i - 1], free[i], _path))
                continue;

            found++;
            if (_path.Count > 2)
            {
                // A path with a bend implies that the straight line is blocked, and the blocking
                // edge must lie beside an obstacle or on the ground's border.
                Assert.True(mesh.Raycast(free[i - 1], free[i], out var edge));
                Assert.True(_scene.World.CheckSphere(edge, radius + 0.06f) || !IsInside(edge));
            }

            for (var corner = 1; corner < _path.Count; corner++)
            {
                // The straight pieces of a path touch the corners, but nothing blocks them.
                Assert.False(mesh.Raycast(_path[corner - 1], _path[corner], out _));
                var (start, way) = (_path[corner - 1], _path[corner] - _path[corner - 1]);
                // Checks the same piece against the colliders themselves, with a sphere 0.02
                // thinner than the agent because the path may touch them.
                Assert.False(_scene.World.SphereCast(start, radius - 0.02f, way, out _, way.Length()));
            }
        }

        Assert.True(found > free.Count / 4);
    }

    private NavigationMesh Build(float radius = 0.5f)
    {
        var builder = new NavigationMeshBuilder { AgentRadius = radius };
        builder.AddGround(Vector2.Zero, new Vector2(20));
        builder.AddColliders(_scene.World);
        return builder.Build();
    }

    /// <summary>
    /// Points within 0.001 of the ground's border count as outside, which absorbs rounding in ray
    /// results.
    /// </summary>
    private static bool IsInside(Vector3 place) => place.X > 0.001f && place.Z > 0.001f && place.X < 19.999f && place.Z < 19.999f;

    private static float LengthOf(NavigationPath path)
    {
        var length = 0f;
        for (var i = 1; i < path.Count; i++)
            length += Vector3.Distance(path[i - 1], path[i]);

        return length;
    }

    /// <summary>
    /// Sums half the cross product of two sides, seen from above: (0, 0), (2, 0), (0, 2) give 2.
    /// The sign depends on the winding, so a triangle wound the other way would lower the sum and
    /// fail the comparison.
    /// </summary>
    private static float SizeOf(NavigationMesh mesh, int area)
    {
        var (vertices, indices, areas) = mesh.Triangulation;
        var size = 0f;
        for (var i = 0; i < areas.Length; i++)
        {
            var (a, b, c) = (vertices[indices[i * 3]], vertices[indices[i * 3 + 1]], vertices[indices[i * 3 + 2]]);
            if (areas[i] == area)
                size += ((b.X - a.X) * (c.Z - a.Z) - (b.Z - a.Z) * (c.X - a.X)) / 2;
        }

        return size;
    }
}
