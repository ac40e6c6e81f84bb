using System.Numerics;
using Engine.Rendering;

namespace Engine.Sculpting;

/// <summary>Meshes the parts that keep crisp edges.</summary>
internal static class PartMesher
{
    public static void Add(Shape shape, List<MeshVertex> vertices, List<int> triangles)
    {
        switch (shape)
        {
            case Ball ball:
                AddBall(ball, vertices, triangles);
                break;
            case Box box:
                AddBox(box, vertices, triangles);
                break;
            case Cone cone:
                AddStroke(shape, [cone.From, cone.To], [cone.FromRadius, cone.ToRadius], 10, vertices, triangles);
                break;
            case Tube tube:
                var radii = new float[tube.Points.Length];
                for (var i = 0; i < radii.Length; i++)
                    radii[i] = tube.Radius * (0.35f + 0.65f * MathF.Sin(MathF.PI * i / (radii.Length - 1)));
                AddStroke(shape, tube.Points, radii, 6, vertices, triangles);
                break;
        }
    }

    private static void AddBall(Ball ball, List<MeshVertex> vertices, List<int> triangles)
    {
        var size = MathF.Max(ball.Radii.X, ball.Radii.Y);
        var (around, down) = size > 0.12f ? (24, 14) : size > 0.05f ? (18, 10) : size > 0.02f ? (12, 7) : (8, 5);
        AddGrid(around + 1, down + 1, vertices, triangles, (column, row) =>
        {
            var (sin, cos) = MathF.SinCos(column * MathF.Tau / around);
            var (ring, height) = MathF.SinCos(row * MathF.PI / down);
            // The poles lie along Z, so that flat eyes are round where one sees them.
            var direction = new Vector3(ring * cos, ring * sin, height);
            return Vertex(
                ball, ball.Center + Vector3.Transform(direction * ball.Radii, ball.Turn),
                Vector3.Transform(Vector3.Normalize(direction / ball.Radii), ball.Turn));
        });
    }

    private static void AddBox(Box box, List<MeshVertex> vertices, List<int> triangles)
    {
        var rounding = MathF.Max(box.Rounding, 0.001f);
        var inner = box.Extents - new Vector3(rounding);
        for (var face = 0; face < 6; face++)
        {
            var (axis, sign) = (face % 3, face < 3 ? 1 : -1);
            AddGrid(6, 6, vertices, triangles, (column, row) =>
            {
                var point = Vector3.Zero;
                point[axis] = sign * box.Extents[axis];
                point[(axis + 1) % 3] = Step(column, box.Extents[(axis + 1) % 3], rounding);
                point[(axis + 2) % 3] = Step(row, box.Extents[(axis + 2) % 3], rounding);
                var core = Vector3.Clamp(point, -inner, inner);
                var normal = Vector3.Normalize(point - core);
                return Vertex(box, box.Center + Vector3.Transform(core + normal * rounding, box.Turn), Vector3.Transform(normal, box.Turn));
            });
        }
    }

    private static float Step(int index, float extent, float rounding) => index switch
    {
        0 => -extent,
        1 => -extent + rounding * 0.6f,
        2 => -extent + rounding,
        3 => extent - rounding,
        4 => extent - rounding * 0.6f,
        _ => extent,
    };

    private static void AddStroke(Shape shape, Vector3[] points, float[] radii, int around, List<MeshVertex> vertices, List<int> triangles)
    {
        const int cap = 3;
        var rows = points.Length + cap * 2;
        AddGrid(around + 1, rows, vertices, triangles, (column, row) =>
        {
            var index = Math.Clamp(row - cap, 0, points.Length - 1);
            var axis = Vector3.Normalize(points[Math.Min(index + 1, points.Length - 1)] - points[Math.Max(index - 1, 0)]);
            var side = Vector3.Normalize(Vector3.Cross(axis, MathF.Abs(axis.Z) < 0.9f ? Vector3.UnitZ : Vector3.UnitX));
            var (sin, cos) = MathF.SinCos(column * MathF.Tau / around);
            var outward = side * cos + Vector3.Cross(axis, side) * sin;
            var beyond = row < cap ? row - cap : row >= cap + points.Length ? row - cap - points.Length + 1 : 0;
            var (lift, ring) = MathF.SinCos(beyond * MathF.PI / 2 / cap);
            var normal = outward * ring + axis * lift;
            return Vertex(shape, points[index] + normal * radii[index], normal);
        });
    }

    private static void AddGrid(int columns, int rows, List<MeshVertex> vertices, List<int> triangles, Func<int, int, MeshVertex> make)
    {
        var first = vertices.Count;
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++)
                vertices.Add(make(column, row));

        for (var row = 0; row < rows - 1; row++)
        {
            for (var column = 0; column < columns - 1; column++)
            {
                var a = first + row * columns + column;
                AddTriangle(a, a + columns, a + 1);
                AddTriangle(a + 1, a + columns, a + columns + 1);
            }
        }

        void AddTriangle(int a, int b, int c)
        {
            var facing = Vector3.Cross(vertices[b].Position - vertices[a].Position, vertices[c].Position - vertices[a].Position);
            if (facing.LengthSquared() < 1e-16f)
                return;

            if (Vector3.Dot(facing, vertices[a].Normal + vertices[b].Normal + vertices[c].Normal) < 0)
                (b, c) = (c, b);

            triangles.AddRange([a, b, c]);
        }
    }

    private static MeshVertex Vertex(Shape shape, Vector3 position, Vector3 normal) =>
        new(position, normal, shape.Color) { Paint = shape.Color, Uv2 = new Vector4(1, 1 - shape.Outline, 0, 0) };
}
