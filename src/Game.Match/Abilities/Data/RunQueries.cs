using System.Numerics;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>Reads a value from the run, again for each read.</summary>
public abstract partial class QueryNode<T>(Func<IAbilityInstance, T?> ask) : ComputedDataNode<T>
{
    protected sealed override T? Compute(IAbilityInstance abilityInstance) => ask(abilityInstance);
}

public sealed partial class CurrentTickNode() : QueryNode<int>(static run => run.Tick);
public sealed partial class WasCancelledNode() : QueryNode<bool>(static run => run.ShouldCancel());
public sealed partial class AllAttributesNode() : QueryNode<IReadOnlyDictionary<string, float>>(static run => run.GetAllAttributesData());
public sealed partial class AllTriggerDataNode() : QueryNode<IReadOnlyDictionary<string, object>>(static run => run.GetAllTriggerData());

/// <summary>An attribute of the items that started the run; 0 if they lack it.</summary>
public sealed partial class AttributeNode : ComputedDataNode<float>
{
    [Field(Alias = "key")] public string AttributeKey { get; set; } = "";

    protected override float Compute(IAbilityInstance abilityInstance) => abilityInstance.GetAttributeData(AttributeKey);
}

/// <summary>A value from the event that triggered the run.</summary>
public sealed partial class TriggerDataNode : ComputedDataNode<object>
{
    [Field] public string Key { get; set; } = "";

    protected override object? Compute(IAbilityInstance abilityInstance) => abilityInstance.GetTriggerData(Key);
}

/// <summary>Name of the arena.</summary>
public sealed partial class GetArenaNameNode : ComputedDataNode<string>
{
    [Dependency] private partial GameCore Core { get; }

    protected override string? Compute(IAbilityInstance abilityInstance) => Core.CurrentRuleset.ArenaSceneName;
}

/// <summary>How far the player pushed the stick, from 0 to 1.</summary>
public sealed partial class InputMagnitudeNode : DataNode<float>
{
    private float _magnitude;

    public override float Value
    {
        get => _magnitude;
        set { }
    }

    /// <summary>Without input, the previous value stays.</summary>
    public override void Initialize(IAbilityInstance abilityInstance)
    {
        if (abilityInstance.GameInput is { } input)
            _magnitude = input.Direction.Length();
    }
}

/// <summary>Direction in which the player aimed the skill. Without one, the direction in which the player looked.</summary>
public sealed partial class InputDirectionNode : DataNode<Vector3>
{
    private IAbilityInstance _abilityInstance = null!;
    private Vector3 _direction;

    [Field(Alias = "range")] public InputDataPort<float> RangeData { get; set; } = new(1);

    /// <summary>Whether to scale the direction to length 1, however far the player pushed the stick.</summary>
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
