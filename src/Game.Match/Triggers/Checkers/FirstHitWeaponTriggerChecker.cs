using Game.Match.Players;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Triggers a skill when the player hits for the first time after using a weapon.</summary>
public sealed partial class FirstHitWeaponTriggerChecker : GenericTriggerChecker<HitCategoryPlayerWeaponTriggerBehaviour, FirstHitPlayerData>
{
    private readonly HashSet<SkillCategory> _usedSkills = [];

    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in FirstHitPlayerData happened)
    {
        if (!happened.Category.IsWeaponSkill())
            return false;

        if (!happened.SkillUseEvent)
            return _usedSkills.Remove(happened.Category);

        _usedSkills.Add(happened.Category);
        return false;
    }
}
