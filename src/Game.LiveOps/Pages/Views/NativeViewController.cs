using Engine.Rendering;
using Engine.Ui;
using Game.LiveOps.Popups;
using Game.Platform.Logs;

namespace Game.LiveOps.Pages;

/// <summary>Shows pages with the game's own UI components instead of a browser.</summary>
/// <remarks>The page is rebuilt when the window has changed its size.</remarks>
public sealed partial class NativeViewController : IWebViewController
{
    private const int MostBytesOfPage = 256 << 10;
    private const double ResizeSeconds = 0.2;

    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial FeatureFlags Flags { get; }
    [Dependency] private partial Screen Screen { get; }
    [Dependency] private partial IPictureDecoder? Decoder { get; }
    [Dependency] private partial IRenderDevice? Device { get; }

    private readonly ILogger _logger;
    private readonly IReadOnlyDictionary<string, TextLook> _fonts;
    private readonly IPopupRenderer _popupRenderer;
    private readonly bool _debugMode;
    private readonly VideoConfig _video = new();
    private CancellationTokenSource _loading = new();
    private PagePictures? _pictures;
    private SceneObject? _root;
    private Page? _page;
    private PageFilm? _film;

    /// <param name="builtinFonts">The fonts by the names that pages use; null for the game's own fonts.</param>
    /// <param name="sortingOrder">The order of pages among canvases of the same depth.</param>
    /// <param name="debugMode">True to attach the page's data to each object, for debugging.</param>
    public NativeViewController(ILogger logger, IReadOnlyDictionary<string, TextLook>? builtinFonts = null, short sortingOrder = short.MaxValue, IPopupRenderer? popupRenderer = null, bool debugMode = false)
    {
        _logger = Flags.EnableNativeRenderLogs ? logger : new NullLogger();
        _fonts = builtinFonts ?? Assets.Load<PopupFonts>()?.Looks ?? [];
        _popupRenderer = popupRenderer ?? new NativePopupRenderer(logger, _fonts, sortingOrder);
        _debugMode = debugMode;
    }

    public event Action<WebViewMessage>? OnMessageReceived;
    public event Action? OnExternalCloseCalled;
    public event Action<string>? OnPageFailedToLoad;
    public event Action? OnPageLoaded;
    public event Action? OnWebViewDisposed;

    /// <summary>The address from which the pages were downloaded. Only pages from this machine may refer to other addresses on it.</summary>
    public Uri? Origin { get; init; }

    /// <summary>True if the page was loaded, but some of its pictures could not be.</summary>
    public bool LacksPictures { get; private set; }

    public void Load(string url, IPopupData? popupData)
    {
        _logger.LogDebug("[PopupTool] NativeViewController:Load");
        if (string.IsNullOrWhiteSpace(url))
        {
            OnPageFailedToLoad?.Invoke("empty-url");
            return;
        }

        StopLoading();
        _page = new Page(Path.GetFullPath(url.Replace("file://", "")), keepsPictures: popupData != null);
        Load(_page, _loading.Token).Forget();
    }

    public void Show()
    {
        _logger.LogDebug("[PopupTool] NativeViewController:Show");
        if (_root.Exists())
            _root.SetActive(true);
    }

    public void Hide()
    {
        _logger.LogDebug("[PopupTool] NativeViewController:Hide");
        if (_root.Exists())
            _root.SetActive(false);
    }

    public bool CheckVisibility() => _root.Exists() && _root.ActiveInHierarchy;

    public bool IsInitialized() => _root.Exists();

    /// <summary>Does nothing here, as offer buttons are recognised by their id.</summary>
    public bool InsertOfferAction(int offerIndex) => true;

    public bool EnableOffer(int offerIndex, int numberOffers) => throw new NotImplementedException("Offers that follow on each other need a browser.");

    public void Dispose()
    {
        _logger.LogDebug("[PopupTool] NativeViewController:Dispose");
        StopLoading();
        Replace(null, null);
        _page = null;
        OnWebViewDisposed?.Invoke();
    }

    private async Task Load(Page page, CancellationToken cancellation)
    {
        var pictures = new PagePictures(Decoder);
        SceneObject? root = null;
        try
        {
            var config = await Read(page, pictures);
            cancellation.ThrowIfCancellationRequested();
            if (Device is { } device)
                await pictures.Prepare(device, cancellation);

            if (config.Objects.Count > 0)
                root = await _popupRenderer.RenderPopup(config, pictures, Report, _debugMode, cancellation);

            cancellation.ThrowIfCancellationRequested();
        }
        catch (Exception exception)
        {
            if (root.Exists())
                root.Destroy();

            pictures.Clear();
            if (!cancellation.IsCancellationRequested)
                Fail(page, exception);

            return;
        }

        if (root.Exists())
            root.AddComponent<BackButton>().Initialize(() => OnExternalCloseCalled?.Invoke());

        Replace(root, pictures);
        Tell(page);
        if (!cancellation.IsCancellationRequested && Device is { } screen)
            await pictures.PrepareRest(screen, cancellation).OrCanceled();
    }

    /// <summary>Loads the page and all its pictures. Most of the work runs on other threads.</summary>
    private async Task<PopupConfig> Read(Page page, PagePictures pictures)
    {
        LacksPictures = false;
        var room = ScreenScale.SizeOf(Screen);
        var config = await Task.Run(() =>
        {
            var builder = new PopupConfigBuilder(room, _video);
            var built = builder.Build(DomParser.Read(ReadText(page.File), room));
            if (!_fonts.ContainsKey("default") && builder.RequiredFonts.FirstOrDefault(font => !_fonts.ContainsKey(font)) is { } missing)
                throw new InvalidDataException(missing.Length == 0 ? "missing-font" : $"missing-font-{missing}");

            return built;
        });
        var files = new PageFiles(new PageSource(page.File, Origin), Path.GetDirectoryName(page.File)!, page.KeepsPictures);
        var images = FindImages(config.Objects).ToArray();
        LacksPictures = true;
        await files.Fetch(images);
        await Task.Run(() => Array.ForEach(images, pictures.Decode));
        LacksPictures = false;
        if (_video.Url != null && _film == null)
            _film = PageFilm.Fetch(_video, files);

        return config;
    }

    private static string ReadText(string file) =>
        new FileInfo(file).Length <= MostBytesOfPage ? File.ReadAllText(file) : throw new InvalidDataException($"The page has more than {MostBytesOfPage >> 10} KB.");

    private static IEnumerable<ImageConfig> FindImages(IEnumerable<ObjectConfig> objects) =>
        objects.SelectMany(static element => element.Components.OfType<ImageConfig>().Concat(FindImages(element.Objects)));

    private void Tell(Page page)
    {
        if (page.IsLoaded)
            return;

        page.IsLoaded = true;
        Screen.Resized += LoadAgain;
        try
        {
            OnPageLoaded?.Invoke();
        }
        catch (Exception exception)
        {
            page.IsLoaded = false;
            Fail(page, exception);
        }
    }

    /// <summary>Reports the failure of a new page. If an existing page could not be rebuilt, it stays as it was.</summary>
    private void Fail(Page page, Exception exception)
    {
        _logger.LogError(exception, "[PopupTool] The page cannot be shown");
        if (!page.IsLoaded)
            OnPageFailedToLoad?.Invoke(exception.Message);
    }

    private void Report(PopupClick click)
    {
        _logger.LogDebug($"{click.Action}:{click.ClickEventName}");
        OnMessageReceived?.Invoke(WebViewMessage.Parse(click.ClickEventName ?? ""));
    }

    private void LoadAgain()
    {
        if (_page is not { } page)
            return;

        _loading.Cancel();
        _loading = new CancellationTokenSource();
        LoadLater(page, _loading.Token).Forget();
    }

    /// <summary>Rebuilds the page after a short pause, as the window changes its size in many steps while the player drags its border.</summary>
    private async Task LoadLater(Page page, CancellationToken cancellation)
    {
        if (!await GameTask.Delay(ResizeSeconds, Engine.Clock.Unscaled, cancellation).OrCanceled())
            await Load(page, cancellation);
    }

    private void StopLoading()
    {
        Screen.Resized -= LoadAgain;
        _loading.Cancel();
        _loading = new CancellationTokenSource();
        _film?.Dispose();
        (_film, _video.Url, _video.FullPath) = (null, null, null);
    }

    private void Replace(SceneObject? root, PagePictures? pictures)
    {
        if (_root.Exists())
        {
            if (root.Exists())
                root.SetActive(_root.ActiveSelf);

            // Destroyed objects are still drawn in this frame, but their pictures are deleted below.
            _root.SetActive(false);
            _root.Destroy();
        }

        _pictures?.Clear();
        (_root, _pictures) = (root, pictures);
    }

    /// <param name="keepsPictures">True to store downloaded pictures in the page's folder for the next time.</param>
    private sealed class Page(string file, bool keepsPictures)
    {
        public string File => file;
        public bool KeepsPictures => keepsPictures;
        public bool IsLoaded { get; set; }
    }
}
