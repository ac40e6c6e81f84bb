using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Interpolation;

namespace Game.Screens.Hud.Team;

/// <summary>Points from the edge of the screen to a team mate outside of it.</summary>
public sealed partial class TeamArrow : UiBehaviour
{
    /// <summary>Whoever is farther away, in units, counts as being this far.</summary>
    private const float MaxDistance = 40;

    private const float ShortestWay = 1e-5f;

    /// <summary>How near to the camera a way is followed, as a share of the player's own distance.</summary>
    private const float NearestShare = 0.1f;

    private const float Radius = 62;

    /// <summary>An arrow that has to go farther than this, in design units, jumps there.</summary>
    private const float SnapDistance = 112;

    /// <summary>The room between the arrow's middle and the edges, also for what stands there.</summary>
    [Field] private Padding _margin;

    [Part] private RectTransform _pointer = null!;
    [Part] private SceneObject _healIndicator = null!;

    private Vector3Interpolator _place = new(default, SnapDistance);

    [Bind] public partial Sprite? Face { get; set; }

    /// <param name="camera">What shows the arena.</param>
    /// <param name="localPlayer">Where the player is.</param>
    /// <param name="otherPlayer">Where his team mate is.</param>
    /// <param name="isDead">The team mate waits for help.</param>
    /// <param name="obstacles">What else lies over the arena; the arrow stays in front of it.</param>
    public void SetPosition(Camera camera, Vector3 localPlayer, Vector3 otherPlayer, bool isDead, ReadOnlySpan<RectTransform> obstacles = default)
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
        var edge = new Rect(_margin.Left, _margin.Bottom, room.X - _margin.Sum(Axis.Horizontal), room.Y - _margin.Sum(Axis.Vertical));
        if (!LineRectIntersection(to.AsVector2() * room, from.AsVector2() * room, edge, out var crossing))
            return;

        foreach (var obstacle in obstacles)
        {
            if (obstacle.Exists() && obstacle.SceneObject.ActiveInHierarchy && PlaceOf(obstacle, room) is var place && place.Contains(crossing)
                && LineRectIntersection(from.AsVector2() * room, crossing, place, out var nearer))
                crossing = nearer;
        }

        _place.UpdateValue(new Vector3(crossing, 0));
        RectTransform.AnchoredPosition = _place.CurrentValue.AsVector2();
    }

    /// <summary>Where an arrow would touch something, which may lie on another canvas.</summary>
    private static Rect PlaceOf(RectTransform obstacle, Vector2 room)
    {
        var camera = obstacle.GetComponentInParent<Canvas>()!.Camera!;
        var (low, high) = (ToRoom(obstacle.Rect.Min), ToRoom(obstacle.Rect.Max));
        return new Rect(low, high - low).Expand(Radius);

        Vector2 ToRoom(Vector2 corner) => camera.WorldToViewportPoint(obstacle.TransformPoint(new Vector3(corner, 0))).AsVector2() * room;
    }

    public static Vector3 SetMaxAway(Vector3 local, Vector3 away) =>
        Vector3.Distance(local, away) > MaxDistance ? local + Vector3.Normalize(away - local) * MaxDistance : away;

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
