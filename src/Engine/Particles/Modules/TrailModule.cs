namespace Engine.Particles;

/// <summary>Draws a ribbon behind each particle, or one through all of them.</summary>
public sealed partial class TrailModule : ParticleModule
{
    [Field] public bool AttachRibbonsToTransform { get; set; }
    [Field] public MinMaxGradient ColorOverLifetime { get; set; } = Color.White;
    [Field(Alias = "color")] public MinMaxGradient ColorOverTrail { get; set; } = Color.White;
    [Field] public bool DieWithParticles { get; set; } = true;
    [Field] public bool GenerateLightingData { get; set; }
    [Field] public bool InheritParticleColor { get; set; } = true;

    /// <summary>The lifetime of a point of the ribbon, as a share of the particle's lifetime.</summary>
    [Field] public MinMaxCurve Lifetime { get; set; } = 1;
    public float LifetimeMultiplier { get => Lifetime.Scalar; set => Lifetime = Lifetime.WithScalar(value); }
    [Field] public float MinVertexDistance { get; set; } = 0.2f;
    [Field] public ParticleTrailMode Mode { get; set; }

    /// <summary>The share of the particles that have a ribbon.</summary>
    [Field] public float Ratio { get; set; } = 1;
    [Field] public int RibbonCount { get; set; } = 1;
    [Field] public float ShadowBias { get; set; } = 0.5f;
    [Field] public bool SizeAffectsLifetime { get; set; }
    [Field] public bool SizeAffectsWidth { get; set; } = true;
    [Field] public bool SplitSubEmitterRibbons { get; set; }
    [Field] public TrailTextureMode TextureMode { get; set; }
    [Field(Alias = "width")] public MinMaxCurve WidthOverTrail { get; set; } = 1;
    public float WidthOverTrailMultiplier { get => WidthOverTrail.Scalar; set => WidthOverTrail = WidthOverTrail.WithScalar(value); }
    [Field] public bool WorldSpace { get; set; }
}

/// <summary>Whether ribbons follow single particles or join them.</summary>
public enum ParticleTrailMode
{
    PerParticle,
    Ribbon,
}

/// <summary>How a texture is mapped to a ribbon.</summary>
public enum TrailTextureMode
{
    Stretch,
    Tile,
    DistributePerSegment,
    RepeatPerSegment,
}
