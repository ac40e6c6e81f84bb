using Game.Match.Simulation;

namespace Game.Match.Items;

/// <summary>Brings its wearer back to life, once it is charged.</summary>
public abstract class ItemDefibrillatorVestController : GameNetworkBehaviour
{
    public abstract bool CanBeUsed { get; }
}
