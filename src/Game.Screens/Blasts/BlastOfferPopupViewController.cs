using Engine.Ui;
using Game.Account;
using Game.Account.Blasts;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Shop;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Widgets;

namespace Game.Screens.Blasts;

/// <summary>Sells picks to a player who has none left. A player who declines gives up the paid board, and is asked to confirm that.</summary>
[Screen]
public sealed partial class BlastOfferPopupViewController : PopupController<BlastOfferPopupView, ShopProduct>
{
    /// <summary>A purchase that is answered sooner shows no loading sign.</summary>
    private const double SecondsBeforeLoading = 0.25;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameShopClient Client { get; }
    [Dependency] private partial ShopPurchases Purchases { get; }
    [Dependency] private partial ShopReports Shop { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    private readonly BlastReports _reports = new();
    private bool _isBuying;
    private bool _isAsking;

    /// <summary>Whether the player waits for the answer to a purchase.</summary>
    [Bind] public partial bool IsLoading { get; private set; }

    [Bind] public string Amount => Model.Rewards is [var picks, ..] ? $"x{picks.Amount}" : "";

    /// <summary>Whether the player has given up the board.</summary>
    public bool HasGivenUp { get; private set; }

    protected override void Present()
    {
        base.Present();
        _reports.OfferImpression(Model);
    }

    protected override void OnBackPressed() => Leave().Forget();

    /// <summary>Closes the offer when the blast is over. During a purchase it stays open until the shop answers.</summary>
    public void End()
    {
        if (IsPresent && !_isBuying)
            Close();
    }

    [Handler]
    private async Task Buy()
    {
        if (_isBuying || Purchases.IsOnItsWay(Model))
            return;

        _isBuying = true;
        Shop.PurchaseAttempt(BlastViewController.Placement, Model);
        var purchase = Client.Purchase(BlastViewController.Placement, Model);
        Wait(purchase).Forget();
        try
        {
            var bought = await purchase;
            Shop.Buy(BlastViewController.Placement, Model, bought, ShopCurrency.Zero, _reports.OfferPurchase(Model, bought));
            if (IsPresent)
                Close();
        }
        catch (Exception failure) when (failure is RequestException or PaymentException or OperationCanceledException)
        {
            Shop.FailToBuy(Model, failure.Message, _reports.OfferPurchase(Model, purchase: null));
            if (failure is not PaymentException { IsGivenUp: true })
            {
                Log.Error($"[Blast] Error PurchaseFailed: {failure.Message}");
                Wireframe.ShowMessage("purchase_error", ToastMessageType.Error);
            }
        }
        finally
        {
            _isBuying = IsLoading = false;
            if (Caches.BlastCache.GetRemainingTime() == 0)
                End();
        }
    }

    /// <summary>Blocks other taps during a purchase, up to the shop's waiting limit.</summary>
    private async Task Wait(Task purchase)
    {
        await Task.WhenAny(purchase, GameTask.Delay(SecondsBeforeLoading));
        if (purchase.IsCompleted)
            return;

        IsLoading = true;
        if (!await Purchases.WaitFor(purchase, isPaidInMoney: true))
            _isBuying = IsLoading = false;
    }

    private async Task Leave()
    {
        if (_isBuying || _isAsking)
            return;

        // Players who have paid keep the board while the picks are on their way.
        if (Client.IsBuying(Model))
        {
            Close();
            return;
        }

        _isAsking = true;
        var isPlayingOn = await Screens.Ask(
            "confirm_action", Localize("blast_offer_decline_confirmation_text", Caches.BlastCache.Blast?.Boards.Count ?? 0), yes: "keep_playing", no: "give_up", title: "blast_offer_decline_confirmation_subtitle", on: this);
        _isAsking = false;
        if (isPlayingOn || !IsPresent || _isBuying)
            return;

        HasGivenUp = true;
        Close();
    }

    [Sample] private static void Sample(PlayerAccount account) => BlastSamples.Furnish(account, board: 2, flips: 4);

    [Sample]
    private static ShopProduct Sample() => Runtime.Current.Get<MetagameCacheCollection>().BlastCache.Product!;
}
