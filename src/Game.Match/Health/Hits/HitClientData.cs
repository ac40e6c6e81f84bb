using Engine.Network;
using Game.Match.Skills;

namespace Game.Match.Health;

/// <summary>What hit a character, as far as others see it.</summary>
[Wire]
public readonly partial record struct HitClientData(SkillCategory SkillCategory, SkillSubCategory SKillSubCategory);
