namespace Game.Match.Abilities;

/// <summary>An interaction table as a value of the graph.</summary>
public sealed partial class InteractionNode : DataNode<InteractionTable>
{
    [Field] public InteractionTable Table { get; set; } = new();

    public override InteractionTable? Value
    {
        get => Table;
        set { }
    }

    public override void Initialize(IAbilityInstance abilityInstance) => Table.IsDefault = false;
}
