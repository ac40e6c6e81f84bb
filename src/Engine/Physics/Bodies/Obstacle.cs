using System.Numerics;

namespace Engine.Physics;

/// <summary>What one collider blocks on the ground: a convex outline with a rounded rim.</summary>
/// <remarks>One corner makes a disc, two make a line.</remarks>
internal readonly record struct Obstacle(int First, int Count, float Radius, Vector2 Min, Vector2 Max);
