using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Names the style of weapons that an input system fires.</summary>
public sealed class FiresAttribute(SkillCategory style) : ClassAttribute<ShootGameInputSystem, SkillCategory>(style);
