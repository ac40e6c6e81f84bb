namespace Game.Match.Abilities;

/// <summary>Says whom an effect of the graph may touch.</summary>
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
