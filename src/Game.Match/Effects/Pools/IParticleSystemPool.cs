using Engine.Particles;
using Engine.Rendering;
using Game.Platform.Pools;

namespace Game.Match.Effects;

/// <summary>Hands out whole particle effects, ready to play, by their root system.</summary>
public interface IParticleSystemPool : IEngineComponentPool<ParticleSystem>
{
    /// <summary>Whether any system of the effect repeats, so that it never ends by itself.</summary>
    bool Loop { get; }

    /// <summary>Seconds that the effect plays.</summary>
    float TotalPlaybackTime { get; }

    /// <summary>True once the pool was cleared: it hands nothing out any more.</summary>
    bool IsCleared { get; }

    /// <summary>An effect that plays faster or slower, to be over after so many seconds.</summary>
    ParticleSystem Get(float duration, Transform? parent, bool worldSpace = false);

    /// <summary>An effect whose renderers get material values of their own.</summary>
    ParticleSystem Get(Action<MaterialPropertyBlock>? mpbAction, Transform? parent, bool worldSpace = false);

    ParticleSystem Get(float duration, Action<MaterialPropertyBlock>? mpbAction, Transform? parent, bool worldSpace = false);
}
