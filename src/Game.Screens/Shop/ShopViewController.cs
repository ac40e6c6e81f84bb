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

/// <summary>The shop, with all products that the player can buy.</summary>
[Screen, Page(KeepsScreens = true), ShowsWallet(WalletPanels.Common | WalletPanels.Energy | WalletPanels.EventTickets), Measured("ShopController", Segment = "ShopView")]
public sealed partial class ShopViewController : MenuController<ShopView>
{
    /// <summary>The largest number of columns that a window can show at once.</summary>
    private const int MostColumnsInSight = 6;

    /// <summary>Seconds to wait for the server's offers. After that the shop shows the products that are always sold.</summary>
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
    private Reaction<long>? _midnight;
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

    /// <summary>The columns that show. A shop that opens for the first time adds them one per frame, to keep each frame short.</summary>
    [Bind] public IReadOnlyList<ShopColumn> Shelf => IsLoading ? [] : _filled.Value < Columns.Count ? [.. Columns.Take(_filled.Value)] : Columns;

    /// <summary>All sections in the sidebar. They show from the beginning, so that no button moves away under a finger.</summary>
    [Bind] public IReadOnlyList<ShopTab> Tabs => IsLoading ? [] : _tabs.Value;

    /// <summary>Whether the server's offers are being loaded, which decide on the sections.</summary>
    [Bind] public partial bool IsLoading { get; private set; }

    /// <summary>
    /// Whether the shop has been open for a moment. Then its sections keep their places, since a finger may be on its way to a card.
    /// </summary>
    [Bind] public partial bool IsSettled { get; private set; }

    /// <summary>Whether the visible columns are not complete yet.</summary>
    [Bind] public bool IsFilling => _filled.Value < Math.Min(MostColumnsInSight, Columns.Count);
    [Bind] public bool IsPaying => Purchases.IsPaying;

    /// <summary>Whether the player's league decides on prices and contents, and so on the shop's colour.</summary>
    [Bind] public bool IsOfLeague => Caches.Account.IsEconomyGroupOne;

    [Bind] public int League => Caches.PlayerCache.League;
    [Bind] public PanelLook? Ground => _ground.Value;

    private LeaguesConfigObject Leagues => Assets.Load<LeaguesConfigObject>("LeaguesConfigData")!;
    private PanelLook? Night => Assets.Load<PanelLook>("NightLook");

    /// <summary>The section that the player is looking at.</summary>
    public ShopSectionType CurrentSection => _current.Value;

    /// <summary>Scrolls to a section. A shop that is not open yet begins with it.</summary>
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

        // All other players get the next offers within two minutes.
        _midnight = new(ViewInstance, () => Caches.Clock.GetTurnToAsk(Caches.ShopCache.IsDayOver), turn =>
        {
            if (turn > 0 && !IsLoading)
                Client.FetchOffersIfNeeded().Forget();
        });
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
        ViewInstance.StartRoutine(Fill()); // starts again if the player had left the shop before it was complete
    }

    protected override void Dismiss()
    {
        _midnight?.Dispose();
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

    /// <summary>Puts all sections into their usual order while the shop is closed.</summary>
    private void Rearrange()
    {
        _shelves.Rearrange();
        _moved.Raise();
    }

    /// <summary>Scrolls back to the first section, with which each visit begins.</summary>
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

        while (_wanted == null && _filled.Value < MostColumnsInSight)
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

    /// <summary>Marks the visible offers as seen, so that they need not open by themselves.</summary>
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

        if (Caches.SubscriptionCache.ShouldShowSubscriptionTutorial)
            PlayerPreferences.HasShownSubscriptionTutorial = true;

        if (shop.Seen.HasNewOffer && !OfferPopupConfig.Current.IgnoreOfferSeenInStore)
        {
            foreach (var kind in (ReadOnlySpan<OfferKind>)[OfferKind.Daily, OfferKind.League, OfferKind.Huge, OfferKind.Skin, OfferKind.Scheduled, OfferKind.SpecialAccess])
                shop.Seen.Mark(kind);
        }
    }

    /// <summary>Scrolls to the wanted section once the shop is complete. If the section is missing by then, the wish is dropped.</summary>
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

    /// <summary>Removes an offer that has expired in sight.</summary>
    [Handler] private void End(ShopProduct product) => _moved.Raise();

    [Sample] private static void Sample(PlayerAccount account) => ShopSamples.Furnish(account);
}
