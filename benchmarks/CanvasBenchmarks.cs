/*
 * Measures frames of a runtime with one canvas, whose column of 50 rows sizes itself to its
 * content. Setup builds the rows through AddRow and runs two frames, so the later calls work on a
 * screen that has been shown before. The benchmarks share this screen and differ in what they
 * change before the frame: position and layout, the texts, or nothing.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Desktop;
using Engine.Ui;

namespace Benchmarks;

/// <summary>Layout and mesh of a screen with 300 graphics in nested groups, with real fonts.</summary>
[MemoryDiagnoser]
public class CanvasBenchmarks
{
    private const int Rows = 50;

    private Runtime _runtime = null!;
    private RectTransform _column = null!;
    private Text[] _texts = null!;
    private RectTransform _moving = null!;
    private float _way;

    [GlobalSetup]
    public void Setup()
    {
        _runtime = new Runtime();
        using var scope = _runtime.Enter();
        DesktopCanvas.Install(_runtime);
        var canvas = RectTransform.Create("Canvas");
        canvas.AddComponent<Canvas>();
        var column = RectTransform.Create("Column", canvas).AddComponent<VerticalLayoutGroup>();
        column.ChildControlWidth = column.ChildForceExpandWidth = true;
        column.AddComponent<ContentSizeFitter>().VerticalFit = FitMode.PreferredSize;
        _column = column.RectTransform;
        for (var i = 0; i < Rows; i++)
            AddRow(i);

        // The texts can be collected only after all rows exist: two in each of 50 rows give the
        // 100 labels.
        _texts = _column.GetComponentsInChildren<Text>();
        _moving = (RectTransform)_column.GetChild(Rows / 2);
        // These frames take the first layout and mesh out of the measurement.
        _runtime.Frame(1 / 60.0);
        _runtime.Frame(1 / 60.0);
    }

    /// <summary>Every group is arranged again and the whole mesh is rebuilt.</summary>
    [Benchmark]
    public void LayoutAndBatching()
    {
        using var scope = _runtime.Enter();
        LayoutSystem.Mark(_moving);
        // The offset counts 0, 1, 2 up to 99 and starts again at 0, so the column moves without
        // drifting ever farther away.
        _column.AnchoredPosition = new Vector2(_way++ % 100, 0);
        _runtime.Frame(1 / 60.0);
    }

    /// <summary>Each of the 100 labels gets another text, so the layout and the mesh are updated as well.</summary>
    [Benchmark]
    public void WithNewTexts()
    {
        using var scope = _runtime.Enter();
        // Each label switches between two texts, so the new value differs from the current one.
        // The text from AddRow is neither of them, so the first call sets the first.
        foreach (var text in _texts)
            text.Value = text.Value == "获得 200 金币" ? "失去 100 宝石" : "获得 200 金币";

        _runtime.Frame(1 / 60.0);
    }

    /// <summary>
    /// The other results are shown as ratios to this one, the cost of a frame in which no benchmark
    /// code touches the screen.
    /// </summary>
    [Benchmark(Baseline = true)]
    public void NothingChanged() => _runtime.Frame(1 / 60.0);

    [GlobalCleanup]
    public void Cleanup() => _runtime.Dispose();

    /// <summary>
    /// Adds a panel, three icons and two texts, so 50 rows make the 300 graphics. The rows become
    /// children of _column, which must be set before.
    /// </summary>
    private void AddRow(int index)
    {
        var panel = RectTransform.Create("Row", _column).AddComponent<Panel>();
        panel.Look = new PanelLook { OutlineWidth = 6, Outline = Color.Black, LipHeight = 8, Lip = Color.White };
        var row = panel.AddComponent<HorizontalLayoutGroup>();
        row.ChildControlWidth = true;
        row.Padding = new Padding(10);
        row.Spacing = 8;
        for (var i = 0; i < 3; i++)
            RectTransform.Create("Icon", row.Transform).AddComponent<Image>().AddComponent<LayoutElement>().PreferredWidth = 60;

        for (var i = 0; i < 2; i++)
        {
            var text = RectTransform.Create("Text", row.Transform).AddComponent<Text>();
            text.Value = $"第 {index + 1} 名玩家";
            text.Look = new TextLook { Outline = Color.Black, OutlineWidth = 0.1f };
        }
    }
}
