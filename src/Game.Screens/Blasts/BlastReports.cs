/*
 * Sends analytics events about the current blast, most of them in one step: a public method hands
 * Tell a function, Tell looks up the blast and its current board, and the function builds a
 * private record that goes to Analytics. OfferPurchase is different, as it returns its record
 * inside a PopupSale for the shop to use. Nothing is remembered between calls, so a report shows
 * the caches as they are when it is made. Callers therefore read Balance before an action, pass it
 * in afterwards, and report the end of a board before they move to the next one.
 */
using Game.Account.Blasts;
using Game.Account.Shop;
using Game.LiveOps.Modules;
using Game.Metagame;
using Game.Metagame.Blasts;
using Game.Metagame.Shop;
using Game.Platform.Reporting;
using Game.Screens.Shop;
using Protos;

namespace Game.Screens.Blasts;

/// <summary>Reports to analytics what players do in a blast.</summary>
internal sealed partial class BlastReports
{
    /// <summary>
    /// Values of the CurrencyType parameter. Entries carry "hard" even when they are free, and
    /// offers of picks carry "sku".
    /// </summary>
    private const string Gems = "hard", Money = "sku";

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>The amounts in the player's wallet. Reports contain them before and after an action.</summary>
    public (int Gold, int Gems) Balance => (Caches.PlayerCache.Gold, Caches.PlayerCache.Gems);

    /// <summary>
    /// Looked up anew at each use, so that two reports around a request can show different states.
    /// </summary>
    private MetagameBlastCache Cache => Caches.BlastCache;
    private int League => Caches.PlayerCache.League;
    private int Trophies => Caches.PlayerCache.Trophies;

    /// <summary>Reports that the player sees the blast's door on the home screen.</summary>
    public void Impression() => Tell((blast, board) => new Seen(Describe(blast, Cache.BlastTraceId), EntryOf(board.EntryCostAmount), League, board.Number, blast.SegmentId));

    /// <summary>Reports that the player opens the blast.</summary>
    public void Clicked() => Tell((blast, board) => new Opened(
        Describe(blast, Cache.BlastTraceId), EntryOf(board.EntryCostAmount), League, board.Number, Trophies, Balance.Gold, Balance.Gems, blast.Picks, blast.SegmentId));

    /// <param name="before">The wallet before the entry.</param>
    /// <param name="unsuccessReason">Why the entry failed; empty if it succeeded.</param>
    public void Entrance((int Gold, int Gems) before, string unsuccessReason = "") => Tell((blast, board) => new Entered(
        Describe(blast), EntryOf(board.EntryCostAmount), unsuccessReason.Length == 0 ? 1 : 0, unsuccessReason, 0, League, board.NumberOfSymbols, board.Number, blast.Picks,
        unsuccessReason.Length == 0 ? (int)blast.Picks : 0, Trophies, before.Gold, before.Gems, Balance.Gold, Balance.Gems, blast.SegmentId));

    /// <param name="isMoveBoard">Whether the player came from the previous board, without paying.</param>
    public void BoardStart(bool isMoveBoard, bool isFirstBoardEntry) => Tell((blast, board) => new BoardStarted(
        Describe(blast), isFirstBoardEntry, board.Number, League, EntryOf(isMoveBoard ? 0 : board.EntryCostAmount), blast.Picks, Trophies, Balance.Gold, Balance.Gems, board.NumberOfSymbols, blast.SegmentId));

    /// <param name="slot">Counted from 1.</param>
    /// <param name="before">The wallet before the shot.</param>
    public void CardClicked(int slot, BlastFlipSymbolAnswer.Types.Symbol symbol, (int Gold, int Gems) before) => Tell((blast, board) => new SymbolFlipped(
        Describe(blast), board.Number, League, board.NumberOfSymbols, slot, blast.Picks, symbol.Type.ToSymbolType(), Describe(symbol.Reward), board.SymbolsFlipped.Count, Trophies,
        before.Gold, before.Gems, Balance.Gold, Balance.Gems, blast.SegmentId));

    /// <summary>
    /// Must be sent before the client follows the answer to the next board, because Tell reads
    /// whichever board is current and would otherwise describe the new one. The number of flipped
    /// symbols is sent as PicksVariation.
    /// </summary>
    public void BoardEnded() => Tell((blast, board) => new BoardLeft(
        Describe(blast), board.Number, board.NumberOfSymbols, League, blast.Picks, Trophies, Balance.Gold, Balance.Gems,
        DescribeRewards(board), DescribeSymbols(board), board.SymbolsFlipped.Count, blast.SegmentId));

    /// <summary>
    /// The cost keeps its fraction here, whereas OfferPurchase rounds it to a whole number.
    /// </summary>
    public void OfferImpression(ShopProduct product) => Tell((blast, board) => new OfferSeen(
        Describe(blast), board.Number, League, board.NumberOfSymbols, blast.Picks, Trophies, Balance.Gold, Balance.Gems, CountPicks(product), Money, ShopReportTexts.GetCost(product), blast.SegmentId));

    /// <summary>Describes the sale of picks for the shop's report.</summary>
    /// <param name="purchase">None if the purchase has failed.</param>
    public PopupSale? OfferPurchase(ShopProduct product, ShopPurchase? purchase)
    {
        // The same condition as in Tell, repeated because the record is returned and not sent.
        // Without a blast or a current board there is no sale to describe.
        if (Cache.Blast is not { } blast || blast.GetCurrentBoard() is not { } board)
            return null;

        // Built at once and not inside the functions below, so that the balances and the trace id
        // are fixed at this moment. A failed purchase has 0 picks, an empty transaction id and a
        // reason, but still the product's price. Rounding turns 4.99 into 5; exact halves go to
        // the even neighbour, so 2.5 becomes 2.
        var sale = new OfferBought(
            Describe(blast), board.Number, League, board.NumberOfSymbols, blast.Picks, Trophies, Balance.Gold, Balance.Gems, purchase == null ? 0 : CountPicks(product), Money,
            (int)MathF.Round(ShopReportTexts.GetCost(product)), purchase?.TransactionId ?? "", purchase == null ? 0 : 1, purchase == null ? "purchase error" : "", blast.SegmentId);
        // Both functions ignore their argument and return the same record.
        return new PopupSale(_ => sale, _ => sale);
    }

    /// <summary>
    /// The caller has to say whether the grand prize was won, since it knows the answer to the last
    /// shot. It reports before following that answer, while the finished board is still the current
    /// one.
    /// </summary>
    public void Ended(bool gotGrandPrize) => Tell((blast, board) => new BlastOver(
        Describe(blast), board.Number, League, blast.Picks, Trophies, Balance.Gold, Balance.Gems, blast.SegmentId, gotGrandPrize));

    /// <summary>
    /// Sent right after Ended and before the request for the restart. The board number is thus
    /// still that of the old board, and the event goes out even if the request then fails.
    /// </summary>
    public void Restarted() => Tell((blast, board) => new BlastAnew(Describe(blast), board.Number, League, blast.Picks, Trophies, Balance.Gold, Balance.Gems, blast.SegmentId));

    /// <summary>
    /// Runs the function immediately, and only if there is both a blast and a current board.
    /// Otherwise the report is dropped silently, so callers need no check of their own.
    /// </summary>
    private void Tell(Func<Blast, BlastBoard, object> report)
    {
        if (Cache.Blast is { } blast && blast.GetCurrentBoard() is { } board)
            Analytics.Send(report(blast, board));
    }

    /// <summary>
    /// Takes the amount of the first reward, so the picks have to come first in the product:
    /// rewards of 20 picks and 100 gold give 20. A product without rewards counts as 1.
    /// </summary>
    private static int CountPicks(ShopProduct product) => product.Rewards is [var picks, ..] ? (int)picks.Amount : 1;

    /// <summary>
    /// Impression and Clicked pass the cache's trace id, which ties them together; other reports
    /// leave it out and get a new id each time. A blast without a schedule has "0" as its PromoId.
    /// </summary>
    private static Common Describe(Blast blast, string? trace = null) =>
        new(trace ?? TraceId.New(), blast.Id, blast.GetCurrentBoard()?.Id ?? "", blast.Cycle, $"{blast.Scheduling?.EndDate ?? 0}");

    /// <summary>
    /// A price of 50 gives "paid" and 50, a price of 0 gives "free". BoardStart passes 0 for a
    /// player who moved up from the previous board, whatever that board normally costs.
    /// </summary>
    private static Entry EntryOf(uint price) => new(price > 0 ? "paid" : "free", price, Gems);

    /// <summary>
    /// Gives category, type and amount, such as "Currency:soft:150". A skin counts as 1 whatever
    /// its amount says, and an empty reward gets the type "empty".
    /// </summary>
    private static string Describe(Reward reward) =>
        $"{reward.Category}:{(reward.Category == RewardCategory.Empty ? "empty" : reward.Type)}:{(reward.Category == RewardCategory.Skin ? 1 : reward.Amount)}";

    /// <summary>The rewards of the board, such as "Currency:soft:150,Skin:fox:1".</summary>
    private static string DescribeRewards(BlastBoard board) => string.Join(',',
        from symbol in board.SymbolsFlipped
        where symbol.Type != BlastExtension.EmptySymbol
        group symbol.Reward by $"{symbol.Reward.Category}:{symbol.Reward.Type}" into same
        select $"{same.Key}:{same.Sum(static reward => reward.Category == RewardCategory.Skin ? 1 : reward.Amount)}");

    /// <summary>
    /// Counts only ducks that are shot already: with 7 flipped, 5 of them empty, the result is
    /// "empty:5,rewards:2". A jackpot counts among the rewards.
    /// </summary>
    private static string DescribeSymbols(BlastBoard board)
    {
        var empty = board.SymbolsFlipped.Count(static symbol => symbol.Type.ToSymbolType() == SymbolType.Empty);
        return $"empty:{empty},rewards:{board.SymbolsFlipped.Count - empty}";
    }

    /// <summary>
    /// Groups of parameters that several events share. A change here changes each event that
    /// contains the group.
    /// </summary>
    [AnalyticsParameters] private sealed record Common(string TraceId, string BlastId, string BoardId, uint Cycle, string PromoId);
    [AnalyticsParameters] private sealed record Entry(string EntryType, uint EntryPrice, string CurrencyType);

    [AnalyticsEvent("BlastImpression")] private sealed record Seen(Common Blast, Entry Entry, int League, uint BoardLevel, long SegmentId);

    [AnalyticsEvent("BlastClicked")]
    private sealed record Opened(Common Blast, Entry Entry, int League, uint BoardLevel, int Trophies, int SoftBalance, int HardBalance, uint PicksBalance, long SegmentId);

    /// <summary>
    /// The records are filled by position, and neighbours such as Trophies, SoftBalance and
    /// HardBalance are all int, so swapped arguments still compile. Keep the order here and in the
    /// reporting method the same.
    /// </summary>
    [AnalyticsEvent("BlastEntrance")]
    private sealed record Entered(
        Common Blast, Entry Entry, int EntranceSuccess, string UnsuccessReason, int IsFirstPromoEntry, int League, uint BoardNumOfCards, uint BoardLevel, uint PicksBalance, int PicksVariation,
        int Trophies, int SoftBalanceBefore, int HardBalanceBefore, int SoftBalance, int HardBalance, long SegmentId);

    [AnalyticsEvent("BlastBoardStart")]
    private sealed record BoardStarted(
        Common Blast, bool IsFirstBoardEntry, uint BoardLevel, int League, Entry Entry, uint PicksBalance, int Trophies, int SoftBalance, int HardBalance, uint BoardNumOfCards, long SegmentId);

    [AnalyticsEvent("BlastCardClicked")]
    private sealed record SymbolFlipped(
        Common Blast, uint BoardLevel, int League, uint BoardNumOfCards, int CardSelected, uint PicksBalance, SymbolType CardType, string CardReward, int OpenCardsCount, int Trophies,
        int SoftBalanceBefore, int HardBalanceBefore, int SoftBalance, int HardBalance, long SegmentId);

    /// <summary>
    /// PicksVariation differs by event: here it is the number of ducks shot on the board, in
    /// BlastEntrance the picks held after a successful entry, and in the offer events the picks for
    /// sale.
    /// </summary>
    [AnalyticsEvent("BlastBoardEnded")]
    private sealed record BoardLeft(
        Common Blast, uint BoardLevel, uint BoardNumOfCards, int League, uint PicksBalance, int Trophies, int SoftBalance, int HardBalance, string Rewards, string CardsDist, int PicksVariation, long SegmentId);

    [AnalyticsEvent("BlastOfferImpression")]
    private sealed record OfferSeen(
        Common Blast, uint BoardLevel, int League, uint BoardNumOfCards, uint PicksBalance, int Trophies, int SoftBalance, int HardBalance, int PicksVariation, string CurrencyType, float Cost, long SegmentId);

    [AnalyticsEvent("BlastOfferPurchase")]
    private sealed record OfferBought(
        Common Blast, uint BoardLevel, int League, uint BoardNumOfCards, uint PicksBalance, int Trophies, int SoftBalance, int HardBalance, int PicksVariation, string CurrencyType, int UsdCost,
        string TransactionId, int PurchaseSuccess, string UnsuccessReason, long SegmentId);

    [AnalyticsEvent("BlastEnded")]
    private sealed record BlastOver(Common Blast, uint BoardLevel, int League, uint PicksBalance, int Trophies, int SoftBalance, int HardBalance, long SegmentId, bool GotGrandPrize);

    [AnalyticsEvent("BlastRestarted")]
    private sealed record BlastAnew(Common Blast, uint BoardLevel, int League, uint PicksBalance, int Trophies, int SoftBalance, int HardBalance, long SegmentId);
}
