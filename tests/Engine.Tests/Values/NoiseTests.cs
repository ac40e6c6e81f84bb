/*
 * Checks the range and smoothness of the noise and the limits of random numbers. The case far away
 * needs double precision: near 30 million, neighbouring floats are 2 apart, and both places would
 * give the same value.
 */
namespace Engine.Tests.Values;

public sealed class NoiseTests
{
    [Fact]
    public void NoiseIsSmoothAndFillsItsRange()
    {
        float low = 1, high = 0, steepest = 0;
        for (var i = 0; i < 200_000; i++)
        {
            var (x, y) = (i * 0.0137f - 900, i * 0.0071f);
            var here = Perlin.Noise(x, y);
            low = MathF.Min(low, here);
            high = MathF.Max(high, here);
            steepest = MathF.Max(steepest, MathF.Abs(Perlin.Noise(x + 0.001f, y) - here));
        }

        Assert.InRange(low, 0, 0.15f);
        Assert.InRange(high, 0.85f, 1);
        // The lower bound rules out constant noise, the upper one jumps between places 0.001
        // apart.
        Assert.InRange(steepest, 0.0005f, 0.003f);
        // Gradient noise is at its middle wherever both coordinates are whole.
        Assert.Equal(0.5f, Perlin.Noise(-3, 17));
    }

    /// <summary>Whatever shakes follows the time since the start, which may be weeks ago.</summary>
    [Fact]
    public void NoiseIsSmoothFarAway() =>
        Assert.InRange(MathF.Abs(Perlin.Noise(30_000_000.301, 0) - Perlin.Noise(30_000_000.3, 0)), 1e-5f, 0.003f);

    [Fact]
    public void WholeRangesExcludeTheirUpperLimit()
    {
        var source = new RandomSource(5);
        var drawn = Enumerable.Range(0, 1000).Select(_ => source.Between(-3, 2)).Distinct().Order();
        Assert.Equal([-3, -2, -1, 0, 1], drawn);
        // An empty range gives its limit instead of failing.
        Assert.Equal(4, source.Between(4, 4));
        Assert.All(Enumerable.Range(0, 1000).Select(_ => source.Between(-0.5f, 0.25f)), static value => Assert.InRange(value, -0.5f, 0.25f));
    }
}
