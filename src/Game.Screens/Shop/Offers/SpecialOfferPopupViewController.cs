using Engine.Ui;
using Game.Account;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Shop;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Shows a single offer, which the player can buy at once.</summary>
[Screen]
public sealed partial class SpecialOfferPopupViewController : PopupController<SpecialOfferPopupView, SpecialOffer>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial ShopPurchases Purchases { get; }
    [Dependency] private partial MetagameShopClient Client { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SpecialOfferReports Reports { get; }

    private bool _isCovering;
    private bool _isSure;
    private bool _isOver;

    /// <summary>Whether the player has bought the offer.</summary>
    public bool IsBought { get; private set; }

    [Bind] public ShopProduct Product => Model.Product;
    [Bind] public string Title => Model.GetTitle(Caches.ShopCache, Caches.Clock.Now());
    [Bind] public string Subtitle => Model.GetSubtitle();
    [Bind] public IReadOnlyList<Reward> Rewards => Product.Rewards;
    [Bind] public bool IsPaying => Purchases.IsPaying;
    [Bind] public bool HasWayToShop => Model.LeadsToShop;

    /// <summary>Whether the player has to wait for a purchase. After some seconds the game goes on without it, and it closes the popup later.</summary>
    private bool IsBusy => _isCovering || Purchases.IsPaying;

    /// <summary>Key of the closing button's label. It warns the player if the offer is lost then.</summary>
    [Bind, TextKey] public string WayOutKey => Model.IsLostWhenClosed ? "lose_it" : "shop";

    protected override void Present()
    {
        base.Present();
        Analytics.StartInteraction();
        Reports.Show(Model);
        if (Model.SeenAs is { } kind)
            Caches.ShopCache.Seen.Mark(kind, Model.Offer);

        _ = new Reaction<bool>(ViewInstance, () => Product.Offer is { } offer && Caches.ShopCache.GetEnd(offer) is > 0 and var end && end <= Caches.Clock.Now(), isOver =>
        {
            if (isOver)
                Expire();
        });
    }

    protected override void OnBackPressed() => Leave().Forget();

    [Handler] private void Buy() => Sell().Forget();

    [Handler] private void GoToShop() => LeaveForShop().Forget();

    /// <summary>Closes the expired offer. A purchase that has begun may still succeed.</summary>
    private void Expire()
    {
        _isOver = true;
        if (!IsBusy)
            Close();
    }

    private async Task Sell()
    {
        if (IsBusy)
            return;

        Reports.Try(Model);
        try
        {
            if (await Cover())
                IsBought |= await Purchases.Pay(Product, $"specialOfferPopup:{Model.Location}", "special_offer_popup", Reports.Sell(Model));
        }
        finally
        {
            if ((IsBought || _isOver) && ViewInstance.Exists())
                Close();
        }
    }

    private async Task<bool> Cover()
    {
        _isCovering = true;
        try
        {
            return await Purchases.Cover(Product, "specialOfferPopup");
        }
        finally
        {
            _isCovering = false;
        }
    }

    /// <returns>Whether the popup has closed.</returns>
    private async Task<bool> Leave()
    {
        // An offer that is already paid cannot be lost.
        var isPaid = Client.IsBuying(Product);
        if (IsBusy || (!isPaid && Model.IsLostWhenClosed && !_isSure && !await IsSure()))
            return false;

        if (!isPaid)
            Reports.Decline(Model);

        Close();
        return true;
    }

    private async Task LeaveForShop()
    {
        if (await Leave() && !Model.IsLostWhenClosed)
            Screens.Open<ShopViewController>().Forget();
    }

    private async Task<bool> IsSure() => _isSure = await Screens.Ask(
        Title, "offer_cancellation_description", yes: "lose_it", no: new("back_to_offer", PrimaryButtonType.Red), title: "are_you_sure", on: this);

    [Sample]
    private static SpecialOffer Sample() => new(SpecialOfferKind.League, Runtime.Current.Get<MetagameCacheCollection>().ShopCache.LeagueOffer!);

    [Sample] private static void Sample(PlayerAccount account) => ShopSamples.Furnish(account);
}
