using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Abilities;

/// <summary>Runs the ability graph of a character's special, once in each program.</summary>
public sealed class AbilitySystemSpecialGameInputSystem(
    HealthController? health,
    AbilitySystem abilitySystem,
    SkillProfile skillProfile,
    GameInventoryController inventory,
    SpecialGameInput special,
    SceneObject playerSceneObject,
    uint playerNetId)
    : SpecialGameInputSystem(health, inventory, special, playerSceneObject, playerNetId)
{
    public override void ExecuteLogic()
    {
        if (IsServer)
            Run();
    }

    public override void ExecutePosNotify()
    {
        if (IsClient && !IsServer)
            Run();
    }

    private void Run() => abilitySystem.RunAbility(skillProfile.AbilityGraphId, Special, skillProfile.SkillData);
}
