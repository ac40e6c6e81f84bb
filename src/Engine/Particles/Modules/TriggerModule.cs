using Engine.Physics;

namespace Engine.Particles;

/// <summary>Acts on particles that enter, leave or stay in certain colliders.</summary>
public sealed partial class TriggerModule : ParticleModule
{
    [Field] public OverlapAction Enter { get; set; }
    [Field] public OverlapAction Exit { get; set; }
    [Field] public OverlapAction Inside { get; set; }
    [Field] public OverlapAction Outside { get; set; }
    [Field] public float RadiusScale { get; set; } = 1;
    [Field] public List<Collider?> Colliders { get; private set; } = [];
    public int MaxColliderCount => Colliders.Count;
}

/// <summary>The effect of a collider on a particle; a callback runs once a step for all particles together.</summary>
public enum OverlapAction
{
    Ignore,
    Kill,
    Callback,
}
