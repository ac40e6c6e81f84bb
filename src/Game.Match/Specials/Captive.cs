using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>A player who is dragged along by another player's special, on this machine.</summary>
/// <param name="player">The dragged player.</param>
/// <param name="captor">The player who drags.</param>
/// <param name="origin">The origin of the locks on the dragged player.</param>
public sealed partial class Captive(PlayerController player, SceneObject captor, LockOrigin origin)
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    public PlayerController Player => player;

    /// <summary>Whether the dragged player still lives.</summary>
    public bool IsAlive => player.Exists() && player.GetComponent<HealthController>() is { } health && !health.IsDead();

    /// <summary>Locks the player's movement and inventory for some ticks; -1 until they are released.</summary>
    public void Tie(int ticks)
    {
        if (!player.Exists())
            return;

        if (player.GetComponent<GameInventoryController>() is { } inventory)
            inventory.LockInventory(origin, ticks, int.MaxValue);
        if (player.GetComponent<MovementController>() is { } movement)
            movement.LockMovement(origin, ticks, int.MaxValue);
    }

    public void Untie()
    {
        if (!player.Exists())
            return;

        if (player.GetComponent<GameInventoryController>() is { } inventory)
            inventory.UnlockInventory(origin, 0);
        if (player.GetComponent<MovementController>() is { } movement)
            movement.UnlockMovement(origin, 0);
    }

    /// <summary>Lets this machine set the player's position, without interpolation and without collisions with the captor.</summary>
    public void Seize() => SetDragged(true);

    public void LetGo() => SetDragged(false);

    /// <summary>Moves the player to a position, except one who stands fast. Clients show a smooth movement.</summary>
    public void Drag(Vector3 position)
    {
        if (player.Exists() && player.GetComponent<MovementController>() is { StandsFast: false } movement)
            movement.SyncState(new PlayerState(position, GameCore.Tick, isMoving: false));
    }

    private void SetDragged(bool isDragged)
    {
        if (!player.Exists())
            return;

        if (player.GetComponent<MovementEntityInterpolationController>() is { } gliding)
            gliding.Enabled = !isDragged;
        if (captor.Exists() && captor.GetComponent<Collider>() is { } own && player.GetComponent<Collider>() is { } body)
            Physics.IgnoreCollision(own, body, isDragged);
    }
}
