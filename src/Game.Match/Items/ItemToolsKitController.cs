using Game.Match.Simulation;

namespace Game.Match.Items;

/// <summary>Lets its player take barrels and boxes apart.</summary>
public abstract class ItemToolsKitController : GameNetworkBehaviour
{
    /// <summary>He does so in this tick.</summary>
    public abstract bool IsPickingUp { get; }
}
