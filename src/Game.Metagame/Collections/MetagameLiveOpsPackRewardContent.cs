using Game.Account.Rewards;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Collections;

/// <summary>The contents of all opened packs of one kind, for the opening ceremony.</summary>
/// <param name="Pack">The kind of pack. Its amount is the number of packs.</param>
/// <param name="Cards">The cards, rarest first.</param>
/// <param name="Duplicates">The rewards that replace cards which the player already had.</param>
public sealed record MetagameLiveOpsPackRewardContent(Reward Pack, IReadOnlyList<Reward> Cards, IReadOnlyList<Reward> Duplicates)
{
    /// <summary>The replaced duplicates, after they have been added to the account.</summary>
    public CollectedRewards Given { get; init; } = CollectedRewards.None;

    /// <summary>Groups the contents by the kind of pack, in order of first appearance. Rewards that belong to no pack are left out.</summary>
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

    /// <summary>The duplicates as normal rewards, without the data of their packs.</summary>
    public IReadOnlyList<Reward> GetDuplicatesReadyToBeGiven()
    {
        Reward[] rewards = [.. Duplicates.Select(static reward => reward.Clone())];
        foreach (var reward in rewards)
            reward.RemovePackIDAttribute();

        return rewards;
    }
}
