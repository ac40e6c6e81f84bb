using Game.Account.Routes;
using Protos;

namespace Game.Account.Collections;

/// <summary>Lets players collect cards.</summary>
[Routes("metagame.collectionsHandler")]
public interface ICollections
{
    /// <summary>Tells who comes back what he has not opened.</summary>
    static readonly Push<UnopenedPacks> Waiting = new("metagame.collectionsHandler.waiting");

    [ChangesNothing] Task<GetPlayerAlbumsAnswer> GetPlayerAlbums(GetPlayerAlbumsArgs args);

    /// <summary>Tells what packs can hold.</summary>
    [ChangesNothing] Task<BulkGetPackDetailsAnswer> BulkGetPackDetails(BulkGetPackDetailsArgs args);

    /// <summary>Opens all packs that the player has.</summary>
    /// <returns>The packs, the cards, and what came in the place of cards that he had.</returns>
    [TellsWhenCancelled] Task<RewardList> ProcessPackReward(DefaultArgs transactionId);

    /// <summary>Pays for a complete chapter or album.</summary>
    Task<RewardList> CollectMilestoneReward(CollectMilestoneRewardArgs args);
}
