namespace Game.Account.Ads;

/// <summary>The server's classification of a player by purchases and watched ads. It decides which ads the player gets.</summary>
public enum AdsSegment
{
    AdsDefault,
    IAPHighValue,
    IAPLowValue,
    AdsWhale,
    AdsZeroValue,
    IAPDormant,
}
