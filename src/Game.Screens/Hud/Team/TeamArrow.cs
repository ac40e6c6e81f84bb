using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Interpolation;

namespace Game.Screens.Hud;

/// <summary>An arrow at the edge of the screen that points to a team mate, a ping or the place of an announcement outside of it.</summary>
public sealed partial class TeamArrow : UiBehaviour
{
    /// <summary>Largest distance that is used for the direction, in world units.</summary>
    private const float MaxDistance = 40;

    private const float ShortestWay = 1e-5f;

    /// <summary>Smallest distance from the camera up to which the line to the team mate is followed, as a share of the player's distance.</summary>
    private const float NearestShare = 0.1f;

    /// <summary>Tolerance in design units, so that an obstacle does not displace an arrow that just touches it.</summary>
    private const float TouchTolerance = 0.5f;

    /// <summary>An arrow jumps over longer distances than this, in design units, rather than moving smoothly.</summary>
    private const float SnapDistance = 112;

    /// <summary>Seconds for which a team mate must be outside of the screen until the arrow appears. It would flash up at every step across the edge.</summary>
    private const float SecondsToAppear = 0.3f;

    /// <summary>Distance from the arrow's centre to its tip.</summary>
    [Field] private float _reach = 76;

    /// <summary>Distance of the arrows from the edges of the screen. They form a frame around the match.</summary>
    [Field] private Padding _insets = new(76, 76, 76, 250);

    [Part] private RectTransform _pointer = null!;
    [Part] private SceneObject _healIndicator = null!;

    private Vector3Interpolator _place = new(default, SnapDistance);
    private float _secondsAway;

    [Bind] public partial Sprite? Face { get; set; }

    /// <summary>The colour of the ring around the picture of a ping.</summary>
    [Bind] public partial Color Ring { get; set; }

    /// <summary>The area that the arrow will take, which other arrows avoid.</summary>
    public Rect Area { get; private set; }

    /// <summary>Called in each frame. Shows the arrow once the team mate has been away for a moment.</summary>
    public void Follow(bool isAway)
    {
        _secondsAway = isAway ? _secondsAway + Runtime.Current.Time.Delta : 0;
        SceneObject.SetActive(_secondsAway > SecondsToAppear);
    }

    /// <param name="camera">The camera of the match.</param>
    /// <param name="localPlayer">The player's position.</param>
    /// <param name="otherPlayer">The team mate's position.</param>
    /// <param name="isDead">Whether the team mate waits for help.</param>
    /// <param name="occupied">Areas that are covered by other elements.</param>
    public void SetPosition(Camera camera, Vector3 localPlayer, Vector3 otherPlayer, bool isDead, ReadOnlySpan<Rect> occupied = default)
    {
        _healIndicator.SetActive(isDead);
        var from = camera.WorldToViewportPoint(localPlayer);
        var target = SetMaxAway(localPlayer, otherPlayer);
        var to = camera.WorldToViewportPoint(target);

        // A point behind the camera would be projected upside down.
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

    /// <summary>
    /// Finds the nearest free place along the frame, or a little further inside. On another side, the arrow would point in a wrong direction.
    /// </summary>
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
                // The nearest free places on a side are next to the borders of obstacles.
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
            if (obstacle.Expand(_reach - TouchTolerance).Contains(place))
                return false;
        }

        return true;
    }

    /// <summary>Finds the point where a line enters a rectangle.</summary>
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
