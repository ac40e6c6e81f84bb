using System.Numerics;

namespace Game.Match.Arena;

/// <summary>Turns an eye in random directions.</summary>
public sealed partial class HalloweenEyeMovement : Behaviour, IOrnament
{
    [Dependency] private static partial RandomSource Random { get; }

    /// <summary>Maximum angle in degrees.</summary>
    [Field] private float _maxRotation = 30;
    [Field] private float _movementDuration = 0.2f;

    /// <summary>Seconds between two movements.</summary>
    [Field] private float _minDelay = 0.6f;
    [Field] private float _maxDelay = 2.4f;

    protected override void Start() => StartRoutine(UpdatePosition());

    private IEnumerable<Wait> UpdatePosition()
    {
        while (true)
        {
            var way = new Vector2(Draw(-1, 1), Draw(-1, 1));
            way = way.Length() > 0.00001f ? Vector2.Normalize(way) * Draw(0, _maxRotation) : Vector2.Zero;
            var (from, to) = (Transform.LocalRotation, Rotation.FromEuler(way.X, way.Y, 0));
            Tween.Value(0, 1, _movementDuration, share => Transform.LocalRotation = Quaternion.Slerp(from, to, share)).For(this);
            yield return Wait.Seconds(Draw(_minDelay, _maxDelay));
        }
    }

    private static float Draw(float low, float high) => low + (high - low) * (float)Random.NextDouble();
}
