using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>A named set of offsets that can be added to a mesh's vertices by a weight.</summary>
public sealed record BlendShape(string Name, Vector3[] PositionOffsets, Vector3[]? NormalOffsets = null);

/// <summary>The first three columns of the matrix that moves vertices from the mesh's rest pose to the world.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly struct BoneMatrix(in Matrix4x4 matrix)
{
    public readonly Vector4 X = new(matrix.M11, matrix.M21, matrix.M31, matrix.M41);
    public readonly Vector4 Y = new(matrix.M12, matrix.M22, matrix.M32, matrix.M42);
    public readonly Vector4 Z = new(matrix.M13, matrix.M23, matrix.M33, matrix.M43);
}

/// <summary>The up to four bones that move a vertex, with weights that add up to 255.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct BoneWeights
{
    public byte Bone0, Bone1, Bone2, Bone3;
    public byte Weight0, Weight1, Weight2, Weight3;
}

/// <summary>A range of a mesh's indices that is drawn with its own material.</summary>
public readonly record struct SubMesh(int FirstIndex, int IndexCount);
