using System.Numerics;
using Engine.Ui;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Players;
using Game.Metagame.Rewards;
using Game.Metagame.Shop;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;

namespace Game.Screens.Shop;

public sealed partial class OfferPopupView : PopupView;

/// <summary>Base class of popups that sell the currency which a player lacks for a price. They close once the player has enough.</summary>
public abstract partial class CurrencyOfferController<TModel> : PopupController<OfferPopupView, TModel>
{
    [Dependency] protected partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial ShopPurchases Purchases { get; }
    [Dependency] private partial ShopReports Reports { get; }

    private readonly Derived<IReadOnlyList<CurrencyPack>> _packs;
    private bool _isReported;

    protected CurrencyOfferController() => _packs = new(FindPacks);

    [Bind] public IReadOnlyList<CurrencyPack> Packs => _packs.Value;
    [Bind] public bool IsPaying => Purchases.IsPaying;

    /// <summary>The size of the box, in design units. It is narrower for one or two packs.</summary>
    [Bind] public Vector2 BoxSize => new(Packs.Count is 1 or 2 ? 1000 : 1320, 900);

    /// <summary>Whether the packs are being requested from the server.</summary>
    [Bind] public partial bool IsLoading { get; protected set; }

    /// <summary>Whether the player can pay the price now.</summary>
    protected abstract bool IsCovered { get; }

    /// <summary>The popup's name for analytics.</summary>
    protected abstract string Location { get; }

    protected abstract IReadOnlyList<CurrencyPack> FindPacks();

    protected override void Present()
    {
        base.Present();
        Report();
    }

    /// <summary>Sends the offered packs to analytics, once for each popup.</summary>
    protected void Report()
    {
        if (_isReported || Packs.Count == 0)
            return;

        _isReported = true;
        Reports.PurchaseOpportunity(Location, Packs[0].Product, Packs.Skip(1).Select(static pack => pack.Product));
    }

    protected void CloseIfCovered()
    {
        if (ViewInstance.Exists() && ViewInstance.SceneObject.ActiveInHierarchy && IsCovered)
            Close();
    }

    [Handler] private void Buy(CurrencyPack pack) => Sell(pack.Product).Forget();

    private async Task Sell(ShopProduct product)
    {
        if (Purchases.IsPaying)
            return;

        Reports.PurchaseAttempt(Location, product);
        Reports.AttemptBuyAction(Location, product);
        if (!await Purchases.Pay(product, Location, "currency_offer"))
            return;

        // If the account was reloaded during the payment, the currency comes with the next reload.
        await GameTask.Until(() => !ViewInstance.Exists() || IsCovered);
        CloseIfCovered();
    }
}

/// <summary>Base class of popups that exchange gems for the missing gold, or sell gems.</summary>
public abstract partial class GoldOfferController : CurrencyOfferController<MissingCurrency>
{
    [Dependency] private partial MetagamePlayerClient Players { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial MetagameRewardClient Gains { get; }

    /// <summary>The missing gold, which the player can get for gems.</summary>
    [Bind] public int MissingGold => Math.Max(0, Model.Price.Gold - Caches.PlayerCache.Gold);

    /// <summary>The price of the missing gold, in gems.</summary>
    [Bind] public int ExchangePrice => MissingGold > 0 ? GemExchangeRules.GetPrice(Caches.Account, MissingGold) : 0;

    [Bind] public bool CanExchange => MissingGold > 0 && Caches.PlayerCache.Gems >= ExchangePrice;
    [Bind, TextKey] public string Title => CanExchange || Model.Price.Gold > 0 ? "need_more_coins" : "need_more_hard";

    /// <summary>The gems that the player has to buy.</summary>
    protected int MissingGems => CanExchange ? 0 : Model.Price.Gems > 0 ? Math.Max(0, Model.Price.Gems - Caches.PlayerCache.Gems) : ExchangePrice;

    protected override bool IsCovered => Model.Price.CanPay(Caches.Account, Caches.Clock.Now());

    [Handler]
    private void Exchange()
    {
        if (!CanExchange)
            return;

        var (gold, gems) = (MissingGold, ExchangePrice);
        Finish(Players.ExchangeCurrency(gold), gold, gems).Forget();
        Wallet.Earn(gold: gold);
        CloseIfCovered();
    }

    /// <summary>Waits for the answer in the background. The popup closes before, since the exchange was checked and should succeed.</summary>
    private async Task Finish(Task exchange, int gold, int gems)
    {
        try
        {
            await exchange;
            Gains.ReportWallet(-gems, gold);
        }
        catch (RequestException refusal)
        {
            Log.Error($"Gems cannot be exchanged: {refusal.Message}");
            Wireframe.ShowMessage("purchase_error", ToastMessageType.Error);
        }
    }
}

/// <summary>A pack of currency that the popup sells.</summary>
/// <param name="IsBest">Highlights the pack.</param>
public sealed record CurrencyPack(ShopProduct Product, bool IsBest = false)
{
    public int Amount => Product.Rewards is [var first, ..] ? (int)first.Amount : 0;
}
