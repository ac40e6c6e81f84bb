using Engine;

namespace Game.Match.Characters;

/// <summary>All rulesets of the game; look-ups take the first that fits.</summary>
public sealed partial class RulesetsData : DataAsset
{
    [Field] public List<RulesetData> Rulesets { get; set; } = [];
}
