/*
 * Turns the distance field of a body into a triangle mesh in two passes. Mesh first samples a
 * coarse grid to count the cells that the surface crosses, derives from this the cell size for the
 * wanted number of triangles, and then runs a second instance with that size. Sample fills the
 * grid block by block; Run gives each crossed cell one point, and Join connects the points of
 * neighbouring cells. A sample below zero is inside, and zero counts as outside throughout.
 */
using System.Numerics;

namespace Engine.Sculpting;

/// <summary>Surface nets: covers a body with even triangles, and computes exact distances only near the surface.</summary>
internal sealed class SurfaceMesher
{
    private const int BlockCells = 8;

    private readonly Shape[] _shapes;
    private readonly float _cell;
    private readonly Vector3 _origin;
    private readonly int _blocksX, _blocksY, _blocksZ;
    private readonly int _sizeX, _sizeY, _sizeZ;
    /// <summary>
    /// Signed distances at the grid points, with x running fastest, as Index computes.
    /// </summary>
    private readonly float[] _samples;
    /// <summary>
    /// The shapes that matter near each block, in their original order, because joining depends on
    /// it. Null marks a block far from the surface, whose samples all hold one value.
    /// </summary>
    private readonly Shape[]?[] _blocks;

    private SurfaceMesher(Shape[] shapes, Bounds bounds, float cell)
    {
        _shapes = shapes;
        _cell = cell;
        // The grid starts two cells before the bounds and is rounded up to whole blocks with room
        // behind them, so the surface stays off the border, where cells lack neighbours. A side of
        // 1 with cells of 0.05 gives 1.25 / 0.4 = 3.125, hence 4 blocks or 32 samples.
        _origin = bounds.Min - new Vector3(cell * 2);
        var blocks = (bounds.Size + new Vector3(cell * 5)) / (cell * BlockCells);
        (_blocksX, _blocksY, _blocksZ) = ((int)blocks.X + 1, (int)blocks.Y + 1, (int)blocks.Z + 1);
        (_sizeX, _sizeY, _sizeZ) = (_blocksX * BlockCells, _blocksY * BlockCells, _blocksZ * BlockCells);
        _samples = new float[_sizeX * _sizeY * _sizeZ];
        _blocks = new Shape[_blocksX * _blocksY * _blocksZ][];
    }

    /// <summary>Meshes the smooth body with about the given number of triangles; null if there is no body.</summary>
    public static Surface? Mesh(Shape[] shapes, int triangles)
    {
        // Cuts, paint and parts do not count for the bounds, since none of them extends the body.
        var body = shapes.Where(static shape => shape.Role == ShapeRole.Body).Select(static shape => shape.Bounds).ToArray();
        if (body.Length == 0)
            return null;

        var bounds = body.Aggregate(static (all, next) => all.Encapsulate(next)).Expand(0.02f);
        var coarse = MathF.Max(bounds.Size.X, MathF.Max(bounds.Size.Y, bounds.Size.Z)) / 24;
        var crossed = new SurfaceMesher(shapes, bounds, coarse).CountCrossedCells();
        // A crossed cell gives about one point, and a closed mesh has about two triangles per
        // point. The count grows with the inverse square of the cell size: 1000 crossed cells and
        // 8000 wanted triangles give a factor of sqrt(0.25) = 0.5, so about 4000 cells.
        var cell = coarse * MathF.Sqrt(2f * crossed / triangles);
        return new SurfaceMesher(shapes, bounds, cell).Run();
    }

    private int CountCrossedCells()
    {
        Sample();
        var count = 0;
        for (var z = 0; z < _sizeZ - 1; z++)
            for (var y = 0; y < _sizeY - 1; y++)
                for (var x = 0; x < _sizeX - 1; x++)
                    count += IsCrossed(Index(x, y, z)) ? 1 : 0;

        // At least 1, because a count of zero would lead to a cell size of zero.
        return Math.Max(1, count);
    }

    private Surface Run()
    {
        Sample();
        // Maps a cell to the number of its point, counted from 1, so that the initial 0 means that
        // the cell has no point.
        var points = new int[_samples.Length];
        var cells = new List<int>();
        for (var z = 0; z < _sizeZ - 1; z++)
        {
            for (var y = 0; y < _sizeY - 1; y++)
            {
                // Saves time: a row of far blocks has no exact samples, and the margin in Sample
                // is meant to keep the surface out of it.
                if (!RowHasBlocks(y, z))
                    continue;

                for (var x = 0; x < _sizeX - 1; x++)
                {
                    var index = Index(x, y, z);
                    if (!IsCrossed(index))
                        continue;

                    cells.Add(index);
                    points[index] = cells.Count;
                }
            }
        }

        var positions = new Vector3[cells.Count];
        var normals = new Vector3[cells.Count];
        // Each call writes to its own slot, so no lock is needed. Join has to wait for the end of
        // this loop, as it reads the positions and normals of neighbouring cells.
        Parallel.For(0, cells.Count, i => Place(cells[i], out positions[i], out normals[i]));
        return new Surface(positions, normals, Join(cells, points, normals, positions));
    }

    /// <summary>Fills the grid with distances: exact ones near the surface, approximate ones elsewhere.</summary>
    private void Sample()
    {
        // Half the diagonal of a block, the farthest that a sample can lie from its centre: about
        // 6.9 cells.
        var reach = _cell * BlockCells * 0.5f * MathF.Sqrt(3);
        var blend = _shapes.Max(static shape => shape.Blend);
        Parallel.For(0, _blocks.Length, block =>
        {
            // Undoes the block numbering with x fastest: in a grid of 4 by 3 by 2 blocks, block 17
            // is (1, 1, 1).
            var (x, y, z) = (block % _blocksX, block / _blocksX % _blocksY, block / (_blocksX * _blocksY));
            var center = _origin + (new Vector3(x, y, z) + new Vector3(0.5f)) * (_cell * BlockCells);
            var distance = SurfaceField.Distance(_shapes.AsSpan(), center);
            // Distances to stretched shapes are estimates, so the margin is wide.
            if (MathF.Abs(distance) > reach * 1.6f + blend)
            {
                // The sign is all that matters this far out, so the centre's distance serves for
                // the whole block.
                Fill(x, y, z, (_, _) => distance, []);
                return;
            }

            // From the centre to a corner, both the body's distance and a shape's own can change
            // by one reach, and a blend acts across its width. The third reach allows for inexact
            // distances. Dropping a shape that still has influence would leave steps between
            // blocks.
            var near = MathF.Abs(distance) + reach * 3 + blend;
            var shapes = _shapes.Where(shape => shape.Distance(center) < near).ToArray();
            _blocks[block] = shapes;
            Fill(x, y, z, static (shapes, point) => SurfaceField.Distance(shapes.AsSpan(), point), shapes);
        });
    }

    private void Fill(int blockX, int blockY, int blockZ, Func<Shape[], Vector3, float> distance, Shape[] shapes)
    {
        for (var z = blockZ * BlockCells; z < (blockZ + 1) * BlockCells; z++)
            for (var y = blockY * BlockCells; y < (blockY + 1) * BlockCells; y++)
                for (var x = blockX * BlockCells; x < (blockX + 1) * BlockCells; x++)
                    _samples[Index(x, y, z)] = distance(shapes, _origin + new Vector3(x, y, z) * _cell);
    }

    private bool RowHasBlocks(int y, int z)
    {
        var row = (z / BlockCells * _blocksY + y / BlockCells) * _blocksX;
        for (var x = 0; x < _blocksX; x++)
        {
            if (_blocks[row + x] != null)
                return true;
        }

        return false;
    }

    /// <summary>
    /// The cell must not lie at the upper end of an axis, because its corners reach one sample
    /// farther; the loops stop one short for this reason.
    /// </summary>
    private bool IsCrossed(int index)
    {
        var inside = _samples[index] < 0;
        for (var corner = 1; corner < 8; corner++)
        {
            if (_samples[index + Offset(corner)] < 0 != inside)
                return true;
        }

        return false;
    }

    /// <summary>Puts a cell's point at the mean of the places where its edges cross the surface, and then exactly onto the surface.</summary>
    private void Place(int index, out Vector3 position, out Vector3 normal)
    {
        var sum = Vector3.Zero;
        var count = 0;
        for (var corner = 0; corner < 8; corner++)
        {
            for (var axis = 1; axis < 8; axis <<= 1)
            {
                // An edge is visited from the corner where its axis bit is clear, so each of the
                // 12 edges counts once.
                if ((corner & axis) != 0)
                    continue;

                var (from, to) = (_samples[index + Offset(corner)], _samples[index + Offset(corner | axis)]);
                if (from < 0 == to < 0)
                    continue;

                // The place where the distance is zero by linear interpolation: from -0.01 to 0.03
                // it lies at 0.25. The divisor cannot be zero, as the two signs differ, and a
                // crossed cell has at least one such edge, so count is not zero either.
                sum += Vector3.Lerp(Corner(corner), Corner(corner | axis), from / (from - to));
                count++;
            }
        }

        var (x, y, z) = (index % _sizeX, index / _sizeX % _sizeY, index / (_sizeX * _sizeY));
        position = _origin + (new Vector3(x, y, z) + sum / count) * _cell;
        var shapes = _blocks[(z / BlockCells * _blocksY + y / BlockCells) * _blocksX + x / BlockCells] ?? _shapes;
        normal = Gradient(shapes, position);
        var off = SurfaceField.Distance(shapes.AsSpan(), position);
        // A point outside moves inwards and one inside outwards. The limit of half a cell keeps an
        // inexact distance from throwing the point far from its cell.
        position -= normal * Math.Clamp(off, -_cell / 2, _cell / 2);
    }

    private Vector3 Gradient(Shape[] shapes, Vector3 at)
    {
        var step = _cell * 0.4f;
        var gradient = new Vector3(
            SurfaceField.Distance(shapes.AsSpan(), at + Vector3.UnitX * step) - SurfaceField.Distance(shapes.AsSpan(), at - Vector3.UnitX * step),
            SurfaceField.Distance(shapes.AsSpan(), at + Vector3.UnitY * step) - SurfaceField.Distance(shapes.AsSpan(), at - Vector3.UnitY * step),
            SurfaceField.Distance(shapes.AsSpan(), at + Vector3.UnitZ * step) - SurfaceField.Distance(shapes.AsSpan(), at - Vector3.UnitZ * step));
        // Just the direction is needed, so the differences are not divided by the step. Where they
        // nearly cancel, normalizing would be unreliable, and up is used instead.
        return gradient.LengthSquared() > 1e-14f ? Vector3.Normalize(gradient) : Vector3.UnitY;
    }

    /// <summary>Joins the points of the four cells around every crossed edge.</summary>
    private List<int> Join(List<int> cells, int[] points, Vector3[] normals, Vector3[] positions)
    {
        var triangles = new List<int>(cells.Count * 6);
        ReadOnlySpan<int> steps = [1, _sizeX, _sizeX * _sizeY];
        foreach (var index in cells)
        {
            for (var axis = 0; axis < 3; axis++)
            {
                // Looks at the three edges that start at the cell's first corner, so an edge
                // shared by four cells is handled once.
                if (_samples[index] < 0 == _samples[index + steps[axis]] < 0)
                    continue;

                var (side, up) = (steps[(axis + 1) % 3], steps[(axis + 2) % 3]);
                if (index < side + up)
                    continue;

                var (a, b, c, d) = (points[index] - 1, points[index - side] - 1, points[index - side - up] - 1, points[index - up] - 1);
                // A cell without a point gives -1, which makes the combined value negative; a quad
                // needs all four.
                if ((a | b | c | d) < 0)
                    continue;

                var facing = Vector3.Cross(positions[b] - positions[a], positions[c] - positions[a])
                    + Vector3.Cross(positions[c] - positions[a], positions[d] - positions[a]);
                // Swapping b and d reverses the winding, so that the triangles face the same way
                // as the normals of their corners.
                if (Vector3.Dot(facing, normals[a] + normals[b] + normals[c] + normals[d]) < 0)
                    (b, d) = (d, b);

                triangles.AddRange([a, b, c, a, c, d]);
            }
        }

        return triangles;
    }

    private int Index(int x, int y, int z) => (z * _sizeY + y) * _sizeX + x;

    /// <summary>
    /// The bits of a corner stand for x, y and z: corner 5 is one step along x and one along z.
    /// Corner must use the same order.
    /// </summary>
    private int Offset(int corner) =>
        (corner & 1) + (corner >> 1 & 1) * _sizeX + (corner >> 2 & 1) * _sizeX * _sizeY;

    private static Vector3 Corner(int corner) => new(corner & 1, corner >> 1 & 1, corner >> 2 & 1);
}
