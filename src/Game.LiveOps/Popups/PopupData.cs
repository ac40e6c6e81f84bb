using System.Globalization;
using Game.Platform.Logs;

namespace Game.LiveOps.Popups;

/// <summary>The common data of all kinds of popups.</summary>
public abstract class PopupData(PopupJsonData popup) : IPopupData
{
    public string Id => popup.Id ?? "";
    public string Html => popup.Html ?? "";
    public IReadOnlyList<RemoteImageData> Images { get; protected init; } = Read(popup.Images);

    /// <summary>Data that the service sends to the game's shop with each purchase.</summary>
    public string Metadata => popup.Metadata ?? "";

    public IPopupController? Controller { get; private set; }
    public abstract string Category { get; }

    public void ResetController() => Controller = null;

    public IPopupController CreateController(IWebViewController webView, IResourcesManager popupResourceManager, ILiveopsPopupOfferExecutor? offerExecutor, ILogger logger) =>
        Controller ??= MakeController(webView, popupResourceManager, offerExecutor, logger);

    protected abstract IPopupController MakeController(IWebViewController view, IResourcesManager resources, ILiveopsPopupOfferExecutor? offers, ILogger logger);

    protected static IReadOnlyList<RemoteImageData> Read(IReadOnlyList<ImageData>? images) =>
    [
        .. (images ?? []).Select(static image => new RemoteImageData(
            string.IsNullOrEmpty(image.TemplateKey) ? "background-image" : image.TemplateKey,
            image.Url ?? "",
            (image.Key ?? "").Replace("resources/", "", StringComparison.Ordinal))),
    ];
}

/// <summary>An announcement, with buttons that open screens or web pages.</summary>
public sealed class SimplePopupData(PopupJsonData popup) : PopupData(popup)
{
    public override string Category => PopupCategories.Announcements;

    protected override IPopupController MakeController(IWebViewController view, IResourcesManager resources, ILiveopsPopupOfferExecutor? offers, ILogger logger) =>
        new PopupController(this, view, resources, logger);
}

/// <summary>A popup with offers.</summary>
public abstract class OfferPopupData(PopupJsonData popup) : PopupData(popup)
{
    public IReadOnlyList<OfferData> Offers { get; } = [.. (popup.Offers ?? []).Select(static offer => new OfferData(offer.Id ?? "", offer.Sku ?? ""))];
}

/// <summary>A popup with a single offer. Further offers in the service's description are ignored.</summary>
public sealed class PersonalOfferPopupData(PopupJsonData popup) : OfferPopupData(popup)
{
    public override string Category => PopupCategories.PersonalOffer;

    protected override IPopupController MakeController(IWebViewController view, IResourcesManager resources, ILiveopsPopupOfferExecutor? offers, ILogger logger) =>
        new PersonalOfferPopupController(this, view, resources, offers, logger);
}

/// <summary>A popup with several offers side by side.</summary>
public sealed class DecoyOfferPopupData(PopupJsonData popup) : OfferPopupData(popup)
{
    public override string Category => PopupCategories.DecoyOffer;

    protected override IPopupController MakeController(IWebViewController view, IResourcesManager resources, ILiveopsPopupOfferExecutor? offers, ILogger logger) =>
        new DecoyOfferPopupController(this, view, resources, offers, logger);
}

/// <summary>A popup with a series of offers. Each purchase unlocks the next one.</summary>
public sealed class RollingOffersPopupData : OfferPopupData
{
    public RollingOffersPopupData(PopupJsonData popup) : base(popup)
    {
        Images = [.. Images, .. Read(popup.BackgroundImages)];
        CurrentPlayerState = int.TryParse(popup.PlayerState, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var state) ? state : 0;
    }

    /// <summary>The index of the offer that the player can buy next.</summary>
    public int CurrentPlayerState { get; set; }

    public override string Category => PopupCategories.RollingOffer;

    protected override IPopupController MakeController(IWebViewController view, IResourcesManager resources, ILiveopsPopupOfferExecutor? offers, ILogger logger) =>
        new RollingOffersPopupController(this, view, resources, offers, logger);
}
