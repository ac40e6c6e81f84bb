namespace Game.Screens.Rewards;

/// <summary>The ways in which a ceremony announces a reward, in the order in which they come.</summary>
public enum RewardType
{
    NewChar,
    Treats,
    NewSkin,
    UnlockedFeature,
    RepeatedChar,
    NewSticker,
    Currency,

    /// <summary>All items of a loot at once, beside the animals that get them.</summary>
    Items,
    PrimalInstinct,
    Pack,
}
