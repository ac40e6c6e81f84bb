using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Abilities;

/// <summary>Runs the ability graph of a character's special, once in each program.</summary>
[Starts(SkillSubCategory.AbilitySystemSpecial)]
public sealed class AbilitySystemSpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (IsServer)
            Run();
    }

    public override void ExecutePosNotify()
    {
        if (!IsServer)
            Run();
    }

    private void Run() => PlayerObject.GetComponent<AbilitySystem>()!.RunAbility(Skill.AbilityGraphId, Special, Skill.SkillData);
}
