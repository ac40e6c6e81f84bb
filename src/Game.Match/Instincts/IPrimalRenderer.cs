namespace Game.Match.Instincts;

/// <summary>Shows the primal instinct of its character, or plays its sound.</summary>
public interface IPrimalRenderer
{
    void EffectStarted()
    {
    }

    void EffectUpdate()
    {
    }

    void EffectEnd()
    {
    }

    /// <summary>Applies a setting of the effect, such as its size. Each instinct sends a type of its own.</summary>
    void EffectSetting<T>(T value)
    {
    }
}
