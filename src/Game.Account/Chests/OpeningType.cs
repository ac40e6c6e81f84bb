namespace Game.Account.Chests;

/// <summary>How the contents of a chest were drawn last.</summary>
public enum OpeningType
{
    Normal,
    FreeReRoll,
    PaidReRoll,
}
