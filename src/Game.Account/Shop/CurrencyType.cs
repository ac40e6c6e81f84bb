namespace Game.Account.Shop;

/// <summary>The kind of money in which a price is paid.</summary>
public enum CurrencyType
{
    /// <summary>Real money.</summary>
    Sku = 0,

    /// <summary>Gold.</summary>
    Soft = 1,

    /// <summary>Gems.</summary>
    Hard = 2,

    Unknown = 3,
}
