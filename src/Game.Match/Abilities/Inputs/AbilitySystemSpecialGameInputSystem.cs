/*
 * Starts the special's graph from one of two hooks: the server in ExecuteLogic, after the base
 * logic and the observers of skill progress, and other processes in ExecutePosNotify. The opposite
 * IsServer checks keep one process from running it in both.
 */
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Abilities;

/// <summary>Runs the ability graph of an animal's special, once in each process.</summary>
[Starts(SkillSubCategory.AbilitySystemSpecial)]
public sealed class AbilitySystemSpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (!IsServer)
            return;

        foreach (var observer in PlayerObject.Each<IActiveSkillProgress>())
            observer.SkillStarted(PlayerObject, Skill, Special);

        Run();
    }

    public override void ExecutePosNotify()
    {
        if (!IsServer)
            Run();
    }

    private void Run() => PlayerObject.GetComponent<AbilitySystem>()!.RunAbility(Skill.AbilityGraphId, Special, Skill.SkillData);
}
