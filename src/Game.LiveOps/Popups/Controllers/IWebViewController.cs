namespace Game.LiveOps.Popups;

/// <summary>Displays the pages of popups, one at a time. Can load another page after <see cref="Dispose"/>.</summary>
/// <remarks>Events are raised on the main thread.</remarks>
public interface IWebViewController
{
    event Action<WebViewMessage>? OnMessageReceived;

    /// <summary>Raised when the player closes the page by other means than its buttons, such as the back key.</summary>
    event Action? OnExternalCloseCalled;

    /// <summary>Raised with the reason if the page cannot be loaded or shown.</summary>
    event Action<string>? OnPageFailedToLoad;

    /// <summary>Raised when the page can be shown.</summary>
    event Action? OnPageLoaded;

    event Action? OnWebViewDisposed;

    /// <param name="url">The path of the page's file.</param>
    /// <param name="popupData">Null for a page that is not a downloaded popup. The view then writes nothing into the page's folder.</param>
    void Load(string url, IPopupData? popupData);

    void Show();
    void Hide();
    bool CheckVisibility();

    /// <summary>True if a page is loaded.</summary>
    bool IsInitialized();

    /// <summary>Activates the offer button with this number, from 1, so that it sends its message.</summary>
    bool InsertOfferAction(int offerIndex);

    void Dispose();

    /// <summary>Enables only the button of the offer with this index, from 0.</summary>
    bool EnableOffer(int offerIndex, int numberOffers);
}
