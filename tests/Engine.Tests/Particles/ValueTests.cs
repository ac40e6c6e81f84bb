/*
 * Pins down the small text language for curves and gradients by parsing a text, evaluating it and
 * comparing the result. Time is the place along a curve, and blend chooses between two
 * alternatives, from 0 for the first to 1 for the second.
 */
using Engine.Particles;

namespace Engine.Tests.Particles;

public sealed class ValueTests
{
    /// <summary>
    /// "1 3" at blend 0.25 gives 1 + 0.25 * 2 = 1.5. In the last row the factor 2 applies to both
    /// curves, so halfway between 1 and 3 comes 2 * 2 = 4.
    /// </summary>
    [Theory]
    [InlineData("2", 0.5f, 0, 2)]
    [InlineData("1 3", 0.5f, 0.25f, 1.5f)]
    [InlineData("0:0:linear 1:4:linear", 0.25f, 0, 1)]
    [InlineData("3 * 0:0:linear 1:4:linear", 0.25f, 0, 3)]
    [InlineData("2 * 0:1 1:1 | 0:3 1:3", 0.5f, 0.5f, 4)]
    public void CurvesReadFromText(string text, float time, float blend, float expected) =>
        Assert.Equal(expected, MinMaxCurve.Parse(text).Evaluate(time, blend), 1e-4f);

    /// <summary>
    /// The larger bound takes the new scalar and the smaller keeps its proportion: "1 4" with 12 is
    /// scaled by 3 and becomes 3 to 12.
    /// </summary>
    [Theory]
    [InlineData("2", 12)]
    [InlineData("1 4", 3)]
    [InlineData("0:1 1:1", 12)]
    public void TheScalarIsTheWholeSize(string text, float smallest)
    {
        var curve = MinMaxCurve.Parse(text).WithScalar(12);
        Assert.Equal((12, smallest, 12), (curve.Scalar, curve.Evaluate(1, 0), curve.Evaluate(1, 1)));
    }

    /// <summary>
    /// Halfway from opaque red to clear black, alpha fades along with red, giving 80 for both. With
    /// "random", blend picks the place on the gradient: 0.7 lies past the key at 0.5 and gives
    /// green, although time is 0.
    /// </summary>
    [Theory]
    [InlineData("#f00", 0.5f, 0, "#ff0000ff")]
    [InlineData("#f00 #0000", 0, 0.5f, "#80000080")]
    [InlineData("0:#000 1:#fff", 1, 0, "#ffffffff")]
    [InlineData("0:#000 1:#fff ; 0:#f00 1:#f00", 0, 1, "#ff0000ff")]
    [InlineData("random steps 0:#f00 0.5:#0f0", 0, 0.7f, "#00ff00ff")]
    public void ColoursReadFromText(string text, float time, float blend, string expected) =>
        Assert.Equal(expected, MinMaxGradient.Parse(text).Evaluate(time, blend).ToString());

    /// <summary>
    /// Refused are a third number, a factor that is no number, a factor without a curve, and an
    /// empty text.
    /// </summary>
    [Theory]
    [InlineData("1 2 3")]
    [InlineData("x * 0:0")]
    [InlineData("2 * 3")]
    [InlineData("")]
    public void NonsenseIsRefused(string text) => Assert.False(MinMaxCurve.TryParse(text, null, out _));
}
