using Game.Match.Core;

namespace Game.Match.Abilities;

/// <summary>Runs the ability graphs of one player.</summary>
public abstract class AbilitySystem : GameNetworkBehaviour
{
    /// <summary>A graph of this number runs now.</summary>
    public abstract bool IsActive(int id);
}
