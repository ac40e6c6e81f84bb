using Game.Match.Effects;

namespace Game.Match.Instincts;

/// <summary>Plays the particle effect of its object while an animal's instinct is active.</summary>
public sealed partial class InstinctParticles : Behaviour, IPrimalRenderer
{
    /// <summary>Particles that fly at once when something happens during the effect, such as a hit that is sent back.</summary>
    private const int Burst = 12;

    private PooledParticleSystem? _effect;

    public void EffectStarted() => _effect.Begin();

    public void EffectUpdate()
    {
        if (_effect.Exists() && _effect.IsPlaying)
            _effect.Emit(Burst);
    }

    public void EffectEnd() => _effect.End();

    /// <summary>Sets the size of the effect to the reach of a pulse.</summary>
    public void EffectSetting<T>(T value) => _effect.Spread(value);

    protected override void Awake() => _effect = GetComponent<PooledParticleSystem>();
}
