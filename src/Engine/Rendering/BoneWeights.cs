using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>The up to four bones that move a vertex, with weights that add up to 255.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct BoneWeights
{
    public byte Bone0, Bone1, Bone2, Bone3;
    public byte Weight0, Weight1, Weight2, Weight3;
}
