/*
 * Measures the replay of many physics steps at once, and single queries among the same bodies.
 * Build turns off automatic steps, fills an arena with 1500 colliders and adds 60 characters, so
 * the world moves only when Replay steps it. The benchmarks share _tick, which turns the runners
 * in Replay and picks the next body for the queries.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Physics;

namespace Benchmarks;

/// <summary>A client's largest correction: 40 steps in one tick, in a full arena where all characters run.</summary>
[MemoryDiagnoser]
public class PhysicsReplay
{
    private const int Characters = 60;
    private const int Steps = 40;

    private readonly Rigidbody[] _bodies = new Rigidbody[Characters];
    /// <summary>
    /// Room for the results of OverlapSphere, reused so that the query needs no new array.
    /// </summary>
    private readonly Collider[] _found = new Collider[50];
    private Runtime _runtime = null!;
    private PhysicsWorld _world = null!;
    private int _tick;

    /// <summary>The number of running characters; the others stand.</summary>
    [Params(1, Characters)]
    public int Running { get; set; }

    [GlobalSetup]
    public void Build()
    {
        _runtime = new Runtime();
        _runtime.Enter();
        _world = _runtime.Get<PhysicsWorld>();
        _world.StepsAutomatically = false;
        PhysicsArena.Build(1500);
        var random = new Random(3);
        for (var i = 0; i < Characters; i++)
        {
            // Keeps the characters at least 10 units away from the sides of the arena, which is
            // 200 units long by default.
            var character = new SceneObject("Character") { Transform = { Position = new Vector3(random.NextSingle() * 180 + 10, 0, random.NextSingle() * 180 + 10) } };
            character.AddComponent<CapsuleCollider>().Center = new Vector3(0, 1, 0);
            _bodies[i] = character.AddComponent<Rigidbody>();
            _bodies[i].Detection = CollisionDetection.Continuous;
        }
    }

    [Benchmark]
    public void Replay()
    {
        _tick++;
        _world.PushTransforms();
        for (var step = 0; step < Steps; step++)
        {
            for (var i = 0; i < Running; i++)
            {
                // The integer division changes the heading every ten steps, so a replay has four
                // headings, 0.7 radians apart. Adding i gives each runner its own direction.
                var (sin, cos) = MathF.SinCos(i + (_tick + step / 10) * 0.7f);
                _bodies[i].Velocity = new Vector3(sin, 0, cos) * 5;
            }

            // 40 steps of 0.05 seconds simulate two seconds in one call.
            _world.Step(0.05f);
        }
    }

    [Benchmark]
    public int OverlapSphere() => _world.OverlapSphere(_bodies[_tick++ % Characters].Position, 6, _found);

    /// <summary>
    /// The ray starts one unit above the body's position, at the height of the capsule's center,
    /// and not on the ground.
    /// </summary>
    [Benchmark]
    public bool Raycast() => _world.Raycast(_bodies[_tick++ % Characters].Position + Vector3.UnitY, Vector3.UnitX, out _, 40);
}
