using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Shields its player from everything for a moment.</summary>
public abstract class QuickImmunityController : GameNetworkBehaviour
{
    public abstract bool IsSpecialActive { get; }

    public abstract void DeactivateImmunity();
}
