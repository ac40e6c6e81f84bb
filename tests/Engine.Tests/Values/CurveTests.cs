/*
 * Checks the text forms of curves and gradients by evaluating them at single times. Each value is
 * checked a second time after a round trip through ToString and Parse, so the written form must
 * keep tangents, modes and keys.
 */
namespace Engine.Tests.Values;

public sealed class CurveTests
{
    /// <summary>
    /// A key is time:value, with an optional tangent or a pair for its two sides. Between flat
    /// keys, 0.25 gives 3 * 0.0625 - 2 * 0.015625 = 0.15625. Outside the keys the end value holds,
    /// unless the curve loops or swings back.
    /// </summary>
    [Theory]
    [InlineData("5", 3, 5)]
    [InlineData("0:0 1:1", 0.25, 0.25)]
    [InlineData("0:0:flat 1:1:flat", 0.25, 0.15625)]
    [InlineData("0:0:2 1:0:2", 0.5, 0)]
    [InlineData("0:0:2/2 1:0:-2", 0.5, 0.5)]
    [InlineData("0:0 1:4 2:0", 1, 4)]
    [InlineData("0:0 1:4 2:0", 0.5, 2.5)]
    [InlineData("0:0:linear 1:4:linear 2:0:linear", 1.5, 2)]
    [InlineData("0:3:hold 1:7", 0.99, 3)]
    [InlineData("0:0 1:1", 2.25, 1)]
    [InlineData("loop 0:0 1:1", 2.25, 0.25)]
    [InlineData("pingpong 0:0 1:1", 1.25, 0.75)]
    [InlineData("pingpong 0:0 1:1", -0.25, 0.25)]
    public void CurvesGiveTheHermiteValue(string text, float time, float value)
    {
        var curve = AnimationCurve.Parse(text);
        Assert.Equal(value, curve.Evaluate(time), 1e-5f);
        Assert.Equal(value, AnimationCurve.Parse(curve.ToString()).Evaluate(time), 1e-5f);
    }

    /// <summary>
    /// Refused are missing keys, a time that is no number, times that do not rise and unknown
    /// tangent words.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("loop")]
    [InlineData("0:0 x:1")]
    [InlineData("0:0 0:1")]
    [InlineData("1:0 0:1")]
    [InlineData("0:0:bumpy 1:1")]
    public void BrokenCurvesAreRefused(string text) => Assert.False(AnimationCurve.TryParse(text, null, out _));

    /// <summary>
    /// Keys after the bar are for opacity alone: at 0.75 it is halfway from 1 to 0, hence 80.
    /// </summary>
    [Theory]
    [InlineData("0:#000000 1:#ffffff", 0.2, "#333333ff")]
    [InlineData("0:#000000 1:#ffffff00", 0.6, "#99999966")]
    [InlineData("0:#ff0000 1:#ff0000 | 0:1 0.5:1 1:0", 0.75, "#ff000080")]
    [InlineData("steps 0:#ff0000 0.5:#00ff00", 0.4, "#ff0000ff")]
    [InlineData("#0000ff", 9, "#0000ffff")]
    public void GradientsBlendColourAndOpacityApart(string text, float time, string color)
    {
        var gradient = Gradient.Parse(text);
        Assert.Equal(color, gradient.Evaluate(time).ToString());
        Assert.Equal(color, Gradient.Parse(gradient.ToString()).Evaluate(time).ToString());
    }
}
