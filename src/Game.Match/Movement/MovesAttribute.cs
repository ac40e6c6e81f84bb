using Game.Match.Skills;

namespace Game.Match.Movement;

/// <summary>Says for players with which special steps are taken in another way.</summary>
public sealed class MovesAttribute(SkillSubCategory special) : ClassAttribute<MoveGameInputSystem, SkillSubCategory>(special);
