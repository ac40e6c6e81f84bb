using System.Numerics;

namespace Engine.Particles;

/// <summary>The length of the effect, the space of its particles, and their initial values.</summary>
public sealed partial class MainModule
{
    [Field] public ParticleCulling CullingMode { get; set; }
    [Field] public Transform? CustomSimulationSpace { get; set; }
    [Field] public EmitterVelocityMode EmitterVelocityMode { get; set; }

    /// <summary>The share of the particles that rotate in the opposite direction.</summary>
    [Field] public float FlipRotation { get; set; }

    /// <summary>Factor on the world's gravity.</summary>
    [Field(Alias = "gravity")] public MinMaxCurve GravityModifier { get; set; }
    public float GravityModifierMultiplier { get => GravityModifier.Scalar; set => GravityModifier = GravityModifier.WithScalar(value); }
    [Field] public bool Loop { get; set; }
    [Field] public int MaxParticles { get; set; } = 1000;
    [Field] public bool PlayOnAwake { get; set; } = true;
    [Field] public bool Prewarm { get; set; }

    /// <summary>The part of their life, from 0 to 1, that old particles repeat until new ones replace them.</summary>
    [Field] public Vector2 RingBufferLoopRange { get; set; } = Vector2.UnitY;
    [Field] public RingBufferMode RingBufferMode { get; set; }
    [Field] public ParticleScalingMode ScalingMode { get; set; }
    [Field(Alias = "space")] public SimulationSpace SimulationSpace { get; set; }
    [Field] public float SimulationSpeed { get; set; } = 1;
    [Field(Alias = "color")] public MinMaxGradient StartColor { get; set; } = Color.White;
    [Field(Alias = "delay")] public MinMaxCurve StartDelay { get; set; }
    public float StartDelayMultiplier { get => StartDelay.Scalar; set => StartDelay = StartDelay.WithScalar(value); }
    [Field(Alias = "lifetime")] public MinMaxCurve StartLifetime { get; set; } = 1;
    public float StartLifetimeMultiplier { get => StartLifetime.Scalar; set => StartLifetime = StartLifetime.WithScalar(value); }

    /// <summary>Initial rotation in degrees.</summary>
    [Field(Alias = "startRotationZ")] public MinMaxCurve StartRotation { get; set; }

    /// <summary>Whether the rotations for three axes apply instead of the single one.</summary>
    [Field] public bool StartRotation3D { get; set; }
    public float StartRotationMultiplier { get => StartRotation.Scalar; set => StartRotation = StartRotation.WithScalar(value); }
    [Field] public MinMaxCurve StartRotationX { get; set; }
    [Field] public MinMaxCurve StartRotationY { get; set; }
    public float StartRotationYMultiplier { get => StartRotationY.Scalar; set => StartRotationY = StartRotationY.WithScalar(value); }
    [Field(Alias = "size")] public MinMaxCurve StartSize { get; set; } = 1;

    /// <summary>Whether the sizes for three axes apply instead of the single one.</summary>
    [Field] public bool StartSize3D { get; set; }
    public float StartSizeMultiplier { get => StartSize.Scalar; set => StartSize = StartSize.WithScalar(value); }
    public float StartSizeXMultiplier { get => StartSize.Scalar; set => StartSize = StartSize.WithScalar(value); }
    [Field] public MinMaxCurve StartSizeY { get; set; } = 1;
    public float StartSizeYMultiplier { get => StartSizeY.Scalar; set => StartSizeY = StartSizeY.WithScalar(value); }
    [Field] public MinMaxCurve StartSizeZ { get; set; } = 1;
    public float StartSizeZMultiplier { get => StartSizeZ.Scalar; set => StartSizeZ = StartSizeZ.WithScalar(value); }
    [Field(Alias = "speed")] public MinMaxCurve StartSpeed { get; set; }
    public float StartSpeedMultiplier { get => StartSpeed.Scalar; set => StartSpeed = StartSpeed.WithScalar(value); }
    [Field] public ParticleStopAction StopAction { get; set; }
    [Field] public bool UseUnscaledTime { get; set; }

    public MinMaxCurve StartRotationZ { get => StartRotation; set => StartRotation = value; }
    public float StartRotationZMultiplier { get => StartRotationMultiplier; set => StartRotationMultiplier = value; }

    /// <summary>Seconds of one loop; it can be changed only while the system is stopped.</summary>
    [Field]
    public float Duration
    {
        get => _duration;
        set
        {
            if (IsPlaying && value != _duration)
                Log.Error("The duration of a particle system cannot change while it plays.");
            else
                _duration = MathF.Max(value, 0.05f);
        }
    }

    internal bool IsPlaying { get; set; }

    private float _duration = 1;
}

/// <summary>The space relative to which particles stay when their emitter moves.</summary>
public enum SimulationSpace
{
    Local,
    World,
    Custom,
}

/// <summary>
/// The scale that applies to the particles: that of the object with all its parents, its own alone, or none except for the emitter's shape.
/// </summary>
public enum ParticleScalingMode
{
    Hierarchy,
    Local,
    Shape,
}

/// <summary>Whether the emitter's velocity is taken from its movement or from its body.</summary>
public enum EmitterVelocityMode
{
    Transform,
    Rigidbody,
}

/// <summary>What happens to particles at the end of their life: they disappear, or stay until new ones replace them.</summary>
public enum RingBufferMode
{
    Disabled,
    PauseUntilReplaced,
    LoopUntilReplaced,
}

/// <summary>The behaviour of a system while no camera sees it.</summary>
public enum ParticleCulling
{
    /// <summary>Looping systems pause, others continue.</summary>
    Automatic,
    PauseAndCatchup,
    Pause,
    AlwaysSimulate,
}

/// <summary>What happens to the object once its system has stopped and no particle is left.</summary>
public enum ParticleStopAction
{
    None,
    Disable,
    Destroy,
    Callback,
}
