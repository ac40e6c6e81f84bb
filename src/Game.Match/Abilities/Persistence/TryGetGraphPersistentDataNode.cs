namespace Game.Match.Abilities;

/// <summary>Asks whether runs of another graph left anything under a key.</summary>
public partial class TryGetGraphPersistentDataNode : TryGetPersistentDataNode
{
    [Field(Alias = "graph")] public AbilityGraphItem? AbilityGraph { get; set; }

    protected override bool TryGetValue(out object? value) => AbilityInstance.TryGetPersistentData(AbilityGraph!.Id, KeyString, out value);
}
