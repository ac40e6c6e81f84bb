using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Shields its player; it is there only as long as that lasts.</summary>
public abstract class ImmunityController : GameNetworkBehaviour
{
    public abstract void CancelImmunity();
}
