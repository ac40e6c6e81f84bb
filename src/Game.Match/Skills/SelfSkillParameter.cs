namespace Game.Match.Skills;

/// <summary>What one skill that hits from its own user needs.</summary>
public sealed partial class SelfSkillParameter
{
    [Field] public SelfHitSkill SkillType { get; set; }
    [Field] public NetworkData Metadata { get; set; } = new();
    [Field] public SceneObject? Template { get; set; }
}
