using System.Numerics;
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Begins, spreads and ends effects that a template may leave out.</summary>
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

    /// <summary>Spreads an effect over the ground as far as a setting says that is a size.</summary>
    public static void Spread<T>(this PooledParticleSystem? effect, T setting)
    {
        if (setting is float size && effect.Exists())
            effect.Transform.LocalScale = new Vector3(size);
    }
}
