using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Roars at everybody ahead.</summary>
public abstract class RoarGunController : GameNetworkBehaviour
{
    /// <summary>The roar is over, and whoever heard it is stunned.</summary>
    public abstract event Action? OnRoarEnd;
}
