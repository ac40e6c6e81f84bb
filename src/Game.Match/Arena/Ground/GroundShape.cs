using System.Numerics;
using Engine.Rendering;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>A band or spot of the arena's floor, such as a path, a pond or the ground of a thicket.</summary>
public sealed partial class GroundShape : Component
{
    [Dependency] private partial MaterialMapperManager MaterialKits { get; }

    [Field] private GroundSurface _surface = null!;

    /// <summary>Points with X and Z relative to the object, and the radius there.</summary>
    [Field] private Vector3[] _points = [];

    /// <summary>Whether to remove this kind of ground instead of adding it, as for an island in a lake.</summary>
    [Field] private bool _removes;

    public bool Removes => _removes;

    /// <summary>The ground as the arena was designed.</summary>
    public GroundSurface Laid => _surface;

    /// <summary>The visible ground, which a variation of the arena may have replaced.</summary>
    public GroundSurface Surface => MaterialKits.GetSurfaceOverride(SceneObject.Scene.Name, _surface);

    /// <summary>Points in world space.</summary>
    public Vector3[] Points
    {
        get
        {
            var size = Transform.LossyScale.X;
            return [.. _points.Select(point => new Vector3(Transform.TransformPoint(new Vector3(point.X, 0, point.Y)).ToVector2(), point.Z * size))];
        }
    }

    /// <summary>Rough convex outlines that together cover the shape, one for each pair of neighbouring points.</summary>
    public IEnumerable<Vector2[]> Outlines
    {
        get
        {
            var points = Points;
            for (var i = Math.Min(1, points.Length - 1); i < points.Length; i++)
                yield return Around(points[Math.Max(i - 1, 0)], points[i]);
        }
    }

    /// <summary>Returns the convex outline around two circles.</summary>
    private static Vector2[] Around(Vector3 from, Vector3 to)
    {
        const int corners = 12;
        var outline = new Vector2[corners];
        for (var i = 0; i < corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / corners);
            var side = new Vector2(cos, sin);
            var farther = Vector2.Dot(from.AsVector2() - to.AsVector2(), side) + from.Z - to.Z > 0 ? from : to;
            outline[i] = farther.AsVector2() + side * farther.Z;
        }

        return outline;
    }
}
