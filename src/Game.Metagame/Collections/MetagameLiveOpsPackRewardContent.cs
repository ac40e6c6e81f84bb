using Game.Account.Rewards;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Collections;

/// <summary>What was in the packs of one kind, for the ceremony in which they are opened.</summary>
/// <param name="Pack">Stands for all of them, with their number as its amount.</param>
/// <param name="Cards">The rarest first.</param>
/// <param name="Duplicates">What came in the place of cards that the player had.</param>
public sealed record MetagameLiveOpsPackRewardContent(Reward Pack, IReadOnlyList<Reward> Cards, IReadOnlyList<Reward> Duplicates)
{
    /// <summary>The duplicates, once the account has them.</summary>
    public CollectedRewards Given { get; init; } = CollectedRewards.None;

    /// <summary>Sorts what packs held by their kinds, in the order in which these come first. What belongs to no pack is left out.</summary>
    public static IReadOnlyList<MetagameLiveOpsPackRewardContent> Group(IReadOnlyCollection<Reward> rewards) =>
    [
        .. rewards.Where(static reward => reward.IsCollectionsPack).GroupBy(static pack => pack.Type).Select(packs =>
        {
            var content = rewards.Where(reward => !reward.IsCollectionsPack && reward.TryGetPackId(out var packId) && packId == packs.Key).OrderByDescending(static reward => reward.Rarity).ToArray();
            return new MetagameLiveOpsPackRewardContent(
                new Reward(packs.First()) { Amount = (uint)packs.Sum(static pack => Math.Max(1, pack.Amount)) },
                [.. content.Where(static reward => reward.IsCollectionsCard)],
                [.. content.Where(static reward => reward.IsCollectionsDuplicate)]);
        }),
    ];

    /// <summary>As any other reward looks.</summary>
    public IReadOnlyList<Reward> GetDuplicatesReadyToBeGiven()
    {
        Reward[] rewards = [.. Duplicates.Select(static reward => reward.Clone())];
        foreach (var reward in rewards)
            reward.RemovePackIDAttribute();

        return rewards;
    }
}
