using System.Numerics;
using Engine.Particles;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Game.Platform.Interpolation;

namespace Game.Match.Weapons;

/// <summary>Draws a projectile, which follows its object smoothly. Its trail shows the damage.</summary>
public sealed partial class ProjectileRenderer : BaseRenderer
{
    /// <summary>The tier of unique weapons, regardless of their damage.</summary>
    public const int Unique = int.MaxValue;

    private const float Height = 0.7f;

    /// <summary>Distance in world units between the shooter and the muzzle, where the projectile appears.</summary>
    private const float MuzzleDistance = 1;

    /// <summary>Distance in world units above which the projectile jumps to its place without moving there.</summary>
    private const float LongestGlide = 10;

    private const float AfterglowSeconds = 0.1f;

    [Field] private SceneObject _body = null!;
    [Field] private PooledParticleSystem _trail = null!;
    [Field] private PooledParticleSystem _impact = null!;

    /// <summary>The trails by damage, the strongest first.</summary>
    [Field] private ParticleSystem[] _tierTrails = [];

    [Field] private ParticleSystem? _uniqueTrail;
    [Field] private OrderedDictionary<VisualEffectWeapon, ParticleSystem> _statusTrails = [];

    /// <summary>The trail of shots by a dazzled player.</summary>
    [Field] private ParticleSystem? _dazzledTrail;

    [Field] private ParticleSystem? _hitEffect;
    [Field] private ParticleSystem? _wallEffect;
    [Field] private ParticleSystem? _missEffect;

    /// <summary>The radius in world units of a rolling projectile; 0 for a flying one.</summary>
    [Field] private float _rollRadius;

    /// <summary>The strength by which a shot shakes the shooter's camera.</summary>
    [Field] private float _recoil;

    private readonly Dictionary<ParticleSystem, PooledParticleSystem> _trails = [];
    private readonly List<PooledParticleSystem> _carried = [];
    private readonly Gusts _gusts = new();
    private WeaponModel? _weapon;
    private Vector3Interpolator _place;
    private Vector2 _origin;
    private float _secondsLeft;
    private bool _isOver;
    private bool _played;

    /// <param name="origin">The position of the shooter.</param>
    /// <param name="direction">The direction of the flight.</param>
    /// <param name="tier">The index of the trail, the strongest first, or <see cref="Unique"/>.</param>
    /// <param name="statuses">The effects of the statuses that the projectile carries.</param>
    /// <param name="isDazzled">Whether the shooter is dazzled.</param>
    public void Setup(Vector2 origin, Vector2 direction, int tier = 0, VisualEffectWeapon[]? statuses = null, bool isDazzled = false)
    {
        (_origin, _isOver, _played) = (origin, false, false);
        _place = new Vector3Interpolator((origin + direction * MuzzleDistance).ToVector3() + new Vector3(0, Height, 0), LongestGlide);
        Transform.SetPose(_place.CurrentValue, Rotation.Yaw(Rotation.YawOf(direction.ToVector3())));
        _body.SetActive(false);
        _trail.Template = tier == Unique ? _uniqueTrail : _tierTrails.Length > 0 ? _tierTrails[Math.Clamp(tier, 0, _tierTrails.Length - 1)] : null;
        _carried.Clear();
        foreach (var status in statuses ?? [])
            Carry(_statusTrails.GetValueOrDefault(status));

        if (isDazzled)
            Carry(_dazzledTrail);
    }

    /// <summary>Gives the projectile the look of its owner's weapon.</summary>
    public void Dress(uint ownerNetId, SkillCategory weapon, SkillRarity rarity)
    {
        _weapon ??= new WeaponModel(_body);
        _weapon.Show(ownerNetId, weapon, rarity);
    }

    /// <summary>Shows the projectile. Otherwise it appears by itself after leaving the shooter.</summary>
    public void Appear()
    {
        _played = true;
        _body.SetActive(true);
        Play(_trail);
        foreach (var trail in _carried)
            trail.Play();
    }

    /// <summary>Shows the gusts of a projectile that pushes players aside.</summary>
    public void Blow(TrailKnockbackData? data, float range) => _gusts.Restart(data, range);

    /// <summary>Shakes the camera of the local player, who has fired the projectile.</summary>
    public void Recoil()
    {
        var camera = GameplayCameraController.Main;
        if (_recoil > 0 && camera.Exists())
            camera.Punch(0.1f, _recoil, -Transform.Forward, 0);
    }

    /// <summary>Ends the projectile. Its trail stays for a moment, because many projectiles are too fast to be seen otherwise.</summary>
    public void Hide()
    {
        if (_isOver)
            return;

        _isOver = true;
        _body.SetActive(false);
        _secondsLeft = AfterglowSeconds;
    }

    /// <summary>Shows the hit on a player.</summary>
    public void ShowHit(Vector3 place) => Play(_hitEffect, place, Transform.Rotation);

    /// <summary>Shows the splinters of a hit on another object, or the end of the range.</summary>
    public void ShowMissEffect(Vector3 place, bool hitWall) =>
        Play(hitWall ? _wallEffect : _missEffect, place, hitWall ? Transform.Rotation * Rotation.Yaw(180) : Transform.Rotation);

    protected override void OnDestroy()
    {
        _gusts.Destroy();
        base.OnDestroy();
    }

    protected override void LateUpdate()
    {
        if (_isOver)
            Fade();
        if (_isOver || !Transform.Parent.Exists())
            return;

        var target = Transform.Parent.Position;
        if (!_played)
        {
            if (Vector2.Distance(target.ToVector2(), _origin) <= MuzzleDistance)
                return;

            Appear();
        }

        var from = _place.CurrentValue;
        _place.UpdateValue(target with { Y = Height });
        Transform.Position = _place.CurrentValue;
        _gusts.Follow(_origin, _place.CurrentValue);
        if (_rollRadius > 0)
            _body.Transform.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitX, Vector3.Distance(from, _place.CurrentValue) / _rollRadius);
    }

    private void Fade()
    {
        if (_secondsLeft <= 0)
            return;

        _secondsLeft -= Runtime.Current.Time.Delta;
        if (_secondsLeft > 0)
            return;

        _trail.Stop();
        foreach (var trail in _carried)
            trail.Stop();
    }

    private void Carry(ParticleSystem? effect)
    {
        if (!effect.Exists())
            return;

        if (!_trails.TryGetValue(effect, out var trail))
        {
            trail = _trails[effect] = new SceneObject(effect.Name, SceneObject).AddComponent<PooledParticleSystem>();
            trail.Template = effect;
        }

        _carried.Add(trail);
    }

    private static void Play(PooledParticleSystem trail)
    {
        if (trail.Template.Exists())
            trail.Play();
    }

    private void Play(ParticleSystem? effect, Vector3 place, Quaternion rotation)
    {
        if (!effect.Exists())
            return;

        _impact.Template = effect;
        _impact.Transform.SetPose(place with { Y = Height }, rotation);
        _impact.Play();
    }
}
