using System.Numerics;

namespace Engine.Physics;

/// <summary>A box that turns and stretches with its object.</summary>
public sealed partial class BoxCollider : Collider
{
    [Field] private Vector3 _size = Vector3.One;

    /// <summary>The edge lengths, in the object's own space.</summary>
    public Vector3 Size
    {
        get => _size;
        set
        {
            _size = value;
            Change();
        }
    }

    private protected override RoundedBox Place(in Matrix4x4 toWorld) =>
        RoundedBox.Placed(toWorld, Center, Vector3.Abs(_size) * 0.5f * RoundedBox.ScaleOf(toWorld), 0);
}
