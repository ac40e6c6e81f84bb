using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Begins and ends effects that a template may leave out.</summary>
public static class OptionalEffects
{
    public static void Begin(this PooledParticleSystem? effect)
    {
        if (effect.Exists())
            effect.Play();
    }

    /// <summary>What is in the air already fades.</summary>
    public static void End(this PooledParticleSystem? effect)
    {
        if (effect.Exists())
            effect.Stop(StopBehavior.StopEmitting);
    }
}
