namespace Game.Account.Chests;

/// <summary>Whether the last draw of a chest's contents was the first one or a re-roll.</summary>
public enum OpeningType
{
    Normal,
    FreeReRoll,
    PaidReRoll,
}
