namespace Engine.Particles;

/// <summary>Two free sets of values over a particle's life, for whoever reads the particles.</summary>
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
