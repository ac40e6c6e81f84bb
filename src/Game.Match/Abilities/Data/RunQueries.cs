using System.Numerics;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>Asks the run something, with every reading anew.</summary>
public abstract partial class QueryNode<T>(Func<IAbilityInstance, T?> ask) : ComputedDataNode<T>
{
    protected sealed override T? Compute(IAbilityInstance abilityInstance) => ask(abilityInstance);
}

public sealed partial class CurrentTickNode() : QueryNode<int>(static run => run.Tick);
public sealed partial class WasCancelledNode() : QueryNode<bool>(static run => run.ShouldCancel());
public sealed partial class AllAttributesNode() : QueryNode<IReadOnlyDictionary<string, float>>(static run => run.GetAllAttributesData());
public sealed partial class AllTriggerDataNode() : QueryNode<IReadOnlyDictionary<string, object>>(static run => run.GetAllTriggerData());

/// <summary>An attribute of the items that the run comes from; 0 without it.</summary>
public sealed partial class AttributeNode : ComputedDataNode<float>
{
    [Field(Alias = "key")] public string AttributeKey { get; set; } = "";

    protected override float Compute(IAbilityInstance abilityInstance) => abilityInstance.GetAttributeData(AttributeKey);
}

/// <summary>Something that the event told that set the run off.</summary>
public sealed partial class TriggerDataNode : ComputedDataNode<object>
{
    [Field] public string Key { get; set; } = "";

    protected override object? Compute(IAbilityInstance abilityInstance) => abilityInstance.GetTriggerData(Key);
}

/// <summary>The arena in which the match takes place.</summary>
public sealed partial class GetArenaNameNode : ComputedDataNode<string>
{
    [Dependency] private partial GameCore Core { get; }

    protected override string? Compute(IAbilityInstance abilityInstance) => Core.CurrentRuleset.ArenaSceneName;
}

/// <summary>How far the player pulled the stick.</summary>
public sealed partial class InputMagnitudeNode : DataNode<float>
{
    private float _magnitude;

    public override float Value
    {
        get => _magnitude;
        set { }
    }

    /// <summary>Input without a direction leaves it as it was.</summary>
    public override void Initialize(IAbilityInstance abilityInstance)
    {
        if (abilityInstance.GameInput is { } input)
            _magnitude = input.Direction.Length();
    }
}

/// <summary>Where the player aimed when he used the skill; without a direction, where he looked.</summary>
public sealed partial class InputDirectionNode : DataNode<Vector3>
{
    private IAbilityInstance _abilityInstance = null!;
    private Vector3 _direction;

    [Field(Alias = "range")] public InputDataPort<float> RangeData { get; set; } = new(1);

    /// <summary>However far he pulled the stick.</summary>
    [Field] public bool Normalize { get; set; }

    public override Vector3 Value
    {
        get => _direction * _abilityInstance.GetData(RangeData);
        set { }
    }

    public override void Initialize(IAbilityInstance abilityInstance)
    {
        _abilityInstance = abilityInstance;
        _direction = abilityInstance.GetAimedDirection();
        if (Normalize)
            _direction = _direction.ToDirection();
    }
}
