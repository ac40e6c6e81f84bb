/*
 * Measures how long it takes to build a navigation mesh and to query it. Prepare fills one runtime
 * with the colliders of PhysicsArena and keeps a finished mesh, which the query benchmarks share,
 * while Build makes a new mesh on each call. Queries start from points that Draw picks with a
 * fixed seed, on the ground plane where Y is 0.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Navigation;
using Engine.Physics;

namespace Benchmarks;

/// <summary>Building the navigation mesh of a full arena, and the queries of bots.</summary>
[MemoryDiagnoser]
public class NavigationBuild
{
    private readonly NavigationPath _path = new();
    private readonly Random _random = new(5);
    private readonly RandomSource _draws = new(5);
    private Runtime _runtime = null!;
    private NavigationMesh _mesh = null!;

    /// <summary>Length of the arena's sides in world units.</summary>
    [Params(200, 300)]
    public int Side { get; set; }

    [GlobalSetup]
    public void Prepare()
    {
        _runtime = new Runtime();
        _runtime.Enter();
        // Keeps the density of colliders equal for both sizes: 200 gives 1500 colliders and 300
        // gives 3375.
        PhysicsArena.Build(Side * Side * 3 / 80, Side);
        _mesh = Build();
    }

    [Benchmark]
    public NavigationMesh Build()
    {
        var builder = new NavigationMeshBuilder();
        builder.AddGround(Vector2.Zero, new Vector2(Side));
        builder.AddColliders(_runtime.Get<PhysicsWorld>());
        return builder.Build();
    }

    [Benchmark]
    public bool PathAcrossTheArena() => FindPath(Side);

    [Benchmark]
    public bool PathNearby() => FindPath(20);

    [Benchmark]
    public bool NearestPlace() => _mesh.FindNearest(Draw(Side), 10, out _);

    [Benchmark]
    public bool RayNearby()
    {
        // Starting 20 units short of the far sides keeps the end of the ray inside the arena.
        var from = Draw(Side - 20);
        return _mesh.Raycast(from, from + Draw(20), out _);
    }

    [Benchmark]
    public bool RandomPlace() => _mesh.FindRandomReachable(Draw(Side), _draws, out _);

    private Vector3 Draw(float span) => new(_random.NextSingle() * span, 0, _random.NextSingle() * span);

    private bool FindPath(float span)
    {
        // The start leaves room for the span, so the end can't leave the arena. With a span of the
        // whole side, Draw(0) puts the start in the corner at zero.
        var from = Draw(Side - span);
        var to = from + Draw(span);
        _mesh.FindNearest(from, 10, out from);
        _mesh.FindNearest(to, 10, out to);
        return _mesh.FindPath(from, to, _path);
    }
}
