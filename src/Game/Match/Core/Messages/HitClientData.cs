using Engine.Network;
using Game.Match.Characters;

namespace Game.Match.Core;

/// <summary>What hit a character, as far as others see it.</summary>
[Wire]
public readonly partial record struct HitClientData(SkillCategory SkillCategory, SkillSubCategory SKillSubCategory);
