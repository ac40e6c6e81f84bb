using Game.Platform.Samples;

namespace Game.Platform.Tests.Samples;

public class SampleTests
{
    [Theory]
    [InlineData(new int[0], 0, 0)]
    [InlineData(new[] { 7 }, 7, 0)]
    [InlineData(new[] { 1, 2, 3, 10 }, 5, 19)]          // the window holds three
    [InlineData(new[] { 2, 3 }, 2, 1)]                  // 2.5 rounds to the even side
    [InlineData(new[] { 3, 4 }, 4, 1)]
    [InlineData(new[] { -2, -3 }, -2, 1)]
    [InlineData(new[] { 100_000, -100_000 }, 0, 20_000_000_000)]
    public void Averages_and_variances_cover_the_window(int[] samples, int average, long variance)
    {
        var pool = new AverageDataPool(3);
        foreach (var sample in samples)
            pool.Add(sample);

        Assert.Equal(average, pool.GetAverage());
        Assert.Equal(variance, pool.GetVariance(), variance / 1e6);
        Assert.Equal(samples.TakeLast(3).DefaultIfEmpty(int.MinValue).Max(), pool.GetMaxValue());
        Assert.Equal(samples.TakeLast(3).DefaultIfEmpty(int.MaxValue).Min(), pool.GetMinValue());

        pool.Clear();
        Assert.Equal(0, pool.GetAverage());
    }

    [Theory]
    [InlineData(0, 80)]
    [InlineData(0.05f, 76)]
    [InlineData(0.5f, 40)]
    [InlineData(1, 1)]
    public void The_top_ignores_a_share_of_the_largest_samples(float ignored, int top)
    {
        var pool = new MaxDataPool(80);
        pool.Add(1000); // leaves the window
        for (var latency = 80; latency > 0; latency--)
            pool.Add(latency);

        Assert.Equal(top, pool.GetTop(ignored));
    }

    [Fact]
    public void Memory_keeps_the_earlier_value_when_given_none()
    {
        var memory = new AnalyticsMemory<string>();
        memory.Set("key", "value");
        memory.Set("key", null);
        Assert.Equal("value", memory.TryGet("key", "fallback"));
        Assert.Equal("fallback", memory.TryGet("other", "fallback"));
    }
}
