/*
 * Reads the markup of each popup first and then hands it to one of two renderers, depending on
 * whether the parser finds placed elements. Both renderers' events are forwarded, so listeners
 * need not know which one is in use. The choice is made asynchronously: until it is done after the
 * first Load, there is no page, and Show reports a failure. Each Load and Dispose raises a
 * counter, by which a load that was overtaken notices that it must stop.
 */
using Engine.Rendering;
using Engine.Ui;
using Game.LiveOps.Pages;
using Game.LiveOps.Popups;
using Game.Platform.Logs;

namespace Game.Screens.Pages;

/// <summary>Shows popups like a browser: elements with an absolute position lie where the page puts them, all others flow.</summary>
public sealed partial class PopupWebViewController : IWebViewController
{
    internal const string UnknownError = "unknown-webview-error";
    internal const string PictureError = "img-failed-to-load";

    [Dependency] private partial Screen Screen { get; }
    [Dependency] private partial AnalyticsEvents Events { get; }

    private readonly ILogger _logger;
    private readonly FlowingPopup _flowing;
    private readonly PlacedOffers _offers;
    private readonly NativeViewController _placed;
    private IWebViewController? _page;
    private int _loads;
    private bool _isSetUp;
    private bool _isVisible;

    /// <param name="origin">The server from which pages were downloaded. Pages that are files on this machine may load further addresses of that server.</param>
    public PopupWebViewController(ILogger logger, Uri? origin = null)
    {
        _logger = logger;
        _flowing = new FlowingPopup(origin);
        _offers = new PlacedOffers(logger);
        // The native controller renders through the same object that this class keeps, so opening
        // or resetting offers here decides which taps on the placed page are reported.
        _placed = new NativeViewController(logger, popupRenderer: _offers) { Origin = origin };
        foreach (var page in (ReadOnlySpan<IWebViewController>)[_flowing, _placed])
        {
            page.OnMessageReceived += message => OnMessageReceived?.Invoke(message);
            page.OnExternalCloseCalled += () => OnExternalCloseCalled?.Invoke();
            page.OnPageLoaded += () => OnPageLoaded?.Invoke();
        }

        // The flowing popup already reports one of the two error codes, while the placed one gives
        // a cause that Fail has to translate.
        _flowing.OnPageFailedToLoad += error => OnPageFailedToLoad?.Invoke(error);
        _placed.OnPageFailedToLoad += Fail;
    }

    public event Action<WebViewMessage>? OnMessageReceived;
    public event Action? OnExternalCloseCalled;
    public event Action<string>? OnPageFailedToLoad;
    public event Action? OnPageLoaded;
    public event Action? OnWebViewDisposed;

    public void Load(string url, IPopupData? popupData)
    {
        _logger.LogDebug($"[PopupTool] WebViewController:Load - {url}");
        if (!_isSetUp)
            Events.SendEvent("popuptool:webview-setup-success");

        _isSetUp = true;
        Load(url, popupData, ++_loads).Forget();
    }

    public void Show()
    {
        _logger.LogDebug("[PopupTool] WebViewController:Show");
        _isVisible = IsInitialized();
        if (_isVisible)
            _page!.Show();
        else
            OnPageFailedToLoad?.Invoke(UnknownError);
    }

    public void Hide()
    {
        _logger.LogDebug("[PopupTool] WebViewController:Hide");
        _page?.Hide();
    }

    /// <summary>A page counts as visible from the moment it was shown until it is gone.</summary>
    public bool CheckVisibility() => _isVisible;

    public bool IsInitialized() => _page?.IsInitialized() == true;

    /// <summary>
    /// Without a page the comparison is null != false, so the result is true.
    /// </summary>
    public bool InsertOfferAction(int offerIndex) => _page?.InsertOfferAction(offerIndex) != false;

    public bool EnableOffer(int offerIndex, int numberOffers)
    {
        // The index counts from zero, the offers from one: index 0 of 3 leaves offer 1 open and
        // closes 2 and 3.
        if (_page == _placed)
            _offers.Open(offerIndex + 1, numberOffers);
        else
            _page?.EnableOffer(offerIndex, numberOffers);

        return true;
    }

    public void Dispose()
    {
        _logger.LogDebug("[PopupTool] WebViewController: Dispose");
        // Makes a load that is still reading its page outdated, so that it cannot set a page after
        // the disposal.
        _loads++;
        _page?.Dispose();
        (_page, _isSetUp, _isVisible) = (null, false, false);
        OnWebViewDisposed?.Invoke();
    }

    private async Task Load(string url, IPopupData? popupData, int load)
    {
        var screen = ScreenScale.SizeOf(Screen);
        // A page that yields no markup counts as not placed and goes to the flowing popup.
        var isPlaced = await new PageSource(url).ReadPage() is { } html && await Task.Run(() => DomParser.Read(html, screen).HasPlaces);
        if (load != _loads)
            return;

        IWebViewController page = isPlaced ? _placed : _flowing;
        if (page != _page)
            _page?.Dispose();

        _page = page;
        // Must come before the load: the renderer notes disabled offers as closed only while none
        // has been chosen, and closed offers of the last page would otherwise stay closed.
        _offers.Reset();
        _page.Load(url, popupData);
    }

    /// <summary>Reports one of the two error codes that the popup tool counts, and writes the cause to the log.</summary>
    private void Fail(string cause)
    {
        _logger.LogError($"[PopupTool] {cause}");
        OnPageFailedToLoad?.Invoke(_placed.LacksPictures ? PictureError : UnknownError);
    }
}
