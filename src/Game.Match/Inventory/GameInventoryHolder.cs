using System.Numerics;
using Game.Match.Analytics;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>A client's view of the inventory of the player whom it follows: its own, or one that it watches.</summary>
public sealed partial class GameInventoryHolder(IAnalytics analytics) : NetworkBehaviourHolder<GameInventoryController>
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>A med-kit, the first, has taken the place of another; either may be none.</summary>
    public event Action<SkillProfile?, SkillProfile?>? OnAddOrUseMedKit;

    /// <summary>A consumable, the first, has taken the place of another; either may be none.</summary>
    public event Action<SkillProfile?, SkillProfile?>? OnAddOrUseConsumable;

    protected override void OnBehaviourStart()
    {
        if (!IsLocal)
            return;

        // Who watched others and returns to the own player is already known to its inventory.
        var inventory = Behaviour!;
        inventory.OnAddNewSkill -= OnAddSkill;
        inventory.OnAddNewSkill += OnAddSkill;
        inventory.OnFourthWeaponAdded -= RedoStartCallbacks;
        inventory.OnFourthWeaponAdded += RedoStartCallbacks;
    }

    private void OnAddSkill(SkillProfile? newSkill, SkillProfile? oldSkill)
    {
        switch ((newSkill ?? oldSkill)?.Category)
        {
            case SkillCategory.MedKit:
                OnAddOrUseMedKit?.Invoke(newSkill, oldSkill);
                break;
            case SkillCategory.Consumable:
                OnAddOrUseConsumable?.Invoke(newSkill, oldSkill);
                break;
        }

        if (newSkill is { Category: not SkillCategory.Special } && Behaviour.Exists())
            Report(newSkill, Behaviour.Transform.Position);
    }

    private void Report(SkillProfile skill, Vector3 position) =>
        analytics.CollectWeapon(
            Core.Client?.MatchId ?? "",
            skill.Category.ToString(),
            skill.Rarity.ToString(),
            new Vector2(position.X, position.Z),
            Tick,
            isSuccess: true);
}
