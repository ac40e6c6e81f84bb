using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>The data that the device reads for each drawn instance of a mesh.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct InstanceData
{
    /// <summary>The first three columns of the matrix from the mesh to the world.</summary>
    public Vector4 X, Y, Z;

    public Vector4 Color;

    /// <summary>Index of the first bone or -1, opacity, and 1 if the instance receives shadows.</summary>
    public Vector4 Options;

    public InstanceData(in Matrix4x4 matrix, Vector4 color, float opacity, bool receivesShadows, int firstBone = -1)
    {
        X = new Vector4(matrix.M11, matrix.M21, matrix.M31, matrix.M41);
        Y = new Vector4(matrix.M12, matrix.M22, matrix.M32, matrix.M42);
        Z = new Vector4(matrix.M13, matrix.M23, matrix.M33, matrix.M43);
        Color = color;
        Options = new Vector4(firstBone, opacity, receivesShadows ? 1 : 0, 0);
    }
}
