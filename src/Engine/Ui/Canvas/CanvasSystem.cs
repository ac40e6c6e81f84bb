using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Fits the canvases of a runtime to the screen and keeps their meshes up to date.</summary>
public sealed partial class CanvasSystem : IRuntimeService
{
    [Dependency] private partial IVectorArt? VectorArt { get; }

    private static readonly Comparison<Canvas> ForemostFirst = static (a, b) =>
    {
        var byDepth = DepthOf(b).CompareTo(DepthOf(a));
        var byOrder = b.SortingOrder.CompareTo(a.SortingOrder);
        return byDepth != 0 ? byDepth : byOrder != 0 ? byOrder : b.InstanceId.CompareTo(a.InstanceId);
    };

    private readonly List<Canvas> _canvases = [];
    private readonly List<Canvas> _ordered = [];
    private readonly Action _refreshAll;
    private Material? _commonMaterial;

    public CanvasSystem() => _refreshAll = RefreshAll;

    /// <summary>The material of graphics without a material of their own.</summary>
    public Material CommonMaterial => _commonMaterial.Exists() ? _commonMaterial : _commonMaterial = new Material("Canvas");

    /// <summary>The look of text without decoration.</summary>
    internal TextLook PlainLook { get; } = new();

    /// <summary>All active canvases, in no particular order.</summary>
    public IReadOnlyList<Canvas> Canvases => _canvases;

    public void Attach(Runtime runtime)
    {
        runtime.Get<LayoutSystem>();
        runtime.Get<EventSystem>();
        runtime.Get<AssetDatabase>().Reloaded += RepaintFor;
        runtime.Loop.On(FramePhase.Layout, Fit, order: -100);
        runtime.Loop.On(FramePhase.Layout, Refresh, order: 100);
    }

    internal void Add(Canvas canvas) => _canvases.Add(canvas);
    internal void Remove(Canvas canvas) => _canvases.Remove(canvas);

    /// <summary>Adds every element at a point of the screen, the foremost first.</summary>
    internal void FindHits(Vector2 screenPosition, List<PointerHit> hits)
    {
        _ordered.Clear();
        _ordered.AddRange(_canvases);
        _ordered.Sort(ForemostFirst);
        foreach (var canvas in _ordered)
            canvas.FindHits(screenPosition, hits);
    }

    /// <summary>Redraws all graphics that use a look whose file was edited.</summary>
    private void RepaintFor(EngineObject asset)
    {
        if (asset is not (PanelLook or TextLook))
            return;

        foreach (var canvas in _canvases)
            canvas.Repaint();
    }

    private static float DepthOf(Canvas canvas) => canvas.Camera.Exists() ? canvas.Camera.Depth : float.MinValue;

    private void Fit()
    {
        for (var i = 0; i < _canvases.Count; i++)
            _canvases[i].Fit();
    }

    private void Refresh()
    {
        if (VectorArt is { } art)
            art.DrawTogether(_refreshAll);
        else
            RefreshAll();
    }

    private void RefreshAll()
    {
        for (var i = 0; i < _canvases.Count; i++)
            _canvases[i].Refresh();
    }
}
