using System.Numerics;
using Engine.Rendering;

namespace Engine.Sculpting;

/// <summary>Turns a model into another one that is made of the same shapes, in other sizes, places and colours.</summary>
/// <remarks>
/// The result is a blend shape. The other model's colours are stored with the vertices, and the shader's "_Transformation1" fades to them.
/// </remarks>
internal sealed class Morph
{
    /// <summary>The distance from a shape, in model units, at which its influence on a vertex has decreased to a third.</summary>
    private const float Reach = 0.025f;

    private readonly string _name;
    private readonly Shape[] _parts, _otherParts;
    private readonly Shape[] _body, _otherBody;

    /// <summary>The correction for each part, because its bone stays where the first model has it.</summary>
    private readonly Vector3[] _shifts;

    /// <param name="name">The name of the blend shape.</param>
    public Morph(string name, Sculpture from, Sculpture to)
    {
        _name = name;
        Difference = FindDifference(from.Shapes, to.Shapes);
        (_parts, _otherParts) = (Parts(from), Parts(to));
        (_body, _otherBody) = (Body(from), Body(to));
        _shifts = [.. _parts.Select(part => (Place(part, from) - Place(part, to)) * (1 - 1 / EyeFeature.ShownScale(part.Bone)))];

        static Shape[] Parts(Sculpture sculpture) => [.. sculpture.Shapes.Where(static shape => shape.Role == ShapeRole.Part)];
        static Vector3 Place(Shape part, Sculpture sculpture) => sculpture.Bones.Find(bone => bone.Name == part.Bone).Position;
        static Shape[] Body(Sculpture sculpture) => [.. sculpture.Shapes.Where(static shape => shape.Role != ShapeRole.Part)];
    }

    /// <summary>Why the first model cannot turn into the other one; null if it can.</summary>
    public string? Difference { get; }

    /// <summary>Returns the way of each vertex to the other model, and stores the other model's colours with the vertices.</summary>
    /// <param name="partEnds">The number of vertices up to the end of the body, and then up to the end of each part.</param>
    public BlendShape Apply(Span<MeshVertex> vertices, IReadOnlyList<int> partEnds)
    {
        var colors = new Dictionary<Color32, Color32>();
        foreach (var (shape, other) in _body.Zip(_otherBody))
            colors.TryAdd(shape.Color, other.Color);

        var (moves, turns) = (new Vector3[vertices.Length], new Vector3[vertices.Length]);
        var part = -1;
        for (var i = 0; i < vertices.Length; i++)
        {
            while (i >= partEnds[part + 1])
                part++;

            ref var vertex = ref vertices[i];
            var (place, normal) = part < 0 ? MoveBody(vertex.Position) : MovePart(vertex.Position, part);
            (moves[i], turns[i]) = (place - vertex.Position, normal - vertex.Normal);
            vertex.Uv2.Z = Pack(part < 0 ? colors[vertex.Color] : _otherParts[part].Color);
            vertex.Uv2.W = Pack(part < 0 ? colors[vertex.Paint] : _otherParts[part].Color);
        }

        return new BlendShape(_name, moves, turns);
    }

    /// <summary>Moves a point with the shapes near it, and then onto the surface of the other body.</summary>
    private (Vector3 Place, Vector3 Normal) MoveBody(Vector3 point)
    {
        var (sum, weights) = (Vector3.Zero, 0f);
        for (var i = 0; i < _body.Length; i++)
        {
            if (_body[i].Role != ShapeRole.Body)
                continue;

            var weight = MathF.Exp(-MathF.Max(0, _body[i].Distance(point)) / Reach);
            sum += Follow(point, _body[i], _otherBody[i]) * weight;
            weights += weight;
        }

        var place = sum / weights;
        for (var step = 0; step < 5; step++)
            place -= Normal(place, Distance) * Math.Clamp(Distance(place), -0.05f, 0.05f);

        return (place, Normal(place, Distance));

        float Distance(Vector3 at) => SurfaceField.Distance(_otherBody.AsSpan(), at);
    }

    private (Vector3 Place, Vector3 Normal) MovePart(Vector3 point, int part)
    {
        var place = Follow(point, _parts[part], _otherParts[part]);
        return (place + _shifts[part], Normal(place, _otherParts[part].Distance));
    }

    /// <summary>The place of a point on the other shape, if it moves, grows and turns together with the first one.</summary>
    private static Vector3 Follow(Vector3 point, Shape shape, Shape other) => (shape, other) switch
    {
        (Ball from, Ball to) => to.Center + Vector3.Transform(Vector3.Transform(point - from.Center, Quaternion.Conjugate(from.Turn)) / from.Radii * to.Radii, to.Turn),
        (Box from, Box to) => to.Center + Vector3.Transform(Vector3.Transform(point - from.Center, Quaternion.Conjugate(from.Turn)) / from.Extents * to.Extents, to.Turn),
        (Cone from, Cone to) => FollowStroke(point, from, to),
        (Drum from, Drum to) => FollowStroke(point, new Cone(from.From, from.To, from.FromRadius, from.ToRadius), new Cone(to.From, to.To, to.FromRadius, to.ToRadius)),
        (Tube from, Tube to) => FollowTube(point, from, to),
        _ => point,
    };

    private static Vector3 FollowTube(Vector3 point, Tube from, Tube to)
    {
        var piece = Enumerable.Range(1, from.Points.Length - 1).MinBy(i => Piece(from, i).Distance(point));
        return FollowStroke(point, Piece(from, piece), Piece(to, piece));

        static Cone Piece(Tube tube, int end) => new(tube.Points[end - 1], tube.Points[end], tube.Radius, tube.Radius);
    }

    private static Vector3 FollowStroke(Vector3 point, Cone from, Cone to)
    {
        var (axis, toAxis) = (from.To - from.From, to.To - to.From);
        var (length, toLength) = (MathF.Max(axis.Length(), 1e-5f), MathF.Max(toAxis.Length(), 1e-5f));
        (axis, toAxis) = (axis / length, toAxis / toLength);
        var height = Vector3.Dot(point - from.From, axis);
        var along = Math.Clamp(height / length, 0, 1);
        var growth = float.Lerp(to.FromRadius, to.ToRadius, along) / MathF.Max(float.Lerp(from.FromRadius, from.ToRadius, along), 1e-5f);
        var outward = Vector3.Transform(point - from.From - axis * height, Between(axis, toAxis));
        return to.From + toAxis * (along * toLength + (height - along * length) * growth) + outward * growth;
    }

    /// <summary>The smallest rotation from one direction to another.</summary>
    private static Quaternion Between(Vector3 from, Vector3 to) =>
        Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), MathF.Max(1 + Vector3.Dot(from, to), 1e-4f)));

    private static Vector3 Normal(Vector3 point, Func<Vector3, float> distance)
    {
        const float step = 0.004f;
        var slope = new Vector3(
            distance(point + Vector3.UnitX * step) - distance(point - Vector3.UnitX * step),
            distance(point + Vector3.UnitY * step) - distance(point - Vector3.UnitY * step),
            distance(point + Vector3.UnitZ * step) - distance(point - Vector3.UnitZ * step));
        return slope.LengthSquared() > 1e-14f ? Vector3.Normalize(slope) : Vector3.UnitY;
    }

    /// <summary>A colour as one number, which a float holds exactly.</summary>
    private static float Pack(Color32 color) => color.R << 16 | color.G << 8 | color.B;

    private static string? FindDifference(List<Shape> shapes, List<Shape> others)
    {
        for (var i = 0; i < Math.Min(shapes.Count, others.Count); i++)
        {
            var (shape, other) = (shapes[i], others[i]);
            if (shape.GetType() != other.GetType() || shape.Role != other.Role || (shape is Tube { Points.Length: var points } && ((Tube)other).Points.Length != points))
                return $"shape {i + 1} is {Describe(other)} there, and {Describe(shape)} here";
        }

        return shapes.Count == others.Count ? null : $"it has {others.Count} of them, and this one {shapes.Count}";
    }

    private static string Describe(Shape shape) => $"a {shape.GetType().Name} on {shape.Bone} ({shape.Role})";
}
