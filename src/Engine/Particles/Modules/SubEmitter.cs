namespace Engine.Particles;

/// <summary>A system that emits for the particles of another one.</summary>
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

/// <summary>The moment of a particle's life at which the other system emits.</summary>
public enum SubEmitterType
{
    /// <summary>From birth on, along the particle's way.</summary>
    Birth,
    Collision,
    Death,
    Trigger,
    Manual,
}

/// <summary>What new particles take over from the one that they come from.</summary>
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
