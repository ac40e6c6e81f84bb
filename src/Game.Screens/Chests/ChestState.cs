namespace Game.Screens.Chests;

/// <summary>The possible actions for a chest. Analytics use the names of these values.</summary>
public enum ChestState
{
    /// <summary>The chest waits in the queue.</summary>
    None,
    CanUnlock,
    Unlocking,

    /// <summary>Another chest unlocks, and a third one is in the queue.</summary>
    CantUnlockOrEnqueue,
    ReadyToOpen,

    /// <summary>The chest is for sale.</summary>
    ShopChest,

    /// <summary>The chest is a part of an offer.</summary>
    OfferChest,

    /// <summary>Another chest unlocks, and this one can be put into the queue.</summary>
    CanEnqueue,
}
