using System.Numerics;
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Plays, stops and scales effects that may be missing in a template.</summary>
public static class OptionalEffects
{
    public static void Begin(this PooledParticleSystem? effect)
    {
        if (effect.Exists())
            effect.Play();
    }

    /// <summary>Stops the emission; live particles stay until they fade.</summary>
    public static void End(this PooledParticleSystem? effect)
    {
        if (effect.Exists())
            effect.Stop(StopBehavior.StopEmitting);
    }

    /// <summary>Scales an effect on the ground to a size, if the setting is a number.</summary>
    public static void Spread<T>(this PooledParticleSystem? effect, T setting)
    {
        if (setting is float size && effect.Exists())
            effect.Transform.LocalScale = new Vector3(size);
    }
}
