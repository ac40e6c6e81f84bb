using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>Knows how deep inside of paths, ponds and groves each place of the ground lies, for the "Ground" shader and for whoever asks.</summary>
public sealed class GroundMask
{
    /// <summary>Farther than this from an edge all places are alike.</summary>
    public const float Reach = 4;

    /// <summary>How softly shapes of one layer flow together, in units.</summary>
    private const float Blend = 0.8f;

    private const int CurveSteps = 6;

    private readonly Vector2 _min;
    private readonly Vector2 _cell;
    private readonly int _resolution;
    private readonly Vector4[] _depths;
    private readonly float[] _stroke;
    private Texture2D? _texture;

    /// <summary>Covers a rectangle of the ground, given in X and Z.</summary>
    public GroundMask(Vector2 min, Vector2 size, int resolution = 256)
    {
        (_min, _cell, _resolution) = (min, size / resolution, resolution);
        _depths = new Vector4[resolution * resolution];
        _stroke = new float[_depths.Length];
        Array.Fill(_depths, new Vector4(-Reach));
    }

    /// <summary>Draws a smooth band through points, each with X, Z and the band's radius there; a single point makes a round spot.</summary>
    public void Add(GroundLayer layer, params ReadOnlySpan<Vector3> points)
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var point in points)
        {
            // A curve may swing out a little beyond its points.
            var room = new Vector2(point.Z + Reach + 2);
            (min, max) = (Vector2.Min(min, point.AsVector2() - room), Vector2.Max(max, point.AsVector2() + room));
        }

        var (from, to) = (Vector2.Max(Vector2.Zero, (min - _min) / _cell), Vector2.Min(new Vector2(_resolution), (max - _min) / _cell));
        var (left, bottom, right, top) = ((int)from.X, (int)from.Y, (int)to.X, (int)to.Y);
        for (var row = bottom; row < top; row++)
            _stroke.AsSpan(row * _resolution + left, Math.Max(0, right - left)).Fill(-Reach);

        if (points.Length == 1)
            AddSegment(points[0], points[0]);

        for (var i = 1; i < points.Length; i++)
        {
            var (before, after) = (points[Math.Max(i - 2, 0)], points[Math.Min(i + 1, points.Length - 1)]);
            var start = points[i - 1];
            for (var step = 1; step <= CurveSteps; step++)
            {
                var end = Curve(before, points[i - 1], points[i], after, step / (float)CurveSteps);
                AddSegment(start, end);
                start = end;
            }
        }

        for (var row = bottom; row < top; row++)
        {
            for (var index = row * _resolution + left; index < row * _resolution + right; index++)
                Join(ref _depths[index], (int)layer, _stroke[index]);
        }
    }

    /// <summary>Covers all that lies outside of a rectangle with round corners.</summary>
    public void AddOutside(GroundLayer layer, Vector2 min, Vector2 max, float rounding)
    {
        var (center, half) = ((min + max) / 2, (max - min) / 2 - new Vector2(rounding));
        for (var i = 0; i < _depths.Length; i++)
        {
            var away = Vector2.Abs(PlaceOf(i) - center) - half;
            var depth = Vector2.Max(away, Vector2.Zero).Length() + MathF.Min(MathF.Max(away.X, away.Y), 0) - rounding;
            Join(ref _depths[i], (int)layer, Math.Clamp(depth, -Reach, Reach));
        }
    }

    /// <summary>How far inside of a layer's edge a place lies; negative outside.</summary>
    public float DepthAt(GroundLayer layer, Vector2 place)
    {
        var at = Vector2.Clamp((place - _min) / _cell - new Vector2(0.5f), Vector2.Zero, new Vector2(_resolution - 1.001f));
        var (column, row) = ((int)at.X, (int)at.Y);
        var index = row * _resolution + column;
        var low = Vector4.Lerp(_depths[index], _depths[index + 1], at.X - column);
        var high = Vector4.Lerp(_depths[index + _resolution], _depths[index + _resolution + 1], at.X - column);
        return Vector4.Lerp(low, high, at.Y - row)[(int)layer];
    }

    /// <summary>Gives the mask to a material that uses the "Ground" shader.</summary>
    public void Apply(Material material)
    {
        if (!_texture.Exists())
            _texture = Paint();

        material.SetTexture("_Mask", _texture);
        material.SetVector("_MaskArea", new Vector4(_min, _cell.X * _resolution, _cell.Y * _resolution));
    }

    private Texture2D Paint()
    {
        var texture = new Texture2D(_resolution, _resolution, TextureFormat.Vector4) { Name = "Ground mask" };
        MemoryMarshal.AsBytes(_depths.AsSpan()).CopyTo(texture.Pixels);

        texture.Changed();
        return texture;
    }

    private void AddSegment(Vector3 from, Vector3 to)
    {
        var (start, axis) = (from.AsVector2(), to.AsVector2() - from.AsVector2());
        var room = new Vector2(MathF.Max(from.Z, to.Z) + Reach);
        var low = (Vector2.Min(start, start + axis) - room - _min) / _cell;
        var high = (Vector2.Max(start, start + axis) + room - _min) / _cell;
        for (var row = Math.Max(0, (int)low.Y); row < Math.Min(_resolution, (int)high.Y + 1); row++)
        {
            for (var column = Math.Max(0, (int)low.X); column < Math.Min(_resolution, (int)high.X + 1); column++)
            {
                var index = row * _resolution + column;
                var away = PlaceOf(index) - start;
                var along = Math.Clamp(Vector2.Dot(away, axis) / MathF.Max(axis.LengthSquared(), 1e-6f), 0, 1);
                var depth = from.Z + (to.Z - from.Z) * along - (away - axis * along).Length();
                _stroke[index] = MathF.Max(_stroke[index], MathF.Min(depth, Reach));
            }
        }
    }

    private Vector2 PlaceOf(int index) => _min + (new Vector2(index % _resolution, index / _resolution) + new Vector2(0.5f)) * _cell;

    /// <summary>Where two edges meet they flow together.</summary>
    private static void Join(ref Vector4 depths, int layer, float depth)
    {
        var old = depths[layer];
        if (depth <= -Reach)
            return;

        var near = old > -Reach ? MathF.Max(Blend - MathF.Abs(old - depth), 0) / Blend : 0;
        depths[layer] = MathF.Min(Reach, MathF.Max(old, depth) + near * near * Blend / 4);
    }

    private static Vector3 Curve(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
        0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
}
