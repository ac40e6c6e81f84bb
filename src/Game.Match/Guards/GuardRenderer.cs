using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Health;

namespace Game.Match.Guards;

/// <summary>Draws a guard, whose crest burns like a candle after fire damage. Ghosts float around the strongest guards.</summary>
public sealed partial class GuardRenderer : CharacterRenderer
{
    [Field] private PooledParticleSystem? _ghostVfx;
    [Field] private PooledParticleSystem? _lightCandleVfx;

    private bool _isLit;

    public override void Setup(CharacterObject? character, SceneObject? view, bool withSound, bool firstSoundDisabled)
    {
        base.Setup(character, view, withSound, firstSoundDisabled);
        _ghostVfx.Begin();
    }

    /// <summary>Lights the crest at the first fire damage. It keeps burning until the guard dies.</summary>
    public override void OnTakeDamage(int amount, ChangeHealthOrigin origin)
    {
        base.OnTakeDamage(amount, origin);
        if (_isLit || (!origin.IsArenaFire() && origin is not (ChangeHealthOrigin.DamageBomb or ChangeHealthOrigin.DamageMolotov)))
            return;

        _isLit = true;
        _lightCandleVfx.Begin();
    }

    public override void PlayCharVictory()
    {
        _ghostVfx.End();
        base.PlayCharVictory();
    }

    public override void OnDeath()
    {
        base.OnDeath();
        _ghostVfx.End();
        _lightCandleVfx.End();
    }

    public override void ResetState()
    {
        base.ResetState();
        _ghostVfx.Begin();
    }
}
