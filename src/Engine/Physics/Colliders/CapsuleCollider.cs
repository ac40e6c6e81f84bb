using System.Numerics;

namespace Engine.Physics;

/// <summary>A capsule along its object's own vertical axis: the shape of characters.</summary>
public sealed partial class CapsuleCollider : Collider
{
    [Field] private float _radius = 0.5f;
    [Field] private float _height = 2;

    public float Radius
    {
        get => _radius;
        set
        {
            _radius = value;
            Change();
        }
    }

    /// <summary>The whole length, with both caps; never less than the width.</summary>
    public float Height
    {
        get => _height;
        set
        {
            _height = value;
            Change();
        }
    }

    private protected override RoundedBox Place(in Matrix4x4 toWorld)
    {
        var scale = RoundedBox.ScaleOf(toWorld);
        var radius = MathF.Abs(_radius) * MathF.Max(scale.X, scale.Z);
        var line = MathF.Max(0, MathF.Abs(_height) * scale.Y * 0.5f - radius);
        return RoundedBox.Placed(toWorld, Center, new Vector3(0, line, 0), radius);
    }
}
