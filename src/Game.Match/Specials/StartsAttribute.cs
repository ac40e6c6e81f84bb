using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Names the special that an input system starts.</summary>
public sealed class StartsAttribute(SkillSubCategory special) : ClassAttribute<SpecialGameInputSystem, SkillSubCategory>(special);
