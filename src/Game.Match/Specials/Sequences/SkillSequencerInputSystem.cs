using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Spends a special that is a sequence of steps; a component of its character starts them.</summary>
[Starts(SkillSubCategory.SkillSequencer)]
public sealed class SkillSequencerInputSystem : SpecialGameInputSystem;
