using System.Numerics;

namespace Engine.Animation;

/// <summary>The poses of one bone through a clip, in frames of equal length.</summary>
public sealed record BoneTrack(string Bone, BonePose[] Frames);

/// <summary>The weight of one blend shape through a clip, in frames of equal length.</summary>
public sealed record ShapeTrack(string Shape, float[] Frames);

/// <summary>The difference of a bone from its rest pose: rotation about its parent's axes, offset and scale.</summary>
public readonly record struct BonePose(Quaternion Turn, Vector3 Move, Vector3 Scale)
{
    public static BonePose Rest { get; } = new(Quaternion.Identity, Vector3.Zero, Vector3.One);

    internal static BonePose Between(in BonePose from, in BonePose to, float share) =>
        new(Quaternion.Lerp(from.Turn, to.Turn, share), Vector3.Lerp(from.Move, to.Move, share), Vector3.Lerp(from.Scale, to.Scale, share));
}
