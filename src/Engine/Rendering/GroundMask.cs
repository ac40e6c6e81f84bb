using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>Paints paths and ponds for the "Ground" shader: stores how far each place lies from their edges.</summary>
public sealed class GroundMask
{
    private readonly Vector2 _min;
    private readonly Vector2 _size;
    private readonly int _resolution;
    private readonly float[] _paths;
    private readonly float[] _ponds;

    /// <summary>Covers a rectangle of the ground, given in X and Z.</summary>
    public GroundMask(Vector2 min, Vector2 size, int resolution = 256)
    {
        (_min, _size, _resolution) = (min, size, resolution);
        _paths = new float[resolution * resolution];
        _ponds = new float[resolution * resolution];
        Array.Fill(_paths, float.MaxValue);
        Array.Fill(_ponds, float.MaxValue);
    }

    /// <summary>Draws a path of a width through points.</summary>
    public void AddPath(float width, params ReadOnlySpan<Vector2> points)
    {
        for (var i = 1; i < points.Length; i++)
        {
            var (from, axis) = (points[i - 1], points[i] - points[i - 1]);
            Add(_paths, place =>
            {
                var along = Math.Clamp(Vector2.Dot(place - from, axis) / MathF.Max(axis.LengthSquared(), 1e-6f), 0, 1);
                return Vector2.Distance(place, from + axis * along) - width / 2;
            });
        }
    }

    /// <summary>Adds a round pond; overlapping ones flow together.</summary>
    public void AddPond(Vector2 center, Vector2 radii) => Add(_ponds, place =>
    {
        var scaled = (place - center) / radii;
        return (scaled.Length() - 1) * MathF.Min(radii.X, radii.Y);
    });

    /// <summary>Gives the mask to a material that uses the "Ground" shader.</summary>
    public void Apply(Material material)
    {
        var texture = new Texture2D(_resolution, _resolution, TextureFormat.Vector4) { Name = "Ground mask" };
        var pixels = MemoryMarshal.Cast<byte, Vector4>(texture.Pixels);
        for (var i = 0; i < _paths.Length; i++)
            pixels[i] = new Vector4(Depth(_paths[i]), Depth(_ponds[i]), 0, 0);

        texture.Changed();
        material.SetTexture("_Mask", texture);
        material.SetVector("_MaskArea", new Vector4(_min, _size.X, _size.Y));
    }

    private void Add(float[] field, Func<Vector2, float> distance)
    {
        const float blend = 0.8f;
        for (var i = 0; i < field.Length; i++)
        {
            var place = _min + (new Vector2(i % _resolution, i / _resolution) + new Vector2(0.5f)) * _size / _resolution;
            var (old, own) = (field[i], distance(place));
            var near = MathF.Max(blend - MathF.Abs(old - own), 0) / blend;
            field[i] = MathF.Min(old, own) - near * near * blend / 4;
        }
    }

    /// <summary>How far inside of an edge a place lies, within the few units that the shader cares about; 0 is farthest out.</summary>
    private static float Depth(float distance) => Math.Clamp(4 - distance, 0, 8);
}
