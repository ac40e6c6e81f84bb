namespace Engine.Particles;

public enum MinMaxGradientMode
{
    Color,
    Gradient,
    TwoColors,
    TwoGradients,

    /// <summary>Any one colour of a gradient.</summary>
    RandomColor,
}
