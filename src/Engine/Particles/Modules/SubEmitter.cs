namespace Engine.Particles;

/// <summary>A particle system that emits at the particles of another one.</summary>
public partial struct SubEmitter
{
    public SubEmitter()
    {
    }

    [Field] public ParticleSystem? System { get; set; }
    [Field] public SubEmitterType Type { get; set; }
    [Field] public SubEmitterProperties Properties { get; set; }
    [Field] public float EmitProbability { get; set; } = 1;
}

/// <summary>The moment in a particle's life at which the sub-emitter emits.</summary>
public enum SubEmitterType
{
    /// <summary>From birth on, all along the particle's path.</summary>
    Birth,
    Collision,
    Death,
    Trigger,
    Manual,
}

/// <summary>The properties that new particles inherit from the particle at which they are emitted.</summary>
[Flags]
public enum SubEmitterProperties
{
    None = 0,
    Color = 1,
    Size = 2,
    Rotation = 4,
    Lifetime = 8,
    Duration = 16,
}
