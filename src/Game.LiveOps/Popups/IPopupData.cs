using Game.Platform.Logs;

namespace Game.LiveOps.Popups;

/// <summary>A downloaded popup. Its kind decides who loads, shows and closes it.</summary>
public interface IPopupData
{
    string Id { get; }

    /// <summary>The page as it came, with placeholders such as "{{background-image}}" for its pictures.</summary>
    string Html { get; }

    IReadOnlyList<RemoteImageData> Images { get; }
    IPopupController? Controller { get; }
    string Category { get; }

    void ResetController();

    /// <summary>The popup's controller, made when it is first asked for.</summary>
    IPopupController CreateController(IWebViewController webView, IResourcesManager popupResourceManager, ILiveopsPopupOfferExecutor? offerExecutor, ILogger logger);
}
