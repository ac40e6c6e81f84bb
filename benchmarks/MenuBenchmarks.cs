using BenchmarkDotNet.Attributes;
using Engine;
using Engine.Desktop;
using Engine.Ui;
using Game.Screens.Characters;
using Game.Screens.Home;
using Game.Screens.Inbox;
using Game.Screens.Navigation;
using Game.Screens.Settings;
using Game.Screens.Shop;

namespace Benchmarks;

/// <summary>The menus as players use them, with real letters but without a graphics device.</summary>
[MemoryDiagnoser]
public class MenuBenchmarks
{
    private Runtime _runtime = null!;
    private RecyclingScroller? _shelf;
    private float _speed = 25;

    [GlobalSetup]
    public void Setup()
    {
        ContentTypes.Include(typeof(MenuView).Assembly);
        _runtime = new Runtime();
        using var scope = _runtime.Enter();
        DesktopCanvas.Install(_runtime);
        SampleScreens.Open<MainMenuController>();
        for (var i = 0; i < 600; i++)
            _runtime.Frame(1 / 60.0);
    }

    /// <summary>A frame at home while nothing happens. Once a second, what ends at some time looks at the clock.</summary>
    [Benchmark]
    public void Home() => Frame();

    /// <summary>From the tap to the first frame that shows the mail, and back.</summary>
    [Benchmark]
    public void Mail() => Visit<InboxViewController>();

    [Benchmark]
    public void Settings() => Visit<SettingsViewController>();

    /// <summary>From the tap to the first frame of an animal's tree of upgrades, and back.</summary>
    [Benchmark]
    public void Upgrades() => Visit<CharacterStatsSideBarViewController>(new CharacterDetails("cat", CharSideBarButton.Upgrades));

    [Benchmark]
    public void Items() => Visit<CharacterStatsSideBarViewController>(new CharacterDetails("cat", CharSideBarButton.Items));

    /// <summary>From the tap to the first frame of a shop that was never open, and back.</summary>
    [Benchmark]
    public void Shop()
    {
        using var scope = _runtime.Enter();
        var shop = new ShopViewController();
        _runtime.Get<SceneWireframe>().CurrentViewController!.GetTopMostViewController().PresentViewController(shop, triggerExitAnimation: false, triggerPresentAnimation: true, afterEnter: null);
        _runtime.Frame(1 / 60.0);
        shop.DismissViewController(static left => left.Destroy());
        _runtime.Frame(1 / 60.0);
    }

    /// <summary>A frame in which somebody scrolls through the shop, there and back.</summary>
    [Benchmark]
    public void ScrollShop()
    {
        using var scope = _runtime.Enter();
        if (!_shelf.Exists())
        {
            var shop = new ShopViewController();
            _runtime.Get<SceneWireframe>().CurrentViewController!.GetTopMostViewController().PresentViewController(shop, triggerExitAnimation: false, triggerPresentAnimation: true, afterEnter: null);
            _runtime.Frame(1 / 60.0);
            _shelf = shop.ViewSceneObject!.GetComponentInChildren<RecyclingScroller>();
        }

        var (place, size) = (_shelf!.ScrollPosition + _speed, _shelf.ScrollSize);
        if (place < 0 || place > size)
            _speed = -_speed;

        _shelf.ScrollPosition = Math.Clamp(place, 0, size);
        _runtime.Frame(1 / 60.0);
    }

    private void Visit<T>(object? model = null) where T : ViewController, new()
    {
        using var scope = _runtime.Enter();
        var screen = (T?)null;
        _runtime.Get<Game.Screens.Screens>().Open<T>(model, setup: opened => screen = opened).Forget();
        _runtime.Frame(1 / 60.0);
        screen!.DismissViewController(static left => left.Destroy());
        _runtime.Frame(1 / 60.0);
    }

    private void Frame()
    {
        using var scope = _runtime.Enter();
        _runtime.Frame(1 / 60.0);
    }
}
