using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Names the style of weapons for which a hint shows the aim.</summary>
public sealed class AimsAttribute(SkillCategory style) : ClassAttribute<SkillHint, SkillCategory>(style);

/// <summary>Names the special or consumable for which a hint shows the aim.</summary>
public sealed class AimsSpecialAttribute(SkillSubCategory skill) : ClassAttribute<SkillHint, SkillSubCategory>(skill);
