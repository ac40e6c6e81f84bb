/*
 * Holds one set of custom particle values and samples it as four numbers, from four curves or from
 * the channels of a gradient, as Mode says.
 */
using System.Numerics;

namespace Engine.Particles;

/// <summary>Custom values of particles: up to four curves, or a colour.</summary>
public sealed partial class CustomData
{
    [Field] public CustomDataMode Mode { get; set; }
    /// <summary>
    /// Values outside the range are clamped, so 7 is stored as 4.
    /// </summary>
    [Field] public int VectorComponentCount { get; set => field = Math.Clamp(value, 0, 4); }
    [Field] public MinMaxGradient Color { get; set; } = Engine.Color.White;
    [Field] public MinMaxCurve X { get; set; }
    [Field] public MinMaxCurve Y { get; set; }
    [Field] public MinMaxCurve Z { get; set; }
    [Field] public MinMaxCurve W { get; set; }

    public MinMaxCurve this[int component]
    {
        // Any index other than 0, 1 or 2, even a negative one, reaches W instead of throwing.
        get => component switch { 0 => X, 1 => Y, 2 => Z, _ => W };
        set => _ = component switch { 0 => X = value, 1 => Y = value, 2 => Z = value, _ => W = value };
    }

    /// <summary>The values of a particle at an age from 0 to 1.</summary>
    public Vector4 Evaluate(float age, float blend)
    {
        if (Mode == CustomDataMode.Vector)
            return new Vector4(X.Evaluate(age, blend), Y.Evaluate(age, blend), Z.Evaluate(age, blend), W.Evaluate(age, blend));

        // Disabled takes the default colour and leaves the gradient unsampled.
        var color = Mode == CustomDataMode.Color ? Color.Evaluate(age, blend) : default;
        return new Vector4(color.R, color.G, color.B, color.A);
    }
}

public enum CustomDataMode
{
    Disabled,
    Vector,
    Color,
}
