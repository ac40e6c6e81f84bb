/*
 * Measures the processor's share of a frame: Setup fills one runtime with a scene and a
 * NullRenderDevice, and Frame steps that same scene over and over. Setup gathers the animals'
 * bones once in _moving, so the measured method only turns them and advances the runtime, which
 * lives until Cleanup.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Benchmarks.Particles;
using Engine.Rendering;
using Engine.Sculpting;
using Game.Match.Animals;

namespace Benchmarks.Rendering;

/// <summary>One frame without the graphics device: 30 moving animals among 2,000 props and 3,000 particles, with shadows.</summary>
[MemoryDiagnoser]
public class FrameBenchmark
{
    private readonly List<Transform> _moving = [];
    private Runtime _runtime = null!;

    [GlobalSetup]
    public void Setup()
    {
        _runtime = new Runtime();
        using var scope = _runtime.Enter();
        _runtime.Set<IRenderDevice>(new NullRenderDevice());
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.FieldOfView = 35;
        camera.Transform.Position = new Vector3(0, 16, -16);
        camera.Transform.LookAt(Vector3.Zero);

        string[] animals = ["Lion", "Elephant", "Frog", "Crocodile", "Fox", "Penguin", "Rhino", "Owl"];
        string[] props = ["Oak", "Pine", "Bush", "GrassTuft", "Flowers", "Rock", "Mushroom", "Crate"];
        for (var i = 0; i < 30; i++)
        {
            var animal = Create(animals[i % animals.Length], i, 30, 12);
            // Looking bones up by name here keeps that cost out of Frame. A bone missing from a
            // model would enter the list as null and make Frame fail.
            foreach (var bone in AnimalSkeleton.Bones)
                _moving.Add(animal.FindDeep(bone.Name)!);
        }

        for (var i = 0; i < 2000; i++)
            Create(props[i % props.Length], i, 2000, 60);

        ParticleBenchmark.AddSystems(3000);
        for (var i = 0; i < 120; i++)
            _runtime.Frame(1 / 60.0);
    }

    [GlobalCleanup]
    public void Cleanup() => _runtime.Dispose();

    [Benchmark]
    public void Frame()
    {
        var turn = Rotation.FromEuler(0, 0, (float)Math.Sin(_runtime.Time.Now) * 20);
        foreach (var bone in _moving)
            bone.LocalRotation = turn;

        _runtime.Frame(1 / 60.0);
    }

    /// <summary>
    /// Call it only inside an entered runtime, because it loads through Runtime.Current.
    /// </summary>
    private static Transform Create(string model, int index, int count, float size)
    {
        var created = Runtime.Current.Get<AssetDatabase>().Load<Model>(model)!.Create().Transform;
        // A spiral with the golden angle distributes any number of objects evenly over a disc.
        var (sin, cos) = MathF.SinCos(index * 2.39996f);
        // The root keeps the density even: with count 2000 and size 60, index 0 lands in the
        // centre and index 500 at 60 * sqrt(0.25) = 30.
        created.Position = new Vector3(cos, 0, sin) * (size * MathF.Sqrt(index / (float)count));
        return created;
    }
}
