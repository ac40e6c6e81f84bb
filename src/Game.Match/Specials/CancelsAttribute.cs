using Game.Match.Input;
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Names the special that an input system ends early.</summary>
public sealed class CancelsAttribute(SkillSubCategory special) : ClassAttribute<GameInputSystem, SkillSubCategory>(special);
