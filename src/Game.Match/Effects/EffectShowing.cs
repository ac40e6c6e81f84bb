using Game.Platform.Objects;

namespace Game.Match.Effects;

/// <summary>Passes effects on to all components of an object that show them or play sounds for them.</summary>
public static class EffectShowing
{
    public static void StartEffect(this SceneObject target, EffectType effect, float durationInSeconds = 0, params object[] objects)
    {
        foreach (var shown in target.Each<IEffect>())
            shown.StartEffect(effect, durationInSeconds, objects);
    }

    public static void UpdateEffect(this SceneObject target, EffectType effect, params object[] objects)
    {
        foreach (var shown in target.Each<IEffect>())
            shown.UpdateEffect(effect, objects);
    }

    public static void StopEffect(this SceneObject target, EffectType effect, params object[] objects)
    {
        foreach (var shown in target.Each<IEffect>())
            shown.StopEffect(effect, objects);
    }
}
