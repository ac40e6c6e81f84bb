/*
 * Tells the player's components that an item was used, cancels a running special if the item's
 * skill object asks for it, then runs the skill's ability graph. Clients skip that path and run
 * the same graph from the position notification.
 */
using Game.Match.Input;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Abilities;

/// <summary>Uses an item whose logic is an ability graph. The graph runs once in each process.</summary>
[Consumes(SkillSubCategory.AbilitySystemSpecial)]
public sealed class AbilitySystemConsumableGameInputSystem : ConsumableGameInputSystem
{
    /// <summary>The graph runs on every client that sees the player.</summary>
    public override bool IsSeenByOthers => true;

    public override bool IsRelayThrottled => false;

    public override void ExecutePosNotify()
    {
        base.ExecutePosNotify();
        // The server is left out because its run comes from Use. Without a skill there is no graph
        // to run.
        if (!IsServer && Skill is { } skill)
            Run(skill);
    }

    protected override bool Use(SkillProfile skill)
    {
        foreach (var observer in PlayerObject.Each<IConsumableServer>())
            observer.OnConsumableUsed(skill.SubCategory, skill.AbilityGraphId);

        var skills = GameCore.Config.SkillsConfig;
        // HasSkillObject comes first, so that a skill without an object cancels nothing instead of
        // being looked up.
        if (skills.HasSkillObject(skill.Category, skill.SubCategory, skill.AbilityGraphId) && skills.GetSkillObject(skill).CancelSpecialAbility)
            CancelSpecial();

        // Runs after the cancelling, so that the cancel does not reach the graph started here.
        Run(skill);
        return true;
    }

    private void CancelSpecial()
    {
        foreach (var special in PlayerObject.Each<ICancellableSkill>())
        {
            if (special.CanCancel())
                special.Cancel();
        }
    }

    private void Run(SkillProfile skill) => PlayerObject.GetComponent<AbilitySystem>()!.RunAbility(skill.AbilityGraphId, Input, skill.SkillData);
}
