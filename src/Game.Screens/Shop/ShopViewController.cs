using Engine.Ui;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Leagues;
using Game.Metagame.Shop;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.StatusBar;
using Protos;

namespace Game.Screens.Shop;

/// <summary>The shop: everything that the player can buy, section by section.</summary>
[Screen, Page, ShowsWallet(WalletPanels.Common | WalletPanels.Energy | WalletPanels.EventTickets), Measured("ShopController", Segment = "ShopView")]
public sealed partial class ShopViewController : MenuController<ShopView>
{
    /// <summary>As many columns as the broadest window shows at once.</summary>
    private const int MostInSight = 6;

    /// <summary>What is sold at any time can be had without a word of the server.</summary>
    private const double LongestWaitForOffers = 3;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameShopClient Client { get; }
    [Dependency] private partial ShopPurchases Purchases { get; }
    [Dependency] private partial ShopReports Reports { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    private readonly ShopExplanations _explanations = new();
    private readonly Changes _moved = new();
    private readonly ShopShelves _shelves;
    private readonly Observable<ShopSectionType> _current = new();
    private readonly Derived<List<ShopSection>> _sections;
    private readonly Derived<List<ShopColumn>> _columns;
    private readonly Derived<List<ShopTab>> _tabs;
    private readonly Derived<PanelLook?> _ground;
    private readonly Observable<int> _filled = new();
    private ShopSectionType? _wanted;
    private bool _isReported;

    public ShopViewController()
    {
        _shelves = new ShopShelves(Caches);
        _sections = new(() =>
        {
            _moved.Read();
            return _shelves.Fill();
        });
        _ground = new(() => IsOfLeague && Leagues.GetLeagueObject(League) is { } look ? new PanelLook { Radius = 0, Face = look.DarkColor, Foot = look.Color } : Night);
        _columns = new(() => ShopColumn.Arrange(_sections.Value));
        _tabs = new(() => [.. _sections.Value.Select(section => new ShopTab(section.Type, section.HasFreeItem, _current))]);
    }

    [Bind] public IReadOnlyList<ShopColumn> Columns => _columns.Value;

    /// <summary>What stands there already: a shop that opens for the first time fills up within some frames, each of which has to be short.</summary>
    [Bind] public IReadOnlyList<ShopColumn> Shelf => IsLoading ? [] : _filled.Value < Columns.Count ? [.. Columns.Take(_filled.Value)] : Columns;

    /// <summary>They stand in their places from the beginning, since a finger may be on its way to one.</summary>
    [Bind] public IReadOnlyList<ShopTab> Tabs => IsLoading ? [] : _tabs.Value;

    /// <summary>Which sections there are depends on offers that still come.</summary>
    [Bind] public partial bool IsLoading { get; private set; }

    /// <summary>A finger may be on its way to what stands there.</summary>
    [Bind] public partial bool IsSettled { get; private set; }

    /// <summary>There is room for more than what stands there.</summary>
    [Bind] public bool IsFilling => _filled.Value < Math.Min(MostInSight, Columns.Count);
    [Bind] public bool IsPaying => Purchases.IsPaying;

    /// <summary>Prices and contents go by the player's league, and so does the shop's colour.</summary>
    [Bind] public bool IsOfLeague => Caches.Account.IsEconomyGroupOne;

    [Bind] public int League => Caches.PlayerCache.League;
    [Bind] public PanelLook? Ground => _ground.Value;

    private LeaguesConfigObject Leagues => Assets.Load<LeaguesConfigObject>("LeaguesConfigData")!;
    private PanelLook? Night => Assets.Load<PanelLook>("NightLook");

    /// <summary>The section that the player looks at.</summary>
    public ShopSectionType CurrentSection => _current.Value;

    /// <summary>Shows a section, at once if the shop is still to open.</summary>
    public void ScrollToSection(ShopSectionType section)
    {
        _wanted = section;
        if (ViewInstance.SceneObject.ActiveInHierarchy)
            GoToWanted(isAnimated: true);
    }

    protected override void Present()
    {
        base.Present();
        IsSettled = false;
        Rearrange();
        AwaitOffers().Forget();
        Analytics.StartInteraction(ShopReports.Visit);
        Session.ScreenID = ScreenID.Store;
        _isReported = false;
        Look();
        Caches.ShopCache.AddCacheObserverCallback(Look);
        Rewind();
    }

    protected override void AfterEnter()
    {
        base.AfterEnter();
        GoToWanted(isAnimated: false);
        ViewInstance.StartRoutine(Fill()); // leaving the shop had cut it short, if it was here before
    }

    protected override void Dismiss()
    {
        Caches.ShopCache.RemoveObserverCallback(Look);
        Reports.ExitShop();
        Analytics.StopInteraction();
        base.Dismiss();
    }

    private async Task AwaitOffers()
    {
        var offers = Client.FetchOffersIfNeeded();
        offers.Forget();
        IsLoading = !offers.IsCompleted;
        await Task.WhenAny(offers, GameTask.Delay(LongestWaitForOffers, Clock.Unscaled));
        if (!IsLoading)
            return;

        Rearrange();
        IsLoading = false;
    }

    /// <summary>Puts all sections into their order, while nobody sees them.</summary>
    private void Rearrange()
    {
        _shelves.Rearrange();
        _moved.Raise();
    }

    /// <summary>Each visit begins at the first section, wherever the last one has ended.</summary>
    private void Rewind()
    {
        if (Columns.Count == 0)
            return;

        Select(Columns[0].Section);
        ViewInstance.Rewind();
    }

    private IEnumerator<Wait> Fill()
    {
        if (IsLoading)
        {
            while (IsLoading)
                yield return Wait.NextFrame;

            Rewind();
        }

        while (_wanted == null && _filled.Value < MostInSight)
        {
            yield return Wait.NextFrame;
            _filled.Value++;
        }

        yield return Wait.NextFrame;
        _filled.Value = int.MaxValue;
        yield return Wait.NextFrame;
        GoToWanted(isAnimated: false);
        IsSettled = true;
    }

    private void Look(MetagameShopCache shop) => Look();

    /// <summary>Offers that the player has before him need not be announced any more.</summary>
    private void Look()
    {
        var shop = Caches.ShopCache;
        if (!shop.HasEverUpdated)
            return;

        if (!_isReported)
        {
            _isReported = true;
            Reports.ShowShop();
        }

        if (shop.Seen.HasNewOffer && !OfferPopupConfig.Current.IgnoreOfferSeenInStore)
        {
            foreach (var kind in (ReadOnlySpan<OfferKind>)[OfferKind.Daily, OfferKind.League, OfferKind.Huge, OfferKind.Skin, OfferKind.Scheduled, OfferKind.SpecialAccess])
                shop.Seen.Mark(kind);
        }
    }

    /// <summary>Waits until everything stands there. A section that is not among it then is not waited for, since the player looks at others.</summary>
    private void GoToWanted(bool isAnimated)
    {
        if (IsLoading || _filled.Value < int.MaxValue || _wanted is not { } wanted)
            return;

        _wanted = null;
        if (Columns.FirstOrDefault(column => column.Section == wanted) is not { } first)
            return;

        Select(wanted);
        ViewInstance.ScrollTo(first, isAnimated);
    }

    [Handler]
    private void Follow(int column)
    {
        if (ViewInstance.WasMoved && Columns.ElementAtOrDefault(column) is { } shown)
            Select(shown.Section);
    }

    private void Select(ShopSectionType section)
    {
        if (_current.Value == section)
            return;

        _current.Value = section;
        ViewInstance.ShowTab(_tabs.Value.FindIndex(tab => tab.Type == section), _tabs.Value.Count);
    }

    [Handler] private void Choose(ShopTab tab) => ScrollToSection(tab.Type);

    [Handler] private void Buy(ShopProduct product) => Purchases.Buy(product, "shopView").Forget();

    [Handler] private void Explain(ShopProduct product) => _explanations.Show(product);

    /// <summary>An offer has run out before the player's eyes.</summary>
    [Handler] private void End(ShopProduct product) => _moved.Raise();

    [Sample] private static void Sample(PlayerAccount account) => ShopSamples.Furnish(account);
}
