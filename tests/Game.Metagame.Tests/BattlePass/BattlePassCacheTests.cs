/*
 * Checks the battle pass on the client: the bounds of the current tier, whether rewards wait, and
 * which league a season's rewards belong to. Begin fills the cache with the same three tiers in
 * both lanes, while the league test uses only the saved state of BattlePassPersistenceControl.
 */
using Game.Metagame.BattlePass;
using Protos;
using static Game.Metagame.BattlePass.BattlePassPersistenceControl;

namespace Game.Metagame.Tests.BattlePass;

public sealed class BattlePassCacheTests : CacheTest
{
    private MetagameBattlePassRoadCache Cache => Caches.BattlePassRoadCache;

    [Theory]
    [InlineData(40, 0, 100)]
    [InlineData(150, 100, 250)]
    [InlineData(300, 0, 0)]
    public void A_tier_begins_where_the_last_one_ends(int score, int from, int to)
    {
        Begin(score);
        Assert.Equal((score, from, to), Cache.GetProgressForCurrentTier());
        Assert.Equal(to == 0, Cache.IsCompleted);
    }

    [Theory]
    [InlineData(150, false, false)]
    [InlineData(150, true, true)]
    [InlineData(250, false, true)]
    public void Only_subscribers_wait_for_rewards_of_their_lane(int score, bool isSubscriber, bool hasRewards)
    {
        // With tier 100 claimed, a score of 150 leaves nothing in the free lane, so only a
        // subscriber has rewards waiting. At 250 the next free tier is reached, and everybody has
        // one.
        Begin(score).FreeClaimed = 100;
        Account.Subscription.Data.ExpiresAt = isSubscriber ? (ulong)Now + 1 : 0;
        Assert.Equal(hasRewards, Cache.HasRewardsToCollect());
    }

    [Fact]
    public void Rewards_stay_those_of_the_league_in_which_the_season_began()
    {
        // Tuples are evaluated from left to right, so the season is saved before its league is
        // read. League 3 then holds for "A" whatever league is passed in, until "B" is saved with
        // 4.
        Assert.Equal((UpdateType.New, 3), (UpdateSavedBattlePass(isSubscriber: false, 3, "A"), GetBattlePassLeague(5, "A")));
        Assert.Equal(5, GetBattlePassLeague(5, "B"));
        Assert.Equal((UpdateType.Same, 3), (UpdateSavedBattlePass(isSubscriber: false, 4, "A"), GetBattlePassLeague(4, "A")));
        Assert.Equal((UpdateType.Upgrade, 4), (UpdateSavedBattlePass(isSubscriber: false, 4, "B"), GetBattlePassLeague(6, "B")));
    }

    private PlayerBattlePass Begin(int score)
    {
        // The tiers are out of order on purpose: the expected bounds 0, 100 and 250 come out only
        // if the cache sorts them.
        PlayerBattlePassPoint[] tiers = [.. new[] { 250, 0, 100 }.Select(static points => new PlayerBattlePassPoint { ScoreRequired = points })];
        Cache.UpdateCache(new DataBattlePassRoad { PlayerBattlePass = new PlayerBattlePass { Score = score, FreeRoad = { tiers }, PremiumRoad = { tiers } } });
        return Account.BattlePassRoad.Data.PlayerBattlePass;
    }
}
