/*
 * Checks how NetworkStatusManager turns delay and loss into a grade and into the decision to
 * disconnect, and how NetworkAverageCounter notices a lasting problem.
 */
using Game.Match.Network;
using Game.Testing;

namespace Game.Match.Tests.Network;

public sealed class NetworkStatusTests : RuntimeTest
{
    /// <summary>
    /// Either measure alone can lower the grade: with a delay of 49, a loss of 19 is still Good and
    /// 20 is Normal, while a delay of 599 is VeryBad with a loss of just 5.
    /// </summary>
    [Theory]
    [InlineData(49, 19, NetworkStatusLevel.Good)]
    [InlineData(49, 20, NetworkStatusLevel.Normal)]
    [InlineData(50, 40, NetworkStatusLevel.VeryBad)]
    [InlineData(250, 0, NetworkStatusLevel.Normal)]
    [InlineData(350, 0, NetworkStatusLevel.Bad)]
    [InlineData(599, 5, NetworkStatusLevel.VeryBad)]
    [InlineData(700, 0, NetworkStatusLevel.VeryBad)]
    public void Connections_are_graded_by_delay_and_loss(int rtt, int loss, NetworkStatusLevel expected)
    {
        var status = new NetworkStatusManager();
        status.UpdateLoss(loss);
        status.UpdatePing(rtt, 600);
        Assert.Equal(expected, status.GetStatusLevel());
    }

    [Fact]
    public void Only_a_long_problem_ends_a_match()
    {
        var status = new NetworkStatusManager();
        // Pins the exact limit: 658 bad updates are still borne, and the 659th ends the match.
        for (var i = 0; i < 658; i++)
            status.UpdatePing(700, 600);

        Assert.False(status.ShouldDisconnect);
        status.UpdatePing(700, 600);
        Assert.True(status.ShouldDisconnect);
    }

    [Fact]
    public void A_good_average_clears_the_count_of_bad_ones()
    {
        var counter = new NetworkAverageCounter(10);
        Assert.Equal((0, false), (counter.Average, counter.HasProblem));
        for (var i = 0; i < 30; i++)
            counter.Update(11);

        Assert.False(counter.HasProblem);
        counter.Update(11);
        Assert.True(counter.HasProblem);
        // One very low value pulls the average down, which clears the problem at once.
        counter.Update(-1000);
        Assert.False(counter.HasProblem);
    }
}
