using Engine.Ui;
using Game.Account.Clans;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Rewards;
using Game.Metagame.Shop;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.BattlePass;
using Game.Screens.Chests;
using Game.Screens.Clans;
using Game.Screens.Navigation;
using Game.Screens.PiggyBank;
using Game.Screens.Rewards;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Sells products to the player, from the tap on a price to the reveal of the rewards.</summary>
/// <remarks>The account's clients book prices and rewards. This class only asks questions and shows results.</remarks>
public sealed partial class ShopPurchases
{
    /// <summary>Seconds for which the player waits for a purchase. After that the game goes on, and the rewards come later.</summary>
    private const double LongestWait = 10;

    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameShopClient Client { get; }
    [Dependency] private partial MetagameRewardClient Given { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial CurrencyOffers Missing { get; }
    [Dependency] private partial ShopReports Reports { get; }
    [Dependency] private partial PiggyBankReports PiggyBank { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial ClanPackageNews ClanNews { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial EventSystem Events { get; }

    private readonly Observable<object?> _waiting = new();
    private readonly List<(Task Purchase, bool IsPaidInMoney)> _underWay = [];

    /// <summary>Purchases that were confirmed during a match. They are revealed at home.</summary>
    private readonly Queue<CollectedRewards> _late = [];

    private object? _sale;
    private int _reveals;

    /// <summary>Whether the player has paid and is waiting for the rewards.</summary>
    public bool IsPaying => _waiting.Value != null;

    /// <summary>Whether anything that the player has bought has not come yet. The player may have gone on to another screen.</summary>
    public bool HasUnderWay => _underWay.Count > 0;

    /// <summary>
    /// Whether bought rewards are being revealed, or will be in a moment. Chests among them open in this ceremony, and must not be opened
    /// elsewhere.
    /// </summary>
    public bool IsRevealing => _reveals > 0;

    /// <summary>Whether the rewards of an earlier payment have arrived while the player was away or in a match.</summary>
    public bool HasNews => Client.News.Count > 0 || _late.Count > 0;

    /// <summary>The screen that the player sees.</summary>
    private IViewController? Place => Wireframe.CurrentViewController?.GetTopMostViewController();

    /// <summary>Reveals rewards that have arrived while the player was away or in a match.</summary>
    public async Task ShowNews()
    {
        var news = Client.News;
        if (news.Any(static reward => reward.Category == RewardCategory.Subscription))
            Wireframe.ShowMessage("premium_pass_activation_feedback", ToastMessageType.Confirmation);

        if (Given.Recognize(news).Where(static reward => reward.Category != RewardCategory.Subscription) is { Rewards.Count: > 0 } things)
        {
            Wireframe.ShowMessage("payment_arrived", ToastMessageType.Confirmation);
            await Reveal(things, "shop_purchase");
        }

        Client.ForgetNews();
        while (!Session.InGameplay && _late.TryDequeue(out var late))
            await Reveal(late, "shop_purchase");
    }

    /// <summary>Sells a product that the player has tapped, after all necessary questions. Further taps are ignored meanwhile.</summary>
    /// <param name="location">The place of the product, for analytics.</param>
    /// <returns>Whether the player has bought it.</returns>
    public async Task<bool> Buy(ShopProduct product, string location)
    {
        Reports.PurchaseAttempt(location, product);
        if (_sale != null || product.IsLocked || product.IsSoldOut || IsOnItsWay(product))
            return false;

        if (product.IsPiggyBank)
        {
            PiggyBank.Click("Store", Analytics.GetInteractionId(ShopReports.Visit));
            await Screens.Open<PiggyBankPopupViewController>("piggy_shop");
            return false;
        }

        var sale = _sale = new object();
        Analytics.StartInteraction();
        Reports.ShopOfferClicked(product);
        try
        {
            if (await Confirm(product, location) is not { } agreed)
                return false;

            Reports.AttemptBuyAction(agreed, product);
            var isBought = PassBundle.Find(product) is { } bundle
                ? await Screens.Open<PremiumPassBundlePopupViewController>(bundle) is { Chosen: { } chosen } && await Pay(chosen, "shopView:SubscriptionBundlePopup", "shop_purchase")
                : await Pay(product, location, product.IsSimpleEventChest ? "event_shop_purchase" : "shop_purchase");

            // A product that is sold out leaves the shop, and the next card moves below the finger.
            if (isBought)
                Events.CalmFingers();

            return isBought;
        }
        finally
        {
            if (_sale == sale)
                _sale = null;

            Analytics.StopInteraction();
        }
    }

    /// <summary>Sells a product without further questions, and reveals the rewards.</summary>
    /// <param name="placement">The name of the screen that reveals the rewards, for analytics.</param>
    /// <param name="popup">The events of a popup that sells the product outside of the shop.</param>
    /// <returns>False if nothing was bought.</returns>
    internal async Task<bool> Pay(ShopProduct product, string location, string placement, PopupSale? popup = null)
    {
        // The purchase that is under way, on another screen or after a long wait, reveals the rewards.
        if (IsOnItsWay(product))
            return false;

        var (price, waiting, wasSubscriber, place) = (ShopRules.GetPrice(product, Caches.Clock.Now()), new object(), Caches.SubscriptionCache.IsSubscriber, Place);
        var purchase = Client.Purchase(location, product);
        try
        {
            if (!purchase.IsCompleted)
                Wait(purchase, waiting, product.IsIap).Forget();

            var got = await purchase;
            Reports.Buy(location, product, got, price, popup);
            EndWaiting(waiting);
            if (product.IsSubscription)
                Wireframe.ShowMessage(wasSubscriber ? "battle_pass_days_added_feedback" : "premium_pass_activation_feedback", ToastMessageType.Confirmation);

            var tickets = ClanPackageRules.GetTicketBonus(Caches.Account, product.Sku, Caches.Clock.Now());
            Reports.ClanTicketVariation(tickets);
            Wallet.Earn(clanTickets: tickets);
            await Show(got, placement);
            ClanNews.Tell(tickets, isStillThere: Place == place);
            return true;
        }
        catch (Exception failure) when (failure is RequestException or PaymentException)
        {
            Reports.FailToBuy(product, failure.Message, popup);
            if (failure is not PaymentException { IsGivenUp: true })
            {
                Log.Error($"PurchaseFailed {failure.Message}");
                Wireframe.ShowMessage("purchase_error", ToastMessageType.Error);
            }

            return false;
        }
        finally
        {
            EndWaiting(waiting);
        }
    }

    /// <returns>The place where the player has confirmed, for analytics. Null if the player has refused or cannot pay.</returns>
    private async Task<string?> Confirm(ShopProduct product, string location)
    {
        // The price may lie below the finger. Players who tap on at a card have not read it yet.
        if (!product.IsFree)
            Events.CalmFingers();

        var rewards = product.Rewards;
        if (rewards.Any(static reward => reward.Category == RewardCategory.Treats))
            return await Settle(await Screens.Open<ShopTreatsConfirmationPopupViewController>(product), product);

        if (product.HasAnySkin)
            return await Settle(await Screens.Open<ConfirmSkinPurchasePopupViewController>(product), product);

        if (product is { IsSingleChestIgnoreOffer: true, IsFree: false } && (!product.IsSpecialOffer || product.IsEventOffer))
            return await Screens.Open<ChestPopupViewController>(ShopExplanations.Glance(product, "shop_product") with { Product = product }) is { IsWanted: true } && await Missing.Cover(product, location) ? location : null;

        if (product.IsFree || product.IsIap)
            return location;

        if (rewards is [{ IsSpecificCharacter: true } or { IsItem: true, IsRandomReward: false }])
            return await Settle(await Screens.Open<ShopTokenConfirmationPopupViewController>(product), product);

        return await Missing.Cover(product, location) && await Screens.Open<ShopConfirmationPopupViewController>(product) is { IsConfirmed: true } ? location : null;
    }

    private async Task<string?> Settle(IReportedQuestion? question, ShopProduct product) =>
        question is { IsConfirmed: true } && await Cover(product, question.Location) ? question.Location : null;

    /// <summary>Offers the missing currency for a product, and reports that to analytics.</summary>
    /// <returns>Whether the player can pay now, or has paid already.</returns>
    internal async Task<bool> Cover(ShopProduct product, string location)
    {
        if (Client.IsBuying(product))
            return true;

        var isOffered = Missing.HasOffersFor(product);
        if (isOffered)
            Reports.OpenNotEnoughCurrencyPopup(product);

        if (await Missing.Cover(product, location))
            return true;

        if (isOffered)
            Reports.CloseNotEnoughCurrencyPopup();

        return false;
    }

    private async Task Show(ShopPurchase purchase, string placement)
    {
        var things = purchase.Where(static reward => reward.Category != RewardCategory.Subscription);
        if (things.Rewards is [{ IsCurrency: true } or { IsEnergy: true }])
            Wallet.Earn(things.Rewards);
        else if (things.Rewards.Count > 0)
            await Reveal(things, placement);
    }

    private async Task Reveal(CollectedRewards collected, string placement)
    {
        using var gain = Wallet.Hold(collected.Rewards);
        _reveals++;
        try
        {
            if (await Screens.Open<RewardViewController>(new RewardReveal(collected, placement)) == null && Session.InGameplay)
                _late.Enqueue(collected);
        }
        finally
        {
            _reveals--;
        }

        gain.Fly();
    }

    /// <summary>Waits for a purchase, but not longer than <see cref="LongestWait"/> after the player has chosen how to pay.</summary>
    /// <returns>False if the purchase is still pending. The player was told so.</returns>
    internal async Task<bool> WaitFor(Task purchase, bool isPaidInMoney)
    {
        ForgetDelay(purchase, isPaidInMoney).Forget();
        await GameTask.Until(() => purchase.IsCompleted || !Client.IsAskingForPayment);
        await Task.WhenAny(purchase, GameTask.Delay(LongestWait, Clock.Unscaled));
        if (!purchase.IsCompleted)
            TellOfDelay(isPaidInMoney);

        return purchase.IsCompleted;
    }

    /// <summary>
    /// Whether the player has bought a product that has not come yet, or another payment must end first. The player is told so. Ask before a
    /// product is offered: a second offer would not close when the product comes, and sell it again.
    /// </summary>
    internal bool IsOnItsWay(ShopProduct product)
    {
        if (!Client.IsBuying(product) && !(product.IsIap && Client.IsPaying))
            return false;

        TellOfDelay(product.IsIap);
        return true;
    }

    /// <summary>Tells the player that a purchase is still pending.</summary>
    internal void TellOfDelay(bool isPaidInMoney) => Wireframe.ShowMessage(DelayOf(isPaidInMoney), ToastMessageType.Confirmation);

    /// <summary>Removes the message about a pending purchase, unless it also stands for another one.</summary>
    private async Task ForgetDelay(Task purchase, bool isPaidInMoney)
    {
        _underWay.Add((purchase, isPaidInMoney));
        await Task.WhenAny(purchase);
        _underWay.Remove((purchase, isPaidInMoney));
        if (!_underWay.Exists(other => other.IsPaidInMoney == isPaidInMoney))
            SceneWireframe.EndMessage(DelayOf(isPaidInMoney));
    }

    private static string DelayOf(bool isPaidInMoney) => isPaidInMoney ? "payment_on_its_way" : "purchase_on_its_way";

    /// <summary>Blocks further purchases until this one is complete, or takes too long.</summary>
    private async Task Wait(Task purchase, object waiting, bool isPaidInMoney)
    {
        _waiting.Value = waiting;
        if (await WaitFor(purchase, isPaidInMoney))
            return;

        _sale = null;
        EndWaiting(waiting);
    }

    private void EndWaiting(object waiting)
    {
        if (_waiting.Value == waiting)
            _waiting.Value = null;
    }
}
