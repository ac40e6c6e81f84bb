namespace Game.Match.Rulesets;

/// <summary>All rulesets of the game. Searches return the first match.</summary>
public sealed partial class RulesetsData : DataAsset
{
    [Field] public List<RulesetData> Rulesets { get; set; } = [];

    /// <summary>The festivals of the year. If several overlap, the first one counts.</summary>
    [Field] public List<Festival> Festivals { get; set; } = [];

    /// <summary>The game mode that accounts know for a ruleset. A festival's ruleset counts as the mode that it replaces.</summary>
    public string FindMode(string rulesetName) =>
        Festivals.Find(festival => festival.Ruleset.Exists() && festival.Ruleset.RulesetName == rulesetName)?.Mode ?? rulesetName;
}
