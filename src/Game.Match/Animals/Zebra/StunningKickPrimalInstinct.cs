/*
 * Called by KickingGallopController for each kicked target, it stuns by locking inventory and
 * movement for the same number of ticks.
 */
using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>Primal instinct of the zebra: its kick also stuns.</summary>
public sealed partial class StunningKickPrimalInstinct : PrimalInstinct, IKickListener
{
    [Field] private float _stunTimeInSeconds = 3;

    public void OnKick(SceneObject target)
    {
        var immunity = GameCore.Config.Load<StatusBehaviour>("BeeTurretStatusImmunityStatusBehaviour")!;
        // Only living players who are not invincible are stunned. A target without health is
        // skipped by the pattern, while one without a StatusSystem counts as not immune, since
        // null does not equal true.
        if (!IsServer || !IsEnabled || !target.GetComponent<PlayerController>().Exists()
            || target.GetComponent<HealthController>() is not { Invincible: false } health || health.IsDead()
            || target.GetComponent<StatusSystem>()?.HasBehaviourActive(immunity.BehaviourKey) == true)
            return;

        var ticks = ToTicksFromSeconds(_stunTimeInSeconds);
        target.GetComponent<GameInventoryController>()?.LockInventory(LockOrigin.Stun, ticks, int.MaxValue);
        target.GetComponent<MovementController>()?.LockMovement(LockOrigin.Stun, ticks, int.MaxValue);
    }
}
