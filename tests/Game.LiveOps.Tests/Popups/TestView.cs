using Game.LiveOps.Popups;

namespace Game.LiveOps.Tests.Popups;

/// <summary>A web view for tests, which can tap on its pages.</summary>
internal sealed class TestView : IWebViewController
{
    private string _page = "";
    private bool _isThere;
    private bool _isShown;

    public event Action<WebViewMessage>? OnMessageReceived;
    public event Action? OnExternalCloseCalled;
    public event Action<string>? OnPageFailedToLoad;
    public event Action? OnPageLoaded;
    public event Action? OnWebViewDisposed;

    /// <summary>The text of the visible page; empty if there is none.</summary>
    public string Page => _isShown ? _page : "";

    /// <summary>The id of the visible popup; empty if there is none.</summary>
    public string Shown => _isShown ? Loaded[^1] : "";

    /// <summary>The ids of all popups whose pages the tool has tried to load.</summary>
    public List<string> Loaded { get; } = [];

    public List<string> Offers { get; } = [];

    /// <summary>How the pages of these popups fail: with an error, with "silence" (no event at all) or with "nothing" (loaded, but not there).</summary>
    public Dictionary<string, string> Faults { get; } = [];

    public void Load(string url, IPopupData? popupData)
    {
        Loaded.Add(popupData!.Id);
        _page = File.ReadAllText(url);
        var fault = Faults.GetValueOrDefault(popupData.Id);
        _isThere = fault == null;
        if (fault is null or "nothing")
            OnPageLoaded?.Invoke();
        else if (fault != "silence")
            OnPageFailedToLoad?.Invoke(fault);
    }

    public void Show() => _isShown = _isThere;
    public void Hide() => _isShown = false;
    public bool CheckVisibility() => _isShown;
    public bool IsInitialized() => _isThere;

    public bool InsertOfferAction(int offerIndex)
    {
        Offers.Add($"{offerIndex}");
        return true;
    }

    public bool EnableOffer(int offerIndex, int numberOffers)
    {
        Offers.Add($"only {offerIndex + 1} of {numberOffers}");
        return true;
    }

    public void Dispose()
    {
        _isThere = _isShown = false;
        OnWebViewDisposed?.Invoke();
    }

    public void Tap(string address) => OnMessageReceived?.Invoke(WebViewMessage.Parse(address));
    public void GoBack() => OnExternalCloseCalled?.Invoke();
    public void Break(string fault) => OnPageFailedToLoad?.Invoke(fault);
}
