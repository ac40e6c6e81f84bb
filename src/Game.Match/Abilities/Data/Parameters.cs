/*
 * Supplies an ability graph with values fixed in content. The generic base returns its configured
 * field on each read, and the sealed classes under it just choose the type; the health-origin node
 * computes its number from an enum field instead.
 */
using Game.Match.Health;

namespace Game.Match.Abilities;

/// <summary>A constant set in content.</summary>
public abstract partial class ParameterDataNode<T> : DataNode<T>
{
    [Field(Alias = "value")] public T? ParameterValue { get; set; }

    public override T? Value
    {
        get => ParameterValue;
        // Discards writes, so a step that stores into this node leaves the configured value
        // unchanged and gets no error.
        set { }
    }
}

public sealed partial class ParameterIntDataNode : ParameterDataNode<int>;
public sealed partial class ParameterFloatDataNode : ParameterDataNode<float>;
public sealed partial class ParameterStringDataNode : ParameterDataNode<string>;
public sealed partial class ParameterSceneObjectDataNode : ParameterDataNode<SceneObject>;
public sealed partial class LayerMaskNode : ParameterDataNode<LayerMask>;

/// <summary>A cause of health changes, as a number.</summary>
public sealed partial class GetChangeHealthOriginNode : ComputedDataNode<int>
{
    [Field(Alias = "origin")] public ChangeHealthOrigin HealthOrigin { get; set; }

    /// <summary>
    /// The cast passes on the member's number, so renumbering ChangeHealthOrigin changes what
    /// graphs receive.
    /// </summary>
    protected override int Compute(IAbilityInstance abilityInstance) => (int)HealthOrigin;
}
