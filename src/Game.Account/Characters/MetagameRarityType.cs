namespace Game.Account.Characters;

/// <summary>How rare a character, a skin or an item is.</summary>
public enum MetagameRarityType
{
    None = 0,
    Common = 1,
    Rare = 2,
    Epic = 3,
    Legendary = 4,
    Unique = 5,
    VeryUnique = 6,
    MegaUnique = 7,
    Piggybank = 8,
    Black = 9,
}
