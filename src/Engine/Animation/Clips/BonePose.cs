using System.Numerics;

namespace Engine.Animation;

/// <summary>How a bone differs from its resting place: turned about its parent's axes, moved and stretched.</summary>
public readonly record struct BonePose(Quaternion Turn, Vector3 Move, Vector3 Scale)
{
    public static BonePose Rest { get; } = new(Quaternion.Identity, Vector3.Zero, Vector3.One);

    internal static BonePose Between(in BonePose from, in BonePose to, float share) =>
        new(Quaternion.Lerp(from.Turn, to.Turn, share), Vector3.Lerp(from.Move, to.Move, share), Vector3.Lerp(from.Scale, to.Scale, share));
}
