using System.Numerics;

namespace Game.Match.Weapons;

/// <summary>Follows what becomes of a projectile, on its own object or on that of its owner.</summary>
public interface IProjectile
{
    void OnClientHitTarget()
    {
    }

    void OnServerHitTarget(Vector3 position, uint hitNetId)
    {
    }

    void OnServerMissedTarget()
    {
    }

    /// <summary>On the server, tells the owner's components whom a projectile has hit.</summary>
    void ServerOnHit(SceneObject playerThatOwnsProjectile, SceneObject otherPlayer, int projectileId)
    {
    }
}
