namespace Game.Match.Abilities;

/// <summary>Asks whether a text has another one in it; an empty one has none.</summary>
public sealed partial class ContainsStringNode : ComputedDataNode<bool>
{
    [Field(Alias = "entry")] public InputDataPort<string> EntryValue { get; set; } = new();

    [Field(Alias = "value")] public InputDataPort<string> CompareValue { get; set; } = new();

    protected override bool Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(EntryValue) is { Length: > 0 } entry && entry.Contains(abilityInstance.GetData(CompareValue) ?? "", StringComparison.Ordinal);
}
