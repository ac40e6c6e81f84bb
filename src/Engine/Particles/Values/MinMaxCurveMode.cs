/*
 * Selects which fields MinMaxCurve evaluates; Constant is zero, hence the default mode.
 */
namespace Engine.Particles;

public enum MinMaxCurveMode
{
    Constant,
    Curve,
    TwoCurves,
    TwoConstants,
}
