using System.Numerics;

namespace Engine.Animation;

/// <summary>A value over normalised time for one axis of a bone's channel, added to what the keys say.</summary>
public sealed record PoseCurve(PoseTarget Target, Vector3 Axis, AnimationCurve Curve);
