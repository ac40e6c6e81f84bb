using Game.Account.Routes;
using Protos;

namespace Game.Account.Chests;

/// <summary>Unlocks and opens chests.</summary>
/// <remarks>While the contents of an opened chest can be re-rolled, the player gets them only after keeping them.</remarks>
[Routes("metagame.chestHandler")]
public interface IChests
{
    [Panics] Task<DefaultAnswer> StartUnlocking(StartUnlockingChestArgs args);

    /// <summary>Queues a chest to unlock after the present one.</summary>
    [Panics] Task<DefaultAnswer> EnqueueChest(EnqueueChestArgs args);

    /// <summary>Opens a chest won in a match, for gems if it is still locked. A chest that was opened before shows the same contents.</summary>
    [Panics, TellsWhenCancelled] Task<OpenMatchChestAnswer> OpenMatchChest(OpenChestArgs args);

    [Panics, TellsWhenCancelled] Task<OpenChestAnswer> OpenShopChest(OpenChestArgs args);
    [Panics, TellsWhenCancelled] Task<OpenChestAnswer> OpenFreeChest();

    /// <summary>Replaces the contents by newly drawn ones, for gems if no free re-roll is left.</summary>
    [Panics, TellsWhenCancelled] Task<ReRollChestAnswer> ReRollMatchChest(OpenChestArgs args);

    /// <inheritdoc cref="ReRollMatchChest"/>
    [Panics, TellsWhenCancelled] Task<ReRollChestAnswer> ReRollShopChest(OpenChestArgs args);

    /// <inheritdoc cref="ReRollMatchChest"/>
    [Panics, TellsWhenCancelled] Task<ReRollChestAnswer> ReRollFreeChest();

    /// <summary>Keeps the contents that were drawn last.</summary>
    [Panics, TellsWhenCancelled] Task<OpenChestAnswer> CommitMatchChestChanges(OpenChestArgs args);

    /// <inheritdoc cref="CommitMatchChestChanges"/>
    [Panics, TellsWhenCancelled] Task<OpenChestAnswer> CommitShopChestChanges(OpenChestArgs args);

    /// <inheritdoc cref="CommitMatchChestChanges"/>
    [Panics, TellsWhenCancelled] Task<OpenChestAnswer> CommitFreeChestChanges();
}
