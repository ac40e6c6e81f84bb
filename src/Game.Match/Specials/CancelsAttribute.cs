using Game.Match.Input;
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Says which special an action ends early.</summary>
public sealed class CancelsAttribute(SkillSubCategory special) : ClassAttribute<GameInputSystem, SkillSubCategory>(special);
