using System.Numerics;

namespace Engine.Navigation;

/// <summary>The triangles of a navigation mesh.</summary>
/// <param name="Vertices">The corners, in the world.</param>
/// <param name="Indices">Three corners for each triangle, counter-clockwise seen from above with +Z pointing up.</param>
/// <param name="Areas">The area type of each triangle; 0 is ordinary walkable ground.</param>
public sealed record NavigationTriangulation(Vector3[] Vertices, int[] Indices, int[] Areas);
