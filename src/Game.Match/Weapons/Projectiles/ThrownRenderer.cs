using System.Numerics;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>A thrown weapon on its way through the air, the ground that it threatens, and what it does there.</summary>
public sealed partial class ThrownRenderer : BaseRenderer
{
    [Field] private SceneObject _body = null!;
    [Field] private GroundHint _hint = null!;
    [Field] private PooledParticleSystem? _impact;
    [Field] private float _throwHeight = 3.2f;

    /// <summary>The share of the time that the flight takes; then the weapon lies there.</summary>
    [Field] private float _flightShare = 0.7f;

    /// <summary>Degrees by which it turns on its way.</summary>
    [Field] private float _turn = 720;

    /// <summary>It touches down before it arrives, and hops on.</summary>
    [Field] private bool _hops;

    [Field] private PooledParticleSystem? _dust;
    [Field] private PooledParticleSystem? _splash;

    /// <summary>Its tip leads the way.</summary>
    [Field] private bool _pointsAhead;

    /// <summary>It stays in the ground where it came down.</summary>
    [Field] private bool _sticks;

    /// <summary>Comes down with those of unique weapons.</summary>
    [Field] private PooledParticleSystem? _uniqueImpact;

    /// <summary>Hands let go of it that high.</summary>
    private const float HandHeight = 1;

    private WeaponModel? _weapon;
    private Vector2 _origin;
    private Vector2 _target;
    private int _damage;
    private int _hop;
    private bool _isFriendly;
    private bool _hasStruck;
    private float _totalSeconds;
    private float _seconds;
    private float _secondsToGoOn;

    /// <param name="origin">Who threw it stood there.</param>
    /// <param name="target">Where it comes down.</param>
    /// <param name="center">The middle of the threatened ground.</param>
    /// <param name="radius">How far that reaches.</param>
    /// <param name="spawnTick">When it was thrown.</param>
    /// <param name="impactTick">When it does its work.</param>
    /// <param name="damage">What it does to each.</param>
    /// <param name="isFriendly">It spares the player of this program.</param>
    public void Setup(Vector2 origin, Vector2 target, Vector2 center, float radius, int spawnTick, int impactTick, int damage, bool isFriendly)
    {
        (_origin, _target, _damage, _isFriendly) = (origin, target, damage, isFriendly);
        (_hasStruck, _secondsToGoOn) = (false, 0);
        _totalSeconds = Math.Max(impactTick - spawnTick, 1) / (float)GameConstants.TicksPerSecond;
        _seconds = (Tick - spawnTick) / (float)GameConstants.TicksPerSecond;
        _hop = HoppingWay.At(GetCovered()).Hop;
        _body.SetActive(true);
        _hint.ShowCircle(center.ToVector3(), radius);
        Fly();
    }

    /// <summary>Lets it look like the weapon that its owner threw.</summary>
    public void Dress(uint ownerNetId, SkillCategory weapon, SkillRarity rarity, float size)
    {
        _weapon ??= new WeaponModel(_body);
        _weapon.Show(ownerNetId, weapon, rarity);
        _body.Transform.LocalScale = new Vector3(size);
    }

    /// <param name="isUnique">A unique weapon does it.</param>
    /// <param name="seconds">How long it goes on; whoever is hurt meanwhile sees that he stands in it.</param>
    public void Strike(bool isUnique, float seconds = 0)
    {
        (_hasStruck, _secondsToGoOn) = (true, seconds);
        _body.SetActive(_sticks);
        if (seconds <= 0)
            _hint.Hide();

        if (_impact.Exists())
            _impact.Play();
        if (isUnique && _uniqueImpact.Exists())
            _uniqueImpact.Play();
    }

    protected override void LateUpdate()
    {
        if (_hasStruck)
        {
            GoOn();
            return;
        }

        _seconds += Runtime.Current.Time.Delta;
        Fly();
    }

    private void GoOn()
    {
        if (_secondsToGoOn <= 0)
            return;

        _secondsToGoOn -= Runtime.Current.Time.Delta;
        if (_secondsToGoOn <= 0)
            _hint.Hide();
    }

    private void Fly()
    {
        var progress = Math.Clamp(_seconds / _totalSeconds, 0, 1);
        _hint.PaintThreat(_isFriendly, ThreatColors.Fill(_damage, progress), progress);
        var share = GetCovered();
        var place = Vector2.Lerp(_origin, _target, share);
        var height = 4 * share * (1 - share) * _throwHeight;
        if (_hops)
        {
            var (hop, lift) = HoppingWay.At(share);
            height = lift * _throwHeight + HandHeight * MathF.Max(0, 1 - share / HoppingWay.GetStart(1));
            for (; _hop < hop; _hop++)
                TouchDown(_hop);
        }

        var way = (_target - _origin).ToVector3();
        var rotation = _pointsAhead && way != Vector3.Zero
            ? Rotation.Look(way with { Y = 4 * (1 - 2 * share) * _throwHeight }, Vector3.UnitY)
            : Rotation.Yaw(Rotation.YawOf(way) + share * _turn);
        _body.Transform.SetPose(new Vector3(place.X, height, place.Y), rotation);
    }

    /// <summary>The share of the way that lies behind it. What hops loses speed.</summary>
    private float GetCovered()
    {
        var time = Math.Clamp(_seconds / (_totalSeconds * _flightShare), 0, 1);
        return _hops ? Easing.Evaluate(Ease.OutQuad, time) : time;
    }

    private void TouchDown(int number)
    {
        var place = Vector2.Lerp(_origin, _target, HoppingWay.GetStart(number + 1)).ToVector3();
        var isOnWater = ArenaRoot.FloorAt(place.ToVector2()).IsWater();
        var effect = isOnWater ? _splash : _dust;
        if (effect.Exists())
            effect.Play(place, Quaternion.Identity);

        if (!Transform.Parent.Exists())
            return;

        foreach (var observer in Transform.Parent.SceneObject.Each<ITimeBomb>())
            observer.OnBounce(number, isOnWater);
    }
}
