namespace Game.Match.Effects;

/// <summary>Shows effects that gameplay starts on its object.</summary>
public interface IEffect
{
    void StartEffect(EffectType effect, float durationInSeconds, params object[] objects);

    void StopEffect(EffectType effect, params object[] objects);

    void UpdateEffect(EffectType effect, params object[] objects);
}
