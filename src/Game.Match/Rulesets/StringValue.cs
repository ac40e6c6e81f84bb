using Game.Match.Skills;

namespace Game.Match.Rulesets;

/// <summary>A string that several assets share.</summary>
public sealed partial class StringValue : DataAsset
{
    [Field] public string Value { get; set; } = "";
}
