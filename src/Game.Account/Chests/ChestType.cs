namespace Game.Account.Chests;

/// <summary>Where a chest that is opened comes from.</summary>
public enum ChestType
{
    /// <summary>There is no chest, only rewards to show.</summary>
    None,

    /// <summary>Won in a match; it takes a place, and time to unlock.</summary>
    MatchChest,

    /// <summary>Bought, or won otherwise.</summary>
    ShopChest,

    /// <summary>Comes back by itself.</summary>
    FreeChest,
    PiggyBank,
}
