using System.Numerics;

namespace Engine.Animation;

/// <summary>A movement without keys, added to what the keys say: a swing, or a restless drift.</summary>
/// <param name="Cycles">How often it swings, or takes another direction, in the length of the clip.</param>
/// <param name="Phase">The share of a swing by which it is ahead; the seed of a drift.</param>
public sealed record PoseWave(bool Drifts, int Cycles, float Phase, Dictionary<PoseTarget, Vector3> Values);
