using BenchmarkDotNet.Attributes;
using Engine;
using Engine.Desktop;
using Engine.Ui;
using Game.Screens.Home;
using Game.Screens.Inbox;
using Game.Screens.Navigation;
using Game.Screens.Settings;

namespace Benchmarks;

/// <summary>The menus as players use them, with real letters but without a graphics device.</summary>
[MemoryDiagnoser]
public class MenuBenchmarks
{
    private Runtime _runtime = null!;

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

    private void Visit<T>() where T : ViewController, new()
    {
        using var scope = _runtime.Enter();
        var screen = (T?)null;
        _runtime.Get<Game.Screens.Screens>().Open<T>(setup: opened => screen = opened).Forget();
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
