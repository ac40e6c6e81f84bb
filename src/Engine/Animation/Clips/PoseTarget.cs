using System.Numerics;

namespace Engine.Animation;

/// <summary>One channel of one bone, for which a clip holds values.</summary>
public readonly record struct PoseTarget(string Bone, PoseChannel Channel)
{
    public Vector3 Rest => Channel == PoseChannel.Scale ? Vector3.One : Vector3.Zero;

    /// <summary>The same channel on the other side of the body.</summary>
    public PoseTarget Mirrored => this with { Bone = OtherSide(Bone) };

    public Vector3 Mirror(Vector3 value) => Channel switch
    {
        PoseChannel.Turn or PoseChannel.Facing => new Vector3(value.X, -value.Y, -value.Z),
        PoseChannel.Move => value with { X = -value.X },
        _ => value,
    };

    private static string OtherSide(string bone) => bone[^1] switch
    {
        'L' => bone[..^1] + 'R',
        'R' => bone[..^1] + 'L',
        _ => bone,
    };
}
