using Game.Account.Routes;
using Protos;

namespace Game.Account.Collections;

/// <summary>Opens card packs, and claims the rewards of albums.</summary>
[Routes("metagame.collectionsHandler")]
public interface ICollections
{
    /// <summary>Sent at login, with the packs that the player has not opened.</summary>
    static readonly Push<UnopenedPacks> Waiting = new("metagame.collectionsHandler.waiting");

    [ChangesNothing] Task<GetPlayerAlbumsAnswer> GetPlayerAlbums(GetPlayerAlbumsArgs args);

    /// <summary>Returns the possible contents of packs.</summary>
    [ChangesNothing] Task<BulkGetPackDetailsAnswer> BulkGetPackDetails(BulkGetPackDetailsArgs args);

    /// <summary>Opens all the player's packs.</summary>
    /// <returns>The opened packs, their cards, and the rewards that replace duplicate cards.</returns>
    [TellsWhenCancelled] Task<RewardList> ProcessPackReward(DefaultArgs transactionId);

    /// <summary>Claims the reward of a complete chapter or album.</summary>
    Task<RewardList> CollectMilestoneReward(CollectMilestoneRewardArgs args);
}
