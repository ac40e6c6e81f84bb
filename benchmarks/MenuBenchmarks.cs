using BenchmarkDotNet.Attributes;
using Engine;
using Engine.Desktop;
using Engine.Ui;
using Game.Account.Configuration;
using Game.Metagame;
using Game.Screens.BattlePass;
using Game.Screens.Characters;
using Game.Screens.Home;
using Game.Screens.Inbox;
using Game.Screens.Navigation;
using Game.Screens.Settings;
using Game.Screens.Shop;
using Game.Screens.TrophyRoad;
using Protos;

namespace Benchmarks;

/// <summary>The menus as players use them, with real letters but without a graphics device.</summary>
[MemoryDiagnoser]
public class MenuBenchmarks
{
    private Runtime _runtime = null!;
    private RecyclingScroller? _shelf;
    private RecyclingScroller? _way;
    private float _speed = 25;

    [GlobalSetup]
    public void Setup()
    {
        ContentTypes.Include(typeof(MenuView).Assembly);
        _runtime = new Runtime();
        using var scope = _runtime.Enter();
        DesktopCanvas.Install(_runtime);
        SampleScreens.Open<MainMenuController>();
        LengthenRoad(_runtime.Get<MetagameCacheCollection>().Account.Config);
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

    /// <summary>From the tap to the first frame of the battle pass, and back.</summary>
    [Benchmark]
    public void BattlePass() => Visit<BattlePassContainerViewController>();

    /// <summary>From the tap to the first frame of a trophy road of 300 steps, and back.</summary>
    [Benchmark]
    public void Roads() => Visit<ProgressionViewController>(new ProgressWish(ProgressionTabType.Leagues));

    /// <summary>A frame in which somebody travels along that road, there and back.</summary>
    [Benchmark]
    public void TravelRoad()
    {
        using var scope = _runtime.Enter();
        if (!_way.Exists())
        {
            _runtime.Get<Game.Screens.Screens>().Open<ProgressionViewController>(new ProgressWish(ProgressionTabType.Leagues)).Forget();
            for (var i = 0; i < 120; i++)
                _runtime.Frame(1 / 60.0);

            _way = _runtime.Scenes.Active.Roots.SelectMany(static root => root.GetComponentsInChildren<RecyclingScroller>()).First(static scroller => scroller.SceneObject.Name == "road");
        }

        Move(_way!);
        _runtime.Frame(1 / 60.0);
    }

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

        Move(_shelf!);
        _runtime.Frame(1 / 60.0);
    }

    private void Move(RecyclingScroller scroller)
    {
        var (place, size) = (scroller.ScrollPosition + _speed, scroller.ScrollSize);
        if (place < 0 || place > size)
            _speed = -_speed;

        scroller.ScrollPosition = Math.Clamp(place, 0, size);
    }

    private static void LengthenRoad(MetagameConfigCollection config)
    {
        const int steps = 300;
        var road = new ConfigTrophyRoadSteps();
        var given = config.Source.ConfigTrophyRoad.Roads["group_a"].Steps;
        for (var i = 0; i < steps; i++)
            road.Steps.Add(new ConfigTrophyRoadStep { Trophies = (uint)(20 * (i + 1)), Rewards = { given[i % given.Count].Rewards } });

        config.TrophyRoadConfig.UpdateConfig(new ConfigTrophyRoad { Roads = { ["group_a"] = road }, CharSteps = { config.Source.ConfigTrophyRoad.CharSteps } }, config.LeagueConfig);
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
