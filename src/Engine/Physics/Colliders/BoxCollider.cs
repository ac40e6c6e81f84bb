using System.Numerics;

namespace Engine.Physics;

/// <summary>A box that rotates and scales with its object.</summary>
[Reusable]
public sealed partial class BoxCollider : Collider
{
    /// <summary>The edge lengths, in the object's local space.</summary>
    [Field] public partial Vector3 Size { get; set; } = Vector3.One;

    private protected override RoundedBox Place(in Matrix4x4 toWorld) =>
        RoundedBox.Placed(toWorld, Center, Vector3.Abs(Size) * 0.5f * RoundedBox.ScaleOf(toWorld), 0);
}
