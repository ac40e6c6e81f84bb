using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>From what the first drops of a match are drawn.</summary>
public sealed partial class SkillsInitialDropsConfig : DataAsset
{
    /// <summary>The weights of the rarities.</summary>
    [Field] public OrderedDictionary<SkillRarity, int> SkillsDistibution { get; set; } = [];

    [Field] public SkillsConfigObject? Skills { get; set; }
    [Field] public List<DropSkill> DefaultSkills { get; set; } = [];

    /// <summary>A copy that the caller may change.</summary>
    public OrderedDictionary<SkillRarity, int> CloneSkillsDistribution() => new(SkillsDistibution);
}
