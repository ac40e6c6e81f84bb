using Game.Account.Collections;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Collections;

/// <summary>Loads albums and opens card packs.</summary>
[Listens]
public sealed partial class MetagameLiveOpsCollectionsClient
{
    public MetagameLiveOpsCollectionsClient() => Pushes.Subscribe(ICollections.Waiting, packs => Caches.Account.Get<UnopenedPacks>().Replace(packs));

    [Dependency] private static partial IMetagameClient Pushes { get; }
    [Dependency] private static partial ICollections Collections { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private partial AccountRefresh Truth { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }

    private MetagameCollectionsCache Cache => Caches.CollectionsCache;

    private static string NewTrace => Guid.NewGuid().ToString();

    /// <exception cref="RequestException">The server refused.</exception>
    public async Task GetPlayerAlbums() => Cache.UpdateCache(await Collections.GetPlayerAlbums(new GetPlayerAlbumsArgs { TraceId = NewTrace }));

    /// <summary>Opens the player's packs and adds their cards to the album.</summary>
    /// <param name="transactionId">The payment for the packs, if they were bought.</param>
    /// <returns>The contents, grouped by the kind of pack.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<IReadOnlyList<MetagameLiveOpsPackRewardContent>> OpenPack(string transactionId = "") => InFlight.Once<IReadOnlyList<MetagameLiveOpsPackRewardContent>>(new Packs(transactionId), async () =>
    {
        // Load the current album first, since the cards are added to it.
        if (!Cache.HasBeenQueriedInSession || CollectionRules.IsOver(Caches.Account, Caches.Clock.Now()))
            await GetPlayerAlbums();

        var rewards = (await Collections.ProcessPackReward(new DefaultArgs { Parameter = transactionId })).Rewards;
        Cache.Unpack(rewards);

        // The server opens nearly all packs. Any that remain here may have been opened earlier, in a request whose answer was lost.
        if (Caches.Account.Get<UnopenedPacks>().Data.Packs.Count > 0)
            Truth.Fetch().Forget();

        // Give all rewards before the first pack is shown, so that an interrupted ceremony loses nothing.
        return [.. MetagameLiveOpsPackRewardContent.Group(rewards).Select(content => content with { Given = Rewards.AddRewardsToCaches(Caches, content.GetDuplicatesReadyToBeGiven()) })];
    });

    /// <summary>Loads the possible contents of packs that are not known yet.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task GetPackDetails(IEnumerable<string> packIds)
    {
        if (Cache.GetUnknownPackIDs(packIds) is { Count: > 0 } unknown)
            Cache.UpdateCache((await Collections.BulkGetPackDetails(new BulkGetPackDetailsArgs { PackIds = { unknown }, TraceId = NewTrace })).Details);
    }

    /// <summary>Claims the reward of a complete chapter or album.</summary>
    /// <param name="milestoneIndex">The chapter's number; 1 for an album.</param>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<CollectedRewards> GetRewardForCompletedMilestone(long albumId, int milestoneIndex, MilestoneType milestoneType) => InFlight.Once(new Milestone(albumId, milestoneIndex, milestoneType), async () =>
    {
        RewardList answer;
        try
        {
            answer = await Collections.CollectMilestoneReward(new CollectMilestoneRewardArgs { AlbumId = albumId, Index = milestoneIndex, MilestoneType = milestoneType });
        }
        catch (RequestException refusal) when (refusal.Code == QuenzaCodes.PreconditionFailed)
        {
            // The player may already have claimed it on another device.
            await Truth.Fetch();
            throw;
        }

        CollectionRules.Claim(Caches.Account, albumId, milestoneType, milestoneIndex);
        return Rewards.AddRewardsToCaches(Caches, answer.Rewards);
    });

    private sealed record Packs(string TransactionId);

    private sealed record Milestone(long AlbumId, int Index, MilestoneType Type);
}
