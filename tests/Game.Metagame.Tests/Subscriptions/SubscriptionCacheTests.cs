/*
 * Checks the two moments at which the subscription cache changes by the clock alone: the end of a
 * subscription and the player's midnight.
 */
using Protos;

namespace Game.Metagame.Tests.Subscriptions;

public sealed class SubscriptionCacheTests() : CacheTest(TimeZoneInfo.CreateCustomTimeZone("east", TimeSpan.FromHours(8), null, null))
{
    private const int Hour = 3600;

    [Fact]
    public void Screens_hear_when_a_subscription_ends()
    {
        var told = new List<bool>();
        Caches.SubscriptionCache.UpdateCache(new Subscription { IsFeatureActive = true, ExpiresAt = (ulong)(Now + 10) });
        // Added after the update, so the only news it can hear is the end, ten seconds after the
        // start.
        Caches.SubscriptionCache.AddCacheObserverCallback(cache => told.Add(cache.IsSubscriber));

        Wait(9);
        Assert.Empty(told);
        Wait(1);
        Assert.Equal([false], told);
    }

    [Fact]
    public void The_reward_of_the_day_comes_back_at_midnight_where_the_player_lives()
    {
        var cache = Caches.SubscriptionCache;
        Assert.True(cache.HasDailyRewardAvailable);

        cache.ClaimDailyReward();
        // Four hours to midnight in a zone eight hours ahead means that the test clock starts at
        // 20:00 there, which is 12:00 UTC.
        Assert.Equal((false, 4 * Hour), (cache.HasDailyRewardAvailable, cache.DailyRewardRemainingTimeToReset));
        Wait(4 * Hour);
        Assert.True(cache.HasDailyRewardAvailable);
    }
}
