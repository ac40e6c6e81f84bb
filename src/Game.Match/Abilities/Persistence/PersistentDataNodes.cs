using Game.Match.Status;

namespace Game.Match.Abilities;

// What runs of a graph leave under a key for later ones of the same player.

/// <summary>Reads a value; a new key begins with the default.</summary>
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

/// <summary>Asks whether there is anything under a key.</summary>
public partial class TryGetPersistentDataNode : IfTestNode
{
    [Field(Alias = "key")] public string KeyString { get; set; } = "";

    /// <summary>Whose runs left it; none for this one.</summary>
    [Field(Alias = "graph")] public AbilityGraphItem? AbilityGraph { get; set; }

    protected sealed override bool IfTest() => TryGetValue(out _);

    protected bool TryGetValue(out object? value) =>
        AbilityInstance.TryGetPersistentData(AbilityGraph.Exists() ? AbilityGraph.Id : AbilityInstance.GetGraphId(), KeyString, out value);
}

/// <summary>The same, and takes the value over if it has the right type.</summary>
public abstract partial class TryGetPersistentValueNode<T> : TryGetPersistentDataNode
{
    [Field(Alias = "value")] public OutputDataPort<T> PersistentValue { get; set; } = OutputDataPort<T>.Unwired;

    public sealed override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        base.OnEnter(abilitySystem, abilityInstance);
        if (!TryGetValue(out var value))
            return;

        // Whole numbers count as numbers.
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

/// <summary>Leaves a value for later runs.</summary>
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

/// <summary>Leaves a boolean, of which the server tells the clients.</summary>
public sealed partial class WritePersistentDataBoolNode : WritePersistentDataNode<bool>
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.WritePersistentDataBool(KeyString, abilityInstance.GetData(NewValue));
}

/// <summary>Forgets what is under a key.</summary>
public sealed partial class TryRemovePersistentDataNode : SingleExecutionAbilityNode
{
    [Field(Alias = "key")] public string KeyString { get; set; } = "";

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => abilityInstance.TryRemovePersistentData(KeyString);
}
