using System.Numerics;
using Engine.Particles;
using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Effects around an animal's feet: dust on land, ripples and a wake in water, footprints in snow.</summary>
public sealed partial class CharacterParticleRenderer : GameBehaviour, IGameUpdateObserver
{
    /// <summary>Seconds for which ripples stay after the animal has left the water.</summary>
    private const float WaterParticleTotalTime = 5;

    private static readonly Vector3 Surface = new(0, 0.07f, 0);

    [Field(Alias = "walk")] private ParticleSystem? _walkParticleSystem;
    [Field(Alias = "ripple")] private ParticleSystem? _waterRippleParticleSystem;
    [Field(Alias = "trail")] private ParticleSystem? _waterTrailParticleSystem;

    private PooledParticleSystem? _walk;
    private PooledParticleSystem? _ripple;
    private PooledParticleSystem? _trail;
    private VFXFootStepsEmitter? _footSteps;
    private float _waterParticleTime;
    private float _opacity = 1;
    private bool _isRipplePlaying;
    private bool _isSetup;
    private bool _isOnWater;

    /// <summary>True if footprints must not be switched on or off.</summary>
    public bool AreFootStepsLocked { get; set; }

    /// <param name="model">Model whose feet leave prints.</param>
    public void Setup(AnimationEventController model)
    {
        _isSetup = true;
        _footSteps = GetComponent<VFXFootStepsEmitter>();
        if (_footSteps.Exists())
            _footSteps.Follow(model);
    }

    public void UpdateLoop()
    {
        if (!_isSetup || !_isRipplePlaying || _isOnWater)
            return;

        _waterParticleTime += Runtime.Current.Time.Delta;
        if (_waterParticleTime < WaterParticleTotalTime)
            return;

        Stop(_ripple);
        (_isRipplePlaying, _waterParticleTime) = (false, 0);
    }

    public void PlayWalk() => Play(ref _walk, _walkParticleSystem);

    /// <summary>Stops new dust. Existing dust fades by itself.</summary>
    public void StopWalk()
    {
        if (_walk.Exists())
            _walk.Stop(StopBehavior.StopEmitting);
    }

    /// <summary>Shows ripples around a swimming animal. They stay for some time after it has left the water.</summary>
    public void SetWaterRipple(bool isOnWater)
    {
        _isOnWater = isOnWater;
        if (isOnWater)
        {
            Play(ref _ripple, _waterRippleParticleSystem);
            _isRipplePlaying = true;
        }
        else if (_ripple.Exists())
            _ripple.Pause();
    }

    public void SetWaterTrail(bool status)
    {
        if (status)
            Play(ref _trail, _waterTrailParticleSystem);
        else
            Stop(_trail);
    }

    public void ForceStopWaterEffects(bool trailOnly)
    {
        if (!trailOnly)
        {
            Stop(_ripple);
            _isRipplePlaying = false;
        }

        Stop(_trail);
    }

    public void ForceStartWaterEffects(bool trailOnly)
    {
        if (!_isOnWater)
            return;

        if (!trailOnly)
            Play(ref _ripple, _waterRippleParticleSystem);

        Play(ref _trail, _waterTrailParticleSystem);
    }

    /// <summary>Sets whether an animal that can do both walks or slides on its belly.</summary>
    public void UpdateFootSteps(BipedCrawlerState state)
    {
        if (_footSteps.Exists())
            _footSteps.UpdateState(state);
    }

    public void ShowFootSteps(bool shown)
    {
        if (AreFootStepsLocked || !_footSteps.Exists())
            return;

        if (shown)
            _footSteps.EnableFootStep();
        else
            _footSteps.DisableFootStep();
    }

    /// <summary>Fades the effects with the animal, so that they do not reveal an invisible one.</summary>
    public void SetOpacity(float opacity)
    {
        if (_opacity == opacity)
            return;

        _opacity = opacity;
        if (_footSteps.Exists())
            _footSteps.IsHidden = opacity <= 0;

        foreach (var effect in (ReadOnlySpan<PooledParticleSystem?>)[_walk, _ripple, _trail])
        {
            if (effect.Exists())
                effect.UpdateOpacity(opacity);
        }
    }

    /// <summary>Removes the dust, which menus do not show.</summary>
    public void DestroyParticles() => _walkParticleSystem = null;

    private void Play(ref PooledParticleSystem? effect, ParticleSystem? template)
    {
        if (!template.Exists())
            return;

        if (!effect.Exists())
        {
            effect = new SceneObject(template.Name, SceneObject).AddComponent<PooledParticleSystem>();
            effect.Template = template;
            effect.Transform.LocalPosition = Surface;
        }

        effect.Play();
        if (_opacity < 1)
            effect.UpdateOpacity(_opacity);
    }

    private static void Stop(PooledParticleSystem? effect)
    {
        if (effect.Exists())
            effect.Stop();
    }
}
