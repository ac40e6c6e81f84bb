/*
 * Animates a thrown bomb from origin to target, then swaps it for an explosion. Setup has to run
 * first, since LateUpdate computes the flight from the properties stored there. Explode hides the
 * body, which also ends the work of LateUpdate.
 */
using System.Numerics;
using Engine;
using Game.Foundation;
using Game.Match.Core;
using Game.Presentation.Effects;

namespace Game.Presentation.Attacks;

/// <summary>A bomb on its way through the air, the ground that it threatens, and its end.</summary>
public sealed partial class TimeBombRenderer : BaseRenderer
{
    private const float ThrowHeight = 3.2f;

    /// <summary>The share of the time that the throw takes; then the bomb lies there.</summary>
    private const float ThrowShare = 0.7f;

    private const float TurnsPerThrow = 2;

    [Field] private SceneObject _body = null!;
    [Field] private SceneObject _hint = null!;
    [Field] private PooledParticleSystem _explosion = null!;

    private TimeBombProperties _bomb;
    private float _seconds;

    public void Setup(TimeBombProperties bomb)
    {
        _bomb = bomb;
        // Counts the ticks since the spawn, so a bomb that is shown late continues where it should
        // be by now.
        _seconds = (Tick - bomb.SpawnTick) / (float)GameConstants.TicksPerSecond;
        _hint.Transform.LocalScale = new Vector3(bomb.Radius, 1, bomb.Radius);
        Fly(0);
    }

    public void Explode()
    {
        _body.SetActive(false);
        _hint.SetActive(false);
        _explosion.Play();
    }

    protected override void LateUpdate()
    {
        if (!_body.ActiveSelf)
            return;

        _seconds += Runtime.Current.Time.Delta;
        // At least one tick, or the division below could be by zero. A fuse of 2 seconds gives a
        // throw of 1.4.
        var fuse = Math.Max(_bomb.ExplosionTick - _bomb.SpawnTick, 1) / (float)GameConstants.TicksPerSecond;
        Fly(Math.Clamp(_seconds / (fuse * ThrowShare), 0, 1));
    }

    private void Fly(float share)
    {
        var place = Vector2.Lerp(_bomb.Origin, _bomb.Target, share);
        // A parabola: 0 at both ends, 2.4 at a quarter of the way and the full 3.2 halfway.
        var height = 4 * share * (1 - share) * ThrowHeight;
        _body.Transform.SetPose(new Vector3(place.X, height, place.Y), Rotation.Yaw(share * 360 * TurnsPerThrow));
    }
}
