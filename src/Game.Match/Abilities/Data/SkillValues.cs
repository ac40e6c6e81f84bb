/*
 * Brings the skill's data into an ability graph in two ways. Nodes based on NetworkDataNode copy a
 * field when they are initialized and keep that copy, while nodes based on
 * ParameterNetworkDataNode ask the ability instance at each computation. If a field is 3 at
 * initialization and 5 later, NetworkDataIntNode still gives 3 and ParameterNetworkIntDataNode
 * gives 5.
 */
using Game.Match.Skills;

namespace Game.Match.Abilities;

/// <summary>A value copied from the skill's data when the run begins.</summary>
public abstract partial class NetworkDataNode<T> : DataNode<T>
{
    [Field(Alias = "key")] public NetworkDataType NetworkKey { get; set; }

    /// <summary>
    /// Stores into the node's own Value, so later changes to the skill's data don't show until
    /// Initialize runs again.
    /// </summary>
    public override void Initialize(IAbilityInstance abilityInstance) => Value = abilityInstance.GetData<T>(NetworkKey);
}

public sealed partial class NetworkDataFloatNode : NetworkDataNode<float>;
public sealed partial class NetworkDataIntNode : NetworkDataNode<int>;
public sealed partial class NetworkDataBoolNode : NetworkDataNode<bool>;
public sealed partial class NetworkDataShortNode : NetworkDataNode<short>;
public sealed partial class NetworkDataByteNode : NetworkDataNode<byte>;

/// <summary>Starts at 0, because skill data has no 64-bit numbers.</summary>
public sealed partial class NetworkDataLongNode : DataNode<long>
{
    [Field(Alias = "key")] public NetworkDataType NetworkKey { get; set; }
}

/// <summary>The present value of a field of the skill's data.</summary>
public abstract partial class ParameterNetworkDataNode<T> : ComputedDataNode<T>
{
    [Field(Alias = "key")] public NetworkDataType NetworkData { get; set; }

    /// <summary>
    /// Stores nothing in the node, so two reads within one run can differ.
    /// </summary>
    protected override T? Compute(IAbilityInstance abilityInstance) => abilityInstance.GetData<T>(NetworkData);
}

public sealed partial class ParameterNetworkIntDataNode : ParameterNetworkDataNode<int>;
public sealed partial class ParameterNetworkFloatDataNode : ParameterNetworkDataNode<float>;
public sealed partial class ParameterNetworkByteDataNode : ParameterNetworkDataNode<byte>;
public sealed partial class ParameterNetworkShortDataNode : ParameterNetworkDataNode<short>;
public sealed partial class ParameterNetworkBoolDataNode : ParameterNetworkDataNode<bool>;
