using Engine.Network;
using Game.Match.Skills;

namespace Game.Match.Health;

/// <summary>The weapon that hit a character, as sent to clients.</summary>
[Wire]
public readonly partial record struct HitClientData(SkillCategory SkillCategory, SkillSubCategory SKillSubCategory);
