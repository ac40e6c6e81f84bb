using System.Numerics;

namespace Engine.Rendering;

/// <summary>Named offsets of a mesh's vertices, added by a weight.</summary>
public sealed record BlendShape(string Name, Vector3[] PositionOffsets, Vector3[]? NormalOffsets = null);
