using System.Numerics;

namespace Game.Match.Weapons;

/// <summary>Observes projectiles, either one on its own object or those that its object has fired.</summary>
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

    /// <summary>On the server, called on the owner's components when a projectile has hit a player.</summary>
    void ServerOnHit(SceneObject playerThatOwnsProjectile, SceneObject otherPlayer, int projectileId)
    {
    }
}
