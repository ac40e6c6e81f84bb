using Engine.Network;
using Game.Match.Skills;

namespace Game.Match.Visibility;

/// <summary>The data of a skill that infrared vision shows.</summary>
[Wire]
public readonly partial record struct InfraredProfile(
    string? Key,
    SkillCategory Category,
    SkillSubCategory SubCategory,
    SkillRarity Rarity);
