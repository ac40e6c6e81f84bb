using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>A player whom somebody's special drags about, as one program has him.</summary>
/// <param name="player">He.</param>
/// <param name="captor">Whoever drags him.</param>
/// <param name="origin">What his hands and feet are tied with.</param>
public sealed partial class Captive(PlayerController player, SceneObject captor, LockOrigin origin)
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    public PlayerController Player => player;

    /// <summary>Alive, and still there to be dragged.</summary>
    public bool IsAlive => player.Exists() && player.GetComponent<HealthController>() is { } health && !health.IsDead();

    /// <summary>Ties him for some ticks, or until he is let go for -1.</summary>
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

    /// <summary>He goes where this program drags him, and neither where the server had him a moment ago nor out of his captor's way.</summary>
    public void Seize() => SetDragged(true);

    public void LetGo() => SetDragged(false);

    /// <summary>Puts him somewhere; he comes from there smoothly.</summary>
    public void Drag(Vector3 position)
    {
        if (player.Exists() && player.GetComponent<MovementController>() is { } movement)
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
