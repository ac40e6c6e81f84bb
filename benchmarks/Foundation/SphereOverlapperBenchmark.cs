/*
 * Measures a sphere check whose radius changes with each call. Fill places the colliders and
 * subscribes Hear to all three events, and Check returns the running total of colliders that Hear
 * was given.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Physics;
using Game.Platform.Collections;
using Game.Platform.Physics;

namespace Benchmarks.Foundation;

/// <summary>One check of an aura with ten objects in range, one of which enters and leaves.</summary>
[MemoryDiagnoser]
public class SphereOverlapperBenchmark
{
    private readonly Runtime _runtime = new();
    private readonly SphereOverlapper _overlapper = new();
    private int _heard;
    private bool _isWide;

    [GlobalSetup]
    public void Fill()
    {
        _runtime.Enter();
        for (var i = 0; i < 10; i++)
        {
            var target = new SceneObject("Target");
            // The centres lie at 0, 0.6 and so on up to 5.4. With a radius of 0.1 the last target
            // begins at 5.3, outside a sphere of 5 but inside one of 6, while the ninth ends at
            // 4.9 and is inside both.
            target.Transform.Position = new Vector3(i * 0.6f, 0, 0);
            target.AddComponent<SphereCollider>().Radius = 0.1f;
        }

        _overlapper.OnEnter += Hear;
        _overlapper.OnStay += Hear;
        _overlapper.OnExit += Hear;
    }

    [Benchmark]
    public int Check()
    {
        // The first check is wide, so the last target enters on odd calls and leaves on even ones.
        _isWide = !_isWide;
        _overlapper.Check(Vector3.Zero, _isWide ? 6 : 5, LayerMask.All);
        return _heard;
    }

    private void Hear(ReadOnlySpan<Collider> colliders) => _heard += colliders.Length;
}
