using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Says for which style of weapons a hint shows where they will strike.</summary>
public sealed class AimsAttribute(SkillCategory style) : ClassAttribute<SkillHint, SkillCategory>(style);

/// <summary>Says for which special or consumable a hint shows where it will strike.</summary>
public sealed class AimsSpecialAttribute(SkillSubCategory skill) : ClassAttribute<SkillHint, SkillSubCategory>(skill);
