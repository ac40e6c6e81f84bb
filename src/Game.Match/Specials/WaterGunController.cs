using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Pulls others in with air, and shoots water at them.</summary>
public abstract class WaterGunController : GameNetworkBehaviour
{
    public abstract bool AirGunStarted { get; }
}
