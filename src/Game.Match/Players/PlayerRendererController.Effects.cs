/*
 * Plays and stops particle effects on the player's body, keyed by effect type. Starting an effect
 * creates its particle system on first use and keeps it in a dictionary for later starts. Stopping
 * looks in that dictionary and creates nothing.
 */
using Engine.Particles;
using Game.Match.Effects;

namespace Game.Match.Players;

/// <remarks>Effects that nobody has drawn yet show nothing.</remarks>
public sealed partial class PlayerRendererController : IEffect
{
    private readonly Dictionary<EffectType, PooledParticleSystem?> _effects = [];

    public void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        var shown = FindEffect(effect);
        if (!shown.Exists())
            return;

        // Zero or a negative duration plays the effect without a time limit being passed.
        if (durationInSeconds > 0)
            shown.Play(durationInSeconds);
        else
            shown.Play();
    }

    public void StopEffect(EffectType effect, params object[] objects)
    {
        if (_effects.TryGetValue(effect, out var shown) && shown.Exists())
            shown.Stop(StopBehavior.StopEmitting);
    }

    public void UpdateEffect(EffectType effect, params object[] objects)
    {
    }

    private PooledParticleSystem? FindEffect(EffectType effect)
    {
        // A missing template is stored as null, so it isn't loaded again. Without a character
        // nothing is stored, and the next start tries anew.
        if (!_effects.TryGetValue(effect, out var shown) && Character.Exists())
            _effects.Add(effect, shown = CreateEffect(effect, Character.Body.SceneObject));

        return shown;
    }

    private static PooledParticleSystem? CreateEffect(EffectType effect, SceneObject body)
    {
        var template = effect.LoadTemplate();
        if (!template.Exists())
            return null;

        var shown = new SceneObject(effect.ToString(), body).AddComponent<PooledParticleSystem>();
        shown.Template = template;
        return shown;
    }
}
