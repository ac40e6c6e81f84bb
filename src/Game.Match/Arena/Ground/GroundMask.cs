using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>
/// Distance field of the ground: stores for each place how deep it lies inside of
/// paths, ponds and other shapes. Used by the "Ground" shader and by game logic.
/// </summary>
public sealed class GroundMask
{
    /// <summary>Depths are stored up to this distance from an edge, in world units.</summary>
    public const float Reach = 4;

    /// <summary>Maximum number of different kinds of ground.</summary>
    public const int MaximumPaints = 64;

    private const int Layers = 8;

    /// <summary>Width of the smooth transition between shapes of one layer, in world units.</summary>
    private const float Blend = 0.8f;

    private const int CurveSteps = 6;

    /// <summary>The kinds of ground are stored in cells this many times larger, because only the depths define the edges.</summary>
    private const int PaintCells = 4;

    /// <summary>Width of small bays relative to wide ones, and the maximum deviation of both together, with some margin.</summary>
    private const float SmallBay = 0.35f, WidestBend = 2;

    /// <summary>Stored byte for a depth of 0, and the increase for each world unit.</summary>
    private const float Edge = 128, Step = 127 / Reach;

    private readonly Vector2 _min;
    private readonly Vector2 _cell;
    private readonly int _resolution;
    private readonly int _paintResolution;

    /// <summary>Depths of all layers for each place. Layers 0 to 3 and 4 to 7 lie side by side, as in the two textures.</summary>
    private readonly byte[] _depths;

    private readonly byte[] _paints;
    private float[] _paintDepths;
    private Vector2[] _bends = [];

    /// <summary>Reusable buffer of each layer for measuring its strokes, one after the other.</summary>
    private float[][] _strokeDepths = [.. Enumerable.Repeat(Array.Empty<float>(), Layers)];

    private float _widestBend;
    private List<Action>[] _strokes = [.. Enumerable.Range(0, Layers).Select(static _ => new List<Action>())];
    private Texture2D[] _textures = [];

    /// <summary>Creates a mask for a rectangle of the ground, given in X and Z.</summary>
    public GroundMask(Vector2 min, Vector2 size, int resolution = 256)
    {
        (_min, _cell, _resolution) = (min, size / resolution, resolution);
        _paintResolution = (resolution + PaintCells - 1) / PaintCells;
        _depths = new byte[resolution * resolution * Layers];
        _paints = new byte[_paintResolution * _paintResolution * Layers];
        _paintDepths = new float[_paints.Length];
        Array.Fill(_paintDepths, -Reach);
    }

    /// <summary>How far the border of the arena and the edges of grass, sand and rock deviate from the drawn shapes, in world units.</summary>
    public float Roughness { get; init; }

    /// <summary>Adds a smooth band through points. Each point has X, Z and the band's radius there. A single point makes a round spot.</summary>
    /// <param name="paint">Number of the kind of ground, see <see cref="Apply"/>.</param>
    public void Add(GroundLayer layer, byte paint, Vector3[] points) => _strokes[(int)layer].Add(() =>
    {
        var stroke = Draw(layer, points);
        for (var row = stroke.Area.Bottom; row < stroke.Area.Top; row++)
        {
            for (var column = stroke.Area.Left; column < stroke.Area.Right; column++)
                Lay(layer, paint, column, row, stroke[column, row]);
        }
    });

    /// <summary>Removes a band or spot from the shapes added to a layer so far, such as an island from a lake.</summary>
    public void Remove(GroundLayer layer, Vector3[] points) => _strokes[(int)layer].Add(() =>
    {
        var stroke = Draw(layer, points);
        for (var row = stroke.Area.Bottom; row < stroke.Area.Top; row++)
        {
            for (var column = stroke.Area.Left; column < stroke.Area.Right; column++)
            {
                ref var stored = ref _depths[(row * _resolution + column) * Layers + (int)layer];
                stored = (byte)MathF.Min(stored, Math.Clamp(Edge - stroke[column, row] * Step, 1, 255));
            }
        }
    });

    /// <summary>Covers everything outside of a rectangle with round corners.</summary>
    public void AddOutside(GroundLayer layer, byte paint, Vector2 min, Vector2 max, float rounding) => _strokes[(int)layer].Add(() =>
    {
        var (center, half) = ((min + max) / 2, (max - min) / 2 - new Vector2(rounding));

        // Deeper inside than this, the edge cannot reach, however rough it is.
        var quiet = MathF.Min(0, rounding - Reach) - Roughness * WidestBend;
        Parallel.For(0, _resolution, row =>
        {
            for (var column = 0; column < _resolution; column++)
            {
                var place = PlaceOf(column, row);
                var away = Vector2.Abs(place - center) - half;
                if (MathF.Max(away.X, away.Y) < quiet)
                    continue;

                away = Vector2.Abs(place + BendAt(column, row) - center) - half;
                var depth = Vector2.Max(away, Vector2.Zero).Length() + MathF.Min(MathF.Max(away.X, away.Y), 0) - rounding;
                Lay(layer, paint, column, row, Math.Clamp(depth, -Reach, Reach));
            }
        });
    });

    /// <summary>
    /// Draws all shapes in the order in which they were added, with all layers in parallel. Then frees the memory that only drawing needs.
    /// </summary>
    public void Finish()
    {
        _bends = Roughness > 0 ? MakeBends() : [];
        _widestBend = _bends.Length > 0 ? _bends.Max(static bend => MathF.Max(MathF.Abs(bend.X), MathF.Abs(bend.Y))) : 0;
        Parallel.ForEach(_strokes, static strokes =>
        {
            foreach (var draw in strokes)
                draw();
        });

        (_strokes, _strokeDepths, _paintDepths, _bends) = ([], [], [], []);
    }

    /// <summary>Returns how deep a place lies inside of a layer's shapes, in world units; negative outside.</summary>
    public float DepthAt(GroundLayer layer, Vector2 place)
    {
        var at = Vector2.Clamp((place - _min) / _cell - new Vector2(0.5f), Vector2.Zero, new Vector2(_resolution - 1.001f));
        var (column, row) = ((int)at.X, (int)at.Y);
        var index = (row * _resolution + column) * Layers + (int)layer;
        float a = _depths[index], b = _depths[index + Layers];
        float c = _depths[index + _resolution * Layers], d = _depths[index + (_resolution + 1) * Layers];

        // Interpolated by hand, because the result has to be the same on every machine.
        var low = a + (b - a) * (at.X - column);
        var high = c + (d - c) * (at.X - column);
        var value = low + (high - low) * (at.Y - row);
        return value == 0 ? -Reach : (value - Edge) / Step;
    }

    /// <summary>Returns the kind of ground that a layer has at a place or next to it.</summary>
    public byte PaintAt(GroundLayer layer, Vector2 place)
    {
        var at = Vector2.Clamp((place - _min) / _cell / PaintCells, Vector2.Zero, new Vector2(_paintResolution - 1));
        return _paints[((int)at.Y * _paintResolution + (int)at.X) * Layers + (int)layer];
    }

    /// <summary>Creates the textures for the "Ground" shader. Can run on another thread.</summary>
    /// <param name="paints">The look of each kind of ground, by number.</param>
    public void Paint(ReadOnlySpan<GroundPaint> paints) => _textures = [Paint(0), Paint(4), PaintColors(paints)];

    /// <summary>Sets the mask's textures on a material with the "Ground" shader.</summary>
    /// <inheritdoc cref="Paint(ReadOnlySpan{GroundPaint})"/>
    public void Apply(Material material, ReadOnlySpan<GroundPaint> paints)
    {
        if (_textures.Length == 0)
            Paint(paints);

        material.SetTexture("_Mask", _textures[0]);
        material.SetTexture("_UpperMask", _textures[1]);
        material.SetTexture("_Tints", _textures[2]);
        material.SetVector("_MaskArea", new Vector4(_min, _cell.X * _resolution, _cell.Y * _resolution));
    }

    private Texture2D Paint(int firstLayer)
    {
        var texture = new Texture2D(_resolution, _resolution) { Name = "Ground mask" };
        var pixels = MemoryMarshal.Cast<byte, uint>(texture.Pixels);
        var depths = MemoryMarshal.Cast<byte, uint>(_depths);
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = depths[i * 2 + firstLayer / 4];

        texture.Changed();
        return texture;
    }

    /// <summary>Creates a texture with one small picture for each layer, four in a row. The alpha channel holds the style.</summary>
    private Texture2D PaintColors(ReadOnlySpan<GroundPaint> paints)
    {
        var size = _paintResolution;
        var texture = new Texture2D(size * 4, size * 2) { Name = "Ground tints" };
        var pixels = MemoryMarshal.Cast<byte, Color32>(texture.Pixels);
        for (var i = 0; i < _paints.Length; i++)
        {
            var (layer, cell) = (i % Layers, i / Layers);
            var paint = _paints[i] < paints.Length ? paints[_paints[i]] : default;
            var color = (Color32)paint.Color;
            pixels[(cell / size + layer / 4 * size) * size * 4 + layer % 4 * size + cell % size] = color with { A = (byte)(paint.Style * 16) };
        }

        texture.Changed();
        return texture;
    }

    /// <summary>Computes the depths inside of a band or spot.</summary>
    private Stroke Draw(GroundLayer layer, Vector3[] points)
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        var isRough = layer <= GroundLayer.Rock;
        foreach (var point in points)
        {
            // A curve may exceed the bounds of its points a little, and a rough edge even more.
            var room = new Vector2(point.Z + Reach + 2 + (isRough ? _widestBend : 0));
            (min, max) = (Vector2.Min(min, point.AsVector2() - room), Vector2.Max(max, point.AsVector2() + room));
        }

        var stroke = new Stroke(Area.Of((min - _min) / _cell, (max - _min) / _cell, _resolution), ref _strokeDepths[(int)layer]);
        if (points.Length == 1)
            AddSegment(stroke, points[0], points[0], isRough);

        for (var i = 1; i < points.Length; i++)
        {
            var (before, after) = (points[Math.Max(i - 2, 0)], points[Math.Min(i + 1, points.Length - 1)]);
            var start = points[i - 1];
            for (var step = 1; step <= CurveSteps; step++)
            {
                var end = Curve(before, points[i - 1], points[i], after, step / (float)CurveSteps);
                AddSegment(stroke, start, end, isRough);
                start = end;
            }
        }

        return stroke;
    }

    private void AddSegment(Stroke stroke, Vector3 from, Vector3 to, bool isRough)
    {
        var (start, axis) = (from.AsVector2(), to.AsVector2() - from.AsVector2());
        var room = new Vector2(MathF.Max(from.Z, to.Z) + Reach + (isRough ? _widestBend : 0));
        var low = (Vector2.Min(start, start + axis) - room - _min) / _cell;
        var high = (Vector2.Max(start, start + axis) + room - _min) / _cell + Vector2.One;
        var (own, area) = (Area.Of(low, high, _resolution), stroke.Area);
        for (var row = Math.Max(own.Bottom, area.Bottom); row < Math.Min(own.Top, area.Top); row++)
        {
            for (var column = Math.Max(own.Left, area.Left); column < Math.Min(own.Right, area.Right); column++)
            {
                ref var deepest = ref stroke[column, row];
                if (deepest >= Reach)
                    continue;

                var away = PlaceOf(column, row) + (isRough ? BendAt(column, row) : Vector2.Zero) - start;
                var along = Math.Clamp(Vector2.Dot(away, axis) / MathF.Max(axis.LengthSquared(), 1e-6f), 0, 1);
                var depth = from.Z + (to.Z - from.Z) * along - (away - axis * along).Length();
                deepest = MathF.Max(deepest, MathF.Min(depth, Reach));
            }
        }
    }

    private void Lay(GroundLayer layer, byte paint, int column, int row, float depth)
    {
        if (depth <= -Reach)
            return;

        Join(ref _depths[(row * _resolution + column) * Layers + (int)layer], depth);
        if (row % PaintCells == PaintCells / 2 && column % PaintCells == PaintCells / 2)
            Cover((row / PaintCells * _paintResolution + column / PaintCells) * Layers + (int)layer, paint, depth);
    }

    /// <summary>Later shapes cover earlier ones. Outside of both, the nearer one is used.</summary>
    private void Cover(int index, byte paint, float depth)
    {
        if (depth <= 0 && depth <= _paintDepths[index])
            return;

        _paints[index] = paint;
        _paintDepths[index] = depth;
    }

    /// <summary>Returns the offset at which a rough edge is sampled for a cell.</summary>
    private Vector2 BendAt(int column, int row)
    {
        if (_bends.Length == 0)
            return Vector2.Zero;

        // Interpolated by hand, because the result has to be the same on every machine.
        var width = _paintResolution + 1;
        var (across, up) = (column % PaintCells / (float)PaintCells, row % PaintCells / (float)PaintCells);
        var corner = row / PaintCells * width + column / PaintCells;
        var low = _bends[corner] + (_bends[corner + 1] - _bends[corner]) * across;
        var high = _bends[corner + width] + (_bends[corner + width + 1] - _bends[corner + width]) * across;
        return low + (high - low) * up;
    }

    private Vector2[] MakeBends()
    {
        // Sizes of wide bays and of the smaller ones in them, in world units.
        const float wide = 31, narrow = 11;
        var width = _paintResolution + 1;
        var bends = new Vector2[width * width];
        for (var i = 0; i < bends.Length; i++)
        {
            var place = PlaceOf(i % width * PaintCells, i / width * PaintCells) + new Vector2(1000);
            bends[i] = Roughness * (BendOf(place / wide) + SmallBay * BendOf(place / narrow));
        }

        return bends;

        static Vector2 BendOf(Vector2 place) => new Vector2(Perlin.Noise(place.X, place.Y), Perlin.Noise(place.X + 57.3f, place.Y + 21.7f)) * 2 - Vector2.One;
    }

    private Vector2 PlaceOf(int column, int row) => _min + (new Vector2(column, row) + new Vector2(0.5f)) * _cell;

    /// <summary>Combines two depths so that the edges of the shapes blend smoothly.</summary>
    private static void Join(ref byte stored, float depth)
    {
        var old = stored == 0 ? -Reach : (stored - Edge) / Step;
        var near = old > -Reach ? MathF.Max(Blend - MathF.Abs(old - depth), 0) / Blend : 0;
        var joined = MathF.Min(Reach, MathF.Max(old, depth) + near * near * Blend / 4);
        stored = (byte)Math.Clamp(Edge + joined * Step, 1, 255);
    }

    private static Vector3 Curve(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
        0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);

    /// <summary>A rectangle of cells. Right and top are exclusive.</summary>
    private readonly record struct Area(int Left, int Bottom, int Right, int Top)
    {
        public int Width => Right - Left;

        public static Area Of(Vector2 from, Vector2 to, int resolution)
        {
            (from, to) = (Vector2.Clamp(from, Vector2.Zero, new Vector2(resolution)), Vector2.Clamp(to, Vector2.Zero, new Vector2(resolution)));
            return new Area((int)from.X, (int)from.Y, (int)to.X, (int)to.Y);
        }
    }

    /// <summary>Depths of an area's cells inside of the shape that is being drawn.</summary>
    private readonly ref struct Stroke
    {
        private readonly float[] _depths;

        /// <param name="depths">Reused buffer, which grows to the largest area.</param>
        public Stroke(Area area, ref float[] depths)
        {
            var count = area.Width * (area.Top - area.Bottom);
            if (depths.Length < count)
                depths = new float[count];

            (Area, _depths) = (area, depths);
            Array.Fill(_depths, -Reach, 0, count);
        }

        public Area Area { get; }

        public ref float this[int column, int row] => ref _depths[(row - Area.Bottom) * Area.Width + column - Area.Left];
    }
}
