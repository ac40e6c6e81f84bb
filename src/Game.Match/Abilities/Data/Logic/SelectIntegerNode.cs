namespace Game.Match.Abilities;

/// <summary>Gives one of two whole numbers; only that one is read.</summary>
public sealed partial class SelectIntegerNode : ComputedDataNode<int>
{
    [Field] public InputDataPort<bool> ChooseFirst { get; set; } = new(true);

    [Field] public InputDataPort<int> First { get; set; } = new();

    [Field] public InputDataPort<int> Second { get; set; } = new();

    protected override int Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(abilityInstance.GetData(ChooseFirst) ? First : Second);
}
