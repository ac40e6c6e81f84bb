namespace Game.Account.Ads;

/// <summary>What kind of customer the server takes a player for, which decides which ads he is offered.</summary>
public enum AdsSegment
{
    AdsDefault,
    IAPHighValue,
    IAPLowValue,
    AdsWhale,
    AdsZeroValue,
    IAPDormant,
}
