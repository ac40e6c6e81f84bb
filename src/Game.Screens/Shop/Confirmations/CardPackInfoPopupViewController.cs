/*
 * Works out how many cards of each rarity the packs of a product can yield. Presenting the popup
 * starts a request for the details of the packs, but the result is read from the collections
 * cache, not from the request. As long as the cache lacks the details of even one pack, the list
 * stays empty and counts as loading. After that, PackContents adds up all packs, and each of its
 * counts becomes a CardCount with picture, name and range.
 */
using Engine.Ui;
using Game.Account.Collections;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Collections;
using Game.Screens.Collections;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Shows how many cards of each rarity the card packs of a product contain.</summary>
[Screen]
public sealed partial class CardPackInfoPopupViewController : PopupController<CardPackInfoPopup, ShopProduct>
{
    [Dependency] private partial MetagameLiveOpsCollectionsClient Client { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>The possible cards of all packs; empty until the server has answered for all packs.</summary>
    [Bind] public IReadOnlyList<CardCount> Cards => Details.Any(static pack => pack.Details == null) ? [] : [.. PackContents.Count(Details.Select(static pack => (pack.Details!, pack.Amount))).Select(static (count, index) => new CardCount(index + 1, count.Min, count.Max))];

    /// <summary>
    /// Follows the list, not the request: if the cache already holds the details of all packs,
    /// cards can show before Fetch has ended.
    /// </summary>
    [Bind] public bool IsLoading => Cards.Count == 0;

    private IEnumerable<Reward> Packs => Model.Rewards.Where(static reward => reward.IsCollectionsPack);

    /// <summary>
    /// One entry for each reward, so two rewards with the same pack type both count, each with its
    /// own amount. Details are null while the cache has none for the type, which Cards checks
    /// before it uses them.
    /// </summary>
    private IEnumerable<(GetPackDetailsAnswer? Details, int Amount)> Details => Packs.Select(pack => (Caches.CollectionsCache.GetPackDetails(pack.Type), (int)pack.Amount));

    protected override void Present()
    {
        base.Present();
        Fetch().Forget();
    }

    private async Task Fetch()
    {
        try
        {
            // The details depend on the type and not on the amount, so each type is asked for
            // once.
            await Client.GetPackDetails(Packs.Select(static pack => pack.Type).Distinct());
        }
        catch (RequestException failure)
        {
            new CollectionReports().FailToDescribePacks(Packs.Select(static pack => pack.Type).Distinct(), failure);
            Wireframe.ShowMessage("error_connection", ToastMessageType.Error);
            // Without the details the list would stay empty and the popup would go on loading, so
            // it closes after the message.
            Close();
        }
    }

    [Sample]
    private static ShopProduct Sample()
    {
        Runtime.Current.Get<SampleServer>().Answer("metagame.collectionsHandler.bulkGetPackDetails", static _ => new BulkGetPackDetailsAnswer
        {
            Details =
            {
                new GetPackDetailsAnswer
                {
                    Guaranteed = new OpenPackGuarantees { Rarities = { new PackRarity { Amount = 2, Rarity = 1 } } },
                    Pack = new DetailedPack { Id = 3, Slots = { new PackSlot { Odds = { new PackOdd { Rarity = 2, Odd = 0.7 }, new PackOdd { Rarity = 3, Odd = 0.3 } } }, new PackSlot { Odds = { new PackOdd { Rarity = 4, Odd = 0.9 }, new PackOdd { Rarity = 5, Odd = 0.1 } } } } },
                },
            },
        });
        return ShopSamples.Offer(new Reward { Category = RewardCategory.Pack, Type = "3", Amount = 1, Rarity = 3, Key = "pack_rarity_3" });
    }

    [Sample] private static void Sample(Game.Account.PlayerAccount account) => ShopSamples.Furnish(account);
}

/// <summary>The number of cards of one rarity in some packs.</summary>
/// <param name="Rarity">The rarity in stars.</param>
public sealed partial record CardCount(int Rarity, int Min, int Max)
{
    [Dependency] private static partial RewardPictures Pictures { get; }

    /// <summary>
    /// Rarities start at 1: the count at index 0 gets "card_rarity_1".
    /// </summary>
    [Bind] public Sprite? Picture => Pictures.Find($"card_rarity_{Rarity}");
    [Bind] public string Name => Localize($"card_rarity_{Rarity}");
    /// <summary>
    /// A minimum and maximum of 2 give "2", while 0 and 1 give "0–1".
    /// </summary>
    [Bind] public string Amount => Min == Max ? $"{Max}" : $"{Min}–{Max}";
    /// <summary>
    /// A rarity that the packs cannot contain stays in the list, but faded.
    /// </summary>
    [Bind] public float Opacity => Max > 0 ? 1 : 0.45f;
}
