/*
 * Adds the echidna's own animations to what PreparingRenderer does: it names the aiming animation,
 * fires a trigger when a special starts and begins a particle system when the passive skill is
 * shown. The base methods are called as well, so both parts have to stay.
 */
using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the echidna: it raises its quills while aiming, turns round to plant them, and puffs up when touched.</summary>
public sealed partial class EchidnaRenderer : PreparingRenderer
{
    private static readonly AnimatorName ActiveAiming = "ActiveAiming";
    private static readonly AnimatorName ActiveCraft = "ActiveCraft";

    [Field] private PooledParticleSystem? _passive;

    protected override AnimatorName Preparing => ActiveAiming;

    protected override float SecondsToTakeWeapon => 1.05f;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        SetTrigger(ActiveCraft);
        base.ShowSpecialAnim(properties);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        // Clears a trigger that the animator has not used yet, which could otherwise start the
        // planting after the special ended.
        ResetTrigger(ActiveCraft);
        base.EndSpecialAnim(properties);
    }

    public override void ShowPassiveAnim(SpecialProperties properties)
    {
        base.ShowPassiveAnim(properties);
        _passive.Begin();
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyLongReactionDelay);
}
