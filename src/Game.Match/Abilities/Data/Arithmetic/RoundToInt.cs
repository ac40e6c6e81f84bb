namespace Game.Match.Abilities;

/// <summary>The nearest whole number, of two the even one.</summary>
public sealed partial class RoundToInt : ComputedDataNode<int>
{
    [Field(Alias = "value")] public InputDataPort<float> FloatValue { get; set; } = new();

    protected override int Compute(IAbilityInstance abilityInstance) =>
        (int)MathF.Round(abilityInstance.GetData(FloatValue));
}
