using Engine;
using Game.Match.Core;
using Game.Presentation.Effects;

namespace Game.Presentation.Attacks;

/// <summary>The visible trap, and its bite.</summary>
public sealed partial class TrapRenderer : BaseRenderer
{
    [Field] private PooledParticleSystem _bite = null!;

    public void Bite() => _bite.Play();
}
