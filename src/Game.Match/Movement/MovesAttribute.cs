using Game.Match.Skills;

namespace Game.Match.Movement;

/// <summary>Names the special whose players take their steps through this input system.</summary>
public sealed class MovesAttribute(SkillSubCategory special) : ClassAttribute<MoveGameInputSystem, SkillSubCategory>(special);
