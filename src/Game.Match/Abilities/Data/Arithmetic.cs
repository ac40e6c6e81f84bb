/*
 * Holds the graph's data nodes for numbers and vectors, each of which reads its input ports from
 * the run and returns a result from Compute. PairNode and OperationNode take their formula as a
 * delegate and seal Compute, so that their concrete classes supply only port types and lambdas.
 * DivisionNode shares one float division among entry types through INumber.
 * DictionaryStringToFloat is the one node that keeps a result object between calls, as it refills
 * the same dictionary.
 */
using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>Computes a value from two others.</summary>
public abstract partial class PairNode<TFirst, TSecond, T>(Func<TFirst, TSecond, T> compute) : ComputedDataNode<T>
{
    [Field] public InputDataPort<TFirst> A { get; set; } = new();

    [Field] public InputDataPort<TSecond> B { get; set; } = new();

    /// <summary>
    /// A is read before B and stays the first argument, which matters for differences and the cross
    /// product. For (0, 0, 0) and (3, 4, 0), DistanceNode gives 5 and SqrDistanceNode gives 25,
    /// without the square root.
    /// </summary>
    protected sealed override T? Compute(IAbilityInstance abilityInstance) => compute(abilityInstance.GetData(A)!, abilityInstance.GetData(B)!);
}

public sealed partial class SubtractNodeInt() : PairNode<int, int, int>(static (a, b) => a - b);
public sealed partial class SubtractNodeFloat() : PairNode<float, float, float>(static (a, b) => a - b);
public sealed partial class SubtractNodeVector3() : PairNode<Vector3, Vector3, Vector3>(static (a, b) => a - b);
public sealed partial class SumNodeVector3() : PairNode<Vector3, Vector3, Vector3>(static (a, b) => a + b);
public sealed partial class DistanceNode() : PairNode<Vector3, Vector3, float>(Vector3.Distance);
public sealed partial class SqrDistanceNode() : PairNode<Vector3, Vector3, float>(Vector3.DistanceSquared);
public sealed partial class VectorDotNode() : PairNode<Vector3, Vector3, float>(Vector3.Dot);
public sealed partial class VectorCrossNode() : PairNode<Vector3, Vector3, Vector3>(Vector3.Cross);
public sealed partial class VectorScalarMultiplicationNode() : PairNode<Vector3, float, Vector3>(static (a, b) => a * b);

/// <summary>Applies an operation to two values while a condition of the graph is true; otherwise keeps the first value.</summary>
/// <remarks>Both values are read in either case, because reading one may draw a random number.</remarks>
public abstract partial class OperationNode<TEntry, TOperand, T>(Func<TEntry, TOperand, T> operate, Func<TEntry, T> keep) : ComputedDataNode<T>
{
    [Field(Alias = "entry")] public InputDataPort<TEntry> EntryValue { get; set; } = new();

    [Field(Alias = "by")] public InputDataPort<TOperand> OpValue { get; set; } = new();

    /// <summary>
    /// Starts out as true, so the operation applies unless the graph says otherwise.
    /// </summary>
    [Field(Alias = "when")] public InputDataPort<bool> ShouldOperate { get; set; } = new(true);

    protected sealed override T? Compute(IAbilityInstance abilityInstance)
    {
        // Entry first, then operand, and both before the condition. Moving these reads into the
        // branches below would change how many random numbers are drawn.
        var (entry, operand) = (abilityInstance.GetData(EntryValue)!, abilityInstance.GetData(OpValue)!);
        // The result type may differ from the entry's, which is why keep is a function of its own:
        // SumNodeFloat widens its int entry there. MultiplicationNodeInt cuts the product toward
        // zero, so 7 by 0.5 gives 3, and -7 by 0.5 gives -3.
        return abilityInstance.GetData(ShouldOperate) ? operate(entry, operand) : keep(entry);
    }
}

public sealed partial class SumNodeInt() : OperationNode<int, int, int>(static (entry, by) => entry + by, static entry => entry);
public sealed partial class AddNodeInt() : OperationNode<int, int, int>(static (entry, by) => entry + by, static entry => entry);
public sealed partial class SumNodeFloat() : OperationNode<int, float, float>(static (entry, by) => entry + by, static entry => entry);
public sealed partial class SumNodeFloatByFloat() : OperationNode<float, float, float>(static (entry, by) => entry + by, static entry => entry);
public sealed partial class SumNodeVector() : OperationNode<Vector3, Vector3, Vector3>(static (entry, by) => entry + by, static entry => entry);
public sealed partial class MultiplicationNodeInt() : OperationNode<int, float, int>(static (entry, by) => (int)(by * entry), static entry => entry);
public sealed partial class MultiplicationNodeFloat() : OperationNode<float, float, float>(static (entry, by) => entry * by, static entry => entry);
public sealed partial class MultiplicationNodeVector() : OperationNode<Vector3, Vector3, Vector3>(static (entry, by) => entry * by, static entry => entry);

/// <summary>Divides while a condition of the graph is true. Division by 0 always gives 0.</summary>
public abstract partial class DivisionNode<TEntry> : ComputedDataNode<float> where TEntry : INumber<TEntry>
{
    [Field(Alias = "entry")] public InputDataPort<TEntry> EntryValue { get; set; } = new();

    [Field(Alias = "by")] public InputDataPort<float> OpValue { get; set; } = new();

    [Field(Alias = "when")] public InputDataPort<bool> ShouldOperate { get; set; } = new(true);

    protected sealed override float Compute(IAbilityInstance abilityInstance)
    {
        // Converted before dividing, so integers do not lose their fraction: 7 by 2 gives 3.5.
        // Integers beyond 16777216 may be rounded to the nearest float.
        var entry = float.CreateChecked(abilityInstance.GetData(EntryValue)!);
        var divisor = abilityInstance.GetData(OpValue);
        // Tested before the condition is read, so an entry of 6 with a divisor of 0 gives 0 even
        // when the condition is false.
        if (divisor == 0)
            return 0;

        return abilityInstance.GetData(ShouldOperate) ? entry / divisor : entry;
    }
}

public sealed partial class DivisionNodeInt : DivisionNode<int>;
public sealed partial class DivisionNodeFloat : DivisionNode<float>;

public enum VectorOperators
{
    /// <summary>
    /// Has the value 0 and is therefore what a node uses if its Operator is not set.
    /// </summary>
    Add,
    Subtract,
}

/// <summary>Adds or subtracts two vectors.</summary>
public sealed partial class VectorOperationNode : ComputedDataNode<Vector3>
{
    [Field] public VectorOperators Operator { get; set; }

    [Field] public InputDataPort<Vector3> A { get; set; } = new();

    [Field] public InputDataPort<Vector3> B { get; set; } = new();

    protected override Vector3 Compute(IAbilityInstance abilityInstance)
    {
        var (a, b) = (abilityInstance.GetData(A), abilityInstance.GetData(B));
        // Every value other than Add subtracts, so a new operator needs its own case here.
        return Operator == VectorOperators.Add ? a + b : a - b;
    }
}

/// <summary>Keeps a number within bounds.</summary>
public sealed partial class ClampFloatNode : ComputedDataNode<float>
{
    [Field(Alias = "value")] public InputDataPort<float> ValuePort { get; set; } = new();

    [Field(Alias = "min")] public InputDataPort<float> MinPort { get; set; } = new();

    [Field(Alias = "max")] public InputDataPort<float> MaxPort { get; set; } = new();

    protected override float Compute(IAbilityInstance abilityInstance)
    {
        var (value, least, most) = (abilityInstance.GetData(ValuePort), abilityInstance.GetData(MinPort), abilityInstance.GetData(MaxPort));
        // The lower bound is tested first, and crossed bounds do not throw: with min 5 and max 1,
        // a value of 3 gives 5, while 6 gives 1. NaN fails both comparisons and passes through
        // unchanged.
        return value < least ? least : value > most ? most : value;
    }
}

/// <summary>Builds a vector from three numbers.</summary>
public sealed partial class Vector3XYZNode : ComputedDataNode<Vector3>
{
    [Field(Alias = "x")] public InputDataPort<float> FloatXData { get; set; } = new();

    [Field(Alias = "y")] public InputDataPort<float> FloatYData { get; set; } = new();

    [Field(Alias = "z")] public InputDataPort<float> FloatZData { get; set; } = new();

    protected override Vector3 Compute(IAbilityInstance abilityInstance) =>
        new(abilityInstance.GetData(FloatXData), abilityInstance.GetData(FloatYData), abilityInstance.GetData(FloatZData));
}

/// <summary>A dictionary with a single named number, for nodes that take a dictionary.</summary>
public sealed partial class DictionaryStringToFloat : ComputedDataNode<IReadOnlyDictionary<string, float>>
{
    /// <summary>
    /// One dictionary for the life of the node, which saves an allocation per call. Each Compute
    /// changes the object that earlier calls returned, so a reader that needs the content for
    /// longer must copy it.
    /// </summary>
    private readonly Dictionary<string, float> _table = [];

    [Field(Alias = "value")] public InputDataPort<float> ValueFloat { get; set; } = new();

    [Field(Alias = "key")] public InputDataPort<string> KeyString { get; set; } = new();

    protected override IReadOnlyDictionary<string, float> Compute(IAbilityInstance abilityInstance)
    {
        // Without this, a key that changes between calls would leave its old entry behind, and the
        // table would hold more than one.
        _table.Clear();
        var value = abilityInstance.GetData(ValueFloat);
        // A null key cannot be stored in a dictionary, so the result is then empty. The number has
        // been read from its port by then all the same.
        if (abilityInstance.GetData(KeyString) is { } key)
            _table[key] = value;

        return _table;
    }
}
