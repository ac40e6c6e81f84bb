namespace Game.Account.Characters;

/// <summary>The rarity of a character, a skin or an item.</summary>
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
