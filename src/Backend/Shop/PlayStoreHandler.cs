using System.Text.Json;
using System.Text.Json.Nodes;
using Backend.Hosting;
using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Backend.Shop;

/// <summary>Lets players pay for themselves, as long as no real store decides about that.</summary>
internal sealed class PlayStoreHandler(Visit visit) : IPlayStore
{
    private const int LongestInfo = 1000;

    /// <summary>Each order stays written down.</summary>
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

    /// <summary>What somebody buys is his, whatever his program says.</summary>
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
            // No program of ours writes that.
        }

        throw new RequestException(QuenzaCodes.PreconditionFailed, "Nobody can read the order.");
    }
}
