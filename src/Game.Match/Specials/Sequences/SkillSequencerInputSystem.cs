using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Spends the use of a special that is a sequence of steps. A component of its character runs them.</summary>
[Starts(SkillSubCategory.SkillSequencer)]
public sealed class SkillSequencerInputSystem : SpecialGameInputSystem;
