using Engine.Network;
using Game.Match.Skills;

namespace Game.Match.Visibility;

/// <summary>What infrared vision shows of a skill.</summary>
[Wire]
public readonly partial record struct InfraredProfile(
    string? Key,
    SkillCategory Category,
    SkillSubCategory SubCategory,
    SkillRarity Rarity);
