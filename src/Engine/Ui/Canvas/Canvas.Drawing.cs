/*
 * Keeps one joined mesh for all graphics of a root canvas and submits it batch by batch. Refresh
 * lists the elements if needed, updates groups and masks, then the graphics, and calls Join only
 * if something differs. Draw just hands the finished batches to the list. Vertices are stored in
 * canvas space, so moving the whole canvas needs no new mesh.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Ui;

public sealed partial class Canvas
{
    private readonly CanvasMesh _mesh = new();

    /// <summary>The number of draw calls that the canvas last needed.</summary>
    public int BatchCount => _mesh.Batches.Count;

    protected internal override void Draw(DrawList list)
    {
        // A world canvas is drawn by whichever camera asks, the other modes only by their own.
        if (list.IsShadowMap || (Mode != CanvasMode.World && list.Camera != Camera))
            return;

        var batches = _mesh.Batches;
        for (var i = 0; i < batches.Count; i++)
            list.Add(this, _mesh.Mesh, i, batches[i].Material, Transform.LocalToWorld, batches[i].Block);
    }

    /// <summary>Rebuilds the mesh if any element has changed since the last frame.</summary>
    internal void Refresh()
    {
        if (!IsRoot)
            return;

        if (_elementsChanged)
            FindElements();

        // FindHits may already have renewed the list and cleared _elementsChanged, so this
        // separate flag tells that the mesh still lags behind.
        var changed = _isMeshOutdated;
        _isMeshOutdated = false;
        var worldToCanvas = Transform.WorldToLocal;
        // Must precede RefreshGraphics and Join, which use the combined alphas and masks computed
        // here; the non-short-circuiting operator makes both refreshes run.
        changed |= RefreshSurroundings(worldToCanvas);
        changed |= RefreshGraphics();
        if (changed)
            Join(worldToCanvas);
    }

    internal void Repaint()
    {
        foreach (var element in _elements)
            element.Graphic.SetMeshDirty();
    }

    private bool RefreshGraphics()
    {
        var changed = false;
        var common = Canvases.CommonMaterial;
        foreach (ref var element in CollectionsMarshal.AsSpan(_elements))
        {
            var alpha = AlphaOf(element);
            // Hidden graphics are skipped without noting their versions. When their group
            // reappears, its changed alpha triggers the rebuild.
            if (alpha <= 0)
                continue;

            element.Graphic.Refresh(common, isSheer: alpha < 1);
            // Versions 12 and 5 give 7, as do 13 and 6, so a graphic that moves along with the
            // canvas does not count as changed.
            var pose = element.Graphic.Transform.Version - Transform.Version;
            if (pose == element.Pose && element.Graphic.DrawVersion == element.DrawVersion)
                continue;

            element.Pose = pose;
            element.DrawVersion = element.Graphic.DrawVersion;
            changed = true;
        }

        return changed;
    }

    private void Join(in Matrix4x4 worldToCanvas)
    {
        _mesh.Begin();
        foreach (ref readonly var element in CollectionsMarshal.AsSpan(_elements))
        {
            var alpha = AlphaOf(element);
            if (alpha <= 0 || element.Graphic.Mesh.VertexCount == 0)
                continue;

            Rect? clip = element.Mask < 0 ? null : _masks[element.Mask].Visible;
            var outline = element.Mask < 0 ? default : _masks[element.Mask].Outline;
            _mesh.Add(element.Graphic, element.Graphic.Transform.LocalToWorld * worldToCanvas, alpha, clip, outline);
        }

        _mesh.End();
    }

    /// <summary>
    /// The group's alpha already includes its parents: 0.5 inside 0.5 gives 0.25. A newly listed
    /// group holds -1 until RefreshSurroundings runs, which callers treat as invisible.
    /// </summary>
    private float AlphaOf(in CanvasElement element) => element.Group < 0 ? 1 : _groups[element.Group].Alpha;
}
