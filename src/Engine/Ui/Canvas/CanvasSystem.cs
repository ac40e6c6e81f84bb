using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Keeps the canvases of a runtime fitted to the screen and their quads up to date.</summary>
public sealed class CanvasSystem : IRuntimeService
{
    private readonly List<Canvas> _canvases = [];
    private Material? _commonMaterial;

    /// <summary>The material of graphics without an own one.</summary>
    public Material CommonMaterial => _commonMaterial ??= new Material("Canvas");

    /// <summary>All working canvases, in no order.</summary>
    public IReadOnlyList<Canvas> Canvases => _canvases;

    public void Attach(Runtime runtime)
    {
        runtime.Get<LayoutSystem>();
        runtime.Loop.On(FramePhase.Layout, Fit, order: -100);
        runtime.Loop.On(FramePhase.Layout, Refresh, order: 100);
    }

    internal void Add(Canvas canvas) => _canvases.Add(canvas);
    internal void Remove(Canvas canvas) => _canvases.Remove(canvas);

    private void Fit()
    {
        for (var i = 0; i < _canvases.Count; i++)
            _canvases[i].Fit();
    }

    private void Refresh()
    {
        for (var i = 0; i < _canvases.Count; i++)
            _canvases[i].Refresh();
    }
}
