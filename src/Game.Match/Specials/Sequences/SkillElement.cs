using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>One step of a skill sequence: an action and its parameters.</summary>
public partial class SkillElement
{
    [Field] private ISkillElement? _skillScript;
    [Field] private NetworkData _parameters = new();

    /// <summary>A step without an action is passed.</summary>
    public ISkillElement? SkillScript => _skillScript;

    public NetworkData Parameters => _parameters;
}
