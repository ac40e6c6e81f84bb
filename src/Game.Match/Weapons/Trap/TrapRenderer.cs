using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>The visible trap, and its bite.</summary>
public sealed partial class TrapRenderer : BaseRenderer
{
    [Field] private PooledParticleSystem _bite = null!;

    public void Bite() => _bite.Play();
}
