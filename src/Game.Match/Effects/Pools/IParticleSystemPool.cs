using Engine.Particles;
using Engine.Rendering;
using Game.Platform.Pools;

namespace Game.Match.Effects;

/// <summary>Pool of complete particle effects, identified by their root system.</summary>
public interface IParticleSystemPool : IEngineComponentPool<ParticleSystem>
{
    /// <summary>True if any system of the effect loops, so that it never ends by itself.</summary>
    bool Loop { get; }

    /// <summary>Duration of the effect in seconds.</summary>
    float TotalPlaybackTime { get; }

    /// <summary>True once the pool was cleared. It then returns no more effects.</summary>
    bool IsCleared { get; }

    /// <summary>Returns an effect whose speed is adapted so that it ends after this number of seconds.</summary>
    ParticleSystem Get(float duration, Transform? parent, bool worldSpace = false);

    /// <summary>Returns an effect whose renderers have their own material properties.</summary>
    ParticleSystem Get(Action<MaterialPropertyBlock>? mpbAction, Transform? parent, bool worldSpace = false);

    ParticleSystem Get(float duration, Action<MaterialPropertyBlock>? mpbAction, Transform? parent, bool worldSpace = false);
}
