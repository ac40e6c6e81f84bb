using Engine.Rendering;

namespace Engine.Particles;

/// <summary>Updates all particle systems and trails of a runtime, once a frame after all objects have moved.</summary>
public sealed class ParticleWorld : IRuntimeService
{
    private readonly List<ParticleSystem> _systems = [];
    private readonly List<TrailRenderer> _trails = [];
    private ParticleRandom _seeds = new(0x7415C0DE);
    private Runtime _runtime = null!;
    private Mesh? _quad;
    private Material? _glow;

    /// <summary>Whether particles are simulated. Without a screen they are off, and systems only keep their time.</summary>
    public bool HasParticles { get; set; } = true;

    internal List<ParticleForceField> ForceFields { get; } = [];

    /// <summary>The square mesh of flat particles.</summary>
    internal Mesh Quad => _quad.Exists() ? _quad : _quad = MeshShapes.Quad();

    /// <summary>The material of the lights that particles carry.</summary>
    internal Material Glow => _glow.Exists() ? _glow : _glow = MakeGlow();

    public void Attach(Runtime runtime)
    {
        _runtime = runtime;
        runtime.Loop.On(FramePhase.LateUpdate, Run, order: 100);
    }

    internal uint NextSeed() => _seeds.NextSeed();
    internal void Add(ParticleSystem system) => _systems.Add(system);
    internal void Remove(ParticleSystem system) => _systems.Remove(system);
    internal void Add(TrailRenderer trail) => _trails.Add(trail);
    internal void Remove(TrailRenderer trail) => _trails.Remove(trail);

    private static Material MakeGlow()
    {
        var glow = new Material("Particle") { Name = "Glow" };
        glow.EnableKeyword("GLOW");
        // Light is added to the colours below it.
        glow.SetFloat(ShaderProperty.DestinationBlend, 1);
        return glow;
    }

    private void Run()
    {
        var time = _runtime.Time;
        var hasCameras = _runtime.Find<IRenderDevice>() != null;
        // A system that ends may remove itself or others from the list.
        for (var i = _systems.Count - 1; i >= 0; i--)
        {
            if (i < _systems.Count)
                _systems[i].RunFrame(time.Delta, time.UnscaledDelta, !hasCameras || _systems[i].IsWatched);
        }

        foreach (var trail in _trails)
            trail.Follow(time.Now);
    }
}
