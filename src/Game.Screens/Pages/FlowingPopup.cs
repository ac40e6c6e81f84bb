/*
 * Builds a canvas with a web view on the first load and passes the view's events on to its own
 * listeners. The canvas starts inactive, so loading and showing are separate steps. A page is
 * reported as loaded only after the wait for its pictures has ended with none missing. Offers are
 * looked up by element id in the page that the view holds at that moment, so changing them has no
 * effect before there is a page.
 */
using Engine.Ui;
using Game.LiveOps.Pages;
using Game.LiveOps.Popups;

namespace Game.Screens.Pages;

/// <summary>Shows a popup in a <see cref="WebView"/>, as a card whose elements lie one below the other.</summary>
/// <param name="origin">The server from which pages were downloaded.</param>
internal sealed partial class FlowingPopup(Uri? origin) : IWebViewController
{
    private const string CanvasTemplate = "Popup canvas";

    [Dependency] private partial AssetDatabase Assets { get; }

    private SceneObject? _root;
    private WebView? _view;

    public event Action<WebViewMessage>? OnMessageReceived;
    public event Action? OnExternalCloseCalled;
    public event Action<string>? OnPageFailedToLoad;
    public event Action? OnPageLoaded;
    public event Action? OnWebViewDisposed;

    public void Load(string url, IPopupData? popupData)
    {
        if (!_view.Exists())
            SetupWebView();

        _view!.Load(url);
    }

    public void Show()
    {
        if (_root.Exists())
            _root.SetActive(true);
    }

    public void Hide()
    {
        if (_root.Exists())
            _root.SetActive(false);
    }

    public bool CheckVisibility() => _root.Exists() && _root.ActiveInHierarchy;

    public bool IsInitialized() => _root.Exists();

    public bool InsertOfferAction(int offerIndex)
    {
        // Here the index is the number in the element's id: 2 gives trigger-offer-2 the address
        // ending in offerIndex=2.
        foreach (var button in FindOffer(offerIndex))
            button.Address = $"{Messaging.ToolScheme}://buyoffer?offerIndex={offerIndex}";

        return true;
    }

    public bool EnableOffer(int offerIndex, int numberOffers)
    {
        for (var i = 1; i <= numberOffers; i++)
        {
            // The index counts from zero but the ids from one: index 0 of 3 offers enables
            // trigger-offer-1 and disables 2 and 3.
            foreach (var button in FindOffer(i))
                button.IsEnabled = i == offerIndex + 1;
        }

        return true;
    }

    public void Dispose()
    {
        // The view was created inside the canvas and goes with it. Clearing both fields makes the
        // next Load build them again.
        if (_root.Exists())
            _root.Destroy();

        (_root, _view) = (null, null);
        OnWebViewDisposed?.Invoke();
    }

    private void SetupWebView()
    {
        _root = Assets.Load<PopupCanvas>(CanvasTemplate)!.SceneObject.Instantiate();
        _root.KeepAcrossScenes();
        _root.SetActive(false);
        _root.AddComponent<BackButton>().Initialize(() => OnExternalCloseCalled?.Invoke());
        _view = Assets.Load<WebView>("PopupWebView")!.SceneObject.Instantiate(_root.GetComponent<PopupCanvas>()!.Page.SceneObject).GetComponent<WebView>()!;
        _view.Origin = origin;
        _view.Schemes.AddRange([Messaging.ToolScheme, Uri.UriSchemeHttp, Uri.UriSchemeHttps, .. Messaging.GameSchemes]);
        _view.OnMessageReceived += message => OnMessageReceived?.Invoke(message);
        _view.OnPageLoadFail += _ => OnPageFailedToLoad?.Invoke(PopupWebViewController.UnknownError);
        _view.OnPageLoad += _ => Check(_view.Page!).Forget();
    }

    /// <summary>Reports the popup as failed if a picture is missing: it makes no sense without them.</summary>
    private async Task Check(ShownPage page)
    {
        var (isClosed, missing) = await page.MissingPictures.OrCanceled();
        // The wait can outlast the page. If the view is gone or holds another page by now, the
        // result is dropped, so that no event is raised for a replaced page.
        if (isClosed || !_view.Exists() || page != _view.Page)
            return;

        if (missing == 0)
            OnPageLoaded?.Invoke();
        else
            OnPageFailedToLoad?.Invoke(PopupWebViewController.PictureError);
    }

    private IEnumerable<PageTarget> FindOffer(int number) =>
        _view.Exists() && _view.Page is { } page ? page.Targets.Where(target => target.Id == $"trigger-offer-{number}") : [];
}
