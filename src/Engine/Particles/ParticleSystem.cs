using Engine.Physics;

namespace Engine.Particles;

/// <summary>Emits and moves many short-lived particles; a <see cref="ParticleSystemRenderer"/> on the same object draws them.</summary>
/// <remarks>All settings are plain data: they can be read, written and copied at any time.</remarks>
public sealed partial class ParticleSystem : Component
{
    [Dependency] private partial PhysicsWorld Physics { get; }
    [Dependency] private partial ParticleWorld World { get; }

    [Field] public MainModule Main { get; private set; } = new();
    [Field] public EmissionModule Emission { get; private set; } = new() { Enabled = true };
    [Field] public ShapeModule Shape { get; private set; } = new();
    [Field] public VelocityOverLifetimeModule VelocityOverLifetime { get; private set; } = new();
    [Field] public LimitVelocityOverLifetimeModule LimitVelocityOverLifetime { get; private set; } = new();
    [Field] public InheritVelocityModule InheritVelocity { get; private set; } = new();
    [Field] public ForceOverLifetimeModule ForceOverLifetime { get; private set; } = new();
    [Field] public ColorOverLifetimeModule ColorOverLifetime { get; private set; } = new();
    [Field] public ColorBySpeedModule ColorBySpeed { get; private set; } = new();
    [Field] public SizeOverLifetimeModule SizeOverLifetime { get; private set; } = new();
    [Field] public SizeBySpeedModule SizeBySpeed { get; private set; } = new();
    [Field] public RotationOverLifetimeModule RotationOverLifetime { get; private set; } = new();
    [Field] public RotationBySpeedModule RotationBySpeed { get; private set; } = new();
    [Field] public ExternalForcesModule ExternalForces { get; private set; } = new();
    [Field] public NoiseModule Noise { get; private set; } = new();
    [Field] public CollisionModule Collision { get; private set; } = new();
    [Field] public TriggerModule Trigger { get; private set; } = new();
    [Field] public SubEmittersModule SubEmitters { get; private set; } = new();
    [Field] public TextureSheetAnimationModule TextureSheetAnimation { get; private set; } = new();
    [Field] public LightsModule Lights { get; private set; } = new();
    [Field] public TrailModule Trails { get; private set; } = new();
    [Field] public CustomDataModule CustomData { get; private set; } = new();

    /// <summary>Whether each start uses a new random seed; otherwise the effect always looks the same.</summary>
    [Field] public bool UseAutoRandomSeed { get; set; } = true;

    /// <summary>The seed of all random numbers in the system.</summary>
    [Field] public uint RandomSeed { get; set; }

    internal ParticleBuffer Particles { get; } = new();

    /// <summary>False when no camera sees the renderer.</summary>
    internal bool IsWatched => !Main.IsPlaying || SceneObject.GetComponent<ParticleSystemRenderer>() is not { } renderer || renderer.IsVisible || _total < 0.1f;

    private protected override void OnStateChanged(bool on)
    {
        base.OnStateChanged(on);
        if (on)
            World.Add(this);
        else
            World.Remove(this);
    }

    protected override void OnEnable()
    {
        if (Main.PlayOnAwake)
            Play(withChildren: false);
    }

    protected override void OnDisable() => StopAndClear();
}
