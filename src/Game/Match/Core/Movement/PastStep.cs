using System.Numerics;
using Engine.Network;

namespace Game.Match.Core;

/// <summary>The way that a character went in one tick, in two bytes; unknown when it was longer than a unit.</summary>
[Wire]
public readonly partial record struct PastStep
{
    private const float StepsPerUnit = 127;
    private const sbyte Unknown = sbyte.MinValue;

    public PastStep(PlayerState from, PlayerState to)
    {
        var way = (to.Ground - from.Ground) * StepsPerUnit;
        var isKnown = from.Tick == to.Tick - 1 && MathF.Abs(way.X) <= StepsPerUnit && MathF.Abs(way.Y) <= StepsPerUnit;
        X = isKnown ? (sbyte)MathF.Round(way.X) : Unknown;
        Z = isKnown ? (sbyte)MathF.Round(way.Y) : Unknown;
    }

    /// <summary>For those who need no earlier state.</summary>
    public static PastStep None => new() { X = Unknown, Z = Unknown };

    public bool IsKnown => X != Unknown;

    private sbyte X { get; init; }

    private sbyte Z { get; init; }

    /// <summary>The state from which this step led to another one.</summary>
    public PlayerState Undo(PlayerState state) =>
        new(state.Position - new Vector3(X, 0, Z) / StepsPerUnit, state.Tick - 1, state.IsMoving);
}
