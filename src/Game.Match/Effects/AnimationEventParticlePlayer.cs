using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Lets an animation clip play and stop particle systems by their numbers.</summary>
public sealed partial class AnimationEventParticlePlayer : Component
{
    [Field] public List<ParticleSystem> Particles { get; set; } = [];

    [Handler]
    public void PlayParticle(int index) => Particles[index].Play();

    [Handler]
    public void StopParticle(int index) => Particles[index].Stop();
}
