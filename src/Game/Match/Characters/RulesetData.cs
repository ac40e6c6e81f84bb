using Engine;

namespace Game.Match.Characters;

/// <summary>Describes one kind of match; every match works on a copy.</summary>
public partial class RulesetData : DataAsset
{
    /// <summary>The ruleset that is selected until another one is.</summary>
    [Field] public bool DefaultRuleset { get; set; }

    [Field] public string RulesetName { get; set; } = "";

    /// <summary>The scene that the match is played in.</summary>
    [Field] public string ArenaSceneName { get; set; } = "";

    /// <summary>Makes the match random the same every time.</summary>
    [Field] public bool UseCustomRandomSeed { get; set; }

    [Field(Alias = "seed")] public int Seed { get; set; }

    /// <summary>Skills are ready again as soon as they were used.</summary>
    [Field] public bool DisableSkillsCooldown { get; set; }
}
