namespace Game.Match.Abilities;

/// <summary>Asks whether earlier runs left anything under a key.</summary>
public partial class TryGetPersistentDataNode : IfTestNode
{
    [Field(Alias = "key")] public string KeyString { get; set; } = "";

    protected override bool IfTest() => TryGetValue(out _);

    protected virtual bool TryGetValue(out object? value) => AbilityInstance.TryGetPersistentData(KeyString, out value);
}
