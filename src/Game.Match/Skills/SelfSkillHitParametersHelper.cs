namespace Game.Match.Skills;

/// <summary>The parameters of all skills whose hits start at their user.</summary>
public sealed partial class SelfSkillHitParametersHelper : DataAsset
{
    [Field] public SelfSkillParameter[] SkillParameters { get; set; } = [];
}
