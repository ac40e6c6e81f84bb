using System.Numerics;

namespace Engine.Sculpting;

/// <summary>A model before its mesh is made: its shapes in the order in which they were added, its bones and sockets.</summary>
public sealed class Sculpture
{
    public List<Shape> Shapes { get; } = [];
    public List<Bone> Bones { get; } = [];
    public List<Socket> Sockets { get; } = [];

    /// <summary>The approximate number of triangles of the smooth body.</summary>
    public int Triangles { get; set; } = 9000;

    /// <summary>How finely parts are rounded, from 0 to 1; models that players only see from afar need less.</summary>
    public float Detail { get; set; } = 1;

    /// <summary>The thickness of the body's outline, from 0 to 1.</summary>
    public float Outline { get; set; } = 1;

    /// <summary>How far the top of the model bends in the wind, for each unit of height.</summary>
    public float Sway { get; set; }

    public void Add(Shape shape, bool pair = false)
    {
        Shapes.Add(pair ? shape with { Bone = Sided(shape.Bone, "R") } : shape);
        if (pair)
            Shapes.Add(shape.Mirrored() with { Bone = Sided(shape.Bone, "L") });
    }

    /// <summary>The point on the body's front at a height and a distance from the middle; a point with Z = 0 where there is no body.</summary>
    public Vector3 FrontAt(float x, float y) => Meet(new Vector3(x, y, 2), -Vector3.UnitZ) ?? new Vector3(x, y, 0);

    /// <summary>The highest point of the body above a place on the ground; null where there is no body.</summary>
    public Vector3? TopAt(float x, float z) => Meet(new Vector3(x, 4, z), -Vector3.UnitY);

    /// <summary>The surface normal of the body at a point.</summary>
    public Vector3 NormalAt(Vector3 point)
    {
        const float step = 0.01f;
        return Vector3.Normalize(new Vector3(
            BodyDistance(point + Vector3.UnitX * step) - BodyDistance(point - Vector3.UnitX * step),
            BodyDistance(point + Vector3.UnitY * step) - BodyDistance(point - Vector3.UnitY * step),
            BodyDistance(point + Vector3.UnitZ * step) - BodyDistance(point - Vector3.UnitZ * step)));
    }

    /// <summary>The colour of the body at a point of its surface.</summary>
    public Color32 ColorAt(Vector3 point)
    {
        Shape[] surface = [.. Shapes.Where(static shape => shape.Role != ShapeRole.Part)];
        var depths = new float[surface.Length];
        SurfaceField.Regions(surface, point, depths);
        var top = Array.FindLastIndex(depths, static depth => depth > 0);
        return surface.Length > 0 ? surface[Math.Max(top, 0)].Color : default;
    }

    private Vector3? Meet(Vector3 from, Vector3 direction)
    {
        var travelled = 0f;
        for (var step = 0; step < 300 && travelled < 4; step++)
        {
            var point = from + direction * travelled;
            var distance = BodyDistance(point);
            if (distance < 0.0005f)
                return point;

            travelled += MathF.Max(distance * 0.7f, 0.0005f);
        }

        return null;
    }

    private float BodyDistance(Vector3 point) => SurfaceField.Distance(Shapes, point);

    private string Sided(string bone, string side) =>
        Bones.Exists(candidate => candidate.Name == bone + side) ? bone + side : bone;
}
