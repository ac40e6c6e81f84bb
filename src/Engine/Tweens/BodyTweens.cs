using System.Numerics;
using Engine.Physics;

namespace Engine;

/// <summary>Tweens that move physics bodies; the body is their target.</summary>
public static class BodyTweens
{
    private static readonly TweenProperty<Rigidbody> Position = new(
        static body => new Vector4(body.Position, 0),
        static (body, value) => body.Position = value.AsVector3());

    /// <summary>Moves a body; the transform of a dynamic body follows in the next physics step.</summary>
    public static Tween TweenMove(this Rigidbody body, Vector3 to, float duration) =>
        Tween.To(body, Position, new Vector4(to, 0), duration);
}
