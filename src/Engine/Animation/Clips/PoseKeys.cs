using System.Numerics;

namespace Engine.Animation;

/// <summary>The pose at a normalised time. Bones that a key leaves out are interpolated between the keys that name them.</summary>
/// <param name="Ease">The easing from the previous key; null for one smooth curve through all keys.</param>
public sealed record PoseKey(float Time, Ease? Ease, Dictionary<PoseTarget, Vector3> Values);

/// <summary>A curve over normalised time for one axis of a bone's channel, added to the keyed pose.</summary>
public sealed record PoseCurve(PoseTarget Target, Vector3 Axis, AnimationCurve Curve);

/// <summary>A repeating movement without keys, added to the keyed pose: a sine wave, or a random drift.</summary>
/// <param name="Cycles">How often the wave repeats, or the drift changes direction, in the length of the clip.</param>
/// <param name="Phase">How far the wave is ahead, as a share of one cycle; for a drift, its random seed.</param>
public sealed record PoseWave(bool Drifts, int Cycles, float Phase, Dictionary<PoseTarget, Vector3> Values);
