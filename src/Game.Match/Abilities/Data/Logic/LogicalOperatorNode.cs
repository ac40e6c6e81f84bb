/*
 * Combines two boolean inputs, each optionally negated first, with the configured operator.
 */
namespace Game.Match.Abilities;

/// <summary>Joins two truths.</summary>
public sealed partial class LogicalOperatorNode : ComputedDataNode<bool>
{
    [Field] public InputDataPort<bool> First { get; set; } = new(true);

    [Field] public InputDataPort<bool> Second { get; set; } = new(true);

    [Field] public LogicalOperators Operator { get; set; }

    [Field] public bool NegateFirst { get; set; }

    [Field] public bool NegateSecond { get; set; }

    /// <summary>
    /// XOR with a true flag inverts the input, with false it keeps it. Both ports are read whatever
    /// the operator.
    /// </summary>
    protected override bool Compute(IAbilityInstance abilityInstance) =>
        ComparisonNodeHelper.Compare(Operator, abilityInstance.GetData(First) ^ NegateFirst, abilityInstance.GetData(Second) ^ NegateSecond);
}
