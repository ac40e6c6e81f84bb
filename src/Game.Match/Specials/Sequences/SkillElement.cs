using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>One step of a skill sequence: an action and its parameters.</summary>
public partial class SkillElement
{
    /// <summary>The action; a step without one is skipped.</summary>
    [Field] public ISkillElement? SkillScript { get; private set; }
    [Field] public NetworkData Parameters { get; private set; } = new();
}
