using Game.Platform.Objects;

namespace Game.Match.Effects;

/// <summary>Tells all that shows or sounds an object of its effects.</summary>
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
