/*
 * Runs a guard's two particle effects alongside the base renderer's stages: ghosts begin at setup
 * and end at victory or death, while the candle waits for LightCandle.
 */
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Health;

namespace Game.Match.Guards;

/// <summary>Draws a guard, whose crest burns like a candle after fire damage. Ghosts float around the strongest guards.</summary>
public sealed partial class GuardRenderer : CharacterRenderer
{
    [Field] private PooledParticleSystem? _ghostVfx;
    [Field] private PooledParticleSystem? _lightCandleVfx;

    public override void Setup(CharacterObject? character, SceneObject? view, bool withSound, bool firstSoundDisabled)
    {
        base.Setup(character, view, withSound, firstSoundDisabled);
        _ghostVfx.Begin();
    }

    public void LightCandle() => _lightCandleVfx.Begin();

    /// <summary>
    /// Ends the ghosts but leaves a lit candle burning.
    /// </summary>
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
        // Victory or death may have ended the ghosts, so they begin again here; the candle does
        // not.
        _ghostVfx.Begin();
    }
}
