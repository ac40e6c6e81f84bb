using System.Numerics;

namespace Engine;

/// <summary>Tweens that move, turn and scale objects.</summary>
public static class TransformTweens
{
    private static readonly TweenProperty<Transform> Position = new(
        static transform => new Vector4(transform.Position, 0),
        static (transform, value) => transform.Position = value.AsVector3());

    private static readonly TweenProperty<Transform> LocalPosition = new(
        static transform => new Vector4(transform.LocalPosition, 0),
        static (transform, value) => transform.LocalPosition = value.AsVector3());

    private static readonly TweenProperty<Transform> LocalScale = new(
        static transform => new Vector4(transform.LocalScale, 0),
        static (transform, value) => transform.LocalScale = value.AsVector3());

    private static readonly TweenProperty<Transform> LocalAngles = new(
        static transform => new Vector4(transform.LocalEulerAngles, 0),
        static (transform, value) => transform.LocalEulerAngles = value.AsVector3());

    private static readonly TweenProperty<Transform> Turn = new TurnProperty();

    public static Tween TweenMove(this Transform transform, Vector3 to, float duration) =>
        Tween.To(transform, Position, new Vector4(to, 0), duration);

    public static Tween TweenLocalMove(this Transform transform, Vector3 to, float duration) =>
        Tween.To(transform, LocalPosition, new Vector4(to, 0), duration);

    public static Tween TweenScale(this Transform transform, Vector3 to, float duration) =>
        Tween.To(transform, LocalScale, new Vector4(to, 0), duration);

    public static Tween TweenScale(this Transform transform, float to, float duration) =>
        transform.TweenScale(new Vector3(to), duration);

    /// <summary>Rotates by degrees about the object's own axes, also by more than a full turn.</summary>
    public static Tween TweenTurn(this Transform transform, Vector3 degrees, float duration) =>
        Tween.To(transform, Turn, new Vector4(degrees, 0), duration);

    public static Tween PunchPosition(this Transform transform, Vector3 strength, float duration, int vibrations = 10, float elasticity = 1) =>
        Tween.Punch(transform, LocalPosition, new Vector4(strength, 0), duration, vibrations, elasticity);

    public static Tween PunchScale(this Transform transform, Vector3 strength, float duration, int vibrations = 10, float elasticity = 1) =>
        Tween.Punch(transform, LocalScale, new Vector4(strength, 0), duration, vibrations, elasticity);

    public static Tween PunchAngles(this Transform transform, Vector3 degrees, float duration, int vibrations = 10, float elasticity = 1) =>
        Tween.Punch(transform, LocalAngles, new Vector4(degrees, 0), duration, vibrations, elasticity);

    public static Tween ShakePosition(this Transform transform, Vector3 strength, float duration, int vibrations = 10, float randomness = 90, bool fadeOut = true) =>
        Tween.Shake(transform, LocalPosition, new Vector4(strength, 0), duration, vibrations, randomness, fadeOut);

    public static Tween ShakeScale(this Transform transform, Vector3 strength, float duration, int vibrations = 10, float randomness = 90, bool fadeOut = true) =>
        Tween.Shake(transform, LocalScale, new Vector4(strength, 0), duration, vibrations, randomness, fadeOut);

    public static Tween ShakeAngles(this Transform transform, Vector3 degrees, float duration, int vibrations = 10, float randomness = 90, bool fadeOut = true) =>
        Tween.Shake(transform, LocalAngles, new Vector4(degrees, 0), duration, vibrations, randomness, fadeOut);
}
