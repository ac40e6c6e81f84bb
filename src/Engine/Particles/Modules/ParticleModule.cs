namespace Engine.Particles;

/// <summary>A group of settings of a particle system; a module that content names is enabled.</summary>
public abstract partial class ParticleModule
{
    [Field] public bool Enabled { get; set; }
}
