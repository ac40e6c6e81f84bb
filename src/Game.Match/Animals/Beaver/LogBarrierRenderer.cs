using System.Numerics;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Shows a log: lying, standing, partly eaten or broken.</summary>
public sealed partial class LogBarrierRenderer : BaseRenderer, IPrimalRenderer, ICriticalHit
{
    private const float CircleRadius = 0.8f;
    private const float SecondsOfPunch = 0.05f;
    private const float SecondsOfShake = 0.3f;
    private const float SecondsToRise = 0.25f;

    [Field] private SceneObject _barrier = null!;
    [Field] private SceneObject _wall = null!;
    [Field] private DroppableCircleCollectRenderer _circleCollectRenderer = null!;

    /// <summary>Splinters for a wall that falls over or a log that breaks.</summary>
    [Field] private PooledParticleSystem _explosionParticles = null!;

    [Field] private PooledParticleSystem _criticalHitParticles = null!;
    [Field] private PooledParticleSystem _fireParticleSystem = null!;

    /// <summary>Flash when the log has returned a shot.</summary>
    [Field] private PooledParticleSystem _primalVfx = null!;

    /// <summary>Spikes on logs that return shots.</summary>
    [Field] private PooledParticleSystem? _spikes;

    public void Show(LogBarrierState state)
    {
        var isWall = state == LogBarrierState.Wall;
        _barrier.SetActive(!isWall);
        _wall.SetActive(isWall);
        HideCircleLoading();
        var shown = (isWall ? _wall : _barrier).Transform;
        Tween.Kill(shown, complete: true);
        shown.LocalScale = new Vector3(1, 0.3f, 1);
        shown.TweenScale(1, SecondsToRise).Ease(Ease.OutBack);
    }

    public void PlayExplosion() => _explosionParticles.Play();

    public void PlayDestroy()
    {
        _barrier.SetActive(false);
        _wall.SetActive(false);
        HideCircleLoading();
        StopFireEffect();
        _spikes.End();
        PlayExplosion();
    }

    public void OnHit()
    {
        Tween.Kill(Transform, complete: true);
        Tween.Sequence()
            .Append(Transform.TweenScale(1.2f, SecondsOfPunch).Ease(Ease.OutExpo))
            .Append(Transform.TweenScale(1, SecondsOfPunch).Ease(Ease.InExpo))
            .For(Transform);
    }

    public void ShowCircleLoading(Color color, float percentage)
    {
        _circleCollectRenderer.SetVisible(true);
        _circleCollectRenderer.SetRadius(CircleRadius);
        _circleCollectRenderer.SetPercentage(color, percentage);
    }

    public void HideCircleLoading() => _circleCollectRenderer.SetVisible(false);

    public void PlayCriticalHitEffect()
    {
        _criticalHitParticles.Play();
        Transform.ShakePosition(new Vector3(0.3f), SecondsOfShake, vibrations: 50);
    }

    public void StartFireEffect() => _fireParticleSystem.Play();

    public void StopFireEffect() => _fireParticleSystem.Stop();

    public void EffectStarted() => _spikes.Begin();

    public void EffectUpdate() => _primalVfx.Play();
}
