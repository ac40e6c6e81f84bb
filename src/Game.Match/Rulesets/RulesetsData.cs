namespace Game.Match.Rulesets;

/// <summary>All rulesets of the game; look-ups take the first that fits.</summary>
public sealed partial class RulesetsData : DataAsset
{
    [Field] public List<RulesetData> Rulesets { get; set; } = [];

    /// <summary>The first that is on counts.</summary>
    [Field] public List<Festival> Festivals { get; set; } = [];

    /// <summary>The kind of match for which accounts know a ruleset: festive ones are played in place of another.</summary>
    public string FindMode(string rulesetName) =>
        Festivals.Find(festival => festival.Ruleset.Exists() && festival.Ruleset.RulesetName == rulesetName)?.Mode ?? rulesetName;
}
