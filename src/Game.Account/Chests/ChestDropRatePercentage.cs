namespace Game.Account.Chests;

/// <summary>The probabilities that a chest holds rewards of each kind, from 0 to 1.</summary>
public sealed record ChestDropRatePercentage(
    float Coins, float Gems, float AnimalTokens, float CommonItem, float RareItem, float EpicItem, float UniqueItem, float NewAnimal, float PrimalInstinct);
