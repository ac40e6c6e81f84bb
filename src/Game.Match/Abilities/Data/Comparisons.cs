/*
 * Provides the nodes that turn graph values into booleans: number comparison, equality, biome
 * masks, text search and logic. The generic bases hold the ports and seal Compute, so their
 * concrete subclasses only fix the type. Numbers and logic go through ComparisonNodeHelper, while
 * the other nodes decide for themselves.
 */
using System.Numerics;
using Game.Match.Arena;

namespace Game.Match.Abilities;

/// <summary>Compares two numbers.</summary>
public abstract partial class CompareNode<T> : ComputedDataNode<bool> where T : INumber<T>
{
    [Field(Alias = "entry")] public InputDataPort<T> EntryValue { get; set; } = new();

    [Field(Alias = "with")] public InputDataPort<T> CompareValue { get; set; } = new();

    /// <summary>
    /// Stays EqualTo unless set, since that is the enum's zero value.
    /// </summary>
    [Field(Alias = "is")] public ComparisonOperators Comparison { get; set; }

    /// <summary>
    /// Both values become double so that one helper serves each number type; float and int convert
    /// without loss. A wider type could lose precision here.
    /// </summary>
    protected sealed override bool Compute(IAbilityInstance abilityInstance) => ComparisonNodeHelper.Compare(
        Comparison, double.CreateChecked(abilityInstance.GetData(EntryValue)!), double.CreateChecked(abilityInstance.GetData(CompareValue)!));
}

public sealed partial class CompareFloatNode : CompareNode<float>;
public sealed partial class CompareIntegerNode : CompareNode<int>;

/// <summary>Tests whether a value equals another one.</summary>
public abstract partial class EqualsNode<T> : ComputedDataNode<bool> where T : struct
{
    [Field(Alias = "entry")] public InputDataPort<T> EntryValue { get; set; } = new();

    /// <summary>
    /// A fixed setting of the node, not a port, so the graph can't compute it.
    /// </summary>
    [Field(Alias = "with")] public T CompareValue { get; set; }

    /// <summary>True if the values differ instead.</summary>
    [Field] public bool Negate { get; set; }

    /// <summary>
    /// Comparing with Negate by != flips the result only when Negate is true: equal values give
    /// true != true, which is false.
    /// </summary>
    protected sealed override bool Compute(IAbilityInstance abilityInstance) =>
        EqualityComparer<T>.Default.Equals(abilityInstance.GetData(EntryValue), CompareValue) != Negate;
}

public sealed partial class EqualsIntegerNode : EqualsNode<int>;
public sealed partial class EqualsBiomeTypeNode : EqualsNode<BiomeType>;

/// <summary>Tests whether the ground is one of several biomes.</summary>
public sealed partial class CompareBiomeTypeNode : ComputedDataNode<bool>
{
    [Field(Alias = "biome")] public InputDataPort<BiomeType> BiomeTypeInput { get; set; } = new();

    /// <summary>
    /// The set of accepted biomes, fixed on the node.
    /// </summary>
    [Field(Alias = "mask")] public BiomeMask CompareValue { get; set; }

    protected override bool Compute(IAbilityInstance abilityInstance) => CompareValue.IsInMask(abilityInstance.GetData(BiomeTypeInput));
}

/// <summary>Tests whether a text contains another one. An empty text contains nothing.</summary>
public sealed partial class ContainsStringNode : ComputedDataNode<bool>
{
    [Field(Alias = "entry")] public InputDataPort<string> EntryValue { get; set; } = new();

    [Field(Alias = "value")] public InputDataPort<string> CompareValue { get; set; } = new();

    /// <summary>
    /// A null or empty entry ends the test before CompareValue is read. A null CompareValue is
    /// replaced because Contains throws on null. The search is case-sensitive.
    /// </summary>
    protected override bool Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(EntryValue) is { Length: > 0 } entry && entry.Contains(abilityInstance.GetData(CompareValue) ?? "", StringComparison.Ordinal);
}

/// <summary>Combines two booleans.</summary>
public sealed partial class LogicalOperatorNode : ComputedDataNode<bool>
{
    [Field] public InputDataPort<bool> First { get; set; } = new(true);

    [Field] public InputDataPort<bool> Second { get; set; } = new(true);

    /// <summary>
    /// Stays And unless set.
    /// </summary>
    [Field] public LogicalOperators Operator { get; set; }

    [Field] public bool NegateFirst { get; set; }

    [Field] public bool NegateSecond { get; set; }

    /// <summary>
    /// Each negation applies to its input before the operator: And with both inputs negated is true
    /// only if both are false.
    /// </summary>
    protected override bool Compute(IAbilityInstance abilityInstance) =>
        ComparisonNodeHelper.Compare(Operator, abilityInstance.GetData(First) ^ NegateFirst, abilityInstance.GetData(Second) ^ NegateSecond);
}
