using System.Numerics;
using Engine.Particles;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Game.Platform.Interpolation;

namespace Game.Match.Weapons;

/// <summary>The visible body of a projectile, which glides after it and leaves a trail.</summary>
public sealed partial class ProjectileRenderer : BaseRenderer
{
    private const float Height = 0.7f;

    /// <summary>It comes out of the weapon, not out of the shooter.</summary>
    private const float Muzzle = 1;

    /// <summary>Farther than this it jumps.</summary>
    private const float LongestGlide = 10;

    [Field] private SceneObject _body = null!;
    [Field] private TrailRenderer _trail = null!;
    [Field] private PooledParticleSystem _hit = null!;

    private Vector3Interpolator _place;
    private Vector2 _origin;
    private bool _isOver;

    public void Setup(Vector2 origin, Vector2 direction)
    {
        _origin = origin;
        _place = new Vector3Interpolator((origin + direction * Muzzle).ToVector3() + new Vector3(0, Height, 0), LongestGlide);
        Transform.SetPose(_place.CurrentValue, Rotation.Yaw(Rotation.YawOf(direction.ToVector3())));
        Show(false);
    }

    /// <summary>It is over; the trail fades.</summary>
    public void Hide()
    {
        _isOver = true;
        Show(false);
    }

    /// <summary>It struck something.</summary>
    public void ShowHit(Vector3 place)
    {
        _hit.Transform.Position = place with { Y = 0 };
        _hit.Play();
    }

    protected override void LateUpdate()
    {
        if (_isOver)
            return;

        var target = Transform.Parent!.Position;
        if (!_body.ActiveSelf && Vector2.Distance(target.ToVector2(), _origin) <= Muzzle)
            return;

        Show(true);
        _place.UpdateValue(target with { Y = Height });
        Transform.Position = _place.CurrentValue;
    }

    private void Show(bool isFlying)
    {
        if (_body.ActiveSelf != isFlying)
            _body.SetActive(isFlying);

        _trail.Emitting = isFlying;
    }
}
