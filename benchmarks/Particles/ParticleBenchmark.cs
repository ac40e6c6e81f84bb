/*
 * Measures the processor's part of a frame with many live particles. Setup enters a runtime with a
 * device that draws nothing, adds a camera and ten systems, and runs frames until births and
 * deaths balance; the benchmark then runs one more frame at a time. AddSystems is also used by
 * ArenaFrameBenchmark and needs an entered runtime, because it creates scene objects.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Particles;
using Engine.Rendering;

namespace Benchmarks.Particles;

/// <summary>A frame with 3,000 live particles of ten systems that use the common modules, without the work of the graphics device.</summary>
[MemoryDiagnoser]
public class ParticleBenchmark
{
    private Runtime _runtime = null!;
    /// <summary>
    /// Kept in a field because the runtime has to stay entered between Setup and Cleanup, across
    /// all measured frames.
    /// </summary>
    private Runtime.Scope _scope;

    [Params(3000)]
    public int Particles { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        _runtime = new Runtime();
        _scope = _runtime.Enter();
        _runtime.Set<IRenderDevice>(new NullRenderDevice());
        new SceneObject("Camera").AddComponent<Camera>().Transform.Position = new Vector3(0, 2, -20);
        var systems = AddSystems(Particles);
        // After a few lifetimes, the number of particles is constant.
        for (var i = 0; i < 300; i++)
            _runtime.Frame(1 / 60.0);

        Console.WriteLine($"{systems.Sum(static system => system.ParticleCount)} live particles");
    }

    [GlobalCleanup]
    public void Cleanup()
    {
        // Leaves the runtime before it is disposed, the reverse of the order in Setup.
        _scope.Dispose();
        _runtime.Dispose();
    }

    [Benchmark]
    public void Frame() => _runtime.Frame(1 / 60.0);

    /// <summary>Adds ten systems that together keep the given number of particles alive.</summary>
    internal static List<ParticleSystem> AddSystems(int particles)
    {
        var systems = new List<ParticleSystem>();
        var material = new Material("Particle");
        for (var i = 0; i < 10; i++)
        {
            var made = new SceneObject("Effect");
            made.Transform.Position = new Vector3(i - 5, 0, 0);
            made.AddComponent<ParticleSystemRenderer>().SharedMaterial = material;
            // The division drops a remainder: 3000 particles give 300 for each system, but 3005 do
            // too.
            systems.Add(Start(made.AddComponent<ParticleSystem>(), particles / 10));
        }

        return systems;
    }

    private static ParticleSystem Start(ParticleSystem system, int count)
    {
        (system.Main.Loop, system.Main.StartSpeed, system.Main.StartSize) = (true, new MinMaxCurve(1, 3), new MinMaxCurve(0.2f, 0.5f));
        // The number of live particles settles at the rate times the lifetime, so a system holds
        // this count when its particles live for one second. The lifetime is left at its default
        // here.
        system.Emission.RateOverTime = count;
        system.Shape.Enabled = true;
        system.ForceOverLifetime.Enabled = true;
        system.ForceOverLifetime.Y = 2;
        system.LimitVelocityOverLifetime.Enabled = true;
        system.SizeOverLifetime.Enabled = true;
        // Size over the share of life that has passed: it grows from nothing to full at a fifth of
        // the life, then shrinks to nothing at the end.
        system.SizeOverLifetime.Size = MinMaxCurve.Parse("0:0 0.2:1 1:0");
        system.ColorOverLifetime.Enabled = true;
        system.ColorOverLifetime.Color = MinMaxGradient.Parse("0:#fff 0.5:#fa3 1:#f000");
        system.RotationOverLifetime.Enabled = true;
        system.RotationOverLifetime.Z = new MinMaxCurve(-90, 90);
        return system;
    }
}
