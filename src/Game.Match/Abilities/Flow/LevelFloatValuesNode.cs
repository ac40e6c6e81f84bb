/*
 * Writes the entry of a list that stands at the index read from a port.
 */
namespace Game.Match.Abilities;

/// <summary>Selects the number for a level. The first level is 0.</summary>
public sealed partial class LevelFloatValuesNode : SingleExecutionAbilityNode
{
    [Field(Alias = "level")] public InputDataPort<int> LevelPort { get; set; } = new();

    [Field(Alias = "value")] public OutputDataPort<float> ValuePort { get; set; } = OutputDataPort<float>.Unwired;

    [Field] public List<float> Values { get; set; } = [];

    /// <summary>
    /// Values of [10, 15] and level 1 give 15. A level outside the list throws.
    /// </summary>
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.SetData(ValuePort, Values[abilityInstance.GetData(LevelPort)]);
}
