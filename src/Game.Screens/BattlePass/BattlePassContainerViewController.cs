/*
 * Hosts the road and the missions as two child pages under one tab bar, with at most one of them
 * attached at a time. Present picks the first tab and Turn swaps the pages, both then and when the
 * tab bar raises TabChanged; _shown remembers which page must be detached next. While the screen
 * is presented, a reaction keeps the numbers on the tabs in step with the caches. After the
 * entrance, the player may be told about a better premium pass, unless the caller asked for a
 * certain tab.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.AbTests;
using Game.Metagame;
using Game.Metagame.BattlePass;
using Game.Platform.Reporting;
using Game.Screens.Measurements;
using Game.Screens.Missions;
using Game.Screens.Navigation;
using Game.Screens.Seasons;
using Game.Screens.Shop;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;

namespace Game.Screens.BattlePass;

public enum BattlePassTabType
{
    BattlePassRoad,
    Missions,
}

/// <summary>The battle pass of the season: its road, and the daily missions that lead along it.</summary>
[Screen, ShowsWallet(WalletPanels.Common | WalletPanels.EventTickets), Measured(Segment = "BattlePassContainerView")]
public sealed partial class BattlePassContainerViewController : ViewControllerImplementation<BattlePassContainerView>
{
    /// <summary>Names the visit to this screen in analytics.</summary>
    private const string Visit = "battle_pass";

    /// <summary>
    /// Both pages are created with the screen and reused: turning tabs only attaches and detaches
    /// them, and Destroy ends them.
    /// </summary>
    private readonly BattlePassRoadViewController _road = new();
    private readonly MissionsViewController _missions = new();
    private Reaction<(int Road, int Missions)>? _news;
    /// <summary>
    /// The attached page; null before the first turn and after Leave.
    /// </summary>
    private ViewController? _shown;

    public BattlePassContainerViewController()
    {
        // Subscribed in the constructor rather than in Present, so that presenting the screen
        // again does not add a second handler.
        Tabs.TabChanged += Turn;
        _missions.PremiumPassWanted += GoToShop;
    }

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial PremiumPass PremiumPass { get; }

    /// <summary>The tab to open; without one, the screen opens the tab that has something to claim.</summary>
    public BattlePassTabType? ForceTab { get; set; }

    [Bind] public TabBar<BattlePassTabType> Tabs { get; } = new(new(BattlePassTabType.BattlePassRoad, "battle_pass_title", "premium_pass"), new(BattlePassTabType.Missions, "missions", "battle_pass_points"));

    [Bind] public string SeasonTime => SeasonTexts.TimeLeft(Caches);
    /// <summary>
    /// False once the remaining time is zero or below.
    /// </summary>
    [Bind] public bool HasSeason => Caches.SeasonCache.GetRemainingTimeInSeconds() > 0;

    /// <summary>
    /// Sent as the text "True" or "False". It is computed at each call, so the exit report tells
    /// whether anything is still unclaimed after the visit.
    /// </summary>
    private string Rewards => $"{Caches.BattlePassRoadCache.HasRewardsToCollect() || Caches.MissionsCache.HasRewardsToCollect}";

    protected override void Present()
    {
        base.Present();
        Analytics.StartInteraction(Visit);
        this.ReportShow(Rewards, Visit);
        // The road counts as 1 however many of its rewards wait, while missions are counted
        // singly: a road with rewards and 3 claimable missions give the tabs 1 and 3.
        _news = new(ViewInstance, () => (Caches.BattlePassRoadCache.HasRewardsToCollect() ? 1 : 0, Caches.MissionsCache.CountClaimable()), news =>
            (Tabs[BattlePassTabType.BattlePassRoad].News, Tabs[BattlePassTabType.Missions].News) = news);
        // A forced tab wins. Otherwise missions open only if they alone have something to claim;
        // if both pages do, or neither, the road opens.
        Turn(ForceTab ?? (!Caches.BattlePassRoadCache.HasRewardsToCollect() && Caches.MissionsCache.HasRewardsToCollect ? BattlePassTabType.Missions : BattlePassTabType.BattlePassRoad));
    }

    protected override void AfterEnter()
    {
        base.AfterEnter();
        if (ForceTab == null)
            TellOfLeague();
    }

    protected override void DismissImplementation()
    {
        // Detaching lets the page report its own exit.
        Leave();
        base.DismissImplementation();
    }

    protected override void Dismiss()
    {
        _news?.Dispose();
        this.ReportExit(Rewards, Visit);
        Analytics.StopInteraction(Visit);

        // Offers on this screen have started an interaction without a name.
        Analytics.StopInteraction();
        base.Dismiss();
    }

    public override void Destroy()
    {
        // Destroys both pages, since the one that is not attached would not be reached through
        // _shown.
        _road.Destroy();
        _missions.Destroy();
        base.Destroy();
    }

    private void Turn(BattlePassTabType tab)
    {
        // Has to run before _shown changes, because Leave detaches whatever _shown holds;
        // afterwards it would take the new page and leave the old one attached.
        Leave();
        Tabs.Selected = tab;
        _shown = tab == BattlePassTabType.Missions ? _missions : _road;
        AttachViewController(_shown);
    }

    /// <summary>
    /// Does nothing when no page is attached, so the first turn can call it too.
    /// </summary>
    private void Leave()
    {
        if (_shown is { } page)
            DetachViewController(page, afterExit: null);

        _shown = null;
    }

    /// <summary>Tells the player when a new season or a new league has brought better rewards. Applies where rewards depend on the league.</summary>
    private void TellOfLeague()
    {
        if (!Caches.Account.IsBattlePassByLeague())
            return;

        // Results without a case here pass silently, as does a new pass that is not for sale.
        switch (BattlePassPersistenceControl.UpdateSavedBattlePass(Caches.SubscriptionCache.IsSubscriber, Caches.PlayerCache.League, Caches.BattlePassRoadCache.Id))
        {
            case BattlePassPersistenceControl.UpdateType.Upgrade:
                Screens.Tell("premium_pass", "premium_pass_league_up", new("ok", PrimaryButtonType.Green), "premium_pass_league_up_title").Forget();
                break;
            case BattlePassPersistenceControl.UpdateType.New when PremiumPass.IsForSale:
                OfferPass().Forget();
                break;
        }
    }

    /// <summary>
    /// Opens the offer only if the player agrees; any other answer ends here.
    /// </summary>
    private async Task OfferPass()
    {
        if (await Screens.Ask("premium_pass", "premium_pass_by_league", yes: new("premium_pass_get", PrimaryButtonType.Yellow), no: "ok", title: "premium_pass_by_league_title"))
            await PremiumPass.Offer();
    }

    private void GoToShop() => Screens.Open<ShopViewController>(setup: static shop => shop.ScrollToSection(ShopSectionType.PremiumPass)).Forget();

    [Sample] private static void Sample(PlayerAccount account) => BattlePassSamples.Furnish(account);
}

/// <summary>The bar above the pages of the battle pass.</summary>
public sealed partial class BattlePassContainerView : FramedView;
