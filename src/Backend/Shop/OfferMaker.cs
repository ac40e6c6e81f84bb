using Backend.Hosting;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Backend.Shop;

/// <summary>Creates offers for a player from the offer plan.</summary>
internal sealed class OfferMaker(Visit visit)
{
    private const long Hour = 60 * 60;
    private const long Day = 24 * Hour;

    /// <summary>Seconds after an offer's end during which its payment may still arrive.</summary>
    private const long SecondsToPay = 7 * Day;

    private readonly PlayerAccount _account = visit.Account;

    private long Tomorrow => (visit.Now / Day + 1) * Day;

    private OfferRecord Record => _account.Get<OfferRecord>().Data;

    /// <summary>The number of slots for daily deals in the player's league.</summary>
    private int DailySlots
    {
        get
        {
            var config = _account.Config.StoreConfig;
            return Enumerable.Range(0, config.GetMaxDailyOfferSlots()).Count(slot => config.GetUnlockLeagueForSlot(slot) <= _account.Player.Data.League);
        }
    }

    /// <summary>Removes expired offers and adds those that are due.</summary>
    public void Refresh()
    {
        var current = OfferRules.GetAssigned(_account);
        var fresh = new DataOfferBundles();
        foreach (var (key, bundle) in current.OfferBundles)
        {
            // Deals that expire after tomorrow were made while the server's clock was ahead. They are replaced.
            if ((long)bundle.Expiration > visit.Now && (key != OfferBundles.Daily || (long)bundle.Expiration <= Tomorrow))
                fresh.OfferBundles.Add(key, bundle);
            else
                Remember(bundle);
        }

        foreach (var planned in visit.Options.Offers.Bundles.Where(planned => !planned.IsOnDemand && IsDue(planned, "")))
        {
            if (!fresh.OfferBundles.TryGetValue(planned.Kind, out var present))
            {
                if (Make(planned, "") is { } bundle)
                    fresh.OfferBundles.Add(planned.Kind, bundle);
            }
            else if (planned.Kind == OfferBundles.Daily)
                fresh.OfferBundles[planned.Kind] = AddDeals(present, planned);
        }

        if (!fresh.Equals(current))
            OfferRules.TakeOver(_account, fresh);
    }

    /// <summary>Removes all offers, so that the plan begins anew.</summary>
    public void Forget()
    {
        foreach (var bundle in _account.Offers.Data.OfferBundles.Values)
            Remember(bundle);

        _account.Offers.Replace(new DataOfferBundles());
        Record.ReturnsAt.Clear();
        _account.Get<OfferRecord>().Touch();
    }

    /// <summary>Creates an offer at a client's request.</summary>
    /// <param name="about">The character that the offer is about, if the plan leaves it open.</param>
    /// <param name="findKey">Returns the key under which an offer with this id is stored, in place of an earlier one.</param>
    /// <returns>The present offer while it is valid, except that scheduled offers
    /// may get another beside it; an empty bundle if none is due, or the player has bought the present one.</returns>
    public DataOfferBundle MakeOnDemand(string kind, string about, Func<string, string> findKey)
    {
        DataOfferBundle? held = null;
        foreach (var planned in visit.Options.Offers.Bundles.Where(planned => planned.IsOnDemand && planned.Kind == kind))
        {
            var id = GetId(planned.Offers[0], about);
            var key = findKey(id);
            if (_account.Offers.Data.OfferBundles.TryGetValue(key, out var last) && (long)last.Expiration > visit.Now && last.Offers[0].Product.Id == id)
            {
                held ??= last.Offers.All(static offer => offer.Bought) ? null : last;
                if (kind != OfferBundles.Scheduled)
                    break;
            }
            else if (IsDue(planned, about) && Make(planned, about) is { } bundle)
            {
                Set(key, bundle);
                return bundle;
            }
        }

        return held ?? new DataOfferBundle();
    }

    /// <summary>Offers the smallest gem pack that covers the missing amount, and the next larger ones.</summary>
    public DataOfferBundle MakeForMissingGems(int missingGems)
    {
        var packs = _account.Config.StoreConfig.GetConfigStore(_account).GetValueOrDefault(ShopSections.HardCurrency, []).Where(static product => product.IsIap).OrderBy(static product => product.GemRewards).ToArray();
        if (packs.Length == 0)
            return new DataOfferBundle();

        var first = Math.Min(packs.TakeWhile(pack => pack.GemRewards < missingGems).Count(), Math.Max(0, packs.Length - 2));
        var bundle = new DataOfferBundle { Expiration = (ulong)(visit.Now + Day) };
        bundle.Offers.Add(packs.Skip(first).Take(3).Select(pack => new DataOffer { Product = pack.ProductData!.Clone(), Value = GetWorth(pack) / GetWorth(packs[0]) }));
        Set(OfferBundles.Public, bundle);
        return bundle;
    }

    /// <summary>Finds the offer that a payment is for. It may have expired while the player was paying.</summary>
    public ShopProduct? FindPaid(string offerId, string sku) =>
        _account.Offers.Data.OfferBundles.Values.Concat(Record.Past.Reverse())
            .SelectMany(static bundle => bundle.Offers, (bundle, offer) => new MetagameOffer(_account, offer, "", (long)bundle.Expiration).OfferProduct)
            .FirstOrDefault(product => product.ProductId == offerId && product.Sku == sku && !product.IsSoldOut);

    private float GetWorth(ShopProduct pack) => pack.GemRewards / (float)Math.Max(1, _account.Config.StoreConfig.GetIapPrice(pack.Sku!));

    private void Set(string key, DataOfferBundle bundle)
    {
        if (_account.Offers.Data.OfferBundles.TryGetValue(key, out var last))
            Remember(last);

        OfferRules.Set(_account, key, bundle);
    }

    private void Remember(DataOfferBundle ended)
    {
        // Only real-money offers are kept, since only their payments can arrive late.
        var paid = new DataOfferBundle { Expiration = Math.Min(ended.Expiration, (ulong)visit.Now), Offers = { ended.Offers.Where(static offer => offer is { Bought: false, Product.BuyInfo.Type: "sku" }) } };

        // Repeated requests create the same offers again. Keep only the latest copy.
        var forgotten = Record.Past.Where(bundle => (long)bundle.Expiration + SecondsToPay < visit.Now || bundle.Offers.Equals(paid.Offers)).ToArray();
        foreach (var bundle in forgotten)
            Record.Past.Remove(bundle);

        if (paid.Offers.Count > 0)
            Record.Past.Add(paid);

        if (paid.Offers.Count > 0 || forgotten.Length > 0)
            _account.Get<OfferRecord>().Touch();
    }

    private bool IsDue(PlannedBundle planned, string about)
    {
        var league = _account.Player.Data.League;
        return (planned.AbTest.Length == 0 || _account.IsAbTestFeatureOn(planned.AbTest))
            && league >= planned.MinLeague && (planned.MaxLeague == 0 || league <= planned.MaxLeague)
            && visit.Now >= planned.StartsAt && (planned.EndsAt == 0 || visit.Now < planned.EndsAt)
            && (!Record.ReturnsAt.TryGetValue(planned.Name + about, out var returnsAt) || returnsAt <= visit.Now);
    }

    private DataOfferBundle? Make(PlannedBundle planned, string about)
    {
        var isDaily = planned.Kind == OfferBundles.Daily;
        var currency = planned.Kind.StartsWith(OfferBundles.Event, StringComparison.Ordinal)
            ? _account.Events.Data.SeasonalCurrencies.Where(currency => currency.ExpireDate?.Seconds > visit.Now).MaxBy(static currency => currency.ExpireDate.Seconds)
            : null;
        var expiration = isDaily ? Tomorrow : currency?.ExpireDate.Seconds ?? visit.Now + planned.Hours * Hour;
        if (planned.EndsAt > 0)
            expiration = Math.Min(expiration, planned.EndsAt);

        var bundle = new DataOfferBundle { Expiration = (ulong)expiration };
        foreach (var offer in isDaily ? ChooseOfDay(planned.Offers) : planned.Offers)
        {
            if (Fill(offer.Clone(), about, currency) is { } filled)
                bundle.Offers.Add(filled);
        }

        if (bundle.Offers.Count == 0)
            return null;

        foreach (var deal in isDaily ? bundle.Offers : [])
            deal.Product.Id = NumberDeal(deal.Product.Id);

        // The next event currency begins when the last one ends, and needs its offers at once.
        Record.ReturnsAt[planned.Name + about] = isDaily || currency != null ? 0 : planned.PauseHours == 0 ? long.MaxValue : expiration + planned.PauseHours * Hour;
        _account.Get<OfferRecord>().Touch();
        return bundle;
    }

    /// <summary>Fills free slots, such as those that the player has unlocked since the day began. The other deals stay.</summary>
    private DataOfferBundle AddDeals(DataOfferBundle today, PlannedBundle planned)
    {
        var bundle = today.Clone();
        foreach (var offer in ChooseOfDay(planned.Offers).Where(static offer => !IsSpecial(offer)))
        {
            var id = NumberDeal(offer.Product.Id);
            if (bundle.Offers.Count(static deal => !IsSpecial(deal)) >= DailySlots || bundle.Offers.Any(deal => deal.Product.Id == id) || Fill(offer.Clone(), "", currency: null) is not { } filled)
                continue;

            filled.Product.Id = id;
            bundle.Offers.Add(filled);
        }

        return bundle;
    }

    /// <summary>Chooses as many daily deals as the player's league has slots. The first deal is always there, and the others rotate.</summary>
    private IEnumerable<DataOffer> ChooseOfDay(IReadOnlyList<DataOffer> offers)
    {
        var deals = offers.Where(static offer => !IsSpecial(offer)).ToArray();
        var turn = (int)(visit.Now / Day % Math.Max(1, deals.Length - 1));
        var others = deals.Skip(1).ToArray();
        return [.. deals.Take(1).Concat(others.Skip(turn)).Concat(others.Take(turn)).Take(DailySlots), .. offers.Where(IsSpecial)];
    }

    /// <summary>Adds the day to a deal's id, since clients use the id to remember which deals they have shown.</summary>
    private string NumberDeal(string id) => $"{id}-{visit.Now / Day}";

    /// <summary>Fills in the rewards that the plan leaves open; null if the player could not use the offer.</summary>
    private DataOffer? Fill(DataOffer offer, string about, SeasonalCurrency? currency)
    {
        var product = offer.Product;
        if (product.BuyInfo?.Type == "seasonal")
        {
            if (currency == null)
                return null;

            product.BuyInfo.Info = currency.Name;
        }

        foreach (var reward in product.Rewards.Where(static reward => reward is { IsCharacter: true, Type: "" }))
        {
            // Offers that unlock a character are for players without it; offers with its tokens are for players who have it.
            if (CharacterRules.Has(_account, about) == OfferTypes.IsUnlockOffer(offer.Type))
                return null;

            reward.Type = about;
        }

        var drawn = RandomRewards.Draw(_account, product.Rewards, visit.Now, visit.Random);
        if (drawn.Count < product.Rewards.Count)
            return null;

        product.Rewards.Clear();
        product.Rewards.Add(drawn);
        product.Id = GetId(offer, about);
        return OfferRules.IsOfUse(new ShopProduct(_account, product, offer.Section) { Deal = offer }, visit.Now) ? offer : null;
    }

    private static string GetId(DataOffer offer, string about) => about.Length > 0 ? $"{offer.Product.Id}-{about}" : offer.Product.Id;

    private static bool IsSpecial(DataOffer offer) => offer.Section is ShopSections.Primary or ShopSections.Skin;
}
