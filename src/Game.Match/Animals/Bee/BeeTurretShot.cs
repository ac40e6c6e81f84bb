using System.Numerics;
using Engine.Network;
using Game.Match.Health;
using Game.Match.Network;

namespace Game.Match.Animals;

/// <summary>A shot of a bee's turret. Server and clients compute its flight from this data.</summary>
[Wire]
public readonly partial record struct BeeTurretShot(uint BeeNetId, uint TurretNetId, Vector3 Origin, Vector3 Target, int SpawnTick)
{
    /// <summary>True while the bee lives. Its shots disappear when it dies, but not when it is only knocked down.</summary>
    public bool HasBee
    {
        get
        {
            var bee = GameNetworkHelper.GetObjectFromNetIdValue<HealthController>(BeeNetId);
            return bee.Exists() && !bee.IsReallyDead() && !bee.AwaitingRespawn;
        }
    }

    /// <summary>Horizontal direction of length 1; zero if the target is at the origin.</summary>
    public Vector3 Direction
    {
        get
        {
            var way = (Target - Origin) with { Y = 0 };
            return way.Length() > 1e-5f ? Vector3.Normalize(way) : Vector3.Zero;
        }
    }
}
