namespace Game.Account.Chests;

/// <summary>How the possible contents of a chest are laid out.</summary>
public enum ChestPopupType
{
    TokensAndItemChance,
    Tokens,
    GuaranteedItemAndItemChance,
    ItemsChance,
    TokensAndCharChance,
    TokensAndGuaranteedItemOrCharChance,
    TokensAndGuaranteedItem,
}
