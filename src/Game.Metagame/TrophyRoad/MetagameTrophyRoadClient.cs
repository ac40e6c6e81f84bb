using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.TrophyRoad;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.TrophyRoad;

/// <summary>Claims the rewards of the trophy roads: the player's own, and one for each character.</summary>
/// <remarks>Requests do not name a reward. The server always pays the lowest unclaimed one, so the client must claim them in this order.</remarks>
public sealed partial class MetagameTrophyRoadClient
{
    [Dependency] private static partial ITrophyRoad Roads { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }

    /// <summary>Claims the next reward of the player's own road.</summary>
    /// <returns>The rewards; none if there is nothing to claim.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<CollectedRewards> CollectReward() => InFlight.Once(new NextReward(""), async () => TrophyRoadRules.FindNextReward(Caches.Account) is { } item
        ? await Collect("", item.NewCharId, item.Rewards, item.WaitServerToCollect, () => TrophyRoadRules.SetClaimed(Caches.Account, item))
        : CollectedRewards.None);

    /// <summary>Claims the next reward of a character's road.</summary>
    /// <inheritdoc cref="CollectReward()"/>
    public Task<CollectedRewards> CollectReward(string charId) => InFlight.Once(new NextReward(charId), async () =>
    {
        if (CharacterRules.Find(Caches.Account, charId) is not { IsUnlocked: true } character || TrophyRoadRules.FindNextReward(Caches.Account, character) is not { } item)
            return CollectedRewards.None;

        // Find the character again after the answer, as a login in between replaces the object.
        return await Collect(charId, item.NewCharId, item.Rewards, item.WaitServerToCollect, () => TrophyRoadRules.SetClaimed(Caches.Account, CharacterRules.Find(Caches.Account, charId)!, item));
    });

    private async Task<CollectedRewards> Collect(string scopeCharId, string newCharId, IReadOnlyList<Reward> rewards, bool isUnknown, Action setClaimed)
    {
        var answer = Roads.ClaimReward(new TrophyRoadClaimRewardArgs { ScopeCharId = scopeCharId, NewCharId = newCharId });
        if (isUnknown || rewards.Any(reward => RandomRewards.NeedsDraw(reward) || !RewardUtils.CanUse(Caches.Account, reward)))
            rewards = (await answer).Rewards;
        else
            answer.Forget();

        using var _ = Caches.Account.Hold();
        setClaimed();
        return Rewards.AddRewardsToCaches(Caches, rewards);
    }

    /// <param name="CharId">The character whose road contains the reward; empty for the player's own road.</param>
    private sealed record NextReward(string CharId);
}
