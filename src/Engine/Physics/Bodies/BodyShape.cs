using System.Numerics;

namespace Engine.Physics;

/// <summary>The upright cylinder that stands for a body in collisions, relative to the body's position.</summary>
internal readonly record struct BodyShape(Collider? Collider, Vector2 Offset, float Radius, float Low, float High)
{
    public static BodyShape Of(Rigidbody body)
    {
        foreach (var collider in body.Colliders)
        {
            if (collider.IsTrigger)
                continue;

            var shape = collider.ShapeOnBody;
            var box = shape.Bounds;
            var radius = shape.Radius + MathF.Max(shape.Half.X, shape.Half.Z);
            // Objects below the feet carry the body and never block it, so the cylinder starts at the feet.
            return new BodyShape(collider, shape.Center.OnGround(), radius, MathF.Max(0, box.Min.Y), box.Max.Y);
        }

        return default;
    }
}
