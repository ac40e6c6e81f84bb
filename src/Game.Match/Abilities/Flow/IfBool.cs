namespace Game.Match.Abilities;

/// <summary>Branches by a truth of the graph.</summary>
public sealed partial class IfBool : IfTestNode
{
    [Field(Alias = "test")] public InputDataPort<bool> BoolEntry { get; set; } = new();

    protected override bool IfTest() => AbilityInstance.GetData(BoolEntry);
}
