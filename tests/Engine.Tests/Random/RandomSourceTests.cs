/*
 * Pins the number sequence of a seeded RandomSource, the range and mean of its whole numbers, and
 * that unseeded sources differ.
 */
using Engine;

namespace Engine.Tests.Random;

public class RandomSourceTests
{
    /// <summary>Peers of different builds and machines rely on the same sequence.</summary>
    [Fact]
    public void A_seed_gives_the_published_sequence()
    {
        var random = new RandomSource(1);
        // Multiplying by 2^53 loses nothing, so whole numbers are compared instead of rounded
        // fractions.
        Assert.Equal([6331357011769570, 4687676335253193, 5171084433360200, 3524774692670676], [.. Enumerable.Range(0, 4).Select(_ => (long)(random.NextDouble() * (1L << 53)))]);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(6)]
    [InlineData(int.MaxValue)]
    public void Whole_numbers_are_spread_evenly_over_their_range(int exclusiveMax)
    {
        var random = new RandomSource(7);
        const int draws = 60_000;
        var sum = 0.0;
        for (var i = 0; i < draws; i++)
        {
            var drawn = random.Next(exclusiveMax);
            Assert.InRange(drawn, 0, exclusiveMax - 1);
            sum += drawn;
        }

        // The mean of 0 to n - 1 is (n - 1) / 2, so this gives 0.5 for any n; with 6 it is (2.5 +
        // 0.5) / 6.
        Assert.Equal(0.5, (sum / draws + 0.5) / exclusiveMax, 0.01);
    }

    [Fact]
    public void Unseeded_sources_differ() => Assert.NotEqual(new RandomSource().NextDouble(), new RandomSource().NextDouble());
}
