using System.Numerics;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>A thrown weapon on its way through the air, the ground that it threatens, and what it does there.</summary>
public sealed partial class ThrownRenderer : BaseRenderer
{
    [Field] private SceneObject _body = null!;
    [Field] private SceneObject _hint = null!;
    [Field] private PooledParticleSystem _impact = null!;
    [Field] private float _throwHeight = 3.2f;

    /// <summary>The share of the time that the flight takes; then the weapon lies there.</summary>
    [Field] private float _flightShare = 0.7f;

    /// <summary>Degrees by which it turns on its way.</summary>
    [Field] private float _turn = 720;

    private Vector2 _origin;
    private Vector2 _target;
    private float _flightSeconds;
    private float _seconds;

    /// <param name="origin">Who threw it stood there.</param>
    /// <param name="target">Where it comes down.</param>
    /// <param name="radius">How far it reaches there.</param>
    /// <param name="spawnTick">When it was thrown.</param>
    /// <param name="impactTick">When it does its work.</param>
    public void Setup(Vector2 origin, Vector2 target, float radius, int spawnTick, int impactTick)
    {
        (_origin, _target) = (origin, target);
        _flightSeconds = Math.Max(impactTick - spawnTick, 1) * _flightShare / GameConstants.TicksPerSecond;
        _seconds = (Tick - spawnTick) / (float)GameConstants.TicksPerSecond;
        _hint.Transform.LocalScale = new Vector3(radius, 1, radius);
        Fly();
    }

    public void Strike()
    {
        _body.SetActive(false);
        _hint.SetActive(false);
        _impact.Play();
    }

    protected override void LateUpdate()
    {
        if (!_body.ActiveSelf)
            return;

        _seconds += Runtime.Current.Time.Delta;
        Fly();
    }

    private void Fly()
    {
        var share = Math.Clamp(_seconds / _flightSeconds, 0, 1);
        var place = Vector2.Lerp(_origin, _target, share);
        var ahead = Rotation.YawOf((_target - _origin).ToVector3());
        _body.Transform.SetPose(new Vector3(place.X, 4 * share * (1 - share) * _throwHeight, place.Y), Rotation.Yaw(ahead + share * _turn));
    }
}
