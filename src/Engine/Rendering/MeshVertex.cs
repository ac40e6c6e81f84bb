using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>One vertex of a mesh, in the memory layout that the graphics device reads.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct MeshVertex
{
    public Vector3 Position;
    public Vector3 Normal;
    public Color32 Color;

    /// <summary>The second colour of a triangle that has two, on the other side of the sharp line where <see cref="Uv2"/>.X is 0.</summary>
    public Color32 Paint;

    public Vector2 Uv;

    /// <summary>
    /// Free for shaders; on sculpted models X is the distance to the border between two colours, and Y thins the outline. Z and W are
    /// <see cref="Color"/> and <see cref="Paint"/> of the model into which this one can turn.
    /// </summary>
    public Vector4 Uv2;

    public MeshVertex(Vector3 position, Vector3 normal, Color32 color, Vector2 uv = default)
    {
        Position = position;
        Normal = normal;
        Color = color;
        Uv = uv;
    }
}
