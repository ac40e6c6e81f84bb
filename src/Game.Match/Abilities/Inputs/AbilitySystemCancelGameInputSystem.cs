using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Abilities;

/// <summary>Ends the run of a special early because its player wants it, once in each program.</summary>
public sealed class AbilitySystemCancelGameInputSystem(SkillProfile skill, AbilitySystem abilitySystem, SceneObject playerSceneObject, uint playerNetId)
    : GameInputSystem(playerSceneObject, playerNetId)
{
    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return skill.HasAbilityGraph && abilitySystem.CanCancel(skill.AbilityGraphId);
    }

    public override void ExecuteLogic()
    {
        if (IsServer)
            Cancel();
    }

    public override void ExecutePosNotify()
    {
        if (IsClient && !IsServer)
            Cancel();
    }

    private void Cancel() => abilitySystem.CancelAbilityByInput(skill.AbilityGraphId, InventorySlotType.Special);
}
