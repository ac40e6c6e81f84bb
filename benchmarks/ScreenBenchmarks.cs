/*
 * Measures what bound screens cost per frame, using two templates that Setup writes as XML into a
 * temporary folder and loads through the asset database. One instance of each stays alive in a
 * shared runtime, both connected to the same _values, so every benchmark also pays for stepping
 * them. NothingChanged gives that base cost, against which the others are compared. Cleanup
 * removes the folder again.
 */
using BenchmarkDotNet.Attributes;
using Engine;
using Engine.Desktop;
using Engine.Ui;
using Game.Screens.Navigation;

namespace Benchmarks;

/// <summary>A screen of 300 elements with bindings, and a list of a thousand rows, with real fonts.</summary>
[MemoryDiagnoser]
public class ScreenBenchmarks
{
    private const int Lines = 100;

    private readonly string _folder = Directory.CreateTempSubdirectory("screens").FullName;
    private readonly BenchmarkScreen _values = new();
    private Runtime _runtime = null!;
    private SceneObject _template = null!;
    private List _list = null!;

    [GlobalSetup]
    public void Setup()
    {
        // Only doubled braces interpolate here, so {Name} reaches the file as a binding and the
        // triple braces yield {Coins} or {Gems}. Row 7 alone shows Coins, which is why
        // ChangeOneValue affects a single text. With 3 elements in each of 100 rows, the screen
        // has 300.
        var lines = string.Concat(Enumerable.Range(0, Lines).Select(static i =>
            $$"""<Row size="900 60"><Image sprite="@trophy" size="50 50"/><Text style="label" text="{Name}" size="300 60"/><Text style="strong" text="{{{(i == 7 ? "Coins" : "Gems")}}}" size="200 60"/></Row>"""));
        File.WriteAllText(Path.Combine(_folder, "BenchmarkView.xml"), $"<Template is=\"Canvas\"><Column anchor=\"fill\">{lines}</Column></Template>");
        File.WriteAllText(Path.Combine(_folder, "BenchmarkListView.xml"), """
            <Template is="Canvas">
              <List items="{Players}" size="1200 900">
                <Panel style="card" anchor="fill" size="0 100">
                  <Text style="strong" text="{Place}" size="100 80"/><Text style="strong" text="{Name}" size="500 80"/><Text style="strong" text="{Trophies}" size="300 80"/>
                </Panel>
              </List>
            </Template>
            """);
        ContentTypes.Include(typeof(MenuView).Assembly);
        ContentTypes.Include(typeof(ScreenBenchmarks).Assembly);
        _runtime = new Runtime();
        using var scope = _runtime.Enter();
        DesktopCanvas.Install(_runtime);
        // The folder is opened only after both files are written, and the templates load from it
        // afterwards.
        Runtime.Current.Get<AssetDatabase>().Open(_folder, "Screens");
        _template = Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("BenchmarkView")!;
        Bindings.Connect(_template.Instantiate(), _values);
        var list = Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("BenchmarkListView")!.Instantiate();
        _list = list.GetComponentInChildren<List>()!;
        Bindings.Connect(list, _values);
        // 1200 steps of 100 make 120,000, so the list passes its wrap at 90,000 once before
        // anything is measured.
        for (var i = 0; i < 1200; i++)
            Scroll();
    }

    /// <summary>From a loaded template to the first frame that shows it.</summary>
    [Benchmark]
    public void Open()
    {
        using var scope = _runtime.Enter();
        var screen = _template.Instantiate();
        Bindings.Connect(screen, _values);
        _runtime.Frame(1 / 60.0);
        // Destroying the screen at once keeps instances from piling up over the invocations; its
        // cost is part of the result.
        screen.DestroyNow();
    }

    /// <summary>One of 200 values changes, which one text shows.</summary>
    [Benchmark]
    public void ChangeOneValue()
    {
        using var scope = _runtime.Enter();
        _values.Coins++;
        _runtime.Frame(1 / 60.0);
    }

    /// <summary>A new row becomes visible in every frame.</summary>
    [Benchmark]
    public void Scroll()
    {
        using var scope = _runtime.Enter();
        // The remainder sends the list back to the start: 89,900 + 100 gives 0.
        _list.Scroller.ScrollPosition = (_list.Scroller.ScrollPosition + 100) % 90_000;
        _runtime.Frame(1 / 60.0);
    }

    [Benchmark(Baseline = true)]
    public void NothingChanged() => _runtime.Frame(1 / 60.0);

    [GlobalCleanup]
    public void Cleanup()
    {
        // The runtime goes first, because its asset database has the folder open.
        _runtime.Dispose();
        Directory.Delete(_folder, recursive: true);
    }
}

/// <summary>The values of both screens.</summary>
[Screen("BenchmarkView")]
[Screen("BenchmarkListView")]
internal sealed partial class BenchmarkScreen
{
    [Bind] public partial int Coins { get; set; }
    [Bind] public partial int Gems { get; set; } = 350;
    [Bind] public string Name => "勇敢的小狮子";
    /// <summary>
    /// The initializer builds the thousand rows once. Places run from 0 to 999 and trophies fall
    /// from 9000 to 8001.
    /// </summary>
    [Bind] public IReadOnlyList<BenchmarkPlayer> Players { get; } = [.. Enumerable.Range(0, 1000).Select(static place => new BenchmarkPlayer(place, "玩家 " + place, 9000 - place))];
}

internal sealed record BenchmarkPlayer(int Place, string Name, int Trophies);
