/*
 * Goes through each IHintWeapon of the player's scene object and hides its hints, but only in the
 * process where the ability's player is the local one.
 */
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Abilities;

/// <summary>Lets the player no longer see where he aims.</summary>
public sealed partial class HideAllHintsNode : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.IsLocalPlayer)
            return;

        foreach (var hint in abilitySystem.SceneObject.Each<IHintWeapon>())
            hint.HideAllHints();
    }
}
