namespace Game.LiveOps.Popups;

/// <summary>Draws the pages of popups, one at a time. After <see cref="Dispose"/> it can load the next one.</summary>
/// <remarks>Events come on the main thread.</remarks>
public interface IWebViewController
{
    event Action<WebViewMessage>? OnMessageReceived;

    /// <summary>The player wants to leave the page by other means than its buttons, such as the back key.</summary>
    event Action? OnExternalCloseCalled;

    /// <summary>Loading or showing failed, and why.</summary>
    event Action<string>? OnPageFailedToLoad;

    /// <summary>The page may be shown.</summary>
    event Action? OnPageLoaded;

    event Action? OnWebViewDisposed;

    /// <param name="url">The page's file.</param>
    void Load(string url, IPopupData popupData);

    void Show();
    void Hide();
    bool CheckVisibility();

    /// <summary>There is something that could be shown.</summary>
    bool IsInitialized();

    /// <summary>Lets the page's offer button of this number, from 1 on, send its message.</summary>
    bool InsertOfferAction(int offerIndex);

    void Dispose();

    /// <summary>Leaves only the button of the offer at this position, from 0 on, enabled.</summary>
    bool EnableOffer(int offerIndex, int numberOffers);
}
