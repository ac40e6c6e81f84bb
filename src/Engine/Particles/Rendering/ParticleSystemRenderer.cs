using System.Numerics;
using Engine.Rendering;

namespace Engine.Particles;

/// <summary>Draws the particles of the system on the same object in one draw call.</summary>
/// <remarks>Settings for light probes, light maps, motion vectors and masks are stored but have no effect.</remarks>
public sealed partial class ParticleSystemRenderer : Renderer
{
    [Dependency] private partial RenderSystem Rendering { get; }
    [Dependency] private partial ParticleWorld World { get; }

    private ParticleSystem? _system;

    public ParticleSystemRenderer() => Shadows = ShadowCasting.Off;

    [Field(Alias = "mode")] public ParticleRenderMode RenderMode { get; set; }
    [Field] public ParticleAlignment Alignment { get; set; }
    [Field(Alias = "sort")] public ParticleSortMode SortMode { get; set; }

    /// <summary>Moves the whole system forwards or backwards in the drawing order.</summary>
    [Field] public float SortingFudge { get; set; }

    /// <summary>The length of stretched particles as a multiple of their width.</summary>
    [Field] public float LengthScale { get; set; } = 2;

    /// <summary>Additional length of stretched particles, in seconds of their movement.</summary>
    [Field] public float VelocityScale { get; set; }
    [Field] public float CameraVelocityScale { get; set; }

    /// <summary>The smallest and the largest size, as a share of the screen's height.</summary>
    [Field] public float MinParticleSize { get; set; }
    [Field] public float MaxParticleSize { get; set; } = 2;

    /// <summary>Offset from the particle's place, as a multiple of its size.</summary>
    [Field] public Vector3 Pivot { get; set; }

    /// <summary>The share of the particles that are mirrored, for each axis.</summary>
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

    /// <summary>The index of the sorting layer.</summary>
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
