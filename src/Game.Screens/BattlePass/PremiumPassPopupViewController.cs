/*
 * Sells one product, the one PremiumPass currently holds, and reports each stage of the sale to
 * analytics. The bound properties are computed on each read from the caches, the config assets and
 * that product, so the popup stores no state of its own. Present reports the showing, Subscribe
 * runs the payment and closes the popup once it succeeds, and Dismiss reports the end. PassPerks
 * turns cached settings into the title and the list of benefits, and also serves the bundle popup.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Shop;
using Game.Match.Animals;
using Game.Metagame;
using Game.Metagame.BattlePass;
using Game.Metagame.Leagues;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Settings;
using Game.Screens.Shop;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.BattlePass;

/// <summary>Lists the benefits of the premium pass, and sells it.</summary>
[Screen]
public sealed partial class PremiumPassPopupViewController : ViewControllerImplementation<PremiumPassPopupView>
{
    /// <summary>
    /// Passed to both the attempt report and the payment, so that the two name the same place. The
    /// opportunity report in Present uses a shorter name.
    /// </summary>
    private const string Location = "BattlePassPopup:BattlePass";
    private const string Mascot = "turtle";
    /// <summary>
    /// Land rounds a league down to the first of its group of five by integer division: league 7
    /// gives 6 / 5 * 5 + 1 = 6, and league 5 gives 1.
    /// </summary>
    private const int LeaguesPerLand = 5;
    /// <summary>
    /// The limit applies after duplicates are dropped, so up to five different pairs of category
    /// and type remain, each represented by its first reward.
    /// </summary>
    private const int MostRewards = 5;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial PremiumPass PremiumPass { get; }
    [Dependency] private partial ShopPurchases Purchases { get; }
    [Dependency] private partial LegalPages LegalPages { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial ShopReports Reports { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>
    /// May be null. Present then skips the opportunity report, and Subscribe returns without doing
    /// anything.
    /// </summary>
    [Bind] public ShopProduct? Product => PremiumPass.Product;
    [Bind] public string Title => PassPerks.GetTitle(Caches, Product?.Sku);
    [Bind] public CharacterObject? Animal => Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharacterObjects.FirstOrDefault(static animal => animal.Key == Mascot);
    [Bind] public IReadOnlyList<ShopBenefit> Perks => [.. PassPerks.List(Caches)];

    /// <summary>The best rewards for subscribers on the road.</summary>
    [Bind] public IReadOnlyList<Reward> Rewards => [.. Caches.BattlePassRoadCache.BigRewards.DistinctBy(static reward => (reward.Category, reward.Type)).Take(MostRewards)];

    /// <summary>The land in the background. Several leagues share one.</summary>
    [Bind] public LeagueObject? Land => Assets.Load<LeaguesConfigObject>("LeaguesConfigData")!.GetLeagueObject((Math.Max(League, 1) - 1) / LeaguesPerLand * LeaguesPerLand + 1);

    [Bind] public bool IsPaying => Purchases.IsPaying;

    /// <summary>
    /// Land raises values below 1 to 1 before it divides, so a player without a league still gets
    /// the first land.
    /// </summary>
    private int League => BattlePassPersistenceControl.GetBattlePassLeague(Caches.PlayerCache.League, Caches.BattlePassRoadCache.Id);

    protected override void Present()
    {
        base.Present();
        // Goes out even without a product, whereas the opportunity report needs one.
        Analytics.Send(new Shown(Analytics.InteractionId));
        if (Product is { } product)
            Reports.PurchaseOpportunity("BattlePassPopup", product);
    }

    protected override void Dismiss()
    {
        // Sent whether or not the player has bought, so this event alone does not mean that the
        // offer was declined.
        Analytics.Send(new Closed(Analytics.InteractionId));
        base.Dismiss();
    }

    [Handler]
    private async Task Subscribe()
    {
        // Ignores taps while a payment is running. The local copy keeps the reports and the
        // payment on the same product, even if the property changes during the wait.
        if (Product is not { } product || Purchases.IsPaying)
            return;

        // Sent before the payment starts, so attempts that fail later are counted too.
        Analytics.Send(new Tried(Analytics.InteractionId));
        Reports.PurchaseAttempt(Location, product);
        // Both events are built by callbacks, so the interaction id is read when the outcome is
        // known and not when the player taps.
        var sale = new PopupSale(sold => new Bought(1, Analytics.InteractionId, sold), code => new Failed(code, Analytics.InteractionId));
        // The view can vanish while the payment is pending, so its existence is checked after the
        // wait. An unsuccessful payment leaves the popup open for another try.
        if (await Purchases.Pay(product, Location, "premium_pass", sale) && ViewInstance.Exists())
            Close();
    }

    [Handler] private void OpenPrivacyPolicy() => LegalPages.ReadPrivacyPolicy();
    [Handler] private void OpenTermsOfService() => LegalPages.ReadTermsOfService();

    [Sample] private static void Sample(PlayerAccount account) => BattlePassSamples.Furnish(account);

    [AnalyticsEvent("ShowSubscriptionPopUp")]
    private sealed record Shown(string InteractionId);

    [AnalyticsEvent("TryPurchaseFromSubscriptionPopup")]
    private sealed record Tried(string InteractionId);

    [AnalyticsEvent("BuyFromSubscriptionPopupAction")]
    private sealed record Bought(int Value, string InteractionId, ProductParameters Product);

    [AnalyticsEvent("FailedBuyAction")]
    private sealed record Failed(string Code, string InteractionId);

    [AnalyticsEvent("ClosedSubscriptionPopUp")]
    private sealed record Closed(string InteractionId);
}

public sealed partial class PremiumPassPopupView : FramedView;

/// <summary>The benefits of the premium pass.</summary>
internal static class PassPerks
{
    /// <summary>Returns the name of a premium pass with its number of days.</summary>
    public static string GetTitle(MetagameCacheCollection caches, string? sku) =>
        Localize("battle_pass_description_title", caches.SubscriptionCache.GetSubscriptionDurationInDaysForIap(sku ?? ""));

    /// <summary>Lists all benefits, beginning with those for missions.</summary>
    public static IEnumerable<ShopBenefit> List(MetagameCacheCollection caches)
    {
        foreach (var benefit in ListForMissions(caches))
            yield return benefit;

        // Shows only the first daily reward, and skips the line if there is none. Any type other
        // than "hard" gets the coin icon.
        if (caches.SubscriptionCache.DailyRewards is [var daily, ..])
            yield return new(daily.Type == "hard" ? "gem" : "coin", Localize("premium_pass_daily", daily.Amount));

        yield return new("gold_boost", Localize("premium_pass_gold"));
        yield return new("chest", Localize("premium_pass_chests"));
    }

    /// <summary>
    /// The bundle popup lists these benefits alone, so a change here shows in both popups.
    /// </summary>
    public static IEnumerable<ShopBenefit> ListForMissions(MetagameCacheCollection caches)
    {
        var missions = caches.Account.Config.MissionConfig;
        yield return new("exchange", Localize("battle_pass_mission_replace", missions.FreeMissionReplacesAmount));
        yield return new("battle_pass_points", Localize("battle_pass_mission_extra", missions.VipMissionRewardAmount));
    }
}
