using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Lets its player see and shoot farther.</summary>
public abstract class WideRangeController : GameNetworkBehaviour
{
    public abstract bool IsSpecialActive { get; }

    public abstract void StopSpecial();
}
