using Game.Account.Collections;
using Game.Account.Routes;
using Protos;

namespace Game.Metagame.Collections;

/// <summary>Fetches albums, and opens packs of cards.</summary>
public sealed partial class MetagameLiveOpsCollectionsClient
{
    [Dependency] private static partial ICollections Collections { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    private MetagameCollectionsCache Cache => Caches.CollectionsCache;

    private static string NewTrace => Guid.NewGuid().ToString();

    /// <exception cref="RequestException">The server refused.</exception>
    public async Task GetPlayerAlbums() => Cache.UpdateCache(await Collections.GetPlayerAlbums(new GetPlayerAlbumsArgs { TraceId = NewTrace }));

    /// <summary>Opens the packs that the player has, whose cards are in the album at once.</summary>
    /// <param name="transactionId">The payment that has brought them, if one has.</param>
    /// <returns>What was in them, by their kinds. The account does not have yet what came in the place of cards.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<IReadOnlyList<MetagameLiveOpsPackRewardContent>> OpenPack(string transactionId = "")
    {
        var rewards = (await Collections.ProcessPackReward(new DefaultArgs { Parameter = transactionId })).Rewards;
        Cache.Unpack(rewards);
        return MetagameLiveOpsPackRewardContent.Group(rewards);
    }

    /// <summary>Asks what packs can hold, unless that is known.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task GetPackDetails(IEnumerable<string> packIds)
    {
        if (Cache.GetUnknownPackIDs(packIds) is { Count: > 0 } unknown)
            Cache.UpdateCache((await Collections.BulkGetPackDetails(new BulkGetPackDetailsArgs { PackIds = { unknown }, TraceId = NewTrace })).Details);
    }

    /// <summary>Fetches the reward of a complete chapter or album.</summary>
    /// <param name="milestoneIndex">The chapter's number; 1 for an album.</param>
    /// <returns>What the player gets; the account does not have it yet.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<IReadOnlyList<Reward>> GetRewardForCompletedMilestone(long albumId, int milestoneIndex, MilestoneType milestoneType)
    {
        var answer = await Collections.CollectMilestoneReward(new CollectMilestoneRewardArgs { AlbumId = albumId, Index = milestoneIndex, MilestoneType = milestoneType });
        CollectionRules.Claim(Caches.Account, albumId, milestoneType, milestoneIndex);
        return answer.Rewards;
    }
}
