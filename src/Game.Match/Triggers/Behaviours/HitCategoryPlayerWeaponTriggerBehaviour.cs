using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Triggers skills when the player uses a skill, or hits another player with it.</summary>
public sealed partial class HitCategoryPlayerWeaponTriggerBehaviour : TriggerBehaviour<FirstHitPlayerData>, IHitCategory, ISkill
{
    public void OnHitCategory(SkillCategory skillCategory) => CheckTrigger(new FirstHitPlayerData(skillCategory, SkillUseEvent: false));

    public void OnSkillUsed(SkillProfile skillProfile, InventorySlotType slot, int tick) =>
        CheckTrigger(new FirstHitPlayerData(skillProfile.Category, SkillUseEvent: true));
}
