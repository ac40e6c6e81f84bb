/*
 * Moves the ball along an arc from Setup's start point to the ground, then swaps it for the splash
 * and destroys itself 1.5 seconds later. Until Setup has given it a duration, LateUpdate does
 * nothing.
 */
using System.Numerics;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Shows a ball of water that flies in an arc and splashes.</summary>
public sealed partial class WaterGunRenderer : BaseRenderer
{
    private const float SecondsOfSplash = 1.5f;

    [Field] private SceneObject _projectile = null!;

    /// <summary>Effect of the splash, drawn for a radius of two world units.</summary>
    [Field] private PooledParticleSystem _impact = null!;

    [Field] private SoundEvent _splash;

    [Field] private float _jumpPower = 2.5f;

    private Vector3 _from;
    private Vector3 _to;
    private float _duration;
    private float _seconds;
    private bool _hasLanded;

    /// <summary>
    /// The minimum duration keeps the division in LateUpdate away from zero for a shot at the
    /// elephant's feet. LateUpdate is called directly so that the ball is in place at once.
    /// </summary>
    public void Setup(Vector3 from, Vector3 to, float seconds, float radius)
    {
        (_from, _to, _duration) = (from, to with { Y = 0 }, MathF.Max(seconds, 0.05f));
        _impact.Transform.LocalScale = new Vector3(radius / 2);
        LateUpdate();
    }

    protected override void LateUpdate()
    {
        if (_duration <= 0)
            return;

        _seconds += Runtime.Current.Time.Delta;
        var share = MathF.Min(_seconds / _duration, 1);
        // The added height is zero at both ends and reaches _jumpPower halfway: 4 * 2.5 * 0.5 *
        // 0.5 = 2.5.
        Transform.Position = Vector3.Lerp(_from, _to, share) + new Vector3(0, 4 * _jumpPower * share * (1 - share), 0);
        if (share < 1)
            return;

        if (!_hasLanded)
        {
            _hasLanded = true;
            _projectile.SetActive(false);
            _impact.Play();
            _splash.Play(SceneObject);
        }
        else if (_seconds > _duration + SecondsOfSplash)
        {
            SceneObject.Destroy();
        }
    }
}
