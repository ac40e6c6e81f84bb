using System.Numerics;

namespace Engine.Physics;

/// <summary>A sphere; it stays round and takes the largest scale of its object.</summary>
public sealed partial class SphereCollider : Collider
{
    [Field] private float _radius = 0.5f;

    public float Radius
    {
        get => _radius;
        set
        {
            _radius = value;
            Change();
        }
    }

    private protected override RoundedBox Place(in Matrix4x4 toWorld)
    {
        var scale = RoundedBox.ScaleOf(toWorld);
        return RoundedBox.Placed(toWorld, Center, Vector3.Zero, MathF.Abs(_radius) * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)));
    }
}
