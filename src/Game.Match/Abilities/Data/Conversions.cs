using System.Numerics;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>Converts a value into another type.</summary>
public abstract partial class ConversionNode<TInput, T>(Func<TInput?, T?> convert) : ComputedDataNode<T>
{
    [Field(Alias = "value")] public InputDataPort<TInput> Input { get; set; } = new();

    protected sealed override T? Compute(IAbilityInstance abilityInstance) => convert(abilityInstance.GetData(Input));
}

public sealed partial class CastShortToIntNode() : ConversionNode<short, int>(static value => value);
public sealed partial class CastShortToFloatNode() : ConversionNode<short, float>(static value => value);
public sealed partial class CastByteToIntNode() : ConversionNode<byte, int>(static value => value);
public sealed partial class CastByteToFloatNode() : ConversionNode<byte, float>(static value => value);
public sealed partial class CastIntToFloatNode() : ConversionNode<int, float>(static value => value);

/// <summary>Keeps the lower 16 bits.</summary>
public sealed partial class CastIntToShortNode() : ConversionNode<int, short>(static value => unchecked((short)value));

/// <summary>Drops the fraction.</summary>
public sealed partial class CastFloatToIntNode() : ConversionNode<float, int>(static value => (int)value);

/// <summary>Rounds to the nearest whole number, and halves to the even one.</summary>
public sealed partial class RoundToInt() : ConversionNode<float, int>(static value => (int)MathF.Round(value));

public sealed partial class CastSecondsToTicksNode() : ConversionNode<float, int>(GameCore.ToTicksFromSeconds);

/// <summary>Converts seconds to ticks and keeps the lower 16 bits; 0 for a time without end.</summary>
public sealed partial class SecondsToTickNode() : ConversionNode<float, short>(
    static seconds => float.IsFinite(seconds) ? unchecked((short)GameCore.ToTicksFromSeconds(seconds)) : (short)0);

public sealed partial class ParseTicksToSecondsNode() : ConversionNode<int, float>(static ticks => ticks / (float)GameConstants.TicksPerSecond);
public sealed partial class ParseMillisecondsToSecondsNode() : ConversionNode<int, float>(static milliseconds => milliseconds / 1000f);
public sealed partial class NegationLogic() : ConversionNode<bool, bool>(static value => !value);

/// <summary>Position of the first collider in a list.</summary>
public sealed partial class FirstPositionNode() : ConversionNode<List<Collider>, Vector3>(
    static colliders => colliders is [var first, ..] && first.Exists() ? first.Transform.Position : default);

public sealed partial class ListCountNode() : ConversionNode<List<Collider>, int>(static colliders => colliders?.Count ?? 0);

// Casts to engine types. An object of another type is an error of the graph and throws.

public sealed partial class CastObjectToSceneObjectNode() : ConversionNode<object, SceneObject>(static value => (SceneObject?)value);
public sealed partial class CastObjectToHealthControllerNode() : ConversionNode<object, HealthController>(static value => (HealthController?)value);
public sealed partial class CastPooledSceneObjectInfoToSceneObject() : ConversionNode<PooledSceneObjectInfo, SceneObject>(static thing => thing?.Instance);

public sealed partial class HealthControllerDataNode() : ConversionNode<SceneObject, HealthController>(
    static found => found.Exists() ? found.GetComponent<HealthController>() : null);
