using System.Collections.Specialized;
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.LiveOps.Popups;
using Game.Platform.Dialogs;
using Game.Platform.Web;

namespace Game.Screens.Pages;

/// <summary>
/// Shows web pages inside a screen, drawn by the game itself: <c>&lt;WebView id="page" schemes="yarvo-claim, yarvo-back"/&gt;</c>.
/// A link to a registered scheme is a message for the game, a link to a page in the same folder opens here, and others open in the player's browser.
/// </summary>
public sealed partial class WebView : UiBehaviour, IShapeObserver
{
    /// <summary>Largest zoom in portrait windows, where all screens are scaled down to the width.</summary>
    private const float LargestZoom = 1.8f;

    [Dependency] private partial Screen Screen { get; }

    [Part] private List _area = null!;
    private readonly Stack<(string Address, float Position)> _history = [];

    /// <summary>The scroll position of a page to which the player has returned, while it is loading.</summary>
    private float _position;

    /// <summary>Whether the page is arranged for an upright window; null while it is loading.</summary>
    private bool? _isUpright;

    /// <summary>URL schemes of links that are messages for the game.</summary>
    [Field] public List<string> Schemes { get; private set; } = [];

    /// <summary>Centres a page vertically that needs less than the whole height.</summary>
    [Field] private bool _isCentered;

    /// <summary>Largest width of the page, in design units.</summary>
    [Field] private float _maxWidth = float.PositiveInfinity;

    /// <summary>
    /// The server from which pages that are kept as files were downloaded. Pages that are files on this machine may load further addresses of
    /// that server.
    /// </summary>
    public Uri? Origin { get; set; }

    /// <summary>The page that shows now.</summary>
    [Bind] public partial ShownPage? Page { get; private set; }

    public event Action<WebViewMessage>? OnMessageReceived;

    /// <summary>Raised when a page shows. Its pictures may still be loading.</summary>
    public event Action<string>? OnPageLoad;

    /// <summary>Raised with the address when there is no page.</summary>
    public event Action<string>? OnPageLoadFail;

    public bool CanGoBack => _history.Count > 0;

    private bool IsScreenUpright => Screen.Height >= Screen.Width;

    /// <summary>Opens another page. The player can go back to the one before.</summary>
    public void Load(string url, NameValueCollection? query = null)
    {
        if (query != null)
        {
            var name = url.LastIndexOf('/') + 1;
            url = SecureNetworking.BuildAddress(url[..name], url[name..], query);
        }

        // A page that links to itself adds nothing to the history.
        if (Page is { } page && !page.Source.IsAt(url))
            _history.Push((page.Address, _area.Scroller.ScrollPosition));

        Open(url).Forget();
    }

    public void GoBack()
    {
        if (_history.TryPop(out var before))
            Open(before.Address, before.Position).Forget();
    }

    /// <summary>Closes the page and clears the history.</summary>
    public void Close()
    {
        Page?.Close();
        Page = null;
        _history.Clear();
    }

    public void OnShapeChanged()
    {
        // The shape is reported before the template's parts are connected.
        if (!_area.Exists())
            return;

        var room = RectTransform.Size;
        var zoom = FindZoom(room);
        _area.RectTransform.LocalScale = new Vector3(zoom);
        _area.RectTransform.SizeDelta = Vector2.Min(room / zoom, new Vector2(_maxWidth, float.PositiveInfinity)) - room;
    }

    protected override void OnEnable() => OnShapeChanged();

    protected override void LateUpdate()
    {
        if (_isUpright is { } isUpright && isUpright != IsScreenUpright)
            Turn().Forget();

        if (_position > 0 && !_area.Scroller.ScrollRect.IsDragging)
            _area.Scroller.ScrollPosition = MathF.Min(_position, _area.Scroller.ScrollSize);

        if (_isCentered)
            _area.RectTransform.AnchoredPosition = new Vector2(0, Math.Min(0, _area.Scroller.Content.Size.Y * _area.RectTransform.LocalScale.Y - RectTransform.Size.Y) / 2);
    }

    protected override void OnDestroy()
    {
        Close();
        base.OnDestroy();
    }

    private async Task Open(string address, float position = 0)
    {
        (_position, _isUpright) = (position, null);
        Page?.Close();
        var (page, isUpright) = (Page = new ShownPage(address, Origin), IsScreenUpright);
        var (isClosed, isThere) = await page.Load(FindSize()).OrCanceled();
        if (isClosed)
            return;

        _isUpright = isUpright;
        if (!isThere)
            Log.Warning($"Failed to load {address}");

        (isThere ? OnPageLoad : OnPageLoadFail)?.Invoke(address);

        await Settle(page);
    }

    /// <summary>Arranges the page again after the player has turned the window, as its styles may differ by the window's shape.</summary>
    private async Task Turn()
    {
        var isUpright = IsScreenUpright;
        _isUpright = isUpright;
        if (Page is not { HasShapes: true } page)
            return;

        // The page stays as it was if the other version is incomplete, or if the player has turned the window back.
        var (isClosed, cards) = await page.Rearrange(FindSize()).OrCanceled();
        if (isClosed || cards == null || _isUpright != isUpright)
            return;

        _position = _area.Scroller.ScrollPosition;
        page.Show(cards);
        await Settle(page);
    }

    /// <summary>The window's size in units of the page.</summary>
    private Vector2 FindSize() => ScreenScale.SizeOf(Screen) / FindZoom(Screen.Size);

    private static float FindZoom(Vector2 room) => Math.Clamp(room.Y / MathF.Max(1, room.X), 1, LargestZoom);

    /// <summary>Keeps the scroll position until the list has measured the last part of the page, which it does after this frame.</summary>
    private async Task Settle(ShownPage page)
    {
        await GameTask.NextFrame();
        if (Page == page)
            _position = 0;
    }

    [Handler]
    private void Follow(PageTarget target)
    {
        var message = WebViewMessage.Parse(target.Address);
        if (Schemes.Contains(message.Scheme))
            OnMessageReceived?.Invoke(message);
        else if (Page?.Source.Find(target.Address) is not { } address)
            Log.Warning($"\"{target.Address}\" is not for this page.");
        else if (Page.Source.IsBeside(address))
            Load(address.AbsoluteUri);
        else
            NativePopups.ShowPage(address.AbsoluteUri);
    }
}
