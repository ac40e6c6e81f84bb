using Game.Account.Routes;
using Protos;

namespace Game.Account.Chests;

/// <summary>What players do with their chests.</summary>
/// <remarks>While the contents of an opened chest can be drawn again, the player gets them only when he keeps them.</remarks>
[Routes("metagame.chestHandler")]
public interface IChests
{
    [Panics] Task<DefaultAnswer> StartUnlocking(StartUnlockingChestArgs args);

    /// <summary>Lets a chest unlock after the present one.</summary>
    [Panics] Task<DefaultAnswer> EnqueueChest(EnqueueChestArgs args);

    /// <summary>Opens a chest that was won in a match, for gems if it is not unlocked. One that was opened before shows the same again.</summary>
    [Panics, TellsWhenCancelled] Task<OpenMatchChestAnswer> OpenMatchChest(OpenChestArgs args);

    [Panics, TellsWhenCancelled] Task<OpenChestAnswer> OpenShopChest(OpenChestArgs args);
    [Panics, TellsWhenCancelled] Task<OpenChestAnswer> OpenFreeChest();

    /// <summary>Throws the contents back and draws others, for gems if no free draw is left.</summary>
    [Panics, TellsWhenCancelled] Task<ReRollChestAnswer> ReRollMatchChest(OpenChestArgs args);

    /// <inheritdoc cref="ReRollMatchChest"/>
    [Panics, TellsWhenCancelled] Task<ReRollChestAnswer> ReRollShopChest(OpenChestArgs args);

    /// <inheritdoc cref="ReRollMatchChest"/>
    [Panics, TellsWhenCancelled] Task<ReRollChestAnswer> ReRollFreeChest();

    /// <summary>Keeps what was drawn last.</summary>
    [Panics, TellsWhenCancelled] Task<OpenChestAnswer> CommitMatchChestChanges(OpenChestArgs args);

    /// <inheritdoc cref="CommitMatchChestChanges"/>
    [Panics, TellsWhenCancelled] Task<OpenChestAnswer> CommitShopChestChanges(OpenChestArgs args);

    /// <inheritdoc cref="CommitMatchChestChanges"/>
    [Panics, TellsWhenCancelled] Task<OpenChestAnswer> CommitFreeChestChanges();
}
