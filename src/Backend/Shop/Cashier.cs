using System.Text.Json;
using Backend.Hosting;
using Backend.Storage;
using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Backend.Shop;

/// <summary>Delivers real-money purchases, once for each payment.</summary>
internal static class Cashier
{
    /// <summary>Delivers a purchase. Idempotent, since the store and the client may both report the same payment.</summary>
    /// <exception cref="RequestException">The payment is for nothing that the player could buy, or was rejected before.</exception>
    public static void Settle(Transaction transaction, StoreOrder order)
    {
        var (playerId, offerId) = Read(order.ExtendInfo);
        var visit = new Visit(transaction, transaction.Find(playerId) ?? throw new RequestException(QuenzaCodes.NotFound, "no such player"));
        if (IsDelivered(transaction, order) is not { } isDelivered)
        {
            Deliver(visit, order, offerId);
            Note(transaction, order, isDelivered: true);
        }
        else if (!isDelivered)
        {
            throw new RequestException(QuenzaCodes.Conflict, "The payment was turned down.");
        }

        visit.Send(IShop.ReceiptValidated, new DefaultAnswer { Code = order.TransactionId });
    }

    /// <summary>Rejects a payment for good, so that the store can refund it.</summary>
    /// <returns>False if the purchase has been delivered meanwhile.</returns>
    public static bool TurnDown(Transaction transaction, StoreOrder order)
    {
        if (IsDelivered(transaction, order) is not { } isDelivered)
            Note(transaction, order, isDelivered: false);
        else if (isDelivered)
            return false;

        transaction.Send(Read(order.ExtendInfo).PlayerId, IShop.ReceiptInvalid, new DefaultAnswer { Code = order.TransactionId });
        return true;
    }

    /// <summary>Whether a payment was delivered or rejected; null if it is unknown.</summary>
    private static bool? IsDelivered(Transaction transaction, StoreOrder order) =>
        transaction.Database.Find("SELECT is_delivered FROM payments WHERE id = ?1", order.TransactionId) is long found ? found != 0 : null;

    private static void Note(Transaction transaction, StoreOrder order, bool isDelivered) => transaction.Database.Change(
        "INSERT INTO payments VALUES (?1, ?2, ?3, ?4, ?5, ?6)",
        order.TransactionId, Read(order.ExtendInfo).PlayerId, order.Sku, order.Price, transaction.Now, isDelivered ? 1 : 0);

    private static void Deliver(Visit visit, StoreOrder order, string offerId)
    {
        if (order.TransactionId.Length == 0 || order.Price != visit.Account.Config.StoreConfig.GetIapPrice(order.Sku))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"{order.Sku} has another price.");

        var parts = Parts<IPaymentPart>.Make(visit);
        if (!parts.Any(part => part.Deliver(order, offerId)))
            throw new RequestException(QuenzaCodes.NotFound, $"{order.Sku} is not on sale for this player.");

        ShopRules.CountPayment(visit.Account, order.Sku, visit.Now);
        foreach (var part in parts)
            part.Reward(order);
    }

    private static (string PlayerId, string OfferId) Read(string extendInfo)
    {
        try
        {
            using var json = JsonDocument.Parse(extendInfo);
            return (json.RootElement.GetProperty("p").GetString() ?? "", json.RootElement.GetProperty("o").GetString() ?? "");
        }
        catch (Exception exception) when (exception is JsonException or KeyNotFoundException or InvalidOperationException)
        {
            return ("", "");
        }
    }
}
