namespace Game.Match.Skills;

/// <summary>The parameters of one skill whose hits start at its user.</summary>
public sealed partial class SelfSkillParameter
{
    [Field] public SelfHitSkill SkillType { get; set; }
    [Field] public NetworkData Metadata { get; set; } = new();
    [Field] public SceneObject? Template { get; set; }
}
