namespace Engine.Particles;

/// <summary>Lets particles bounce off planes or off the colliders of the scene.</summary>
public sealed partial class CollisionModule : ParticleModule
{
    /// <summary>The part of the speed against the surface that comes back.</summary>
    [Field] public MinMaxCurve Bounce { get; set; } = 1;
    public float BounceMultiplier { get => Bounce.Scalar; set => Bounce = Bounce.WithScalar(value); }
    [Field] public float ColliderForce { get; set; }
    [Field] public LayerMask CollidesWith { get; set; } = LayerMask.All;

    /// <summary>The part of the speed that a touch takes.</summary>
    [Field] public MinMaxCurve Dampen { get; set; }
    public float DampenMultiplier { get => Dampen.Scalar; set => Dampen = Dampen.WithScalar(value); }
    [Field] public bool EnableDynamicColliders { get; set; } = true;

    /// <summary>The part of their life that a touch takes.</summary>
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

    /// <summary>A plane lies on its transform and faces its up direction.</summary>
    [Field] public List<Transform?> Planes { get; private set; } = [];
    public int MaxPlaneCount => Planes.Count;
}

/// <summary>What particles bounce off.</summary>
public enum ParticleCollisionType
{
    Planes,
    World,
}

/// <summary>Whether particles keep to a plane while they bounce.</summary>
public enum ParticleCollisionMode
{
    Space,
    Flat,
}

/// <summary>How exactly an effect wants its collisions; the physics world answers exactly at every level.</summary>
public enum ParticleCollisionQuality
{
    High,
    Medium,
    Low,
}
