namespace Engine.Particles;

/// <summary>One aspect of a particle system with its settings; naming it in content switches it on.</summary>
public abstract partial class ParticleModule
{
    [Field] public bool Enabled { get; set; }
}
