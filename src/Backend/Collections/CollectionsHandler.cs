/*
 * Runs a player's card album: starts one for each period of the plan, opens card packs into it and
 * pays its milestones. Begin replaces the album when the period has changed, after mailing rewards
 * left unclaimed in the last one, and does nothing while the same period runs. GetPlayerAlbums and
 * ProcessPackReward call it first, so that they work on the current album. A pack passes through
 * Find and Fill, which list its possible cards, and then Draw, which picks one card per slot.
 * Album and waiting packs are kept in the account that the visit supplies.
 */
using System.Globalization;
using Backend.Hosting;
using Backend.Players;
using Game.Account;
using Game.Account.Collections;
using Game.Account.Rewards;
using Game.Account.Routes;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Backend.Collections;

/// <inheritdoc cref="ICollections"/>
internal sealed class CollectionsHandler(Visit visit) : ICollections, IArrival
{
    private const uint HoursPerDay = 24;
    private const int Percent = 100;

    private PlayerAccount Account => visit.Account;

    /// <summary>Updates the player's album. Unclaimed rewards of an album that
    /// has ended are sent even if the player never opens the next one.</summary>
    public void Refresh()
    {
        if (CollectionRules.IsOver(Account, visit.Now))
            Begin();
    }

    public void Complete(AuthenticatePlayerAnswer answer)
    {
        // The login answer stays as it is: waiting packs go out as a message of their own, and
        // only if there are some.
        if (Account.Get<UnopenedPacks>().Data is { Packs.Count: > 0 } waiting)
            visit.Send(ICollections.Waiting, waiting);
    }

    public async Task<GetPlayerAlbumsAnswer> GetPlayerAlbums(GetPlayerAlbumsArgs args)
    {
        Begin();
        return Account.Get<GetPlayerAlbumsAnswer>().Data;
    }

    /// <summary>
    /// A repeated id is answered once, and an id without a pack in the plan is left out, so the
    /// answer can be shorter than the request.
    /// </summary>
    public async Task<BulkGetPackDetailsAnswer> BulkGetPackDetails(BulkGetPackDetailsArgs args) => new() { Details = { args.PackIds.Distinct().Select(Find).OfType<GetPackDetailsAnswer>() } };

    /// <remarks>Card packs received while no album runs are kept for the next one.</remarks>
    public async Task<RewardList> ProcessPackReward(DefaultArgs transactionId)
    {
        Begin();
        var rewards = new RewardList();
        if (CollectionRules.FindActive(Account) is not { } album)
            return rewards;

        // Holds the indexes of cards already stuck in the album. Draw adds each card it hands out,
        // so a second copy within the same opening already counts as a duplicate.
        var owned = album.Chapters.SelectMany(static chapter => chapter.Sets).SelectMany(static set => set.PlayerCards).Where(static card => card.Stuck).Select(static card => card.Card.Index).ToHashSet();
        foreach (var pack in Account.Get<UnopenedPacks>().Data.Packs)
        {
            if (Find(pack.Type) is not { } details)
                continue;

            rewards.Rewards.Add(pack.Clone());
            // An amount of 0 still opens one pack; an amount of 3 draws every slot three times.
            for (var i = 0; i < Math.Max(1, pack.Amount); i++)
                rewards.Rewards.Add(details.Pack.Slots.Select(slot => Draw(slot, pack.Type, owned)));
        }

        CollectionRules.Unpack(Account, rewards.Rewards);
        // Only the compensation for duplicates is credited here; the whole list, packs and cards
        // included, has gone to Unpack before.
        RewardRules.Earn(Account, rewards.Rewards.Where(static reward => reward.IsCollectionsDuplicate).ToArray(), visit.Now);
        return rewards;
    }

    public async Task<RewardList> CollectMilestoneReward(CollectMilestoneRewardArgs args) =>
        new() { Rewards = { RandomRewards.Earn(Account, [CollectionRules.Claim(Account, args.AlbumId, args.MilestoneType, args.Index)], visit.Now, visit.Random) } };

    /// <summary>
    /// Ids are compared as culture-independent text. Null if there is no plan or no pack matches.
    /// </summary>
    private GetPackDetailsAnswer? Find(string packId) =>
        visit.GetPlan<AlbumPlan>()?.Packs.FirstOrDefault(details => details.Pack.Id.ToString(CultureInfo.InvariantCulture) == packId) is { } found ? Fill(found) : null;

    /// <summary>Adds the cards that a pack can contain. The drawing uses the same list.</summary>
    private GetPackDetailsAnswer Fill(GetPackDetailsAnswer planned)
    {
        // The clone keeps the cards added below out of the plan's own object. Slots that already
        // name their cards keep that choice.
        var details = planned.Clone();
        Card[] cards = [.. visit.GetPlan<AlbumPlan>()!.Album.Chapters.SelectMany(static chapter => chapter.Sets).SelectMany(static set => set.PlayerCards).Select(static card => card.Card)];
        foreach (var slot in details.Pack.Slots.Where(static slot => slot.AvailableCards.Count == 0))
            slot.AvailableCards.Add(cards.Where(card => slot.Odds.Any(odd => odd.Odd > 0 && odd.Rarity == card.Rarity)));

        return details;
    }

    private Reward Draw(PackSlot slot, string packId, HashSet<ulong> owned)
    {
        // Rarities without an available card are dropped first, so the rarity drawn has at least
        // one card. The remaining odds need no fixed sum, since the lot is scaled to their total.
        var odds = slot.Odds.Where(odd => slot.AvailableCards.Any(card => card.Rarity == odd.Rarity)).ToArray();
        var lot = visit.Random.NextDouble() * odds.Sum(static odd => odd.Odd);
        // Subtracts the odds in turn until the lot falls below zero. With odds 70, 25 and 5, a lot
        // of 80 leaves 10 and then -15, which picks the second. The last entry catches a lot that
        // rounding keeps from going negative.
        var rarity = odds.FirstOrDefault(odd => (lot -= odd.Odd) < 0, odds[^1]).Rarity;
        var cards = slot.AvailableCards.Where(card => card.Rarity == rarity).ToArray();
        var missing = cards.Where(card => !owned.Contains(card.Index)).ToArray();
        // At 30 per cent, the numbers 0 to 29 limit the choice to missing cards. Otherwise all
        // cards of the rarity stay in play, so a new one can still come up.
        if (missing.Length > 0 && visit.Random.Next(Percent) < visit.GetPlan<AlbumPlan>()!.NewCardPercent)
            cards = missing;

        var card = cards[visit.Random.Next(cards.Length)];
        // Add returns false for a card already owned, which then pays the duplicate reward of its
        // rarity: rarity 1 takes entry 0. That reward is cloned because its metadata is set next.
        var reward = owned.Add(card.Index)
            ? new Reward { Category = RewardCategory.Card, Type = card.Name, Amount = 1, Rarity = card.Rarity }
            : visit.GetPlan<AlbumPlan>()!.Duplicates[(int)card.Rarity - 1].Clone();
        reward.Metadata = new RewardMetadata { Data = { [ProtoRewardExtension.PackIdKey] = packId, [ProtoRewardExtension.CardIndexKey] = card.Index.ToString(CultureInfo.InvariantCulture) } };
        return reward;
    }

    /// <summary>Sends the rewards that the player earned but did not claim in an album that has ended, as a letter.</summary>
    private void SendUnpaid(Album album)
    {
        Reward[] unpaid = [.. album.Chapters.Select(static chapter => chapter.Achievement).Append(album.Achievement).Where(static achievement => achievement.CanBeClaimed()).Select(static achievement => achievement.Reward)];
        if (unpaid.Length == 0)
            return;

        MailRules.Send(Account, $"album-{album.Id}", new RewardList { Rewards = { unpaid } }, visit.Now, "mail_album");
        new MailHandler(visit).Tell();
    }

    private void Begin()
    {
        // Without a planned album, access to collections or a period running now, the present
        // album stays untouched.
        if (visit.GetPlan<AlbumPlan>() is not { Album: { } planned } plan || !CollectionRules.IsOpen(Account) || Occurrence.At(visit.Now, plan.Days * HoursPerDay) is not { } turn)
            return;

        var id = long.Parse(turn.Id, CultureInfo.InvariantCulture);
        if (CollectionRules.FindActive(Account) is { } last)
        {
            // The period's number doubles as the album's id, so equal ids mean that this period's
            // album has already begun.
            if (last.Id == id)
                return;

            // Must come before the replacement below, which discards the old album and its
            // unclaimed achievements.
            SendUnpaid(last);
        }

        var album = new Album(planned) { Id = id, Scheduling = new Scheduling { StartDate = At(turn.Start), EndDate = At(turn.End), Duration = turn.Length } };
        // Packs are listed without their slots; clients get those from BulkGetPackDetails.
        album.Packs.Add(plan.Packs.Select(static details => new Pack { Id = details.Pack.Id, Index = details.Pack.Index, Name = details.Pack.Name, NumCards = details.Pack.NumCards, AssetCatalogKey = details.Pack.AssetCatalogKey }));
        Account.Get<GetPlayerAlbumsAnswer>().Replace(new GetPlayerAlbumsAnswer { Albums = { album } });

        static Timestamp At(long seconds) => new() { Seconds = seconds };
    }
}
