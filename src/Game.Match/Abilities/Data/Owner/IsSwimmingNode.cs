/*
 * Reports whether the ability's owner is swimming.
 */
namespace Game.Match.Abilities;

/// <summary>Whether the player swims.</summary>
public sealed partial class IsSwimmingNode : ComputedDataNode<bool>
{
    /// <summary>
    /// The pattern gives false if MovementController is null.
    /// </summary>
    protected override bool Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.AbilitySystemObject.MovementController is { IsSwimming: true };
}
