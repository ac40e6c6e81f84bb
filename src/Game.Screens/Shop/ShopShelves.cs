using Game.Account.AbTests;
using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Shop;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Sorts the products into the sections of the shop.</summary>
internal sealed class ShopShelves(MetagameCacheCollection caches)
{
    private List<ShopSection> _last = [];
    private ShopSectionType[] _places = [];

    private MetagameShopCache Shop => caches.ShopCache;

    /// <summary>Lets the next call of <see cref="Fill()"/> put all sections into their usual order.</summary>
    public void Rearrange() => _places = [];

    /// <summary>
    /// Returns the sections that have products, in the order for this player. A section that appears later
    /// comes last, so that no card moves away under a finger.
    /// </summary>
    /// <returns>The same list as before if nothing has changed.</returns>
    public List<ShopSection> Fill()
    {
        var catalogue = Shop.GetShopSessionsList();
        List<ShopSection> sections = [.. Order().Select(type => Keep(Fill(type, catalogue))).Where(static section => section.NumberOfProducts() > 0)];
        if (_places.Length > 0)
            sections = [.. sections.OrderBy(section => (uint)Array.IndexOf(_places, section.Type))];

        _places = [.. sections.Select(static section => section.Type)];
        return AreSame(sections, _last) ? _last : _last = sections;
    }

    /// <summary>
    /// When a day ends while the player is in the shop, its offers stay as closed cards until the next ones arrive. Otherwise another
    /// section would take their place under a finger.
    /// </summary>
    private ShopSection Keep(ShopSection section) =>
        section is { Type: ShopSectionType.DailyDeals or ShopSectionType.Skins, Products.Count: 0 } && _places.Length > 0 && Shop.IsDayOver
            ? _last.Find(before => before.Type == section.Type) ?? section
            : section;

    private static bool AreSame(IReadOnlyList<ShopSection> some, IReadOnlyList<ShopSection> others) =>
        some.Count == others.Count && some.Zip(others).All(static pair => pair.First.Type == pair.Second.Type && pair.First.Products.SequenceEqual(pair.Second.Products) && AreSame(pair.First.SubSections, pair.Second.SubSections));

    private ShopSectionType[] Order() => caches switch
    {
        { Account.IsEconomyGroupOne: true } =>
            [ShopSectionType.SpecialOffers, ShopSectionType.Resources, ShopSectionType.DailyDeals, ShopSectionType.Crates, ShopSectionType.Skins, ShopSectionType.PremiumPass, ShopSectionType.Events],
        { SubscriptionCache.IsSubscriber: true } =>
            [ShopSectionType.SpecialOffers, ShopSectionType.Events, ShopSectionType.DailyDeals, ShopSectionType.Skins, ShopSectionType.Crates, ShopSectionType.Resources, ShopSectionType.PremiumPass],
        _ =>
            [ShopSectionType.SpecialOffers, ShopSectionType.PremiumPass, ShopSectionType.Events, ShopSectionType.DailyDeals, ShopSectionType.Skins, ShopSectionType.Crates, ShopSectionType.Resources],
    };

    private ShopSection Fill(ShopSectionType type, Dictionary<string, List<ShopProduct>> catalogue) => type switch
    {
        ShopSectionType.SpecialOffers => new(type, FindSpecialOffers()),
        ShopSectionType.PremiumPass => new(type, FindPremiumPass()),
        ShopSectionType.Events => new(type, []) { SubSections = FindEventOffers() },
        ShopSectionType.DailyDeals => new(type, Sort(catalogue, ShopSections.DailyOffers), NumRows: 2),
        ShopSectionType.Skins => new(type, [.. Keep(Shop.SkinOffers).OrderBy(static product => product.ProductId, StringComparer.Ordinal)]),
        ShopSectionType.Crates => new(type, [.. Sort(catalogue, ShopSections.Chests), .. FindHiddenChests(catalogue)]),
        _ => new(type, []) { SubSections = [new(type, Sort(catalogue, ShopSections.HardCurrency), NumRows: 2), new(type, Sort(catalogue, ShopSections.SoftCurrency), NumRows: 2)] },
    };

    /// <summary>Returns the special offers, the most urgent first, and the piggy bank last.</summary>
    private List<ShopProduct> FindSpecialOffers()
    {
        MetagameOffer?[] single = [Shop.LeagueOffer, Shop.HugeOffer];
        var offers = Keep([.. Shop.ScheduledOffers, .. Shop.SpecialAccessOffers, .. single.OfType<MetagameOffer>(), .. Shop.PrimaryOffers])
            .OrderByDescending(static product => product.Priority).ThenBy(static product => product.Offer!.Expiration);
        var bank = caches.PiggyBankCache;
        return bank.IsFeatureActive ? [.. offers, bank.GetPiggyBankShopProduct()] : [.. offers];
    }

    private List<ShopProduct> FindPremiumPass() =>
        caches.SubscriptionCache is { IsFeatureActive: true } pass && (pass.IsSubscriber || pass.AllowNewSubscribers) ? [.. Shop.GetSubscriptionIAPs().Take(1)] : [];

    /// <summary>Returns for each event its offers, chests and stickers. The energy for all events comes first.</summary>
    private List<ShopSection> FindEventOffers()
    {
        var (energy, rest) = (new List<ShopSection>(), new List<ShopSection>());
        foreach (var offers in Shop.EventOffers.GroupBy(static offer => offer.DataOffer.Section))
        {
            var kinds = Keep(offers).ToLookup(static product => product switch
            {
                { IsSingleEnergySpecialOffer: true } => 0,
                { IsSingleEnergyOffer: true } => 1,
                { IsSingleChestIgnoreOffer: true } => 3,
                { IsSingleEmoteIgnoreOffer: true } => 4,
                _ => 2,
            });
            energy.InsertRange(0, [Make(kinds[0]), Make(kinds[1].OrderBy(static product => product.Rewards[0].Amount), numRows: 2)]);
            rest.AddRange([Make(kinds[2]), Make(kinds[3]), Make(kinds[4], numRows: 2)]);
        }

        return [.. energy.Concat(rest).Where(static part => part.Products.Count > 0)];

        static ShopSection Make(IEnumerable<ShopProduct> products, int numRows = 1) => new(ShopSectionType.Events, [.. products], numRows);
    }

    private IEnumerable<ShopProduct> FindHiddenChests(Dictionary<string, List<ShopProduct>> catalogue) =>
        caches.Account.Get<DataFeatureStatus>().Data.ShowHiddenProducts
            ? Sort(catalogue, ShopSections.Hidden).Where(static product => product is { IsSingleChest: true, ProductData.Hidden: true })
            : [];

    /// <summary>Sorts products by their order in the shop. Those that need a higher league come last.</summary>
    private static List<ShopProduct> Sort(Dictionary<string, List<ShopProduct>> catalogue, string section) =>
        [.. catalogue.GetValueOrDefault(section, []).OrderBy(static product => product.IsLocked).ThenBy(static product => product.UnlockLeague).ThenBy(static product => GetOrder(product)).ThenBy(static product => product.ProductId, StringComparer.Ordinal)];

    /// <summary>The sort key: cheaper products come first.</summary>
    private static double GetOrder(ShopProduct product) => product switch
    {
        { IsDailyDeal: true } => product.IsFree ? 0 : 1,
        { IsIap: true } => product.Account.Config.StoreConfig.GetIapPrice(product.Sku!),
        _ => product.BuyInfo?.Price ?? 0,
    };

    private IEnumerable<ShopProduct> Keep(IEnumerable<MetagameOffer> offers) => offers.Select(static offer => offer.OfferProduct).Where(IsStillOnSale);

    private bool IsStillOnSale(ShopProduct product) =>
        product.Rewards.Count > 0
        && (product.IsSimpleEventEnergy || product.IsSingleEnergySpecialOffer ? caches.LiveOpsEventsCache.SpecialEvent != null : product.IsSimpleEventChest || !product.IsSoldOut);
}
