using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>The closing zone of a match: outside of its circle players take damage.</summary>
public abstract class RedZoneController : GameNetworkBehaviour
{
    public abstract Vector3 Position { get; }

    public abstract float Radius { get; }

    /// <summary>On the server, tells the zone when it begins to close, and how.</summary>
    public abstract void Setup(int startTick, RedZoneData data);
}
