using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Plays and stops particle systems for an animation clip, by index.</summary>
public sealed partial class AnimationEventParticlePlayer : Component
{
    [Field] public List<ParticleSystem> Particles { get; set; } = [];

    [Handler]
    public void PlayParticle(int index) => Particles[index].Play();

    [Handler]
    public void StopParticle(int index) => Particles[index].Stop();
}
