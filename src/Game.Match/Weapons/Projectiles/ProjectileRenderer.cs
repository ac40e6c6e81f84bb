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

/// <summary>The visible body of a shot, which glides after it and leaves a trail, the wilder the harder it will hit.</summary>
public sealed partial class ProjectileRenderer : BaseRenderer
{
    /// <summary>The tier of unique weapons, whatever their damage.</summary>
    public const int Unique = int.MaxValue;

    private const float Height = 0.7f;

    /// <summary>It comes out of the weapon, not out of the shooter.</summary>
    private const float Muzzle = 1;

    /// <summary>Farther than this it jumps.</summary>
    private const float LongestGlide = 10;

    private const float AfterglowSeconds = 0.1f;

    [Field] private SceneObject _body = null!;
    [Field] private PooledParticleSystem _trail = null!;
    [Field] private PooledParticleSystem _impact = null!;

    /// <summary>The strongest first.</summary>
    [Field] private ParticleSystem[] _tierTrails = [];

    [Field] private ParticleSystem? _uniqueTrail;
    [Field] private OrderedDictionary<VisualEffectWeapon, ParticleSystem> _statusTrails = [];

    /// <summary>Of the shots of somebody who cannot aim.</summary>
    [Field] private ParticleSystem? _dazzledTrail;

    [Field] private ParticleSystem? _hitEffect;
    [Field] private ParticleSystem? _wallEffect;
    [Field] private ParticleSystem? _missEffect;

    /// <summary>The radius of one that rolls; 0 for one that flies.</summary>
    [Field] private float _rollRadius;

    /// <summary>How hard it shakes the picture of who fires it.</summary>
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

    /// <param name="origin">Who fired it stood there.</param>
    /// <param name="direction">Where it flies.</param>
    /// <param name="tier">Which trail it leaves: an index from the strongest, or <see cref="Unique"/>.</param>
    /// <param name="statuses">What it carries besides.</param>
    /// <param name="isDazzled">Who fired it cannot aim.</param>
    public void Setup(Vector2 origin, Vector2 direction, int tier = 0, VisualEffectWeapon[]? statuses = null, bool isDazzled = false)
    {
        (_origin, _isOver, _played) = (origin, false, false);
        _place = new Vector3Interpolator((origin + direction * Muzzle).ToVector3() + new Vector3(0, Height, 0), LongestGlide);
        Transform.SetPose(_place.CurrentValue, Rotation.Yaw(Rotation.YawOf(direction.ToVector3())));
        _body.SetActive(false);
        _trail.Template = tier == Unique ? _uniqueTrail : _tierTrails.Length > 0 ? _tierTrails[Math.Clamp(tier, 0, _tierTrails.Length - 1)] : null;
        _carried.Clear();
        foreach (var status in statuses ?? [])
            Carry(_statusTrails.GetValueOrDefault(status));

        if (isDazzled)
            Carry(_dazzledTrail);
    }

    /// <summary>Lets it look like the weapon that its owner threw.</summary>
    public void Dress(uint ownerNetId, SkillCategory weapon, SkillRarity rarity)
    {
        _weapon ??= new WeaponModel(_body);
        _weapon.Show(ownerNetId, weapon, rarity);
    }

    /// <summary>Shows it; it does so by itself once it has left the shooter.</summary>
    public void Appear()
    {
        _played = true;
        _body.SetActive(true);
        Play(_trail);
        foreach (var trail in _carried)
            trail.Play();
    }

    /// <summary>Shows that it pushes people aside, but near the end of its way.</summary>
    public void Blow(TrailKnockbackData? data, float range) => _gusts.Restart(data, range);

    /// <summary>The player of this program has fired it.</summary>
    public void Recoil()
    {
        var camera = GameplayCameraController.Main;
        if (_recoil > 0 && camera.Exists())
            camera.Punch(0.1f, _recoil, -Transform.Forward, 0);
    }

    /// <summary>It is over; its trail stays for a blink, as many fly too fast to be seen otherwise.</summary>
    public void Hide()
    {
        if (_isOver)
            return;

        _isOver = true;
        _body.SetActive(false);
        _secondsLeft = AfterglowSeconds;
    }

    /// <summary>It struck somebody.</summary>
    public void ShowHit(Vector3 place) => Play(_hitEffect, place, Transform.Rotation);

    /// <summary>It struck a thing, off which splinters fly, or ended in the air.</summary>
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
            if (Vector2.Distance(target.ToVector2(), _origin) <= Muzzle)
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
