using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Navigation;
using Engine.Physics;

namespace Benchmarks;

/// <summary>The navigation mesh of a full arena, and the ways that bots look for on it.</summary>
[MemoryDiagnoser]
public class NavigationBuild
{
    private readonly NavigationPath _path = new();
    private readonly Random _random = new(5);
    private Runtime _runtime = null!;
    private NavigationMesh _mesh = null!;

    [GlobalSetup]
    public void Prepare()
    {
        _runtime = new Runtime();
        _runtime.Enter();
        PhysicsArena.Build(1500);
        _mesh = Build();
    }

    [Benchmark]
    public NavigationMesh Build()
    {
        var builder = new NavigationMeshBuilder();
        builder.AddGround(Vector2.Zero, new Vector2(200));
        builder.AddColliders(_runtime.Get<PhysicsWorld>());
        return builder.Build();
    }

    [Benchmark]
    public bool PathAcrossTheArena() => FindPath(200);

    [Benchmark]
    public bool PathNearby() => FindPath(20);

    private bool FindPath(float span)
    {
        var from = new Vector3(_random.NextSingle() * (200 - span), 0, _random.NextSingle() * (200 - span));
        var to = from + new Vector3(_random.NextSingle() * span, 0, _random.NextSingle() * span);
        _mesh.FindNearest(from, 10, out from);
        _mesh.FindNearest(to, 10, out to);
        return _mesh.FindPath(from, to, _path);
    }
}
