namespace Engine.Particles;

/// <summary>Two sets of custom values over a particle's life, for code and shaders that read the particles.</summary>
public sealed partial class CustomDataModule : ParticleModule
{
    [Field] public CustomData Custom1 { get; private set; } = new();
    [Field] public CustomData Custom2 { get; private set; } = new();

    public CustomData this[CustomDataStream stream] => stream == CustomDataStream.Custom1 ? Custom1 : Custom2;
}

public enum CustomDataStream
{
    Custom1,
    Custom2,
}
