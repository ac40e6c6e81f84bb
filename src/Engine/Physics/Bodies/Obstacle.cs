using System.Numerics;

namespace Engine.Physics;

/// <summary>The area on the ground that one collider blocks: a convex outline with a rounded rim.</summary>
/// <remarks>An outline of one corner is a disc, an outline of two corners is a line.</remarks>
internal readonly record struct Obstacle(int First, int Count, float Radius, Vector2 Min, Vector2 Max);
