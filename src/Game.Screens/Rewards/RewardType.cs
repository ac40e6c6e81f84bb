namespace Game.Screens.Rewards;

/// <summary>The kinds of steps in a ceremony, in the order in which they show.</summary>
public enum RewardType
{
    NewChar,
    Treats,
    NewSkin,
    UnlockedFeature,
    RepeatedChar,
    NewSticker,
    Currency,

    /// <summary>All items at once, beside the animals that get them.</summary>
    Items,
    PrimalInstinct,
    Pack,
}
