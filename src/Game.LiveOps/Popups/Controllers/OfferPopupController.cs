using System.Globalization;
using Game.Platform.Logs;

namespace Game.LiveOps.Popups;

/// <summary>Controls a popup with offers. Shows it only if the offers can still be bought, and inserts their prices into the page.</summary>
public abstract class OfferPopupController(OfferPopupData popupData, IWebViewController view, IResourcesManager resources, ILiveopsPopupOfferExecutor? executor, ILogger logger) : BasePopupController(popupData, view, resources, logger)
{
    private const float SecondsAfterPurchase = 1;

    private string[]? _prices;

    /// <summary>The name of this kind of popup in analytics events.</summary>
    protected abstract string Kind { get; }

    /// <summary>The offers on the page.</summary>
    protected virtual IReadOnlyList<OfferData> Offers => popupData.Offers;

    /// <summary>The index of the offer whose pictures the page uses, if each offer has its own.</summary>
    protected virtual int CurrentOrder => 0;

    public override void Load()
    {
        base.Load();
        if (!Resources.IsResourcesAvailable(Id))
            FailWithoutResources();
        else if (executor == null)
            Refuse("null-offer-executor", $"configuration error: you should pass an offer executor to PTConfig in order to use {Kind} offers.");
        else if (Offers.Count == 0)
            Refuse("offer-error", "error when trying to show offer popup: offer not available.");
        else if (CurrentOrder >= Offers.Count)
            Fail("rolling-offer-already-completed");
        else if (_prices == null)
            Prepare(executor).Forget();
        else
            ShowOffers();
    }

    protected override void PreparePage()
    {
        for (var number = 1; number <= Offers.Count; number++)
            View.InsertOfferAction(number);
    }

    protected override void FailPage(string error)
    {
        if (IsPopupVisible)
        {
            Close();
            return;
        }

        Logger.LogWarning($"[PopupTool] {GetType().Name}: Failed to load. Abort exhibition of popup {Id}");
        FailForGood(error);
    }

    protected override bool TryAnswer(WebViewMessage message)
    {
        if (message is not { Scheme: Messaging.ToolScheme, Path: "buyoffer" })
            return false;

        var number = FindNumber(message);
        var isKnown = number >= 1 && number <= Offers.Count;
        Events.SendEvent($"popuptool:click-buy-button-{(isKnown ? "success" : "failed")}", [("popup_id", Id), ("order_id", Text(number)), ("popup_category", Kind), .. isKnown ? [] : new[] { ("reason", (string?)"null-offer") }]);
        if (isKnown)
            Buy(number - 1).Forget();
        else
            Close();

        return true;
    }

    /// <returns>The number of the tapped offer, from 1.</returns>
    protected virtual int FindNumber(WebViewMessage message) =>
        !message.Args.TryGetValue("offerIndex", out var text) ? -1 : int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <param name="answers">For each offer, true if it can be bought.</param>
    protected virtual bool Accept(IReadOnlyList<bool> answers) => !answers.Contains(false);

    /// <summary>Called when the player starts to pay. The page is hidden meanwhile.</summary>
    protected virtual void AwaitPayment()
    {
    }

    protected virtual void EndPurchase(bool isBought)
    {
        if (isBought)
            Close(SecondsAfterPurchase);
        else if (IsAttached)
            View.Show();
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private void ShowOffers()
    {
        Attach();
        LoadPage();
    }

    /// <summary>Asks the game for the prices, and whether the offers are still valid. Other popups may be shown meanwhile.</summary>
    private async Task Prepare(ILiveopsPopupOfferExecutor shop)
    {
        LendView();
        var answers = await Try(shop.ValidateOffers([.. Offers.Select(static offer => offer.Id)]));
        var isOnSale = answers?.Count == Offers.Count && Accept(answers);
        Events.SendEvent($"popuptool:offer-validation-{(isOnSale ? "success" : "failed")}", ("popup_id", Id), ("popup_category", Kind));
        if (!isOnSale)
        {
            Refuse("offer-error", $"failed to validate offer - {Id}");
            return;
        }

        var prices = Offers.Select(offer => shop.GetLocalizedPriceFromSku(offer.Sku)).ToArray();
        if (Array.FindIndex(prices, string.IsNullOrEmpty) is var missing and >= 0)
        {
            Events.SendEvent($"popuptool:{Kind}offer-price-localization-failed", ("popup_id", Id), ("order_id", Text(missing)), ("offer_id", Offers[missing].Sku), ("popup_category", Kind));
            Refuse("offer-error", $"failed to retrieve localized price from - {Offers[missing].Sku}");
            return;
        }

        _prices = prices;
        Resources.TransformPopup(PopupData, prices.Index().ToDictionary(static price => $"{{{{offer-price-{Text(price.Index + 1)}}}}}", static price => price.Item), CurrentOrder);
        AskForView();
    }

    private async Task Buy(int order)
    {
        View.Hide();
        var offer = Offers[order];
        var payment = Try(executor!.BuyOffer(offer.Id, offer.Sku, popupData.Metadata));
        AwaitPayment();
        var isBought = await payment;
        Events.SendEvent(
            $"popuptool:{Kind}offer-iap-{(isBought ? "success" : "failed")}",
            [("popup_id", Id), ("offer_id", offer.Id), ("order_id", Text(order)), ("sku", offer.Sku), ("price", _prices![order]), ("popup_category", Kind), .. isBought ? [] : new[] { ("reason", (string?)"received-false-from-game") }]);
        EndPurchase(isBought);
    }

    /// <summary>Waits for the game's shop. Returns the default value after an error, so that the popup can continue.</summary>
    private async Task<T?> Try<T>(Task<T> answer)
    {
        try
        {
            return await answer;
        }
        catch (Exception exception)
        {
            Logger.LogError(exception, $"[PopupTool] no answer about the offers of {Id}");
            return default;
        }
    }

    private void Refuse(string reason, string message)
    {
        Logger.LogError($"[PopupTool] {message}");
        Fail(reason);
    }
}

/// <summary>Controls a popup with several offers side by side.</summary>
public sealed class DecoyOfferPopupController(DecoyOfferPopupData popupData, IWebViewController view, IResourcesManager resources, ILiveopsPopupOfferExecutor? executor, ILogger logger) : OfferPopupController(popupData, view, resources, executor, logger)
{
    protected override string Kind => "decoy";
}

/// <summary>Controls a popup with a single offer. Every buy button on the page belongs to it.</summary>
public sealed class PersonalOfferPopupController(PersonalOfferPopupData popupData, IWebViewController view, IResourcesManager resources, ILiveopsPopupOfferExecutor? executor, ILogger logger) : OfferPopupController(popupData, view, resources, executor, logger)
{
    private readonly OfferData[] _offers = [.. popupData.Offers.Take(1)];

    protected override string Kind => "personal";
    protected override IReadOnlyList<OfferData> Offers => _offers;

    protected override int FindNumber(WebViewMessage message) => 1;
}
