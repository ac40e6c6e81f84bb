/*
 * Reduces a setting to its lowest and highest value, whichever of the four modes it uses.
 * Constants are taken directly, while curves are measured by AnimationCurveExtensions and then
 * scaled by the multiplier in Of.
 */
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Finds the minimum and maximum of a particle setting.</summary>
public static class MinMaxCurveExtensions
{
    public static float GetMax(this MinMaxCurve curve) => Bounds(curve).Max;

    public static float GetMin(this MinMaxCurve curve) => Bounds(curve).Min;

    private static (float Min, float Max) Bounds(in MinMaxCurve curve)
    {
        var (low, high) = curve.Mode switch
        {
            MinMaxCurveMode.Constant => (curve.ConstantMax, curve.ConstantMax),
            MinMaxCurveMode.TwoConstants => (curve.ConstantMin, curve.ConstantMax),
            MinMaxCurveMode.Curve => Of(curve, curve.Curve!.GetMin(), curve.Curve!.GetMax()),
            MinMaxCurveMode.TwoCurves => Of(
                curve, MathF.Min(curve.CurveMin!.GetMin(), curve.CurveMax!.GetMin()), MathF.Max(curve.CurveMin!.GetMax(), curve.CurveMax!.GetMax())),
            _ => throw new InvalidOperationException($"There is no curve mode {curve.Mode}."),
        };
        // A negative multiplier turns the range around: 1 to 3 times -2 gives -2 and -6, which are
        // swapped to -6 and -2. Two constants in reverse order are swapped as well.
        return low <= high ? (low, high) : (high, low);
    }

    private static (float, float) Of(in MinMaxCurve curve, float low, float high) => (low * curve.CurveMultiplier, high * curve.CurveMultiplier);
}
