using Game.Match.Skills;

namespace Game.Match.Rulesets;

/// <summary>One text that several assets share.</summary>
public sealed partial class StringValue : DataAsset
{
    [Field] public string Value { get; set; } = "";
}
