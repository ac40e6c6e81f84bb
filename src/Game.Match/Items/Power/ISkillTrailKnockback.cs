using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Lets attacks of its player push aside whom they pass.</summary>
public interface ISkillTrailKnockback
{
    int KnockbackStrength { get; }

    bool IsActive(SkillCategory skillCategory);
}
