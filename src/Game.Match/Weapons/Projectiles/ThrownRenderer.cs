using System.Numerics;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>Draws a thrown weapon in flight, the place that it will hit, and its impact.</summary>
public sealed partial class ThrownRenderer : BaseRenderer
{
    [Field] private SceneObject _body = null!;
    [Field] private GroundHint _hint = null!;
    [Field] private PooledParticleSystem? _impact;
    [Field] private float _throwHeight = 3.2f;

    /// <summary>The share of the time until the impact that the flight takes. Then the weapon lies on the ground.</summary>
    [Field] private float _flightShare = 0.7f;

    /// <summary>Degrees by which the weapon turns during its flight.</summary>
    [Field] private float _turn = 720;

    /// <summary>Whether the weapon bounces before it arrives.</summary>
    [Field] private bool _hops;

    [Field] private PooledParticleSystem? _dust;
    [Field] private PooledParticleSystem? _splash;

    /// <summary>Whether the tip points in the direction of the flight.</summary>
    [Field] private bool _pointsAhead;

    /// <summary>Whether the weapon remains in the ground after its impact.</summary>
    [Field] private bool _sticks;

    /// <summary>The impact's effect for unique weapons.</summary>
    [Field] private PooledParticleSystem? _uniqueImpact;

    /// <summary>Height in world units at which the throw begins.</summary>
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

    /// <param name="origin">The position of the player who threw it.</param>
    /// <param name="target">The place where it lands.</param>
    /// <param name="center">The centre of the area that will be hit.</param>
    /// <param name="radius">The radius of this area in world units.</param>
    /// <param name="spawnTick">The tick of the throw.</param>
    /// <param name="impactTick">The tick of the impact.</param>
    /// <param name="damage">The damage for each victim.</param>
    /// <param name="isFriendly">Whether it spares the local player.</param>
    /// <param name="obstacles">The layers of obstacles that protect players behind them.</param>
    public void Setup(Vector2 origin, Vector2 target, Vector2 center, float radius, int spawnTick, int impactTick, int damage, bool isFriendly, int obstacles = 0)
    {
        (_origin, _target, _damage, _isFriendly) = (origin, target, damage, isFriendly);
        (_hasStruck, _secondsToGoOn) = (false, 0);
        _totalSeconds = Math.Max(impactTick - spawnTick, 1) / (float)GameConstants.TicksPerSecond;
        _seconds = (Tick - spawnTick) / (float)GameConstants.TicksPerSecond;
        _hop = HoppingWay.At(GetCovered()).Hop;
        _body.SetActive(true);
        _hint.ShowCircle(center.ToVector3(), radius, obstacles);
        Fly();
    }

    /// <summary>Gives the object the look of its owner's weapon.</summary>
    public void Dress(uint ownerNetId, SkillCategory weapon, SkillRarity rarity, float size)
    {
        _weapon ??= new WeaponModel(_body);
        _weapon.Show(ownerNetId, weapon, rarity);
        _body.Transform.LocalScale = new Vector3(size);
    }

    /// <param name="isUnique">Whether the weapon is unique.</param>
    /// <param name="seconds">Seconds for which the impact lasts. Meanwhile its area stays marked for players in it.</param>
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

    /// <summary>The share of the path that lies behind the weapon. Bouncing weapons lose speed.</summary>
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
