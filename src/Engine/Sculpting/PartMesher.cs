/*
 * Builds each part as one or more grids of vertices of its own, apart from the smooth body. Add
 * picks a builder by the kind of shape; the builder chooses the numbers of columns and rows, and
 * passes AddGrid a function that places one vertex. AddGrid appends the vertices and then the
 * triangles to the caller's lists, which already hold the body and the earlier parts. Sculptor and
 * Morph treat a part's vertices as one unbroken run, so new ones must go to the end.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Sculpting;

/// <summary>Creates the triangles of parts with sharp edges.</summary>
internal static class PartMesher
{
    /// <summary>At the lowest level of detail, ends with a smaller radius, in model units, get no cap.</summary>
    private const float ThinEnd = 0.015f;

    /// <param name="isSpeck">
    /// Whether this is the lowest level of detail, at which the model is only a few pixels large and needs few corners.
    /// </param>
    public static void Add(Shape shape, float detail, bool isSpeck, List<MeshVertex> vertices, List<int> triangles)
    {
        switch (shape)
        {
            case Ball ball:
                AddBall(ball, detail, isSpeck, vertices, triangles);
                break;
            case Box box:
                AddBox(box, detail, vertices, triangles);
                break;
            case Cone cone:
                if (isSpeck)
                    AddSpeck(cone, vertices, triangles);
                else
                    AddStroke(shape, [cone.From, cone.To], [cone.FromRadius, cone.ToRadius], Steps(10, detail, 5), detail < 1 ? 1 : 3, detail < 1 ? 1 : 3, vertices, triangles);
                break;
            case Drum drum:
                AddDrum(drum, Steps(MathF.Max(drum.FromRadius, drum.ToRadius) > 0.5f ? 36 : 20, detail, 10), vertices, triangles);
                break;
            case Tube tube:
                var radii = new float[tube.Points.Length];
                // The tube tapers towards its ends along half a sine wave: five points get 0.35,
                // 0.81, 1, 0.81 and 0.35 of its radius. There must be two points or more, because
                // the divisor is the number of pieces.
                for (var i = 0; i < radii.Length; i++)
                    radii[i] = tube.Radius * (0.35f + 0.65f * MathF.Sin(MathF.PI * i / (radii.Length - 1)));
                AddStroke(shape, tube.Points, radii, Steps(6, detail, 4), 1, 1, vertices, triangles);
                break;
        }
    }

    /// <summary>Adds a cone for the lowest level of detail. Ends below the ground stay open, and thin ends become points.</summary>
    private static void AddSpeck(Cone cone, List<MeshVertex> vertices, List<int> triangles)
    {
        var around = cone.FromRadius < ThinEnd * 2 ? 3 : 4;
        // An end of radius 0 puts its whole ring on one point, and AddGrid drops the triangles
        // that collapse there.
        var end = cone.ToRadius < ThinEnd / 2 ? 0 : cone.ToRadius;
        AddStroke(
            cone, [cone.From, cone.To], [Swell(cone.FromRadius, around), Swell(end, around)], around,
            cone.FromRadius < ThinEnd || cone.From.Y < 0 ? 0 : 1, cone.ToRadius < ThinEnd || cone.To.Y < 0 ? 0 : 1, vertices, triangles);
    }

    /// <summary>The radius at which a body with few corners looks as wide as a round one.</summary>
    private static float Swell(float radius, int around) => radius * MathF.PI / around / MathF.Sin(MathF.PI / around);

    private static void AddBall(Ball ball, float detail, bool isSpeck, List<MeshVertex> vertices, List<int> triangles)
    {
        var size = MathF.Max(ball.Radii.X, ball.Radii.Y);
        // A radius of 0.05 gives 14 corners at full detail and 7 at half; from about 0.155 on, the
        // number stays at 26 before detail reduces it.
        var around = isSpeck ? size < 0.05f ? 4 : 6 : Steps(Math.Clamp((int)(9 + size * 110), 9, 26), detail, 7);
        var down = isSpeck ? 2 : Math.Max(4, around / 2 + 1);
        var radii = isSpeck ? ball.Radii * Swell(1, around) : ball.Radii;
        var isFlatSpeck = isSpeck && ball.Radii.Y < ball.Radii.Z;
        // The extra column lies on the first one and closes the ring, because AddGrid does not
        // join the last column to the first.
        AddGrid(around + 1, down + 1, vertices, triangles, (column, row) =>
        {
            var (sin, cos) = MathF.SinCos(column * MathF.Tau / around);
            var (ring, height) = MathF.SinCos(row * MathF.PI / down);
            // The poles lie along Z, so that flat eyes look round from the front.
            var direction = isFlatSpeck ? new Vector3(ring * cos, height, ring * sin) : new Vector3(ring * cos, ring * sin, height);
            // Dividing by the radii, by which the position is multiplied, keeps the normal
            // perpendicular to a flattened surface.
            var normal = Vector3.Normalize(direction / ball.Radii);
            // On a shape with few corners, the normals of the rim would make half of the upper side dark.
            if (isFlatSpeck)
                normal = Vector3.Normalize(normal + Vector3.UnitY * 0.9f);

            return Vertex(ball, ball.Center + Vector3.Transform(direction * radii, ball.Turn), Vector3.Transform(normal, ball.Turn));
        });
    }

    private static void AddBox(Box box, float detail, List<MeshVertex> vertices, List<int> triangles)
    {
        // Without a minimum, a sharp box would have its points on the inner box itself, and the
        // normal would have no direction.
        var rounding = MathF.Max(box.Rounding, 0.001f);
        var inner = box.Extents - new Vector3(rounding);
        var side = detail < 1 ? 4 : 6;
        // Faces 0 to 2 look along positive X, Y and Z, faces 3 to 5 along the negative axes.
        // Neighbouring faces compute the same place and normal on their common edge, so no gap
        // opens.
        for (var face = 0; face < 6; face++)
        {
            var (axis, sign) = (face % 3, face < 3 ? 1 : -1);
            AddGrid(side, side, vertices, triangles, (column, row) =>
            {
                var point = Vector3.Zero;
                point[axis] = sign * box.Extents[axis];
                point[(axis + 1) % 3] = Step(column, side, box.Extents[(axis + 1) % 3], rounding);
                point[(axis + 2) % 3] = Step(row, side, box.Extents[(axis + 2) % 3], rounding);
                var core = Vector3.Clamp(point, -inner, inner);
                var normal = Vector3.Normalize(point - core);
                return Vertex(box, box.Center + Vector3.Transform(core + normal * rounding, box.Turn), Vector3.Transform(normal, box.Turn));
            });
        }
    }

    /// <summary>
    /// The position of a grid line on the side of a box: its edges, the start of the rounding and, if there are enough lines, one between
    /// them.
    /// </summary>
    private static float Step(int index, int count, float extent, float rounding)
    {
        // With 6 lines, an extent of 0.1 and a rounding of 0.02, the places are -0.1, -0.088,
        // -0.08, 0.08, 0.088 and 0.1; with 4 lines, the two at 0.088 are left out.
        var fromEdge = Math.Min(index, count - 1 - index);
        var place = extent - (fromEdge == 0 ? 0 : fromEdge == count / 2 - 1 ? rounding : rounding * 0.6f);
        return index < count / 2 ? -place : place;
    }

    private static int Steps(int full, float detail, int least) => Math.Max(least, (int)(full * detail));

    private static void AddDrum(Drum drum, int around, List<MeshVertex> vertices, List<int> triangles)
    {
        var axis = Vector3.Normalize(drum.To - drum.From);
        // Z cannot serve as the reference for an axis close to it, as the cross product would
        // approach zero.
        var side = Vector3.Normalize(Vector3.Cross(axis, MathF.Abs(axis.Z) < 0.9f ? Vector3.UnitZ : Vector3.UnitX));
        var slope = (drum.FromRadius - drum.ToRadius) / Vector3.Distance(drum.From, drum.To);
        var rounding = drum.Rounding;
        // The rows run from the centre of one end over its rounded rim to the centre of the other end.
        AddGrid(around + 1, 8, vertices, triangles, (column, row) =>
        {
            var (sin, cos) = MathF.SinCos(column * MathF.Tau / around);
            var outward = side * cos + Vector3.Cross(axis, side) * sin;
            var (center, radius, sign) = row < 4 ? (drum.From, drum.FromRadius, -1f) : (drum.To, drum.ToRadius, 1f);
            // Rows 0 to 3 and 7 to 4 mirror each other. A radius of 0.2 with a rounding of 0.02
            // gives rings of 0, 0.18, 0.194 and 0.2, the last two shifted by 0.006 and 0.02
            // towards the middle of the drum.
            var (distance, lift, normal) = Math.Min(row, 7 - row) switch
            {
                0 => (0f, 0f, axis * sign),
                1 => (radius - rounding, 0f, axis * sign),
                2 => (radius - rounding * 0.3f, rounding * 0.3f, Vector3.Normalize(axis * sign + outward)),
                _ => (radius, rounding, Vector3.Normalize(outward + axis * slope)),
            };
            return Vertex(drum, center + outward * MathF.Max(distance, 0) - axis * (sign * lift), normal);
        });
    }

    private static void AddStroke(Shape shape, Vector3[] points, float[] radii, int around, int capBefore, int capAfter, List<MeshVertex> vertices, List<int> triangles)
    {
        var rows = capBefore + points.Length + capAfter;
        AddGrid(around + 1, rows, vertices, triangles, (column, row) =>
        {
            var index = Math.Clamp(row - capBefore, 0, points.Length - 1);
            // The direction between both neighbours lets a ring at a bend stand between the two
            // pieces; at an end, the only piece counts.
            var axis = Vector3.Normalize(points[Math.Min(index + 1, points.Length - 1)] - points[Math.Max(index - 1, 0)]);
            var side = Vector3.Normalize(Vector3.Cross(axis, MathF.Abs(axis.Z) < 0.9f ? Vector3.UnitZ : Vector3.UnitX));
            var (sin, cos) = MathF.SinCos(column * MathF.Tau / around);
            var outward = side * cos + Vector3.Cross(axis, side) * sin;
            // Runs from -1 at the tip before the stroke over 0 along it to 1 at the tip after it;
            // three cap rows before it give -1, -2/3 and -1/3. Without a cap its branch is never
            // reached, so nothing is divided by 0.
            var beyond = row < capBefore ? (row - capBefore) / (float)capBefore : row >= capBefore + points.Length ? (row - capBefore - points.Length + 1) / (float)capAfter : 0;
            var (lift, ring) = MathF.SinCos(beyond * MathF.PI / 2);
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
            // Where a row meets in one point, such as a pole, one triangle of each cell has no
            // area.
            if (facing.LengthSquared() < 1e-16f)
                return;

            // Turns the corners to agree with the normals, so that builders may run their columns
            // either way round; their normals must point outwards.
            if (Vector3.Dot(facing, vertices[a].Normal + vertices[b].Normal + vertices[c].Normal) < 0)
                (b, c) = (c, b);

            triangles.AddRange([a, b, c]);
        }
    }

    /// <summary>
    /// Color and Paint are equal on a part. Morph.Apply later writes the other model's colours over
    /// the two zeros in Uv2.
    /// </summary>
    private static MeshVertex Vertex(Shape shape, Vector3 position, Vector3 normal) =>
        new(position, normal, shape.Color, PaletteLoader.PlaceOf(shape.Trim)) { Paint = shape.Color, Uv2 = new Vector4(1, 1 - shape.Outline, 0, 0) };
}
