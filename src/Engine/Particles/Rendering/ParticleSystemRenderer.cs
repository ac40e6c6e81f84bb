using System.Numerics;
using Engine.Rendering;

namespace Engine.Particles;

/// <summary>Draws the particles of the system on the same object, all of them in one call.</summary>
/// <remarks>Settings about light probes, light maps, motion vectors and masks are only kept: this renderer has none of these.</remarks>
public sealed partial class ParticleSystemRenderer : Renderer
{
    [Dependency] private partial RenderSystem Rendering { get; }
    [Dependency] private partial ParticleWorld World { get; }

    private ParticleSystem? _system;

    public ParticleSystemRenderer() => Shadows = ShadowCasting.Off;

    [Field(Alias = "mode")] public ParticleRenderMode RenderMode { get; set; }
    [Field] public ParticleAlignment Alignment { get; set; }
    [Field(Alias = "sort")] public ParticleSortMode SortMode { get; set; }

    /// <summary>Moves the whole system forwards or backwards in the order of drawing.</summary>
    [Field] public float SortingFudge { get; set; }

    /// <summary>How long stretched particles are, in widths.</summary>
    [Field] public float LengthScale { get; set; } = 2;

    /// <summary>How much longer stretched particles get with each unit a second.</summary>
    [Field] public float VelocityScale { get; set; }
    [Field] public float CameraVelocityScale { get; set; }

    /// <summary>The smallest and the largest size as a part of the picture's height.</summary>
    [Field] public float MinParticleSize { get; set; }
    [Field] public float MaxParticleSize { get; set; } = 2;

    /// <summary>Moves particles from their place, in sizes.</summary>
    [Field] public Vector3 Pivot { get; set; }

    /// <summary>The part of the particles that is mirrored, for each axis.</summary>
    [Field] public Vector3 Flip { get; set; }
    [Field] public bool AllowRoll { get; set; } = true;
    [Field] public List<Mesh?> Meshes { get; private set; } = [];
    [Field] public Material? TrailMaterial { get; set; }
    [Field] public List<ParticleVertexStream> Streams { get; private set; } = [];

    [Field] public float NormalDirection { get; set; } = 1;
    [Field] public float ShadowBias { get; set; }
    [Field] public MaskInteraction MaskInteraction { get; set; }
    [Field] public bool EnableGPUInstancing { get; set; } = true;
    [Field] public bool AllowOcclusionWhenDynamic { get; set; } = true;
    [Field] public MotionVectors MotionVectorGenerationMode { get; set; }
    [Field] public ProbeUsage LightProbeUsage { get; set; }
    [Field] public SceneObject? LightProbeProxyVolumeOverride { get; set; }
    [Field] public ProbeUsage ReflectionProbeUsage { get; set; }
    [Field] public Transform? ProbeAnchor { get; set; }
    [Field] public int LightmapIndex { get; set; } = -1;
    [Field] public Vector4 LightmapScaleOffset { get; set; }
    [Field] public int RealtimeLightmapIndex { get; set; } = -1;
    [Field] public Vector4 RealtimeLightmapScaleOffset { get; set; }
    [Field] public int RendererPriority { get; set; }
    [Field] public uint RenderingLayerMask { get; set; } = 1;

    public Mesh? Mesh
    {
        get => Meshes.Count > 0 ? Meshes[0] : null;
        set
        {
            Meshes.Clear();
            if (value.Exists())
                Meshes.Add(value);
        }
    }

    public ShadowCasting ShadowCastingMode { get => Shadows; set => Shadows = value; }
    public bool ReceiveShadows { get => ReceivesShadows; set => ReceivesShadows = value; }
    public string SortingLayerName { get => SortingLayer; set => SortingLayer = value; }

    /// <summary>The place of the sorting layer among all of them.</summary>
    public int SortingLayerID
    {
        get => Math.Max(0, Rendering.SortingLayers.IndexOf(SortingLayer));
        set => SortingLayer = Rendering.SortingLayers.Names[value];
    }

    public override Bounds Bounds
    {
        get
        {
            var system = System;
            return system.Exists() && system.ParticleCount > 0 ? system.Bounds : base.Bounds;
        }
    }

    private ParticleSystem? System => _system.Exists() ? _system : _system = SceneObject.GetComponent<ParticleSystem>();
}
