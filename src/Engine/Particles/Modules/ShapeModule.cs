using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Particles;

/// <summary>The shape on which particles start, and their initial directions.</summary>
public sealed partial class ShapeModule : ParticleModule
{
    [Field] public bool AlignToDirection { get; set; }

    /// <summary>The angle between the axis of a cone and its side, in degrees.</summary>
    [Field] public float Angle { get; set; } = 25;

    /// <summary>The part of the circle that emits, in degrees from +X towards +Y.</summary>
    [Field] public float Arc { get; set; } = 360;
    [Field] public ShapeSpread ArcMode { get; set; }
    [Field] public MinMaxCurve ArcSpeed { get; set; } = 1;
    public float ArcSpeedMultiplier { get => ArcSpeed.Scalar; set => ArcSpeed = ArcSpeed.WithScalar(value); }

    /// <summary>Restricts particles to steps along the arc, each this share of its length; 0 for no steps.</summary>
    [Field] public float ArcSpread { get; set; }
    [Field] public Vector3 BoxThickness { get; set; }
    [Field] public float DonutRadius { get; set; } = 0.2f;
    [Field] public float Length { get; set; } = 5;
    [Field] public Mesh? Mesh { get; set; }
    [Field] public int MeshMaterialIndex { get; set; }
    [Field] public MeshRenderer? MeshRenderer { get; set; }
    [Field] public MeshShapePart MeshShapeType { get; set; }
    [Field] public ShapeSpread MeshSpawnMode { get; set; }
    [Field] public MinMaxCurve MeshSpawnSpeed { get; set; } = 1;
    public float MeshSpawnSpeedMultiplier { get => MeshSpawnSpeed.Scalar; set => MeshSpawnSpeed = MeshSpawnSpeed.WithScalar(value); }
    [Field] public float MeshSpawnSpread { get; set; }
    [Field] public float NormalOffset { get; set; }
    [Field] public Vector3 Position { get; set; }
    [Field] public float Radius { get; set; } = 1;
    [Field] public ShapeSpread RadiusMode { get; set; }
    [Field] public MinMaxCurve RadiusSpeed { get; set; } = 1;
    public float RadiusSpeedMultiplier { get => RadiusSpeed.Scalar; set => RadiusSpeed = RadiusSpeed.WithScalar(value); }
    [Field] public float RadiusSpread { get; set; }

    /// <summary>The share of the radius that emits, from the outside; 0 for the edge alone.</summary>
    [Field] public float RadiusThickness { get; set; } = 1;
    [Field] public float RandomDirectionAmount { get; set; }
    [Field] public float RandomPositionAmount { get; set; }

    /// <summary>Degrees about X, Y and Z.</summary>
    [Field] public Vector3 Rotation { get; set; }
    [Field] public Vector3 Scale { get; set; } = Vector3.One;
    [Field(Alias = "type")] public ParticleShape ShapeType { get; set; }
    [Field] public SkinnedMeshRenderer? SkinnedMeshRenderer { get; set; }

    /// <summary>How far directions turn away from the centre, from 0 to 1.</summary>
    [Field] public float SphericalDirectionAmount { get; set; }
    [Field] public Sprite? Sprite { get; set; }
    [Field] public SpriteRenderer? SpriteRenderer { get; set; }
    [Field] public Texture? Texture { get; set; }
    [Field] public bool TextureAlphaAffectsParticles { get; set; } = true;
    [Field] public bool TextureBilinearFiltering { get; set; } = true;
    [Field] public ShapeTextureChannel TextureClipChannel { get; set; }
    [Field] public float TextureClipThreshold { get; set; }
    [Field] public bool TextureColorAffectsParticles { get; set; } = true;
    [Field] public int TextureUVChannel { get; set; }
    [Field] public bool UseMeshColors { get; set; } = true;
    [Field] public bool UseMeshMaterialIndex { get; set; }
}

/// <summary>The shapes of emitters; flat ones lie in the XY plane.</summary>
public enum ParticleShape
{
    Cone,
    ConeVolume,
    Sphere,
    Hemisphere,
    Circle,
    Donut,
    Box,
    BoxShell,
    BoxEdge,
    Rectangle,
    Edge,
    Mesh,
    MeshRenderer,
    SkinnedMeshRenderer,
    Sprite,
    SpriteRenderer,
}

/// <summary>The order in which particles are spread along an arc, an edge or a mesh.</summary>
public enum ShapeSpread
{
    Random,
    Loop,
    PingPong,
    BurstSpread,
}

/// <summary>The parts of a mesh that emit.</summary>
public enum MeshShapePart
{
    Vertex,
    Edge,
    Triangle,
}

/// <summary>The channel of a texture that decides whether a place emits.</summary>
public enum ShapeTextureChannel
{
    Red,
    Green,
    Blue,
    Alpha,
}
