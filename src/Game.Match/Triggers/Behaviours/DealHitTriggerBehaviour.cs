using Game.Match.Health;
using Game.Match.Weapons;

namespace Game.Match.Triggers;

/// <summary>Sets off skills when the player hits something.</summary>
/// <remarks>The event is whatever was hit.</remarks>
public sealed partial class DealHitTriggerBehaviour : TriggerBehaviour<SceneObject>, IDealHit, IProjectile
{
    public void OnDealHit(SceneObject receiver) => CheckTrigger(receiver);

    public void ServerOnHit(SceneObject playerThatOwnsProjectile, SceneObject otherPlayer, int projectileId) => CheckTrigger(otherPlayer);
}
