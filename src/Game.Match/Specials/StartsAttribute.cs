using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Says which special an action starts.</summary>
public sealed class StartsAttribute(SkillSubCategory special) : ClassAttribute<SpecialGameInputSystem, SkillSubCategory>(special);
