/*
 * Stores a port's value in the ability instance under a fixed key. The sealed OnEnter does the
 * work, and subclasses only choose the type, which matters to readers: SpecialNode takes an int
 * duration as milliseconds.
 */
using Game.Match.Skills;

namespace Game.Match.Abilities;

/// <summary>Changes the data of the running skill.</summary>
public abstract partial class SetNetworkDataNode<T> : SingleExecutionAbilityNode
{
    [Field(Alias = "key")] public NetworkDataType NetworkDataType { get; set; }

    [Field(Alias = "value")] public InputDataPort<T> NewValue { get; set; } = new();

    public sealed override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.SetNetworkData(abilityInstance.GetData(NewValue), NetworkDataType);
}

public sealed partial class SetNetworkDataIntNode : SetNetworkDataNode<int>;
public sealed partial class SetNetworkDataBoolNode : SetNetworkDataNode<bool>;
