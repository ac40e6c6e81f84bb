using System.Numerics;

namespace Game.Match.Visibility;

/// <summary>How far one can see in a direction.</summary>
/// <param name="End">Where sight ends, in the shape's own space.</param>
/// <param name="Uv">The place on a round texture.</param>
public readonly record struct SightRay(Vector3 End, Vector2 Uv);
