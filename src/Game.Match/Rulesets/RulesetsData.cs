namespace Game.Match.Rulesets;

/// <summary>All rulesets of the game; look-ups take the first that fits.</summary>
public sealed partial class RulesetsData : DataAsset
{
    [Field] public List<RulesetData> Rulesets { get; set; } = [];
}
