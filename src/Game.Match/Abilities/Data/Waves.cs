using System.Numerics;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

// Some attacks strike in waves: rectangles one behind the other, each wider than the one before it.

/// <summary>Width of an angle at a distance.</summary>
public sealed partial class GetWidthByAngleNode : ComputedDataNode<float>
{
    /// <summary>Angle in degrees.</summary>
    [Field] public InputDataPort<short> Angle { get; set; } = new();

    [Field] public InputDataPort<float> Radius { get; set; } = new();

    protected override float Compute(IAbilityInstance abilityInstance)
    {
        var angle = abilityInstance.GetData(Angle);
        return abilityInstance.GetData(Radius) * MathF.Tan(float.DegreesToRadians(angle));
    }
}

/// <summary>Width and depth of a wave. The first wave has the number 0.</summary>
public sealed partial class GetWaveRectAreaNode : ComputedDataNode<Vector3>
{
    /// <summary>Angle in degrees.</summary>
    [Field] public InputDataPort<short> Angle { get; set; } = new();

    [Field(Alias = "depth")] public InputDataPort<float> WaveSize { get; set; } = new();

    [Field] public InputDataPort<int> Wave { get; set; } = new();

    /// <summary>Return half the size, as physics queries expect.</summary>
    [Field] public InputDataPort<bool> HalfExtents { get; set; } = new();

    protected override Vector3 Compute(IAbilityInstance abilityInstance)
    {
        var wave = abilityInstance.GetData(Wave);
        var depth = abilityInstance.GetData(WaveSize);
        var width = depth * MathF.Tan(float.DegreesToRadians(abilityInstance.GetData(Angle))) * (wave + 1);
        return abilityInstance.GetData(HalfExtents) ? new Vector3(width / 2, 1, depth / 2) : new Vector3(width, 1, depth);
    }
}

/// <summary>Position of the middle of a wave.</summary>
public sealed partial class GetWaveOffsetFromCenterNode : ComputedDataNode<Vector3>
{
    [Field] public InputDataPort<Vector3> Center { get; set; } = new();

    [Field] public InputDataPort<Vector3> Direction { get; set; } = new();

    /// <summary>Half the size of the wave.</summary>
    [Field] public InputDataPort<Vector3> Size { get; set; } = new();

    [Field] public InputDataPort<int> Wave { get; set; } = new();

    /// <summary>Twice the distance from the centre to the start of the first wave, in world units.</summary>
    [Field(Alias = "offset")] public InputDataPort<float> OriginalOffset { get; set; } = new();

    protected override Vector3 Compute(IAbilityInstance abilityInstance)
    {
        var center = abilityInstance.GetData(Center);
        var direction = abilityInstance.GetData(Direction).ToDirection();
        var wave = abilityInstance.GetData(Wave);
        var offset = abilityInstance.GetData(OriginalOffset);
        return center + direction * (2 * (wave + 1) * abilityInstance.GetData(Size).Z + offset / 2);
    }
}
