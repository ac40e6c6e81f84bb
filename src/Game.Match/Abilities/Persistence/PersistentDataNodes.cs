using Game.Match.Status;

namespace Game.Match.Abilities;

// Values that a run stores under a key for later runs of the same player.

/// <summary>Reads a stored value. If there is none, stores the default first.</summary>
public abstract partial class GetPersistentDataNode<T> : SingleExecutionAbilityNode where T : struct
{
    [Field(Alias = "key")] public string KeyString { get; set; } = "";

    [Field(Alias = "value")] public OutputDataPort<T> PersistentValue { get; set; } = OutputDataPort<T>.Unwired;

    public sealed override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilityInstance.TryGetPersistentData(KeyString, out var value))
        {
            value = default(T);
            Begin(abilityInstance);
        }

        if (value is T known)
            abilityInstance.SetData(PersistentValue, known);
    }

    protected virtual void Begin(IAbilityInstance abilityInstance) => abilityInstance.WritePersistentData(KeyString, default(T));
}

public sealed partial class GetPersistentDataIntNode : GetPersistentDataNode<int>;

public sealed partial class GetPersistentDataBoolNode : GetPersistentDataNode<bool>
{
    protected override void Begin(IAbilityInstance abilityInstance) => abilityInstance.WritePersistentDataBool(KeyString, false);
}

/// <summary>Tests whether a value is stored under a key.</summary>
public partial class TryGetPersistentDataNode : IfTestNode
{
    [Field(Alias = "key")] public string KeyString { get; set; } = "";

    /// <summary>The graph whose runs stored the value; none for this graph.</summary>
    [Field(Alias = "graph")] public AbilityGraphItem? AbilityGraph { get; set; }

    protected sealed override bool IfTest() => TryGetValue(out _);

    protected bool TryGetValue(out object? value) =>
        AbilityInstance.TryGetPersistentData(AbilityGraph.Exists() ? AbilityGraph.Id : AbilityInstance.GetGraphId(), KeyString, out value);
}

/// <summary>Tests whether a value is stored under a key, and reads it if it has the right type.</summary>
public abstract partial class TryGetPersistentValueNode<T> : TryGetPersistentDataNode
{
    [Field(Alias = "value")] public OutputDataPort<T> PersistentValue { get; set; } = OutputDataPort<T>.Unwired;

    public sealed override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        base.OnEnter(abilitySystem, abilityInstance);
        if (!TryGetValue(out var value))
            return;

        // Whole numbers are accepted as floats.
        if (value is int whole && typeof(T) == typeof(float))
            value = (float)whole;

        if (value is T known)
            abilityInstance.SetData(PersistentValue, known);
    }
}

public sealed partial class TryGetPersistentDataNodeIntNode : TryGetPersistentValueNode<int>;
public sealed partial class TryGetPersistentDataFloatNode : TryGetPersistentValueNode<float>;
public sealed partial class TryGetPersistentDataIStatusBehaviourInstanceNode : TryGetPersistentValueNode<IStatusBehaviourInstance>;
public sealed partial class TryGetGraphPersistentDataNode : TryGetPersistentDataNode;
public sealed partial class TryGetGraphPersistentDataFloatNode : TryGetPersistentValueNode<float>;
public sealed partial class TryGetGraphPersistentDataIStatusBehaviourInstanceNode : TryGetPersistentValueNode<IStatusBehaviourInstance>;

/// <summary>Stores a value for later runs.</summary>
public abstract partial class WritePersistentDataNode<T> : SingleExecutionAbilityNode
{
    [Field(Alias = "key")] public string KeyString { get; set; } = "";

    [Field(Alias = "value")] public InputDataPort<T> NewValue { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.WritePersistentData(KeyString, abilityInstance.GetData(NewValue));
}

public sealed partial class WritePersistentDataIntNode : WritePersistentDataNode<int>;
public sealed partial class WritePersistentDataFloatNode : WritePersistentDataNode<float>;
public sealed partial class WritePersistentDataIStatusBehaviourInstanceNode : WritePersistentDataNode<IStatusBehaviourInstance>;

/// <summary>Stores a boolean that the server sends to the clients.</summary>
public sealed partial class WritePersistentDataBoolNode : WritePersistentDataNode<bool>
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.WritePersistentDataBool(KeyString, abilityInstance.GetData(NewValue));
}

/// <summary>Removes the value under a key.</summary>
public sealed partial class TryRemovePersistentDataNode : SingleExecutionAbilityNode
{
    [Field(Alias = "key")] public string KeyString { get; set; } = "";

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => abilityInstance.TryRemovePersistentData(KeyString);
}
