using System.Numerics;

namespace Engine.Sculpting;

/// <summary>The bare surface of a body: points, directions away from it, and triangles.</summary>
internal sealed record Surface(Vector3[] Positions, Vector3[] Normals, List<int> Triangles);
