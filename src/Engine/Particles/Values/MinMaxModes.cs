namespace Engine.Particles;

public enum MinMaxCurveMode
{
    Constant,
    Curve,
    TwoCurves,
    TwoConstants,
}

public enum MinMaxGradientMode
{
    Color,
    Gradient,
    TwoColors,
    TwoGradients,

    /// <summary>A random colour of a gradient.</summary>
    RandomColor,
}
