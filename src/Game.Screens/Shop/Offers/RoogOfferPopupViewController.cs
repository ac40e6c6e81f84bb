/*
 * Requests gem packs for a player who is short of gems and puts them in order for the popup.
 * Present starts Fetch without waiting for it; Fetch asks the server for offers that suit the
 * missing amount, and FindPacks picks from the public offers in the shop cache. The two are tied
 * by IsLoading: while it is set, the list of packs is empty. The sample methods at the end fill a
 * wallet and set a server answer to try the popup with.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame.Shop;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Offers the missing gems or gold, with packs that the server chooses for the player.</summary>
[Screen("OfferPopupView")]
public sealed partial class RoogOfferPopupViewController : GoldOfferController
{
    [Dependency] private partial MetagameShopClient Client { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    protected override string Location => $"roogPopup:{Model.Location}";

    protected override void Present()
    {
        base.Present();
        if (MissingGems > 0)
            Fetch().Forget();
    }

    /// <summary>Arranges the packs with the best one in the middle.</summary>
    protected override IReadOnlyList<CurrencyPack> FindPacks()
    {
        if (IsLoading || MissingGems == 0)
            return [];

        var packs = Caches.ShopCache.PublicOffers.Select(static offer => offer.OfferProduct).Where(static product => product is { IsIap: true, GemRewards: > 0 }).OrderBy(static product => product.Value).ToList();
        // Sorted values 1, 1.25 and 1.5 become 1, 1.5 and 1.25. Two packs need no move, since the
        // best is already at index 1, and a single pack is not marked as best at all.
        if (packs.Count > 2)
        {
            var best = packs[^1];
            packs.RemoveAt(packs.Count - 1);
            packs.Insert(1, best);
        }

        return [.. packs.Select((product, place) => new CurrencyPack(product, IsBest: packs.Count > 1 && place == 1))];
    }

    private async Task Fetch()
    {
        IsLoading = true;
        try
        {
            await Client.FetchPublicOfferBundles("roog", $"{MissingGems}");
        }
        catch (RequestException failure)
        {
            Log.Error($"There are no offers of gems: {failure.Message}");
            Wireframe.ShowMessage("error_connection_message", ToastMessageType.Error);
        }
        finally
        {
            // Cleared after a failure too, because FindPacks returns nothing while it is set.
            IsLoading = false;
            Report();
        }
    }

    [Sample] private static MissingCurrency Sample() => new("sample", new ShopCurrency(0, 500));

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        account.Wallet.EarnGems(20);
        Answer(account);
    }

    /// <summary>Sets the sample server's answer.</summary>
    private static void Answer(PlayerAccount account)
    {
        // The values rise with the index, so the last of these three packs is the best and
        // FindPacks moves it to the second place.
        var packs = account.Config.StoreConfig.GetConfigStore(account)[ShopSections.HardCurrency].Skip(3).Take(3).ToArray();
        Runtime.Current.Get<SampleServer>().Answer("metagame.offerHandler.getPublicOfferBundles", _ => new DataOfferBundle
        {
            Expiration = 4_000_000_000,
            Offers = { packs.Select(static (pack, index) => new DataOffer { Product = pack.ProductData, Value = 1 + index * 0.25f }) },
        });
    }
}
