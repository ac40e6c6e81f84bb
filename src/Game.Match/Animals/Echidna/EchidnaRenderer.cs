using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>The echidna bristles while it takes aim, turns round to plant its quills, and puffs itself up when somebody touches it.</summary>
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
