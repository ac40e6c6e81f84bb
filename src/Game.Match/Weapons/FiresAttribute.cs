using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Says which style of weapons an action fires.</summary>
public sealed class FiresAttribute(SkillCategory style) : ClassAttribute<ShootGameInputSystem, SkillCategory>(style);
