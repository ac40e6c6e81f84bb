using Game.Account.Collections;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Collections;

/// <summary>Fetches albums, and opens packs of cards.</summary>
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

    /// <summary>Opens the packs that the player has, whose cards are in the album at once.</summary>
    /// <param name="transactionId">The payment that has brought them, if one has.</param>
    /// <returns>What was in them, by their kinds.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<IReadOnlyList<MetagameLiveOpsPackRewardContent>> OpenPack(string transactionId = "") => InFlight.Once<IReadOnlyList<MetagameLiveOpsPackRewardContent>>(new Packs(transactionId), async () =>
    {
        // The cards go into the album that runs now.
        if (!Cache.HasBeenQueriedInSession || CollectionRules.IsOver(Caches.Account, Caches.Clock.Now()))
            await GetPlayerAlbums();

        var rewards = (await Collections.ProcessPackReward(new DefaultArgs { Parameter = transactionId })).Rewards;
        Cache.Unpack(rewards);

        // The server leaves hardly any closed: what is still closed here may have been opened before, without a word to this program.
        if (Caches.Account.Get<UnopenedPacks>().Data.Packs.Count > 0)
            Truth.Fetch().Forget();

        // All of it is the player's before he sees the first pack, however the ceremony ends.
        return [.. MetagameLiveOpsPackRewardContent.Group(rewards).Select(content => content with { Given = Rewards.AddRewardsToCaches(Caches, content.GetDuplicatesReadyToBeGiven()) })];
    });

    /// <summary>Asks what packs can hold, unless that is known.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task GetPackDetails(IEnumerable<string> packIds)
    {
        if (Cache.GetUnknownPackIDs(packIds) is { Count: > 0 } unknown)
            Cache.UpdateCache((await Collections.BulkGetPackDetails(new BulkGetPackDetailsArgs { PackIds = { unknown }, TraceId = NewTrace })).Details);
    }

    /// <summary>Fetches the reward of a complete chapter or album.</summary>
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
            // Another program of the player may have been there before.
            await Truth.Fetch();
            throw;
        }

        CollectionRules.Claim(Caches.Account, albumId, milestoneType, milestoneIndex);
        return Rewards.AddRewardsToCaches(Caches, answer.Rewards);
    });

    private sealed record Packs(string TransactionId);

    private sealed record Milestone(long AlbumId, int Index, MilestoneType Type);
}
