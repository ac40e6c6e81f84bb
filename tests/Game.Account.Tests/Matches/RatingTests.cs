using Game.Account.Matches;
using Protos;

namespace Game.Account.Tests.Matches;

public sealed class RatingTests
{
    [Theory]
    [InlineData(1000, new int[0], new int[0], 0)]
    [InlineData(1000, new[] { 1000 }, new[] { 1000 }, 0)]
    [InlineData(1000, new int[0], new[] { 750 }, 10)] // 20.5 is rounded to the even neighbour
    [InlineData(1000, new int[0], new[] { 1100 }, 38)]
    [InlineData(1000, new int[0], new[] { 1400 }, 60)]
    [InlineData(1000, new[] { 600 }, new int[0], -60)]
    [InlineData(1000, new int[0], new[] { 600 }, 0)]
    public void Who_beats_better_players_rises_faster(int rating, int[] winners, int[] losers, int change) =>
        Assert.Equal(change, MatchmakingRatingUtils.GetDeltaMMR(rating, winners, losers));

    [Theory]
    [InlineData(0, 40)]
    [InlineData(500, 30)]
    [InlineData(501, 40)]
    [InlineData(5000, 60)]
    public void Lobbies_of_better_players_wait_longer(int trophies, int seconds)
    {
        var battle = new MetagameBattleConfig();
        battle.UpdateConfig(new ConfigBattle { MatchmakingTimeouts = { [0] = 30, [500] = 40, [1000] = 60 } });
        Assert.Equal(seconds, battle.GetMatchmakingTimeout(trophies));
    }
}
