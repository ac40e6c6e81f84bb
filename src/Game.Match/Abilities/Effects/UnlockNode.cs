using Game.Match.Weapons;

namespace Game.Match.Abilities;

/// <summary>Gives back what a lock of the same origin took.</summary>
public sealed partial class UnlockNode : LockableNodeBase
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => Unlock(abilitySystem);
}
