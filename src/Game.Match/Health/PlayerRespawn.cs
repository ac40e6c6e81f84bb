/*
 * Runs the cycle from death to respawn for one HealthController, which holds the waiting flag
 * while the counters live here. Schedule sets the flag, locks the player and starts the countdown.
 * BeginTick, meant to run once per tick, counts down and at zero calls PerformRespawn, which
 * unlocks the player and grants invincibility for a time that BeginTick also ends.
 */
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Objects;

namespace Game.Match.Health;

/// <summary>Takes a killed player out of the match for a while, and lets the player respawn.</summary>
[Reusable]
internal sealed partial class PlayerRespawn(HealthController health)
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial LayerNames LayerNames { get; }

    /// <summary>Duration of a lock that lasts until it is removed.</summary>
    private const int Endless = -1;

    private int _ticksToRespawn;
    private int _ticksOfInvincibility;
    /// <summary>
    /// Whether the invincibility granted here still runs, so that it is withdrawn just once.
    /// </summary>
    private bool _isInvincible;

    /// <summary>Whether the wait for the respawn is over.</summary>
    public bool CanRespawn => health.AwaitingRespawn && _ticksToRespawn < 1;

    /// <summary>Whether the owner respawns after a death. Guards and minions do not.</summary>
    public bool ReturnsToMatch => health.IsPlayer && !health.IsGuard && !health.PlayerController!.IsChild;

    public void BeginTick()
    {
        // Runs before the respawn below, so that invincibility granted in this tick loses none of
        // its ticks: 3 ticks end at the third call after the respawn.
        if (_isInvincible && --_ticksOfInvincibility <= 0)
        {
            _isInvincible = false;
            health.SetInvincible(false);
        }

        // Fires only on the step from 1 to 0, so a wait of 2 ticks respawns the player at the
        // second call.
        if (health.AwaitingRespawn && _ticksToRespawn > 0 && --_ticksToRespawn == 0)
            PerformRespawn();
    }

    public void ScheduleByRules() => Schedule(ToTicks(Core.CurrentRuleset.RespawnDelayInSeconds));

    /// <summary>Lets the player wait to respawn. Has no effect on a player who waits already.</summary>
    public void Schedule(int ticks)
    {
        if (health.AwaitingRespawn || !ReturnsToMatch)
            return;

        health.AwaitingRespawn = true;
        Lock();
        health.RpcRespawnLocks();
        if (health.Inventory.Exists())
            health.Inventory.RespawnDrop();

        _ticksToRespawn = ticks;
    }

    /// <summary>Locks a waiting player's movement, inventory and collisions.</summary>
    public void Lock()
    {
        health.NotifyFall();
        if (health.Inventory.Exists())
            health.Inventory.LockInventory(LockOrigin.Ground, Endless, int.MaxValue);

        health.SceneObject.Layer = LayerNames.Find("NoCollision");
        // Clients stop here; movement and visibility are changed by the server alone.
        if (!health.IsServer)
            return;

        if (health.GetComponent<MovementController>() is { } movement)
            movement.LockMovement(LockOrigin.Ground, Endless, int.MaxValue);

        RefreshVisibility();
    }

    /// <summary>
    /// Reverses Lock. The locks there are endless, so they must be lifted here under the same
    /// LockOrigin.
    /// </summary>
    public void Unlock()
    {
        health.SceneObject.Layer = LayerNames.Find("Player");
        if (health.IsServer)
        {
            if (health.GetComponent<MovementController>() is { } movement)
                movement.UnlockMovement(LockOrigin.Ground, 0);

            RefreshVisibility();
        }

        if (health.Inventory.Exists())
            health.Inventory.UnlockInventory(LockOrigin.Ground, 0);
    }

    /// <summary>
    /// At least one tick, because BeginTick ignores a countdown that starts at 0. A delay of 0
    /// seconds thus respawns the player at the next BeginTick.
    /// </summary>
    private static int ToTicks(float seconds) => Math.Max(GameCore.ToTicksFromSeconds(seconds), 1);

    private void PerformRespawn()
    {
        health.AwaitingRespawn = false;
        var referee = GameCore.MatchReferee;
        // Without a referee the request is skipped, but the player is still unlocked.
        if (referee.Exists() && health.PlayerController.Exists())
            referee.RequestRespawn(health.PlayerController);

        health.RpcOnRespawnVfx();
        health.RpcRespawnUnlocks();
        Unlock();
        // Observers are called after Unlock, so they find the player's layer and inventory lock
        // already restored.
        foreach (var observer in health.SceneObject.Each<IHealth>())
            observer.OnRespawn();

        _ticksOfInvincibility = ToTicks(Core.CurrentRuleset.RespawnInvincibilityInSeconds);
        // If an earlier invincibility still runs, only its counter restarts, which keeps one grant
        // for each withdrawal.
        if (!_isInvincible)
            health.SetInvincible(true);

        _isInvincible = true;
    }

    private void RefreshVisibility()
    {
        if (health.GetComponent<VisibilityController>() is { } visibility)
            visibility.RefreshAction();
    }
}
