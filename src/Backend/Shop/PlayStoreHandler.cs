using System.Text.Json;
using System.Text.Json.Nodes;
using Backend.Hosting;
using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Backend.Shop;

/// <summary>Completes purchases without real money, as long as the server uses the <see cref="StandInStore"/>.</summary>
internal sealed class PlayStoreHandler(Visit visit) : IPlayStore
{
    private const int LongestInfo = 1000;

    /// <summary>Limits orders, since each one is stored.</summary>
    private static readonly RateLimit Orders = new(10, 60);

    private static readonly JsonDocumentOptions Clear = new() { AllowDuplicateProperties = false };

    private StandInStore Store => visit.Options.Receipts as StandInStore ?? throw new RequestException(QuenzaCodes.NotFound, "Another store sells here.");

    public async Task<DefaultAnswer> Order(PlayOrder order)
    {
        if (!visit.Account.Config.StoreConfig.HasIapPrice(order.Sku))
            throw new RequestException(QuenzaCodes.NotFound, "Nobody sells that.");

        visit.Limit("order", Orders);
        return new DefaultAnswer { Code = Store.Sell(order.Sku, order.Price, NamePlayer(order.ExtendInfo)) };
    }

    public async Task<DefaultAnswer> Settle(DefaultArgs receipt)
    {
        var store = Store;
        visit.Afterwards(() => store.TellNow(receipt.Parameter));
        return new DefaultAnswer();
    }

    /// <summary>Sets the buyer in the order to the requesting player, whatever the client wrote there.</summary>
    private string NamePlayer(string extendInfo)
    {
        try
        {
            if (extendInfo.Length <= LongestInfo && JsonNode.Parse(extendInfo, documentOptions: Clear) is JsonObject info)
            {
                info["p"] = visit.Player.Id;
                return info.ToJsonString();
            }
        }
        catch (JsonException)
        {
            // Only a modified client sends invalid JSON.
        }

        throw new RequestException(QuenzaCodes.PreconditionFailed, "Nobody can read the order.");
    }
}
