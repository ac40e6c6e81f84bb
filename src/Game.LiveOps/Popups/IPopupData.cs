using Game.Platform.Logs;

namespace Game.LiveOps.Popups;

/// <summary>A downloaded popup. Its kind determines its controller.</summary>
public interface IPopupData
{
    string Id { get; }

    /// <summary>The original page, with placeholders such as "{{background-image}}" for its pictures.</summary>
    string Html { get; }

    IReadOnlyList<RemoteImageData> Images { get; }
    IPopupController? Controller { get; }
    string Category { get; }

    void ResetController();

    /// <summary>Creates the popup's controller, or returns the existing one.</summary>
    IPopupController CreateController(IWebViewController webView, IResourcesManager popupResourceManager, ILiveopsPopupOfferExecutor? offerExecutor, ILogger logger);
}
