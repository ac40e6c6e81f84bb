namespace Game.Account.Chests;

/// <summary>The origin of a chest.</summary>
public enum ChestType
{
    /// <summary>No chest, only rewards to show.</summary>
    None,

    /// <summary>Won in a match. It occupies a slot and takes time to unlock.</summary>
    MatchChest,

    /// <summary>Bought, or received as a reward.</summary>
    ShopChest,

    /// <summary>Free, and available again after some time.</summary>
    FreeChest,
    PiggyBank,
}
