/*
 * Passes the fixed Enabled setting to the player's InertiaController, on server and clients alike;
 * a player without that component is left as he is.
 */
using Game.Match.Movement;

namespace Game.Match.Abilities;

/// <summary>Decides whether the player slides on ice.</summary>
public sealed partial class SetAffectedByInertiaNode : SingleExecutionAbilityNode
{
    [Field] public bool Enabled { get; set; }

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.GetComponent<InertiaController>() is { } inertia)
            inertia.SetAffectedByInertia(Enabled);
    }
}
