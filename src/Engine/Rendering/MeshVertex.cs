using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>One corner of a mesh, laid out as the graphics device reads it.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct MeshVertex
{
    public Vector3 Position;
    public Vector3 Normal;
    public Color32 Color;

    /// <summary>Colour beyond a crisp border that runs through the triangle where <see cref="Uv2"/>.X is zero.</summary>
    public Color32 Paint;

    public Vector2 Uv;

    /// <summary>Free for shaders; on sculpted models X is the distance to the paint border and Y thins the outline.</summary>
    public Vector4 Uv2;

    public MeshVertex(Vector3 position, Vector3 normal, Color32 color, Vector2 uv = default)
    {
        Position = position;
        Normal = normal;
        Color = color;
        Uv = uv;
    }
}
