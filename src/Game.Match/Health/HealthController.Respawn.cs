/*
 * Brings killed players back into the match, with the server in charge and clients following
 * through calls. OnRespawnLogic decides whether a death is final; if not, OnRespawnKill reports it
 * and ScheduleRespawn locks the owner and sets AwaitingRespawn. CountRespawnDown then takes one
 * tick off per call until PerformRespawn unlocks the owner and grants a short invincibility.
 */
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Match.Visibility;
using Game.Platform.Objects;

namespace Game.Match.Health;

public partial class HealthController
{
    /// <summary>A lock that only the unlock ends.</summary>
    private const int Endless = -1;

    /// <summary>
    /// Ticks left to wait; it counts only while AwaitingRespawn is set.
    /// </summary>
    private int _ticksToRespawn;
    /// <summary>
    /// True while a SetInvincible(true) made here has still to be taken back.
    /// </summary>
    private bool _respawnInvincibility;
    /// <summary>
    /// Ticks of invincibility left, not the number of a tick.
    /// </summary>
    private int _removeInvincibilityTick;

    /// <summary>Dead, but to come back.</summary>
    public event Action? OnRespawn;

    /// <summary>The wait for the return is over.</summary>
    public bool CanRespawn => AwaitingRespawn && _ticksToRespawn < 1;

    /// <summary>On the server, what death is in a match that brings players back; those whom nobody killed stay dead.</summary>
    public void OnRespawnLogic()
    {
        if (!ServerOnly())
            return;

        if (_killerObj.Exists() && ReturnsToMatch)
        {
            // A further death during the wait must not raise OnRespawn and OnDied again.
            if (!AwaitingRespawn)
                OnRespawnKill();

            return;
        }

        // A final death: there is no killer, or the owner is a guard, a child or no player.
        BroadcastKill();
        OnDied?.Invoke(SceneObject, _killerObj, _killerWeapon);
        OnDiedNotification();
    }

    public void OnRespawnKill()
    {
        if (!ServerOnly())
            return;

        OnRespawn?.Invoke();
        // Comes before ForgetKiller because it hands on the killer and the weapon.
        OnDied?.Invoke(SceneObject, _killerObj, _killerWeapon);
        ForgetKiller();
        RpcOnDieVfx();
        ScheduleRespawn(ToTicksOfAtLeastOne(Core.CurrentRuleset.RespawnDelayInSeconds));
    }

    /// <summary>On the server, lets a player wait for his return; whoever waits already goes on as before.</summary>
    public void ScheduleRespawn(int ticksToRespawn)
    {
        if (!ServerOnly() || AwaitingRespawn || !ReturnsToMatch)
            return;

        RespawnLocks();
        RpcRespawnLocks();
        if (_inventory.Exists())
            _inventory.RespawnDrop();

        // With 0 or less, CanRespawn is true at once, but CountRespawnDown never calls
        // PerformRespawn, so the caller must do so.
        _ticksToRespawn = ticksToRespawn;
        AwaitingRespawn = true;
    }

    /// <summary>On the server, brings the owner back.</summary>
    public void PerformRespawn()
    {
        if (!ServerOnly())
            return;

        AwaitingRespawn = false;
        var referee = GameCore.MatchReferee;
        // Without a referee or a player only this request is left out; the unlocking below still
        // happens.
        if (referee.Exists() && PlayerController.Exists())
            referee.RequestRespawn(PlayerController);

        RpcOnRespawnVfx();
        RpcRespawnUnlocks();
        RespawnUnlocks();
        BroadcastRespawn();
        _removeInvincibilityTick = ToTicksOfAtLeastOne(Core.CurrentRuleset.RespawnInvincibilityInSeconds);
        // SetInvincible counts its calls, so a return during an earlier invincibility only
        // restarts the ticks; a second call would never be taken back.
        if (!_respawnInvincibility)
            SetInvincible(true);

        _respawnInvincibility = true;
    }

    public void BroadcastRespawn()
    {
        foreach (var observer in SceneObject.Each<IHealth>())
            observer.OnRespawn();
    }

    /// <summary>Takes the owner out of everyone's way while it waits.</summary>
    public void RespawnLocks()
    {
        if (_inventory.Exists())
            _inventory.LockInventory(LockOrigin.Ground, Endless, int.MaxValue);

        DisableHit(_capsuleCollider);
        DisableHit(GetComponent<Collider>());
        SceneObject.Layer = LayerNames.Find("NoCollision");
        // Clients stop here: only the server locks movement and refreshes visibility.
        if (!IsServer)
            return;

        if (GetComponent<MovementController>() is { } movement)
            movement.LockMovement(LockOrigin.Ground, Endless, int.MaxValue);

        RefreshVisibility();
    }

    /// <summary>
    /// Undoes RespawnLocks under the same lock origin; as those locks are endless, they do not run
    /// out by themselves.
    /// </summary>
    public void RespawnUnlocks()
    {
        SceneObject.Layer = LayerNames.Find("Player");
        EnableHit(_capsuleCollider);
        EnableHit(GetComponent<Collider>());
        if (IsServer)
        {
            if (GetComponent<MovementController>() is { } movement)
                movement.UnlockMovement(LockOrigin.Ground, int.MaxValue);

            RefreshVisibility();
        }

        if (_inventory.Exists())
            _inventory.UnlockInventory(LockOrigin.Ground, int.MaxValue);
    }

    /// <summary>Lets attacks pass through a body.</summary>
    public static void DisableHit(Collider? collider) => PutOnLayer(collider, "NoCollision");

    public static void EnableHit(Collider? collider) => PutOnLayer(collider, "Player");

    [ClientCall] public partial void RpcOnDieVfx();

    [ClientCall] public partial void RpcOnRespawnVfx();

    [ClientCall] public partial void RpcRespawnLocks();

    [ClientCall] public partial void RpcRespawnUnlocks();

    /// <summary>
    /// IsPlayer must come first, since it guards the access to PlayerController.
    /// </summary>
    private bool ReturnsToMatch => IsPlayer && !IsGuard && !PlayerController!.IsChild;

    /// <summary>
    /// At least 1, because the respawn countdown ignores 0: a delay that converts to 0 ticks would
    /// leave the player waiting.
    /// </summary>
    private static int ToTicksOfAtLeastOne(float seconds) => Math.Max(ToTicksFromSeconds(seconds), 1);

    /// <summary>
    /// Moves the whole object that holds the collider to the layer; a missing collider is skipped.
    /// </summary>
    private static void PutOnLayer(Collider? collider, string layer)
    {
        if (collider.Exists())
            collider.SceneObject.Layer = LayerNames.Find(layer);
    }

    private void CountRespawnDown()
    {
        // Runs before the respawn countdown, so an invincibility granted below loses no tick in
        // the same call. With 3 ticks it ends on the third call after that.
        if (_respawnInvincibility && --_removeInvincibilityTick <= 0)
        {
            _respawnInvincibility = false;
            SetInvincible(false);
        }

        // Reaches 0 only once per wait: from 2, the first call leaves 1 and the second brings the
        // owner back.
        if (AwaitingRespawn && _ticksToRespawn > 0 && --_ticksToRespawn == 0)
            PerformRespawn();
    }

    private void RefreshVisibility()
    {
        if (GetComponent<VisibilityController>() is { } visibility)
            visibility.RefreshAction();
    }

    private void OnRpcOnDieVfx()
    {
        if (GetComponent<PlayerRendererController>() is { } shown)
            shown.PlayFragPointsVfx();
    }

    private void OnRpcOnRespawnVfx()
    {
        if (GetComponent<PlayerRendererController>() is not { } shown)
            return;

        shown.PlayRespawnVfx();
        shown.ShowRenderer();
    }

    private void OnRpcRespawnLocks()
    {
        // A host has already applied the locks in ScheduleRespawn.
        if (!IsServer)
            RespawnLocks();
    }

    private void OnRpcRespawnUnlocks() => RespawnUnlocks();
}
