using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>Settings for the first drops of a match.</summary>
public sealed partial class SkillsInitialDropsConfig : DataAsset
{
    /// <summary>Weight of each rarity.</summary>
    [Field] public OrderedDictionary<SkillRarity, int> SkillsDistibution { get; set; } = [];

    [Field] public SkillsConfigObject? Skills { get; set; }
    [Field] public List<DropSkill> DefaultSkills { get; set; } = [];

    /// <summary>Returns a copy that the caller may change.</summary>
    public OrderedDictionary<SkillRarity, int> CloneSkillsDistribution() => new(SkillsDistibution);
}
