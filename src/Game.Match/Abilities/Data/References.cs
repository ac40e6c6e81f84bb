/*
 * Lets a graph read a data node by its id where no wire leads to it. The generic base holds the
 * reference and hands its id to the running ability instance, which looks up the value; the sealed
 * classes add nothing but the value type, which must suit the node behind the reference.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>Reads the data node behind a reference.</summary>
public abstract partial class GetReferenceNode<T> : ComputedDataNode<T>
{
    /// <summary>
    /// Starts as the Unwired value instead of null, so Compute can read an Id even if content sets
    /// no reference.
    /// </summary>
    [Field] public ReferenceData Reference { get; set; } = ReferenceData.Unwired;

    /// <summary>
    /// Keeps no copy here: each computation asks the instance again, and the result may be null.
    /// </summary>
    protected override T? Compute(IAbilityInstance abilityInstance) => abilityInstance.GetDataByReference<T>(Reference.Id);
}

public sealed partial class ReferenceIntNode : GetReferenceNode<int>;
public sealed partial class ReferenceUnsignedIntNode : GetReferenceNode<uint>;
public sealed partial class ReferenceShortNode : GetReferenceNode<short>;
public sealed partial class ReferenceByteNode : GetReferenceNode<byte>;
public sealed partial class ReferenceFloatNode : GetReferenceNode<float>;
public sealed partial class ReferenceBoolNode : GetReferenceNode<bool>;
public sealed partial class ReferenceStringNode : GetReferenceNode<string>;
public sealed partial class ReferenceVector3Node : GetReferenceNode<Vector3>;
public sealed partial class ReferenceBiomeTypeNode : GetReferenceNode<BiomeType>;
public sealed partial class ReferenceSceneObjectNode : GetReferenceNode<SceneObject>;
public sealed partial class ReferenceHashSetIntNode : GetReferenceNode<HashSet<int>>;
public sealed partial class ReferenceIntegerList : GetReferenceNode<List<int>>;
public sealed partial class ReferenceColliderListNode : GetReferenceNode<List<Collider>>;
public sealed partial class ReferenceStatusBehaviourInstance : GetReferenceNode<IStatusBehaviourInstance>;
public sealed partial class ReferenceInteractionTableNode : GetReferenceNode<InteractionTable>;
