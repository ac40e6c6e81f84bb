using Game.LiveOps.Pages;
using Game.LiveOps.Popups;
using Game.Platform.Logs;
using Game.Screens.Navigation;
using Game.Screens.Pages;

namespace Thicket.Views;

/// <summary>
/// Shows the file of a page as players see it, and reloads it after changes: "offer.html" as a popup, "News.today.html" as in the inbox.
/// </summary>
[View]
internal sealed class PageFile : Behaviour, IView
{
    /// <summary>The screen behind most popups.</summary>
    private const string Background = "MainMenuView";
    private const string NewsPrefix = "News.";
    private const double SecondsBetweenLooks = 0.25;

    private string _file = "", _name = "";
    private bool _isNews, _hasMistakes;
    private Action _show = null!;
    private Action? _dispose;
    private DateTime _version;
    private double _nextLook;

    /// <summary>Whether the page is visible, or has failed to load.</summary>
    public bool IsComplete { get; private set; }

    public static bool Show(string name)
    {
        var isNews = name.StartsWith(NewsPrefix, StringComparison.OrdinalIgnoreCase);
        var file = isNews ? name[NewsPrefix.Length..] : name;
        if (!file.EndsWith(".html", StringComparison.OrdinalIgnoreCase) || !File.Exists(file))
            return false;

        var shown = new SceneObject(name).AddComponent<PageFile>();
        (shown._name, shown._file, shown._isNews) = (file, Path.GetFullPath(file), isNews);
        if (shown._isNews)
            shown.OpenNews();
        else
            shown.OpenPopup();

        shown.Load();
        return true;
    }

    protected override void Update()
    {
        var now = Runtime.Current.Time.RealNow;
        if (now < _nextLook)
            return;

        _nextLook = now + SecondsBetweenLooks;
        if (FindVersion() != _version)
            Load();
    }

    protected override void OnDestroy() => _dispose?.Invoke();

    private void OpenNews()
    {
        SampleScreens.Open<SampleWebController>();
        var view = Runtime.Current.Scenes.FindFirst<WebView>()!;
        // As on a server, the pictures lie beside the folder of the page, because the pages of all languages share them.
        view.Origin = new Uri(new Uri(_file), "../");
        view.OnPageLoad += _ => WaitForPictures(view.Page!).Forget();
        view.OnPageLoadFail += _ => IsComplete = true;
        _show = () =>
        {
            view.Close();
            view.Load(_file);
        };
    }

    private async Task WaitForPictures(ShownPage page)
    {
        await page.MissingPictures;
        foreach (var picture in page.Targets.OfType<PagePicture>().Where(static picture => picture.Picture == null))
            Log.Warning($"The picture \"{picture.Name}\" cannot be had.");

        IsComplete = true;
    }

    private void OpenPopup()
    {
        SampleScreens.Open(Background);
        // A local address, so that the page may load pictures from the author's machine.
        var view = new PopupWebViewController(new EngineLogger(LogLevel.Warning), new Uri("http://localhost"));
        view.OnPageLoaded += () =>
        {
            view.Show();
            IsComplete = true;
        };
        view.OnPageFailedToLoad += error =>
        {
            // Mistakes in the page have already been logged with more detail.
            if (!_hasMistakes)
                Log.Error($"{_name}: {error}");

            IsComplete = true;
        };
        view.OnMessageReceived += message => Log.Info($"A tap says {message}.");
        _dispose = view.Dispose;
        _show = () => view.Load(_file, null);
    }

    private void Load()
    {
        _version = FindVersion();
        Review();
        _show();
    }

    private void Review()
    {
        var folder = Path.GetDirectoryName(_isNews ? Path.GetDirectoryName(_file) : _file)!;
        var beside = Directory.EnumerateFiles(folder, "*", new EnumerationOptions { RecurseSubdirectories = _isNews, MaxRecursionDepth = 1 })
            .Select(file => Path.GetRelativePath(folder, file).Replace('\\', '/'));
        var problems = new PageReview(_name, File.ReadAllText(_file), !_isNews, [.. beside]).Run();
        _hasMistakes = problems.Count > 0;
        foreach (var problem in problems)
            Log.Error($"{problem}");
    }

    /// <summary>The time of the latest change beside the page, pictures included.</summary>
    private DateTime FindVersion() => new DirectoryInfo(Path.GetDirectoryName(_file)!).EnumerateFiles().Max(static file => file.LastWriteTimeUtc);
}
