/*
 * Turns match events such as explosions, heavy hits, water and spear attacks into short camera
 * movements. The handlers call Shake or Punch, and each of these runs a tween that writes to a
 * vector of its own, so a shake and a punch can overlap. A new effect replaces a running one of
 * the same kind, even a stronger one.
 */
using System.Numerics;
using Game.Match.Health;

namespace Game.Match.Cameras;

public sealed partial class GameplayCameraController
{
    private const int ShakeVibrato = 15;
    private const int ShakeRandomness = 45;
    private const float ExplosionReach = 15;

    /// <summary>
    /// Tweens work on four components; the fourth is only padding and is dropped on the way back.
    /// </summary>
    private static readonly TweenProperty<GameplayCameraController> ShakeScreenProperty = new(
        static camera => new Vector4(camera._shakeScreenVector, 0), static (camera, value) => camera._shakeScreenVector = value.AsVector3());

    private static readonly TweenProperty<GameplayCameraController> PunchScreenProperty = new(
        static camera => new Vector4(camera._punchScreenVector, 0), static (camera, value) => camera._punchScreenVector = value.AsVector3());

    private Vector3 _shakeScreenVector;
    private Vector3 _punchScreenVector;
    private Tween _shakeAnimation;
    private Tween _punchAnimation;

    public Vector3 ShakeScreenVector => _shakeScreenVector;

    /// <summary>The camera shakes less while the player stands still.</summary>
    private float MovementFactor => Math.Clamp(_movementVector.Length(), 0.6f, 1);

    public void Shake(float duration, float strength, float delay)
    {
        // Two live tweens would write to the same vector, and a killed one may leave an offset
        // behind, hence the reset.
        _shakeAnimation.Kill();
        _shakeScreenVector = Vector3.Zero;
        var reach = MovementFactor * strength;
        _shakeAnimation = Tween.Shake(this, ShakeScreenProperty, new Vector4(reach, reach, 0, 0), duration, ShakeVibrato, ShakeRandomness).Delay(delay);
    }

    /// <summary>Pushes the camera in one direction and lets it swing back.</summary>
    public void Punch(float duration, float strength, Vector3 direction, float delay)
    {
        _punchAnimation.Kill();
        _punchScreenVector = Vector3.Zero;
        // Normalizing a zero vector would give NaN. The running punch has already ended by then.
        if (direction == Vector3.Zero)
            return;

        var push = Vector3.Normalize(direction) * (MovementFactor * strength);
        _punchAnimation = Tween.Punch(this, PunchScreenProperty, new Vector4(push, 0), duration, vibrations: 0, elasticity: 0).Delay(delay);
    }

    public void OnExplosion(Vector3 position, int damage)
    {
        // Strength falls linearly with distance: 0.8 at the player, 0.4 at 7.5 units, 0 from 15
        // units on.
        if (_mainPlayerTransform.Exists() && IsInView(position))
            Shake(0.4f, 0.8f * (1 - MathF.Min(Vector3.Distance(PlayerPosition, position) / ExplosionReach, 1)), 0);
    }

    public void TakeDamage(int amount, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        // Damage changes only the duration: 300 gives 0.16 seconds, 500 or more gives 0.2.
        if (amount > 100)
            Shake(Math.Min(amount, 500) / 5000f + 0.1f, 0.25f, 0);
    }

    public void OnEnterWater() => Punch(0.15f, 0.7f, -Vector3.UnitY, 0);

    public void OnLeaveWater() => Punch(0.15f, 0.7f, Vector3.UnitY, 0);

    public void OnUnderwaterEnter() => Punch(0.15f, 1, -Vector3.UnitY, 0);

    public void OnUnderwaterLeave() => Punch(0.15f, 1, Vector3.UnitY, 0);

    public void OnInsideBarrelBreak() => Punch(0.15f, 0.5f, Vector3.UnitY, 0);

    /// <summary>
    /// Without a player the direction is zero, so no push starts.
    /// </summary>
    public void OnMeleeSpear() => Punch(0.2f, 2, _mainPlayerTransform.Exists() ? _mainPlayerTransform.Forward : Vector3.Zero, 0.05f);

    public void OnRoundSpear() => Shake(0.25f, 0.4f, 0);
}
