using System.Numerics;
using Engine.Network;
using Game.Match.Health;
using Game.Match.Network;

namespace Game.Match.Animals;

/// <summary>Something on its way from a bee's turret, as the server and all clients follow it.</summary>
[Wire]
public readonly partial record struct BeeTurretShot(uint BeeNetId, uint TurretNetId, Vector3 Origin, Vector3 Target, int SpawnTick)
{
    /// <summary>Nothing of a bee's outlives it; one that was only knocked down may still get up.</summary>
    public bool HasBee
    {
        get
        {
            var bee = GameNetworkHelper.GetObjectFromNetIdValue<HealthController>(BeeNetId);
            return bee.Exists() && !bee.IsReallyDead() && !bee.AwaitingRespawn;
        }
    }

    /// <summary>Level, of length 1; none when the target is where the shot begins.</summary>
    public Vector3 Direction
    {
        get
        {
            var way = (Target - Origin) with { Y = 0 };
            return way.Length() > 1e-5f ? Vector3.Normalize(way) : Vector3.Zero;
        }
    }
}
