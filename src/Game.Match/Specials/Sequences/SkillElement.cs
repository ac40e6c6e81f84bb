using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>One step of a skill sequence: an action and its parameters.</summary>
public partial class SkillElement
{
    /// <summary>A step without an action is passed.</summary>
    [Field] public ISkillElement? SkillScript { get; private set; }
    [Field] public NetworkData Parameters { get; private set; } = new();
}
