using System.Numerics;

namespace Engine.Physics;

/// <summary>A capsule along its object's vertical axis: the shape of characters.</summary>
[Reusable]
public sealed partial class CapsuleCollider : Collider
{
    [Field] public partial float Radius { get; set; } = 0.5f;

    /// <summary>The total length including both caps; never less than the width.</summary>
    [Field] public partial float Height { get; set; } = 2;

    private protected override RoundedBox Place(in Matrix4x4 toWorld)
    {
        var scale = RoundedBox.ScaleOf(toWorld);
        var radius = MathF.Abs(Radius) * MathF.Max(scale.X, scale.Z);
        var line = MathF.Max(0, MathF.Abs(Height) * scale.Y * 0.5f - radius);
        return RoundedBox.Placed(toWorld, Center, new Vector3(0, line, 0), radius);
    }
}
