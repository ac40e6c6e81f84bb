/*
 * Builds analytics events from chests, loot and the caches, and sends them at once, except for the
 * piggy bank, whose report is split around its breaking. The public methods fill the private
 * records at the end, whose attributes carry the event names. Lists of rewards pass through Each
 * and Write, which yield sequences of short texts, and Flatten, which joins them with bars into
 * one field. Nothing is stored between calls, so each event shows the caches as they are at the
 * time of the call.
 */
using System.Globalization;
using Game.Account.Chests;
using Game.Account.Rewards;
using Game.Metagame;
using Game.Metagame.Chests;
using Game.Metagame.Collections;
using Game.Platform.Reporting;
using Game.Screens.Rewards;
using Protos;

namespace Game.Screens.Chests;

/// <summary>Reports to analytics what players do with their chests, and the rewards in them.</summary>
internal sealed partial class ChestReports
{
    /// <summary>
    /// Scales the fill of the piggy bank, so a fraction of 0.25 is reported as 25.
    /// </summary>
    private const float Percent = 100;

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    private long Now => Caches.Clock.Now();

    /// <summary>
    /// The caller passes the state, because the popup derives it also from the shop product, which
    /// the chest does not know.
    /// </summary>
    public void Show(MetagameChest chest, string placement, ChestState state) =>
        Analytics.Send(new ChestSeen(NameOf(chest), chest.League, Caches.ChestCache.SlotsWithChests, placement, state.ToString()));

    /// <summary>
    /// The popup calls this only after the request has succeeded, so a failed attempt sends no
    /// event.
    /// </summary>
    public void StartUnlocking(MetagameChest chest) =>
        Analytics.Send(new UnlockingStarted(NameOf(chest), chest.League, Caches.ChestCache.SlotsWithChests, Write(chest.GetRemainingTime(Now)), Write(chest.TotalSecondsToOpen)));

    /// <summary>
    /// Sends three times: until the unlocking starts, until it ends, and its full length.
    /// </summary>
    public void Queue(MetagameChest chest) =>
        Analytics.Send(new ChestQueued(
            NameOf(chest), chest.League, Caches.ChestCache.SlotsWithChests, Write(chest.GetRemainingTimeOnQueue(Now)), Write(chest.GetRemainingTime(Now)), Write(chest.TotalSecondsToOpen)));

    /// <summary>
    /// Sends the bare type, without the prefix that NameOf adds for the other events.
    /// </summary>
    public void AskForHelp(MetagameChest chest) => Analytics.Send(new HelpAsked(chest.Type));

    /// <param name="secondsLeft">The remaining unlocking time that was skipped.</param>
    /// <param name="gems">The gems paid for skipping it.</param>
    public void Open(MetagameChestContent opened, RewardContent loot, string placement, long secondsLeft, int gems)
    {
        var (chest, draws) = (opened.Chest, opened.ReRollContent);
        // Without an id there are no draws to report, and the numbers about them become -1. A
        // count of 0 thus means that draws exist but none of that kind has been used.
        var hasDraws = draws.Id.Length > 0;
        // The number of full slots counts the other match chests and adds 1 for this one, so the
        // result is the same whether or not its slot is already empty: two others give 3. The time
        // waited is the full time less the skipped part: 10800 with 3600 left gives 7200. The
        // change in gems subtracts the price, so 30 found for 50 paid gives -20. Balances come
        // from the caches of the opened content, not from those of this class.
        var opening = new ChestOpened(
            draws.Id,
            Caches.ScheduledDiscountCache.IsCoinRushAvailable,
            draws.OpeningType == OpeningType.PaidReRoll,
            draws.OpeningType == OpeningType.FreeReRoll,
            hasDraws ? draws.ReRollMultiplier : -1,
            draws.IsReRollEnabled,
            hasDraws ? draws.LeagueMultiplier : -1,
            hasDraws ? draws.NextReRollPrice : -1,
            hasDraws ? draws.ReRollPaidPrice : -1,
            hasDraws ? draws.FreeReRollData?.UsedCount ?? 0 : -1,
            hasDraws ? draws.PaidReRollData?.UsedCount ?? 0 : -1,
            gems,
            NameOf(chest),
            chest.League,
            Caches.ChestCache.MatchChests.Count(other => !other.IsNull && (chest.Origin != ChestType.MatchChest || other.Slot != chest.Slot)) + 1,
            Write(chest.TotalSecondsToOpen - secondsLeft),
            placement,
            ListNew(loot),
            ListAll(loot.OriginalRewards),
            opened.Caches.PlayerCache.Gold,
            loot.Sum("soft"),
            opened.Caches.PlayerCache.Gems,
            (int)loot.Sum("hard") - gems);
        // A paid opening sends two events: first the purchase, which carries the whole opening,
        // then the opening itself.
        if (gems > 0)
            Analytics.Send(new ChestBought(opening, Write(secondsLeft)));

        Analytics.Send(opening);
    }

    /// <summary>Notes the state of the piggy bank before it breaks.</summary>
    /// <returns>Reports the rewards from it.</returns>
    public Action<RewardContent> BreakPiggyBank()
    {
        var bank = Caches.PiggyBankCache;
        // Copied now, because the returned function runs after the bank has broken, when these
        // values may have changed.
        var (cost, fill, level, startedAt, league) = (bank.CostToOpen, Percent * (float)bank.FillPercentage, bank.CurrentLevel, bank.StartedAt, bank.PiggyBankLeague);
        // Counts back from the expiry: a full bank that expires at 5000 with 3600 to open was full
        // at 1400. A bank that is not full reports 0.
        var fullAt = bank.IsFull ? bank.ExpiresAt - bank.TimeToOpen : 0;
        // Balances and the second level are read only when this function runs, so they show the
        // state after the opening, next to the copied values from before it.
        return loot => Analytics.Send(new PiggyBankOpened(
            ListNew(loot), ListAll(loot.OriginalRewards), Caches.PlayerCache.Gold, loot.Sum("soft"), Caches.PlayerCache.Gems, (int)loot.Sum("hard") - cost,
            cost, fill, level, bank.CurrentLevel, startedAt, fullAt, league));
    }

    /// <summary>
    /// The flag is constant; the event itself tells that the player has kept the loot.
    /// </summary>
    public void KeepLoot() => Analytics.Send(new KeepClicked(true));

    public void ReRoll(bool isFree, bool isWarned) => Analytics.Send(new ReRollChosen(true, isFree, isWarned));

    public void ShowInCeremony(RewardContent loot) => Analytics.Send(new SeenInCeremony(ListAll(loot)));

    /// <summary>Reports the cards before the packs are opened on the screen.</summary>
    public void ShowPacks(IEnumerable<MetagameLiveOpsPackRewardContent> packs) =>
        Analytics.Send(new PacksOpened(packs.ToDictionary(static kind => $"{kind.Pack.Type}:{kind.Pack.Amount}", static kind => string.Join('|', List(kind)).ToLowerInvariant())));

    /// <summary>Reports currencies that are shown only by flying to the wallet.</summary>
    public void ShowInWallet(int gold, int gems) => Analytics.Send(new SeenInCeremony(Flatten(Write("soft", gold), Write("hard", gems))));

    public void ShowInSummary(RewardContent loot) => Analytics.Send(new SeenInSummary(ListAll(loot)));

    /// <summary>
    /// Cards come first, then duplicates with their amounts. The caller joins the texts and puts
    /// them in lower case.
    /// </summary>
    private static IEnumerable<string> List(MetagameLiveOpsPackRewardContent packs)
    {
        foreach (var card in packs.Cards)
        {
            // A card without an id is left out of the report.
            if (card.TryGetCardId(out var id))
                yield return $"card_{id}";
        }

        foreach (var duplicate in packs.Duplicates)
            yield return $"{duplicate.Category}-{duplicate.Type}:{duplicate.Amount}";
    }

    /// <summary>
    /// Items need the filter for new ones, because the same reward type also covers items that the
    /// player already has.
    /// </summary>
    private static string? ListNew(RewardContent loot) => Flatten(
        Each(loot, RewardType.NewChar, static reward => $"char_{reward.Type}"),
        Each(loot, RewardType.Items, static reward => $"item_{KeyOf(reward)}", isNew: true),
        Each(loot, RewardType.PrimalInstinct, static reward => $"primal_{reward.Type}"));

    /// <summary>The animals and items among the drawn rewards.</summary>
    private static string? ListAll(IReadOnlyList<Reward> drawn) => Flatten(
        drawn.Of(RewardCategory.Character).Select(static reward => $"char_{reward.Type}:{reward.Amount}"),
        drawn.Of(RewardCategory.Item).Select(static reward => $"item_{KeyOf(reward)}:{reward.Amount}"));

    /// <summary>
    /// The two entries for items have opposite filters, so an item appears either as new or as
    /// tokens, never as both. For a skin, the amount holds the id of the skin.
    /// </summary>
    private static string? ListAll(RewardContent loot) => Flatten(
        Each(loot, RewardType.NewChar, static reward => $"char_{reward.Type}"),
        Each(loot, RewardType.RepeatedChar, static reward => $"char_tokens_{reward.Type} Amount: {reward.Amount}"),
        Each(loot, RewardType.NewSkin, static reward => $"char_skin_{reward.Type} skin_id: {reward.Amount}"),
        Each(loot, RewardType.Items, static reward => $"item_{KeyOf(reward)} Amount: {reward.Amount}", isNew: true),
        Each(loot, RewardType.Items, static reward => $"item_tokens_{KeyOf(reward)} Amount: {reward.Amount}", isNew: false),
        Each(loot, RewardType.PrimalInstinct, static reward => $"primal_{reward.Type}"),
        Each(loot, RewardType.NewSticker, static reward => $"sticker_{reward.Type}"),
        Write("soft", loot.Sum("soft")),
        Write("hard", loot.Sum("hard")));

    /// <summary>
    /// Yields a sequence so that Flatten can take it like the other parts. An amount of zero or
    /// less adds nothing, while 120 of "soft" gives "currency_soft Amount: 120".
    /// </summary>
    private static IEnumerable<string> Write(string currency, long amount) => amount > 0 ? [$"currency_{currency} Amount: {amount}"] : [];

    /// <summary>
    /// Without a value for isNew, the flag of each reward is compared with itself, so new and known
    /// rewards both pass.
    /// </summary>
    private static IEnumerable<string> Each(RewardContent loot, RewardType type, Func<Reward, string> write, bool? isNew = null) =>
        loot.All.Where(reward => reward.Type == type && reward.IsNew == (isNew ?? reward.IsNew)).Select(reward => write(reward.Reward));

    /// <summary>
    /// Includes the character, so that items of one type stay distinct for different receivers.
    /// </summary>
    private static string KeyOf(Reward item) => $"{item.ReceiverChar}_{item.Type}";

    /// <summary>
    /// The prefix is added to any type as it stands, so "chest_3" is reported as "chest_chest_3".
    /// </summary>
    private static string NameOf(MetagameChest chest) => "chest_" + chest.Type;

    /// <summary>
    /// The invariant culture keeps the numbers alike on devices of every language.
    /// </summary>
    private static string Write(long seconds) => ((float)seconds).ToString(CultureInfo.InvariantCulture);

    /// <returns>None if there are no parts.</returns>
    private static string? Flatten(params ReadOnlySpan<IEnumerable<string>> parts)
    {
        // The parts may be lazy, so the loot is read here, in the order of the arguments.
        var all = new List<string>();
        foreach (var part in parts)
            all.AddRange(part);

        return all.Count > 0 ? string.Join('|', all) : null;
    }

    [AnalyticsEvent("Chest_Click")]
    private sealed record ChestSeen(string ChestName, int League, int NumberOfFullSlots, string Source, string ChestStatus);

    [AnalyticsEvent("StartOpeningChest")]
    private sealed record UnlockingStarted(string ChestName, int League, int NumberOfFullSlots, string TimeLeft, string TimeToOpen);

    [AnalyticsEvent("QueueChest")]
    private sealed record ChestQueued(string ChestName, int League, int NumberOfFullSlots, string TimeToStartOpening, string TimeLeft, string TimeToOpen);

    [AnalyticsEvent("AskedClanForHelpInChest")]
    private sealed record HelpAsked(string ChestType);

    /// <summary>
    /// Filled by position, and many neighbours share a type, so the compiler would not notice two
    /// swapped values. Change the order here and in Open together.
    /// </summary>
    [AnalyticsEvent("OpenChest")]
    private sealed record ChestOpened(
        string ReRollId, bool IsGoldRush, bool IsPaidReRoll, bool IsFreeReRoll, float ReRollMultiplier, bool ReRollEnabledInServer, float LeagueMultiplier, int NextReRollPrice, int ReRollPaidPrice,
        int FreeReRollNumber, int PaidReRollNumber, int HardCost, string ChestName, int League, int NumberOfFullSlots, string TimeWaited, string Source, string? UnlockedAssets, string? AcquiredAssets,
        int SoftAfter, long SoftDelta, int HardAfter, int HardDelta);

    /// <summary>
    /// Mixes values from before and after the breaking; the keys tell the two levels apart.
    /// </summary>
    [AnalyticsEvent("OpenPiggyBank")]
    private sealed record PiggyBankOpened(
        string? UnlockedAssets, string? AcquiredAssets, int SoftAfter, long SoftDelta, int HardAfter, int HardDelta, [property: AnalyticsKey("CostToOpen")] int Cost,
        [property: AnalyticsKey("OpenFillPercentage")] float Fill, [property: AnalyticsKey("LevelBeforeOpen")] int LevelBefore, [property: AnalyticsKey("LevelAfterOpen")] int LevelAfter,
        [property: AnalyticsKey("TimestampStartedAtBeforeOpen")] long StartedAt, [property: AnalyticsKey("TimestampFullAtBeforeOpen")] long FullAt, [property: AnalyticsKey("PiggyBankLeague")] int League);

    [AnalyticsEvent("BuyOpenChest")]
    private sealed record ChestBought(ChestOpened Opening, string TimeLeftSkipped);

    [AnalyticsEvent("PlayerClickedKeepLoot")]
    private sealed record KeepClicked(bool KeepLootClicked);

    [AnalyticsEvent("PlayerClickedReRoll")]
    private sealed record ReRollChosen(bool ReRollClicked, bool HasFreeReRoll, bool ShowWarningPopUp);

    /// <summary>
    /// Serves both the loot of a ceremony and the currencies that only fly to the wallet.
    /// </summary>
    [AnalyticsEvent("RewardsShownInCeremony")]
    private sealed record SeenInCeremony(string? UnlockedAssets);

    /// <param name="Content">The cards by the kind of pack.</param>
    [AnalyticsEvent("collections_rewards_sent_to_ceremony")]
    private sealed record PacksOpened([property: AnalyticsKey("")] Dictionary<string, string> Content);

    [AnalyticsEvent("RewardsShownInSummary")]
    private sealed record SeenInSummary(string? UnlockedAssets);
}
