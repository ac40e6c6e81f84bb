/*
 * Filters targets by side before the inherited graph condition is read, so Execute in derived
 * nodes only sees targets that passed both.
 */
namespace Game.Match.Abilities;

/// <summary>Acts on allies, enemies or the player, as its condition says, and on every target that is no player.</summary>
public abstract partial class ConditionalTargetExecutionCallbackNode : ConditionalExecutionCallbackNode
{
    [Field(Alias = "targets")] public TargetCondition Condition { get; set; } = TargetCondition.Ally | TargetCondition.Enemy | TargetCondition.Self;

    public override void OnDamageDealt(IAbilityInstance origin, AffectedTarget target)
    {
        if (Counts(origin.AbilitySystemObject, target))
            base.OnDamageDealt(origin, target);
    }

    private bool Counts(AbilitySystem abilitySystem, AffectedTarget target)
    {
        // Condition does not apply here; only the empty default target is turned away.
        if (!target.PlayerController.Exists())
            return target.SceneObject.Exists();

        // Self is tested before the sides. A recorded WasAlly wins over the present side: a player
        // who entered as an ally and has since become an enemy still counts as Ally.
        return Condition.HasFlag(
            AbilitySystemUtils.IsSelf(abilitySystem, target.PlayerController) ? TargetCondition.Self
            : target.WasAlly ?? AbilitySystemUtils.IsAlly(abilitySystem, target.PlayerController) ? TargetCondition.Ally
            : TargetCondition.Enemy);
    }
}
