using System.Numerics;

namespace Engine.Sculpting;

/// <summary>The mesh of a body before it is coloured: points, normals and triangles.</summary>
internal sealed record Surface(Vector3[] Positions, Vector3[] Normals, List<int> Triangles);
