using System.Text.Json;
using Backend.Hosting;
using Backend.Storage;
using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Backend.Shop;

/// <summary>Gives players what they have paid real money for, once for each payment.</summary>
internal static class Cashier
{
    /// <summary>Delivers what was paid for. Word of the same payment may come again.</summary>
    /// <exception cref="RequestException">The payment is not for anything that the player could buy.</exception>
    public static void Settle(Transaction transaction, StoreOrder order)
    {
        var (playerId, offerId) = Read(order.ExtendInfo);
        var visit = new Visit(transaction, transaction.Find(playerId) ?? throw new RequestException(QuenzaCodes.NotFound, "no such player"));
        if (transaction.Once($"payment:{order.TransactionId}"))
            Deliver(visit, order, offerId);

        visit.Send(IShop.ReceiptValidated, new DefaultAnswer { Code = order.TransactionId });
    }

    /// <summary>Tells the player that his payment was turned down.</summary>
    public static void TurnDown(Transaction transaction, StoreOrder order) =>
        transaction.Send(Read(order.ExtendInfo).PlayerId, IShop.ReceiptInvalid, new DefaultAnswer { Code = order.TransactionId });

    private static void Deliver(Visit visit, StoreOrder order, string offerId)
    {
        if (order.TransactionId.Length == 0 || order.Price != visit.Account.Config.StoreConfig.GetIapPrice(order.Sku))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"{order.Sku} has another price.");

        var parts = Parts<IPaymentPart>.Make(visit);
        if (!parts.Any(part => part.Deliver(order, offerId)))
            throw new RequestException(QuenzaCodes.NotFound, $"{order.Sku} is not on sale for this player.");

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
