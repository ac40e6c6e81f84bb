namespace Game.Match.Effects;

/// <summary>Component that shows effects on its object.</summary>
public interface IEffect
{
    void StartEffect(EffectType effect, float durationInSeconds, params object[] objects);

    void StopEffect(EffectType effect, params object[] objects);

    void UpdateEffect(EffectType effect, params object[] objects);
}
