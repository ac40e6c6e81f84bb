using System.Numerics;

namespace Game.Match.Visibility;

/// <summary>The end of the visible area in one direction.</summary>
/// <param name="End">The end of the ray, in the local space of the shape.</param>
/// <param name="Uv">The position on a round texture.</param>
/// <param name="IsFree">Whether no obstacle blocks the ray.</param>
public readonly record struct SightRay(Vector3 End, Vector2 Uv, bool IsFree);
