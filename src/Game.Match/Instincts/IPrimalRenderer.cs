namespace Game.Match.Instincts;

/// <summary>Shows or sounds the primal instinct of its character.</summary>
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

    /// <summary>Takes a setting of the effect, such as its size; each instinct sends its own type.</summary>
    void EffectSetting<T>(T value)
    {
    }
}
