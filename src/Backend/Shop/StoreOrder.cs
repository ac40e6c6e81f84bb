namespace Backend.Shop;

/// <summary>What a store says of a payment in real money.</summary>
/// <param name="Price">In hundredths.</param>
/// <param name="ExtendInfo">What the player's program has added: JSON, with the player as "p" and his offer as "o".</param>
public sealed record StoreOrder(string TransactionId, string Sku, int Price, string ExtendInfo);

/// <summary>Knows the receipts of a store. What it says is believed.</summary>
public interface IReceiptValidator
{
    /// <returns>The payment that a receipt proves; none when it proves nothing.</returns>
    StoreOrder? Read(string receipt);
}
