/*
 * Claims the pending rewards on the server, then clears the claimed state in the pass cache and
 * adds the rewards to the caches.
 */
using Game.Account.Routes;
using Game.Account.Subscriptions;
using Game.Metagame.Rewards;

namespace Game.Metagame.Subscriptions;

/// <summary>Claims the rewards of a Google Play Pass.</summary>
public sealed partial class MetagameGooglePlayPassClient
{
    private readonly MetagameRewardClient _rewards = new();

    [Dependency] private partial IPlayPass PlayPass { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial InFlight InFlight { get; }

    /// <exception cref="RequestException">The server refused.</exception>
    public Task<CollectedRewards> ClaimGooglePlayPassRewards() => InFlight.Once(new PassRewards(), async () =>
    {
        // A refusal throws here, before either cache step, so nothing is cleared or added without
        // an answer.
        var answer = await PlayPass.ClaimPendingRewards();
        Caches.Get<MetagameGooglePlayPassCache>().ClearClaimedRewards();
        return _rewards.AddRewardsToCaches(Caches, answer.Rewards);
    });

    /// <summary>
    /// Has no members, so two instances are equal and name the same claim to InFlight.
    /// </summary>
    private sealed record PassRewards;
}
