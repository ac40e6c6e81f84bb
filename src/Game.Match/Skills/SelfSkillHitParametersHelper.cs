namespace Game.Match.Skills;

/// <summary>The parameters of all skills that hit from their own user.</summary>
public sealed partial class SelfSkillHitParametersHelper : DataAsset
{
    [Field] public SelfSkillParameter[] SkillParameters { get; set; } = [];
}
