/*
 * Pins down the collection extension methods: random and weighted draws, shuffles, copying,
 * filters, lazy projection, splitting and hashing. Tests of random results pass a RandomSource
 * with a fixed seed, which makes them repeatable; where no order is promised, the result is sorted
 * before it is compared.
 */
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Platform.Tests.Collections;

public sealed class CollectionExtensionsTests : RuntimeTest
{
    private static readonly string[] Letters = ["A", "B", "C"];

    /// <summary>
    /// In the last row all weights are 0, and the draws then fall on the first element.
    /// </summary>
    [Theory]
    [InlineData(new[] { 1, 1, 2 }, new[] { 0.25, 0.25, 0.5 })]
    [InlineData(new[] { 0, 5, 0 }, new[] { 0.0, 1, 0 })]
    [InlineData(new[] { 0, 0, 0 }, new[] { 1.0, 0, 0 })]
    public void Weighted_draws_follow_the_weights(int[] weights, double[] shares)
    {
        var random = new RandomSource(3);
        const int draws = 20_000;
        var byIndex = Letters.RandomWithWeight(weights, draws, random);
        var byElement = new int[3];
        for (var i = 0; i < draws; i++)
            byElement[Array.IndexOf(Letters, Letters.RandomWithWeight(weights, random))]++;

        for (var i = 0; i < shares.Length; i++)
        {
            // With 20,000 draws the standard deviation of a share is at most about 0.0035, so 0.02
            // leaves wide room while still exposing wrong weights.
            Assert.Equal(shares[i], byIndex[i] / (double)draws, 0.02);
            Assert.Equal(shares[i], byElement[i] / (double)draws, 0.02);
        }
    }

    /// <summary>The two draws differ on purpose: only the element draw can hit a first entry of weight 0.</summary>
    [Fact]
    public void A_draw_of_exactly_nothing_hits_the_first_element_but_not_its_index()
    {
        // The hexadecimal constant is larger than long.MaxValue, so the cast needs unchecked. The
        // next line proves what the test rests on: the first draw from this seed is exactly 0.
        const long seed = unchecked((long)0xC3910C8D016B07D6);
        Assert.Equal(0, new RandomSource(seed).NextDouble());

        int[] weights = [0, 5, 0];
        // Each call gets a fresh source, because the 0 is only the first number of the sequence.
        Assert.Equal("A", Letters.RandomWithWeight(weights, new RandomSource(seed)));
        Assert.Equal(1, Letters.RandomWithWeightIndex(weights, new RandomSource(seed)));
    }

    [Fact]
    public void A_guaranteed_quantity_is_dealt_out_whole()
    {
        int[] weights = [1, 1, 2];
        var untouched = new RandomSource(5);
        Assert.Equal([1, 1, 2], Letters.RandomWithWeightThatGuaranteesQuantity(weights, 4, untouched));
        // Four pieces over weights 1, 1 and 2 divide evenly, so no random number may be used up:
        // the passed source still gives the same next value as a new one.
        Assert.Equal(new RandomSource(5).NextDouble(), untouched.NextDouble());

        var counts = Letters.RandomWithWeightThatGuaranteesQuantity(weights, 5, new RandomSource(5));
        Assert.Equal(5, counts.Sum());
        // The exact shares of 5 are 1.25, 1.25 and 2.5. Their whole parts 1, 1 and 2 are
        // guaranteed, and the one piece left over goes to a drawn element.
        Assert.True(counts[0] >= 1 && counts[1] >= 1 && counts[2] >= 2);
    }

    [Fact]
    public void Draws_from_nothing_give_nothing()
    {
        var random = new RandomSource(1);
        string[] none = [];
        Assert.Null(none.Random(random));
        Assert.Null(((string[]?)null).Random(random));
        Assert.Empty(none.Random(3, random));
        Assert.Equal(-1, none.RandomIndex(random));
        Assert.Null(none.RandomWithWeight([], random));
        Assert.Equal(-1, none.RandomWithWeightIndex([], random));
    }

    [Fact]
    public void Drawing_more_than_there_is_gives_everything_once() =>
        Assert.Equal(Letters, Letters.Random(10, new RandomSource(2)).Order());

    /// <summary>All peers of a match shuffle the same candidates with a shared seed.</summary>
    [Fact]
    public void A_seeded_shuffle_is_the_same_everywhere()
    {
        var list = Enumerable.Range(0, 8).ToList();
        list.Shuffle(42);
        // The literal order fixes both the random sequence and the way of swapping; a change to
        // either gives another list for the same seed.
        Assert.Equal([7, 1, 6, 3, 5, 4, 2, 0], list);

        var other = Enumerable.Range(0, 100).ToList();
        other.Shuffle();
        // An unseeded shuffle could leave 100 elements in place, but the chance is 1 in 100
        // factorial.
        Assert.NotEqual(Enumerable.Range(0, 100), other);
        Assert.Equal(Enumerable.Range(0, 100), other.Order());
    }

    [Fact]
    public void Copying_keeps_the_first_of_equal_elements()
    {
        List<string> target = ["old"];
        new[] { "A", "B", "A" }.CopyListTo(target);
        // The old content of the target is replaced, and the second A is dropped.
        Assert.Equal(["A", "B"], target);
    }

    [Fact]
    public void Filters_keep_the_order()
    {
        int[] numbers = [5, 2, 3, 8];
        Assert.Equal([2, 8], numbers.FilterBy(number => number % 2 == 0, out var odd));
        Assert.Equal([5, 3], odd);
        // This overload passes the position too: indices 0 and 2 hold 5 and 3.
        Assert.Equal([5, 3], numbers.Filter((_, index) => index % 2 == 0));
        Assert.Throws<ArgumentNullException>("includeFunc", () => numbers.FilterBy(null!, out _));

        List<int> inPlace = [.. numbers];
        inPlace.WhereListInPlace(number => number > 2);
        Assert.Equal([5, 3, 8], inPlace);
    }

    [Fact]
    public void A_projection_runs_when_it_is_walked()
    {
        List<int> source = [1];
        var doubled = source.Transform(number => number * 2);
        // Added after Transform but before the walk, and still doubled: the projection reads its
        // source late. For the same reason the missing function below is reported by First and not
        // by Transform.
        source.Add(4);
        Assert.Equal([2, 8], doubled);

        var broken = source.Transform<int, int>(null!);
        Assert.Throws<ArgumentNullException>("transformFunc", () => broken.First());
    }

    [Fact]
    public void Splitting_leaves_the_rest_in_the_last_chunk() =>
        Assert.Equal([[1, 2], [3, 4], [5]], Enumerable.Range(1, 5).Split(2));

    [Fact]
    public void The_list_hash_depends_on_the_order()
    {
        Assert.Equal(19, Array.Empty<int>().MakeHashCode());
        // The hash starts at 19 and takes each element as hash * 31 + element, here 590 * 31 + 2 =
        // 18292.
        Assert.Equal((19 * 31 + 1) * 31 + 2, new[] { 1, 2 }.MakeHashCode());
    }
}
