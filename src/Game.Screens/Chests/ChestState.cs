namespace Game.Screens.Chests;

/// <summary>What can be done with a chest now; reports call these by their names.</summary>
public enum ChestState
{
    /// <summary>It waits for another one.</summary>
    None,
    CanUnlock,
    Unlocking,

    /// <summary>Another one unlocks, and a third waits for it.</summary>
    CantUnlockOrEnqueue,
    ReadyToOpen,

    /// <summary>It is for sale.</summary>
    ShopChest,

    /// <summary>An offer holds it.</summary>
    OfferChest,

    /// <summary>Another one unlocks, after which this one could begin.</summary>
    CanEnqueue,
}
