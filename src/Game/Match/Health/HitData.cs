using System.Numerics;

namespace Game.Match.Health;

/// <summary>A hit as it reaches whoever was hit.</summary>
/// <param name="HitId">The attack that it belongs to.</param>
/// <param name="Direction">Where the hit pushes.</param>
/// <param name="KnockBackForce">How hard it pushes.</param>
public readonly record struct HitData(int HitId, Vector3 Direction, float KnockBackForce);
