using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Lets its player's attacks push aside players whom they pass.</summary>
public interface ISkillTrailKnockback
{
    int KnockbackStrength { get; }

    bool IsActive(SkillCategory skillCategory);
}
