/*
 * Adds a lift on water to the shell pose of PosingRenderer. The overrides call the base method
 * first and read IsPosing only afterwards, to decide whether the shell rises or sinks. Death and
 * reset ground it whatever the pose.
 */
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the turtle: it hides in its shell, which floats on water.</summary>
public sealed partial class TurtleRenderer : PosingRenderer
{
    private const float SecondsToFloat = 0.3f;

    /// <summary>Extra height of the shell above the water, in world units.</summary>
    [Field] private float _buoyancy = 0.3f;

    private CharacterLift _lift = null!;

    public override string? Deflection => IsPosing ? "ShellRicochet" : null;

    protected override string Pose => ImmunitySpecialObserver.Special;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        base.ShowSpecialAnim(properties);
        // On land the shell keeps its height; on water it rises by 0.3 units within 0.3 seconds by
        // default.
        if (IsPosing && IsOnWater)
            _lift.MoveTo(_buoyancy, SecondsToFloat);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        base.EndSpecialAnim(properties);
        // The shell sinks wherever the turtle is by then, so it cannot stay raised after leaving
        // the water.
        if (!IsPosing)
            _lift.MoveTo(0, SecondsToFloat);
    }

    public override void OnDeath()
    {
        base.OnDeath();
        _lift.Ground();
    }

    public override void ResetState()
    {
        base.ResetState();
        _lift.Ground();
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        _lift = new CharacterLift(this);
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);
}
