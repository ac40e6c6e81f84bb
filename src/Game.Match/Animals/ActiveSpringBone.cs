/*
 * Fades the weight of a spring bone simulation in while the animator's movement parameters are not
 * zero, and out when both are. Start finds or adds the simulation; without an animator,
 * FixedUpdate does nothing.
 */
using Engine.Animation;

namespace Game.Match.Animals;

/// <summary>Makes an animal's ears and tail swing while it moves and come to rest when it stops.</summary>
public sealed partial class ActiveSpringBone : Behaviour
{
    private const float SpeedLerp = 7.5f;
    private const float NoWeight = 0.005f;
    private const float FullWeight = 0.955f;

    private static readonly AnimatorName Horizontal = "Horizontal";
    private static readonly AnimatorName Vertical = "Vertical";

    private Animator? _mecanim;
    private SpringBones? _dynamic;

    protected override void Start()
    {
        _mecanim = GetComponentInChildren<Animator>();
        if (!_mecanim.Exists())
            return;

        _dynamic = _mecanim.GetComponent<SpringBones>() is { } own ? own : _mecanim.AddComponent<SpringBones>();
        _dynamic.Weight = 0;
    }

    protected override void FixedUpdate()
    {
        if (!_mecanim.Exists() || !_dynamic.Exists())
            return;

        var isRunning = _mecanim.GetFloat(Horizontal) != 0 || _mecanim.GetFloat(Vertical) != 0;
        var weight = _dynamic.Weight;
        weight = weight > FullWeight ? 1 : weight < NoWeight ? 0 : weight;
        // With a fixed step of 0.02 s each step covers 15% of the gap: 0, 0.15, 0.2775. The gap
        // never closes by itself, hence the snapping above. A step must cover more than 0.045, or
        // a full weight would snap back to 1 after stopping.
        _dynamic.Weight = weight + ((isRunning ? 1 : 0) - weight) * Math.Clamp(SpeedLerp * Runtime.Current.Time.FixedStep, 0, 1);
    }
}
