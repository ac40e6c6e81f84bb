using System.Numerics;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>A thrown weapon on its way through the air, the ground that it threatens, and what it does there.</summary>
public sealed partial class ThrownRenderer : BaseRenderer
{
    private static readonly Color Threat = new(1, 0.3f, 0.22f, 0.9f);
    private static readonly Color Friendly = new(1, 1, 1, 0.8f);

    [Field] private SceneObject _body = null!;
    [Field] private GroundHint _hint = null!;
    [Field] private PooledParticleSystem? _impact;
    [Field] private float _throwHeight = 3.2f;

    /// <summary>The share of the time that the flight takes; then the weapon lies there.</summary>
    [Field] private float _flightShare = 0.7f;

    /// <summary>Degrees by which it turns on its way.</summary>
    [Field] private float _turn = 720;

    /// <summary>It hops that high, again and again lower, until it lies.</summary>
    [Field] private float _bounce;

    private Vector2 _origin;
    private Vector2 _target;
    private Color _color;
    private float _totalSeconds;
    private float _seconds;

    /// <param name="origin">Who threw it stood there.</param>
    /// <param name="target">Where it comes down.</param>
    /// <param name="center">The middle of the threatened ground.</param>
    /// <param name="radius">How far that reaches.</param>
    /// <param name="spawnTick">When it was thrown.</param>
    /// <param name="impactTick">When it does its work.</param>
    /// <param name="isFriendly">It spares the player of this program.</param>
    public void Setup(Vector2 origin, Vector2 target, Vector2 center, float radius, int spawnTick, int impactTick, bool isFriendly)
    {
        (_origin, _target, _color) = (origin, target, isFriendly ? Friendly : Threat);
        _totalSeconds = Math.Max(impactTick - spawnTick, 1) / (float)GameConstants.TicksPerSecond;
        _seconds = (Tick - spawnTick) / (float)GameConstants.TicksPerSecond;
        _body.SetActive(true);
        _hint.ShowCircle(center.ToVector3(), radius);
        Fly();
    }

    public void Strike()
    {
        _body.SetActive(false);
        _hint.Hide();
        if (_impact.Exists())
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
        _hint.Paint(_color, Math.Clamp(_seconds / _totalSeconds, 0, 1));
        var share = Math.Clamp(_seconds / (_totalSeconds * _flightShare), 0, 1);
        var place = Vector2.Lerp(_origin, _target, share);
        var height = 4 * share * (1 - share) * _throwHeight;
        if (share == 1 && _bounce > 0)
        {
            var rest = _seconds / _totalSeconds - _flightShare;
            height = MathF.Abs(MathF.Sin(rest * 22)) * _bounce * MathF.Exp(-rest * 9);
        }

        var ahead = Rotation.YawOf((_target - _origin).ToVector3());
        _body.Transform.SetPose(new Vector3(place.X, height, place.Y), Rotation.Yaw(ahead + share * _turn));
    }
}
