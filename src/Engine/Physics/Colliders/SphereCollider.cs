using System.Numerics;

namespace Engine.Physics;

/// <summary>A sphere. If its object is scaled unevenly, the sphere uses the largest scale.</summary>
[Reusable]
public sealed partial class SphereCollider : Collider
{
    [Field] public partial float Radius { get; set; } = 0.5f;

    private protected override RoundedBox Place(in Matrix4x4 toWorld)
    {
        var scale = RoundedBox.ScaleOf(toWorld);
        return RoundedBox.Placed(toWorld, Center, Vector3.Zero, MathF.Abs(Radius) * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)));
    }
}
