namespace Engine.Particles;

/// <summary>Lets particles bounce off planes or off the colliders of the scene.</summary>
public sealed partial class CollisionModule : ParticleModule
{
    /// <summary>The share of the speed against the surface with which a particle bounces back.</summary>
    [Field] public MinMaxCurve Bounce { get; set; } = 1;
    public float BounceMultiplier { get => Bounce.Scalar; set => Bounce = Bounce.WithScalar(value); }
    [Field] public float ColliderForce { get; set; }
    [Field] public LayerMask CollidesWith { get; set; } = LayerMask.All;

    /// <summary>The share of its speed that a particle loses at a collision.</summary>
    [Field] public MinMaxCurve Dampen { get; set; }
    public float DampenMultiplier { get => Dampen.Scalar; set => Dampen = Dampen.WithScalar(value); }
    [Field] public bool EnableDynamicColliders { get; set; } = true;

    /// <summary>The share of its lifetime that a particle loses at a collision.</summary>
    [Field] public MinMaxCurve LifetimeLoss { get; set; }
    public float LifetimeLossMultiplier { get => LifetimeLoss.Scalar; set => LifetimeLoss = LifetimeLoss.WithScalar(value); }
    [Field] public int MaxCollisionShapes { get; set; } = 256;
    [Field] public float MaxKillSpeed { get; set; } = 10000;
    [Field] public float MinKillSpeed { get; set; }
    [Field] public ParticleCollisionMode Mode { get; set; } = ParticleCollisionMode.Space;
    [Field] public bool MultiplyColliderForceByCollisionAngle { get; set; }
    [Field] public bool MultiplyColliderForceByParticleSize { get; set; }
    [Field] public bool MultiplyColliderForceByParticleSpeed { get; set; }
    [Field] public ParticleCollisionQuality Quality { get; set; }
    [Field] public float RadiusScale { get; set; } = 1;
    [Field] public bool SendCollisionMessages { get; set; }
    [Field] public ParticleCollisionType Type { get; set; } = ParticleCollisionType.World;
    [Field] public float VoxelSize { get; set; } = 0.5f;

    /// <summary>Transforms that each define a plane, which faces the transform's up direction.</summary>
    [Field] public List<Transform?> Planes { get; private set; } = [];
    public int MaxPlaneCount => Planes.Count;
}

/// <summary>The surfaces with which particles collide.</summary>
public enum ParticleCollisionType
{
    Planes,
    World,
}

/// <summary>Whether particles move in three dimensions or stay on a plane.</summary>
public enum ParticleCollisionMode
{
    Space,
    Flat,
}

/// <summary>The requested precision of collisions. It has no effect: the physics world is exact at every level.</summary>
public enum ParticleCollisionQuality
{
    High,
    Medium,
    Low,
}
