using System.Numerics;

namespace Engine.Animation;

/// <summary>Values that the body reaches at a normalised time; what a key leaves out goes on its way between other keys.</summary>
/// <param name="Ease">How the way from the previous key is covered; none for one smooth way through all keys.</param>
public sealed record PoseKey(float Time, Ease? Ease, Dictionary<PoseTarget, Vector3> Values);
