using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Lets its player slide.</summary>
public abstract class SlideNetworkController : GameNetworkBehaviour
{
    public abstract bool IsSliding { get; }
}
