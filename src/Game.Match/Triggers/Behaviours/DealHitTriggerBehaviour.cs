using Game.Match.Health;
using Game.Match.Weapons;

namespace Game.Match.Triggers;

/// <summary>Triggers skills when the player hits an object.</summary>
/// <remarks>The event's data is the object.</remarks>
public sealed partial class DealHitTriggerBehaviour : TriggerBehaviour<SceneObject>, IDealHit, IProjectile
{
    public void OnDealHit(SceneObject receiver) => CheckTrigger(receiver);

    public void ServerOnHit(SceneObject playerThatOwnsProjectile, SceneObject otherPlayer, int projectileId) => CheckTrigger(otherPlayer);
}
