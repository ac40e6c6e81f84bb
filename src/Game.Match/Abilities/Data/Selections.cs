/*
 * Chooses between two inputs of the same type by a condition, with one sealed class per value
 * type.
 */
using System.Numerics;
using Engine.Physics;

namespace Game.Match.Abilities;

/// <summary>Selects one of two values and reads only that one.</summary>
public abstract partial class SelectNode<T>(bool chooseFirst = true) : ComputedDataNode<T>
{
    /// <summary>
    /// The constructor argument seeds the port: First is the default choice, but
    /// ReturnFloatFromLogicResultNode passes false and so starts out with Second.
    /// </summary>
    [Field] public InputDataPort<bool> ChooseFirst { get; set; } = new(chooseFirst);

    [Field] public InputDataPort<T> First { get; set; } = new();

    [Field] public InputDataPort<T> Second { get; set; } = new();

    /// <summary>
    /// The condition picks a port, not a value, so the outer GetData leaves the other port unread.
    /// </summary>
    protected sealed override T? Compute(IAbilityInstance abilityInstance) => abilityInstance.GetData(abilityInstance.GetData(ChooseFirst) ? First : Second);
}

public sealed partial class SelectIntegerNode : SelectNode<int>;
public sealed partial class SelectVectorNode : SelectNode<Vector3>;
public sealed partial class SelectColliderListNode : SelectNode<List<Collider>>;
public sealed partial class ReturnFloatFromLogicResultNode() : SelectNode<float>(chooseFirst: false);
