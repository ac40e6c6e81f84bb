using System.Numerics;
using Engine.Rendering;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>A band or spot of the arena's floor: a path, a pond, the ground of a thicket.</summary>
public sealed partial class GroundShape : Component
{
    [Dependency] private partial MaterialMapperManager MaterialKits { get; }

    [Field] private GroundSurface _surface = null!;

    /// <summary>X and Z in the object's own space, and the radius there.</summary>
    [Field] private Vector3[] _points = [];

    /// <summary>Takes its kind of ground away in place of laying it: an island in a lake.</summary>
    [Field] private bool _removes;

    public bool Removes => _removes;

    /// <summary>The ground that the arena was laid out with.</summary>
    public GroundSurface Laid => _surface;

    /// <summary>The ground that is there, which a variation of the arena may have exchanged.</summary>
    public GroundSurface Surface => MaterialKits.GetSurfaceOverride(SceneObject.Scene.Name, _surface);

    /// <summary>The points in the world.</summary>
    public Vector3[] Points
    {
        get
        {
            var size = Transform.LossyScale.X;
            return [.. _points.Select(point => new Vector3(Transform.TransformPoint(new Vector3(point.X, 0, point.Y)).ToVector2(), point.Z * size))];
        }
    }

    /// <summary>Rough outlines that cover the shape together, one for each part between two points.</summary>
    public IEnumerable<Vector2[]> Outlines
    {
        get
        {
            var points = Points;
            for (var i = Math.Min(1, points.Length - 1); i < points.Length; i++)
                yield return Around(points[Math.Max(i - 1, 0)], points[i]);
        }
    }

    /// <summary>The outline around two circles.</summary>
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
