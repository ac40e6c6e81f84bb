using System.Numerics;

namespace Engine.Animation;

/// <summary>Values that the body reaches at a normalised time; what a key leaves out goes on its way between other keys.</summary>
/// <param name="Ease">How the way from the previous key is covered; none for one smooth way through all keys.</param>
public sealed record PoseKey(float Time, Ease? Ease, Dictionary<PoseTarget, Vector3> Values);

/// <summary>A value over normalised time for one axis of a bone's channel, added to what the keys say.</summary>
public sealed record PoseCurve(PoseTarget Target, Vector3 Axis, AnimationCurve Curve);

/// <summary>A movement without keys, added to what the keys say: a swing, or a restless drift.</summary>
/// <param name="Cycles">How often it swings, or takes another direction, in the length of the clip.</param>
/// <param name="Phase">The share of a swing by which it is ahead; the seed of a drift.</param>
public sealed record PoseWave(bool Drifts, int Cycles, float Phase, Dictionary<PoseTarget, Vector3> Values);
