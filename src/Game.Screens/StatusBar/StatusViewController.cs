using Engine.Ui;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Platform.Assets;
using Game.Screens.Home;
using Game.Screens.Inbox;
using Game.Screens.Navigation;
using Game.Screens.Settings;
using Game.Screens.Shop;
using Game.Screens.Startup;
using Protos;

namespace Game.Screens.StatusBar;

/// <summary>The status bar over all pages of the menus: the wallet, and the buttons that all pages need.</summary>
[Screen, OverPages]
public sealed partial class StatusViewController : ViewControllerImplementation<StatusView>
{
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial IAssetSystem? Downloads { get; }
    [Dependency] private partial IAppDelegate? App { get; }

    private readonly Derived<bool> _needsEnergy;
    private readonly Derived<IReadOnlyList<SeasonalCurrency>> _tickets;

    public StatusViewController()
    {
        _needsEnergy = new(() => Caches.PlayerCache.EventEnergy != null && Caches.LiveOpsEventsCache.SpecialEvent != null);
        _tickets = new(() => [.. Caches.LiveOpsEventsCache.ActiveCurrencies.Take(2)]);
    }

    [Bind] public int Gold => Wallet.Gold;
    [Bind] public int Gems => Wallet.Gems;
    [Bind] public int ClanTickets => Wallet.ClanTickets;

    [Bind] public bool ShowsGold => Has(WalletPanels.Gold);
    [Bind] public bool ShowsGems => Has(WalletPanels.Gems);
    [Bind] public bool ShowsClanTickets => Has(WalletPanels.ClanTickets);
    [Bind] public bool ShowsSettings => Has(WalletPanels.Settings);
    [Bind] public bool ShowsInbox => Has(WalletPanels.Settings) && IsTutorialOver;

    [Bind] public bool ShowsEnergy => Has(WalletPanels.Energy) && _needsEnergy.Value;

    /// <summary>The event currencies that show. There is room for two.</summary>
    [Bind] public IReadOnlyList<SeasonalCurrency> Tickets => Has(WalletPanels.EventTickets) ? _tickets.Value : [];
    [Bind] public bool ShowsTickets => Tickets.Count > 0;

    [Bind] public float Alpha => Menus.WaysAlpha;

    /// <summary>Whether assets have been missing since the menus opened. A slow server may tell of them later.</summary>
    [Bind] public partial bool HasDownloads { get; set; }

    /// <summary>Whether to show the download: only at home, where there is room for it.</summary>
    [Bind] public bool ShowsDownloads => HasDownloads && Menus.IsAtHome;

    protected override void Present()
    {
        base.Present();
        _ = new Reaction<bool>(ViewInstance, () => Downloads is { HasAssetsToDownload: true }, isPending => HasDownloads |= isPending);
        ViewInstance.Downloads.Setup(() => App?.RestartGame());
    }

    [Handler]
    private void OpenSettings()
    {
        if (MayGo())
            Screens.Open<SettingsViewController>().Forget();
    }

    [Handler]
    private void OpenInbox()
    {
        if (MayGo())
            InboxViewController.Visit().Forget();
    }

    /// <summary>Opens the shop's section with gold, gems and tickets.</summary>
    [Handler] private void BuyMore() => VisitShop(ShopSectionType.Resources);

    [Handler] private void BuyEnergy() => VisitShop(ShopSectionType.Events);

    private void VisitShop(ShopSectionType section)
    {
        // The shop stays closed during the tutorial.
        if (!IsTutorialOver || !MayGo())
            return;

        if (Menus.Root?.GetTopMostViewController() is ShopViewController here)
            here.ScrollToSection(section);
        else
            Screens.Open<ShopViewController>(setup: shop => shop.ScrollToSection(section)).Forget();
    }

    /// <summary>Whether the bar's buttons work. Not while it only counts a reward above a screen that covers the menus.</summary>
    private bool MayGo() => ViewInstance.IsOnTop && Menus.MayLeave() && (Menus.Root?.Page as IAsksBeforeLeaving)?.MayLeave() != false;

    private bool IsTutorialOver => Caches.PlayerCache.TutorialStep.IsComplete;

    private bool Has(WalletPanels panel) => (ViewInstance.Panels & panel) != 0;
}
