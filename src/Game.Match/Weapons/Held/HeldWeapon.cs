using System.Numerics;
using Engine.Particles;
using Engine.Rendering;
using Game.Match.Effects;

namespace Game.Match.Weapons;

/// <summary>The weapon in an animal's hand: it kicks and flashes when it fires, and one that is thrown is gone for a while.</summary>
internal sealed class HeldWeapon : Behaviour
{
    private const float Kick = 0.22f;
    private const float KickFade = 16;
    private const float SecondsAway = 0.55f;
    private const float SecondsToGrow = 0.15f;

    private PooledParticleSystem _muzzle = null!;
    private SceneObject? _model;
    private float _kick;
    private float _away;

    /// <summary>How far it reaches out of the hand.</summary>
    private float Length { get; set; }

    public void Show(SceneObject? template, Texture? metal)
    {
        if (_model.Exists())
            _model.DestroyNow();

        _model = null;
        _kick = _away = 0;
        if (!template.Exists())
            return;

        _model = WeaponModel.Create(template, metal, SceneObject);
        Place();
        Length = 0;
        foreach (var renderer in _model.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
            Length = MathF.Max(Length, renderer.Transform.LocalPosition.Z + renderer.LocalBounds.Max.Z);
    }

    /// <param name="flash">At its muzzle; none for weapons without one.</param>
    public void Fire(SceneObject? flash)
    {
        _kick = 1;
        if (!flash.Exists())
            return;

        var effect = flash.GetComponent<ParticleSystem>();
        if (_muzzle.Template != effect)
        {
            _muzzle.DestroyInstance();
            _muzzle.Template = effect;
        }

        _muzzle.Transform.LocalPosition = new Vector3(0, 0, Length);
        _muzzle.Play();
    }

    /// <summary>It leaves the hand; another one grows there.</summary>
    public void Throw() => _away = SecondsAway;

    protected override void Awake() => _muzzle = new SceneObject("Muzzle", SceneObject).AddComponent<PooledParticleSystem>();

    protected override void LateUpdate()
    {
        if (!_model.Exists() || (_kick == 0 && _away == 0))
            return;

        var seconds = Runtime.Current.Time.Delta;
        _kick = _kick < 0.01f ? 0 : _kick * MathF.Exp(-KickFade * seconds);
        _away = MathF.Max(_away - seconds, 0);
        Place();
    }

    private void Place()
    {
        _model!.Transform.SetLocalPose(new Vector3(0, 0, -Kick * _kick), Quaternion.Identity);
        _model.Transform.LocalScale = new Vector3(Math.Clamp(1 - _away / SecondsToGrow, 0, 1));
    }
}
