/*
 * Finds what lies under a pointer by casting a ray from the canvas's camera against the same
 * element list that drawing uses. FindHits walks the list backwards, because what is drawn last is
 * in front. Each candidate must pass its groups, its own shape and its masks, all tested in local
 * space through TryMeet.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

public sealed partial class Canvas
{
    /// <summary>Adds the elements at a point of the screen, the foremost first.</summary>
    internal void FindHits(Vector2 screenPosition, List<PointerHit> hits)
    {
        var camera = Mode == CanvasMode.World && !Camera.Exists() ? Camera.Main : Camera;
        if (!camera.Exists() || !camera.IsActiveAndEnabled || !IsRoot)
            return;

        // Pointers may arrive before the next Refresh, so the list is renewed here too;
        // FindElements also marks the mesh as outdated.
        if (_elementsChanged)
            FindElements();

        var ray = camera.ScreenPointToRay(screenPosition);
        for (var i = _elements.Count - 1; i >= 0; i--)
        {
            var element = _elements[i];
            var graphic = element.Graphic;
            // A raycast target can be hit even at alpha 0, whereas a solid panel that is no target
            // counts only while visible. Existence and activity are checked again because the list
            // may be older than the change.
            if (!graphic.Exists() || !(graphic.RaycastTarget || (IsSolid(graphic) && AlphaOf(element) > 0)) || !graphic.IsActiveAndEnabled || !BlocksPointers(element.Group))
                continue;

            if (!TryMeet(ray, graphic.Transform, out var point) || !graphic.Contains(point) || !IsVisibleThrough(element.Mask, ray))
                continue;

            // A solid panel stands in for its button; without one it adds no hit, and the search
            // goes on behind it.
            var target = graphic.RaycastTarget ? graphic.SceneObject : FindButton(graphic);
            if (target.Exists())
                hits.Add(new PointerHit(target, this, graphic.Transform.TransformPoint(new Vector3(point, 0))));
        }
    }

    private static bool IsSolid(Graphic graphic) => graphic is Panel { Look: { Face.A: > 0.5f } };

    /// <summary>Finds the button to which a badge, ribbon or price belongs: players also tap what extends beyond the button's own area.</summary>
    private static SceneObject? FindButton(Graphic part) =>
        EventCalls.FindHandler<IPointerClickHandler>(part.SceneObject) is { } button && button.GetComponent<Selectable>().Exists() ? button : null;

    /// <summary>
    /// One group in the chain that lets pointers through is enough to exclude the element. A group
    /// that ignores its parents has parent -1, which ends the walk there.
    /// </summary>
    private bool BlocksPointers(int group)
    {
        for (var i = group; i >= 0; i = _groups[i].Parent)
        {
            if (!_groups[i].Group.BlocksRaycasts)
                return false;
        }

        return true;
    }

    /// <summary>
    /// The ray is met anew with each mask, since a mask may lie in another plane or be rotated
    /// differently from the graphic.
    /// </summary>
    private bool IsVisibleThrough(int mask, Ray ray)
    {
        for (var i = mask; i >= 0; i = _masks[i].Parent)
        {
            if (!TryMeet(ray, _masks[i].Mask.Transform, out var point) || !_masks[i].Mask.VisibleRect.Contains(point))
                return false;
        }

        return true;
    }

    /// <summary>Finds the point where a ray meets an element's plane, in the element's local space.</summary>
    internal static bool TryMeet(Ray ray, Transform element, out Vector2 point)
    {
        var toLocal = element.WorldToLocal;
        var origin = Vector3.Transform(ray.Origin, toLocal);
        var direction = Vector3.TransformNormal(ray.Direction, toLocal);
        // A ray almost parallel to the plane has no usable meeting point, and dividing by its tiny
        // Z would give huge coordinates.
        var isFacing = MathF.Abs(direction.Z) > 1e-9f;
        // Moves along the ray to local Z = 0: from (0, 0, -10) in direction (1, 0, 2) the factor
        // is -5, and the hit is (5, 0, 0).
        var hit = isFacing ? origin - direction * (origin.Z / direction.Z) : default;
        point = new Vector2(hit.X, hit.Y);
        return isFacing;
    }
}
