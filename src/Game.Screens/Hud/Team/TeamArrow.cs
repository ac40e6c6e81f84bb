using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Interpolation;

namespace Game.Screens.Hud;

/// <summary>Points from the edge of the screen to a team mate outside of it.</summary>
public sealed partial class TeamArrow : UiBehaviour
{
    /// <summary>Whoever is farther away, in units, counts as being this far.</summary>
    private const float MaxDistance = 40;

    private const float ShortestWay = 1e-5f;

    /// <summary>How near to the camera a way is followed, as a share of the player's own distance.</summary>
    private const float NearestShare = 0.1f;

    /// <summary>Nothing is taken for being in the way of an arrow that stands at its very edge.</summary>
    private const float Touch = 0.5f;

    /// <summary>An arrow that has to go farther than this, in design units, jumps there.</summary>
    private const float SnapDistance = 112;

    /// <summary>From the arrow's middle to its tip.</summary>
    [Field] private float _reach = 76;

    /// <summary>How far from the edges of the screen arrows stand, all on one line around the match.</summary>
    [Field] private Padding _insets = new(76, 76, 76, 250);

    [Part] private RectTransform _pointer = null!;
    [Part] private SceneObject _healIndicator = null!;

    private Vector3Interpolator _place = new(default, SnapDistance);

    [Bind] public partial Sprite? Face { get; set; }

    /// <summary>Where the arrow is about to stand, and nothing else should.</summary>
    public Rect Area { get; private set; }

    /// <param name="camera">What shows the arena.</param>
    /// <param name="localPlayer">Where the player is.</param>
    /// <param name="otherPlayer">Where his team mate is.</param>
    /// <param name="isDead">The team mate waits for help.</param>
    /// <param name="occupied">Where something else lies over the arena.</param>
    public void SetPosition(Camera camera, Vector3 localPlayer, Vector3 otherPlayer, bool isDead, ReadOnlySpan<Rect> occupied = default)
    {
        _healIndicator.SetActive(isDead);
        var from = camera.WorldToViewportPoint(localPlayer);
        var target = SetMaxAway(localPlayer, otherPlayer);
        var to = camera.WorldToViewportPoint(target);

        // What lies behind the camera would appear upside down.
        var nearest = from.Z * NearestShare;
        if (to.Z < nearest)
            to = camera.WorldToViewportPoint(Vector3.Lerp(localPlayer, target, (from.Z - nearest) / (from.Z - to.Z)));

        var room = ((RectTransform)Transform.Parent!).Size;
        var way = (to - from).AsVector2() * room;
        var angle = way.Length() > ShortestWay ? MathF.Atan2(way.Y, way.X) * (180 / MathF.PI) - 90 : -90;
        _pointer.LocalEulerAngles = new Vector3(0, 0, angle);
        var (start, end) = (from.AsVector2() * room, to.AsVector2() * room);
        var edge = Rect.FromMinMax(new Vector2(_insets.Left, _insets.Bottom), room - new Vector2(_insets.Right, _insets.Top));
        if (!LineRectIntersection(end, start, edge, out var crossing))
            return;

        var place = FindFreePlace(edge, crossing, occupied);
        Area = new Rect(place - RectTransform.Size / 2, RectTransform.Size);
        _place.UpdateValue(new Vector3(place, 0));
        RectTransform.AnchoredPosition = _place.CurrentValue.AsVector2();
    }

    public static Vector3 SetMaxAway(Vector3 local, Vector3 away) =>
        Vector3.Distance(local, away) > MaxDistance ? local + Vector3.Normalize(away - local) * MaxDistance : away;

    /// <summary>Slides along the line, or a little inwards, to the nearest place where nothing is in the way: on another side it would point the wrong way.</summary>
    private Vector2 FindFreePlace(Rect edge, Vector2 wanted, ReadOnlySpan<Rect> occupied)
    {
        if (IsFree(wanted, occupied))
            return wanted;

        var (best, way) = (wanted, float.PositiveInfinity);
        foreach (var obstacle in occupied)
        {
            var area = obstacle.Expand(_reach);
            foreach (var inner in (ReadOnlySpan<Vector2>)[wanted with { Y = area.Y }, wanted with { Y = area.Max.Y }, wanted with { X = area.X }, wanted with { X = area.Max.X }])
                Take(inner, occupied);

            for (var side = 0; side < 4; side++)
            {
                // An obstacle ends at two places of each side of the line that it touches.
                var axis = side / 2;
                var across = side % 2 == 0 ? edge.Min[1 - axis] : edge.Max[1 - axis];
                Try(area.Min[axis], occupied);
                Try(area.Max[axis], occupied);

                void Try(float along, ReadOnlySpan<Rect> others) => Take(axis == 0 ? new Vector2(along, across) : new Vector2(across, along), others);
            }
        }

        return best;

        void Take(Vector2 place, ReadOnlySpan<Rect> others)
        {
            var length = Vector2.Distance(place, wanted);
            if (length < way && place.X >= edge.X && place.X <= edge.Max.X && place.Y >= edge.Y && place.Y <= edge.Max.Y && IsFree(place, others))
                (best, way) = (place, length);
        }
    }

    private bool IsFree(Vector2 place, ReadOnlySpan<Rect> occupied)
    {
        foreach (var obstacle in occupied)
        {
            if (obstacle.Expand(_reach - Touch).Contains(place))
                return false;
        }

        return true;
    }

    /// <summary>Finds where a way enters a rectangle.</summary>
    public static bool LineRectIntersection(Vector2 start, Vector2 end, Rect rect, out Vector2 point)
    {
        ReadOnlySpan<(int Axis, float Edge)> edges = [(0, rect.Max.X), (0, rect.X), (1, rect.Max.Y), (1, rect.Y)];
        foreach (var (axis, edge) in edges)
        {
            var length = end[axis] - start[axis];
            var share = (edge - start[axis]) / length;
            if (length == 0 || share is < 0 or > 1)
                continue;

            point = Vector2.Lerp(start, end, share);
            var across = 1 - axis;
            if (point[across] >= rect.Min[across] && point[across] <= rect.Max[across])
                return true;
        }

        point = default;
        return false;
    }
}
