using System.Reflection;
using Engine.Ui;
using Game.Screens.Widgets;

namespace Game.Screens.Navigation;

/// <summary>The root screen of the menus. It shows one page at a time.</summary>
[Screen]
public sealed partial class NavigationViewController : SceneViewControllerImplementation<NavigationView>
{
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    private readonly List<IDisposable> _watchers = [];
    private readonly List<ViewController> _pages = [];

    /// <summary>The pages to which the back key returns, home first.</summary>
    private readonly List<ViewController> _way = [];

    private readonly Observable<ViewController?> _page = new();

    /// <summary>The present page, perhaps beneath a popup. Null while pages change.</summary>
    public ViewController? Page => _page.Value;

    /// <summary>The page from which the player came to the present one.</summary>
    internal ViewController? Before { get; private set; }

    internal bool IsAtHome => Page is { } page && IsHome(page);

    public void GoHome()
    {
        _way.Clear();
        Replace(_pages.Find(IsHome) ?? Keep(Home.Create()), null);
    }

    public void Back()
    {
        var before = _way.Count > 1 ? _way[^2] : null;
        if (before?.GetType().GetCustomAttribute<PageAttribute>() is not { LeadsBack: true })
        {
            GoHome();
            return;
        }

        _way.RemoveAt(_way.Count - 1);
        Replace(before, null);
    }

    /// <summary>Goes to a page. If the player is on it already, nothing changes.</summary>
    /// <param name="setup">Prepares the page before it shows.</param>
    /// <returns>Whether the page has changed.</returns>
    internal bool Go<T>(Action<T>? setup) where T : ViewController, new()
    {
        if (GetTopMostViewController() is T)
            return false;

        var page = Get<T>();
        if (IsHome(page))
            _way.Clear();

        Replace(page, () => setup?.Invoke(page));
        return true;
    }

    /// <summary>Whether a page opens on top of the present screen, and not in place of the present page.</summary>
    internal bool OpensOnTop<T>() where T : ViewController
    {
        var top = GetTopMostViewController();
        return top != this && top != Page && top is not T && Page is not T && typeof(T).GetCustomAttribute<PageAttribute>() is { KeepsScreens: true };
    }

    internal void Prepare<T>() where T : ViewController, new() => Get<T>();

    /// <summary>Goes to a page that the caller has created.</summary>
    internal void Go(ViewController page)
    {
        _pages.Add(page);
        Replace(page, null);
    }

    public override void Destroy()
    {
        StopWatching();
        _page.Value = null;
        base.Destroy();
        foreach (var page in _pages)
            Guard.Run(page.Destroy);

        _pages.Clear();
        _way.Clear();
    }

    protected override void Present()
    {
        base.Present();
        foreach (var bar in Classes.With<OverPagesAttribute>())
            Guard.Run(() => AttachViewController(bar.Create()));

        foreach (var watcher in Classes.With<InMenusAttribute>())
            Guard.Run(() => _watchers.Add(watcher.Create()));
    }

    protected override void Dismiss()
    {
        base.Dismiss();
        StopWatching();
    }

    /// <summary>Keeps dismissed pages, so that players find them as they left them.</summary>
    protected override void OnDismissChild(IViewController child)
    {
        if (!_pages.Contains(child))
            base.OnDismissChild(child);
    }

    /// <summary>Does nothing: only pages answer the back key, and the menus stay open.</summary>
    protected override void OnBackPressed()
    {
    }

    private void StopWatching()
    {
        foreach (var watcher in _watchers)
            Guard.Run(watcher.Dispose);

        _watchers.Clear();
    }

    private static HomePageAttribute Home => Classes.With<HomePageAttribute>()[0];

    private static bool IsHome(ViewController page) => page.GetType() == Home.Class;

    private T Get<T>() where T : ViewController, new() => _pages.OfType<T>().FirstOrDefault() ?? Keep(new T());

    private T Keep<T>(T page) where T : ViewController
    {
        _pages.Add(page);
        return page;
    }

    private void Replace(ViewController page, Action? setup)
    {
        (Before, _page.Value) = (_page.Value, null);
        if (PresentedViewController is { } before)
            before.DismissViewController(_ => Show(page, setup));
        else
            Show(page, setup);
    }

    private void Show(ViewController page, Action? setup)
    {
        if (_way.LastOrDefault() != page)
            _way.Add(page);

        try
        {
            // The setup may already open screens on the page, and they have to lie above it.
            page.View()!.AddAsSubview(View());
            setup?.Invoke();
            PresentViewController(page, triggerExitAnimation: false, triggerPresentAnimation: true, afterEnter: null);

            // A page whose event is over has already made way for another one.
            if (PresentedViewController == page)
                _page.Value = page;
        }
        catch when (!IsHome(page))
        {
            // The page before is closed already. Without a page the player would be stuck in empty menus.
            GoHome();
            throw;
        }
    }
}
