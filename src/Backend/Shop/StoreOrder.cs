namespace Backend.Shop;

/// <summary>A real-money payment as the store reports it.</summary>
/// <param name="Price">In hundredths of the currency, such as cents.</param>
/// <param name="ExtendInfo">JSON added by the client, with the player's id as "p" and the offer's id as "o".</param>
public sealed record StoreOrder(string TransactionId, string Sku, int Price, string ExtendInfo);

/// <summary>Validates the receipts of a store.</summary>
public interface IReceiptValidator
{
    /// <returns>The payment that the receipt proves; null if the receipt is invalid.</returns>
    StoreOrder? Read(string receipt);
}
