using Game.Match.Effects;

namespace Game.Match.Instincts;

/// <summary>Plays the effect beside it while an animal's instinct is at work.</summary>
public sealed partial class InstinctParticles : Behaviour, IPrimalRenderer
{
    private PooledParticleSystem? _effect;

    public void EffectStarted() => _effect.Begin();

    public void EffectEnd() => _effect.End();

    /// <summary>Pulses tell how far they reach.</summary>
    public void EffectSetting<T>(T value) => _effect.Spread(value);

    protected override void Awake() => _effect = GetComponent<PooledParticleSystem>();
}
