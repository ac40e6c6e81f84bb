using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Movement;

/// <remarks>The order of the members here is their order on the wire.</remarks>
public sealed partial class MovementController
{
    /// <summary>How many locks keep the character from being knocked back.</summary>
    [Sync] private partial int KnockBackLocks { get; set; }

    [Sync] private partial int LockKnockBackUntilTick { get; set; }

    /// <summary>Shown as moving even without moves.</summary>
    [Sync] public partial bool CannotStandStill { get; private set; }

    [Sync] private readonly SyncList<SpeedChange> _speedChanges = new();

    [Sync] private readonly LockDataSync _lockData = new();
}
