using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Ui;

public sealed partial class Canvas
{
    private readonly List<CanvasElement> _elements = [];
    private readonly List<GroupState> _groups = [];
    private readonly List<MaskState> _masks = [];
    private bool _elementsChanged = true;

    /// <summary>Whether the mesh was built from an older list of elements. The list may already be new, because pointers use it too.</summary>
    private bool _isMeshOutdated;

    /// <summary>Notes that elements were added, removed or reordered.</summary>
    internal void ElementsChanged()
    {
        _elementsChanged = true;
        if (!IsRoot && Transform.Parent is RectTransform parent)
            parent.TellCanvas();
    }

    /// <summary>Lists all graphics in drawing order, with the groups and masks that contain them.</summary>
    private void FindElements()
    {
        _elementsChanged = false;
        _isMeshOutdated = true;
        _elements.Clear();
        _groups.Clear();
        _masks.Clear();
        Visit(RectTransform, group: -1, mask: -1, isOwn: true);
    }

    /// <param name="isOwn">Whether the element belongs to this canvas, which is then notified of its changes.</param>
    private void Visit(Transform level, int group, int mask, bool isOwn)
    {
        var inner = mask;
        if (isOwn && level is RectTransform rect)
            rect.DrawnBy = this;

        var components = level.SceneObject.Components;
        for (var i = 1; i < components.Count; i++)
        {
            switch (components[i])
            {
                case CanvasGroup { Enabled: true } canvasGroup:
                    _groups.Add(new GroupState(canvasGroup, canvasGroup.IgnoreParentGroups ? -1 : group));
                    group = _groups.Count - 1;
                    break;
                case Mask { Enabled: true } newMask:
                    _masks.Add(new MaskState(newMask, mask));
                    inner = _masks.Count - 1;
                    break;
            }
        }

        for (var i = 1; i < components.Count; i++)
        {
            switch (components[i])
            {
                case Canvas { Enabled: false }:
                    return;
                case Graphic { Enabled: true } graphic:
                    _elements.Add(new CanvasElement(graphic, group, mask));
                    break;
                case Likeness { Enabled: true } likeness when isOwn:
                    VisitSource(likeness.Source, group);
                    break;
            }
        }

        for (var i = 0; i < level.ChildCount; i++)
        {
            var child = level.GetChild(i);
            if (child.SceneObject.ActiveSelf)
                Visit(child, group, inner, isOwn);
        }
    }

    private void VisitSource(RectTransform? source, int group)
    {
        // This canvas is not notified of changes in elements of another one, so it lists them anew in each frame.
        _elementsChanged = true;
        if (source.Exists() && source.SceneObject.ActiveInHierarchy)
            Visit(source, group, mask: -1, isOwn: false);
    }

    /// <summary>Computes the combined effect of nested groups and masks; true if it differs from the last time.</summary>
    private bool RefreshSurroundings(in Matrix4x4 worldToCanvas)
    {
        var changed = false;
        foreach (ref var state in CollectionsMarshal.AsSpan(_groups))
        {
            var alpha = state.Group.Alpha * (state.Parent < 0 ? 1 : _groups[state.Parent].Alpha);
            changed |= alpha != state.Alpha;
            state.Alpha = alpha;
        }

        foreach (ref var state in CollectionsMarshal.AsSpan(_masks))
        {
            var visible = VisibleRect(state.Mask, worldToCanvas);
            if (state.Parent >= 0)
                visible = visible.Intersect(_masks[state.Parent].Visible);

            var outline = MaskOutline.Of(state.Mask, Transform);
            if (outline == default && state.Parent >= 0)
                outline = _masks[state.Parent].Outline;

            changed |= visible != state.Visible || outline != state.Outline;
            (state.Visible, state.Outline) = (visible, outline);
        }

        return changed;
    }

    private static Rect VisibleRect(Mask mask, in Matrix4x4 worldToCanvas)
    {
        var rect = mask.VisibleRect;
        var matrix = mask.Transform.LocalToWorld * worldToCanvas;
        var center = Vector2.Transform(rect.Center, matrix);
        var half = rect.Size / 2;
        // The box around a rotated mask is larger than the mask; the mask's outline cuts off the rest.
        var reach = Vector2.Abs(Vector2.TransformNormal(new Vector2(half.X, 0), matrix)) + Vector2.Abs(Vector2.TransformNormal(new Vector2(0, half.Y), matrix));
        return Rect.FromMinMax(center - reach, center + reach);
    }

    private record struct GroupState(CanvasGroup Group, int Parent)
    {
        public float Alpha { get; set; } = -1;
    }

    private record struct MaskState(Mask Mask, int Parent)
    {
        public Rect Visible { get; set; }
        public MaskOutline Outline { get; set; }
    }

    private record struct CanvasElement(Graphic Graphic, int Group, int Mask)
    {
        /// <summary>The element's version minus that of the canvas; it changes when one moves relative to the other.</summary>
        public int Pose { get; set; }

        public int DrawVersion { get; set; }
    }
}
