/*
 * Shows one planned offer bundle, found by name, as the player would meet it. Show logs in,
 * furnishes the shop and builds a bundle from copies that Draw makes of the planned offers. A
 * bundle created on demand opens in a popup with its first offer; any other one is set in the
 * account and the shop opens.
 */
using Game.Account;
using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Metagame;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Protos;
using Thicket.Serve;

namespace Thicket.Views;

/// <summary>
/// "Offer.huge": shows the offers of that name in "offers.json" in the shop, or in a popup if a rule creates them for single players.
/// </summary>
[View]
internal sealed class OfferSheet : IView
{
    private const string Prefix = "Offer.";
    private const long SecondsLeft = 60 * 60;

    /// <summary>The animal for offers that leave its choice to a rule.</summary>
    private const string Animal = "lion";

    public static bool Show(string name)
    {
        if (!name.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase)
            || LocalMetagame.Offers.Bundles.FirstOrDefault(bundle => bundle.Name.Equals(name[Prefix.Length..], StringComparison.OrdinalIgnoreCase)) is not { } planned)
        {
            return false;
        }

        var account = SampleScreens.LogIn();
        ShopSamples.Furnish(account);
        var now = Runtime.Current.Get<MetagameCacheCollection>().Clock.Now();
        // Expires 3,600 seconds after the clock's present time, the same moment that Draw uses to
        // decide the rewards.
        var bundle = new DataOfferBundle { Expiration = (ulong)(now + SecondsLeft), Offers = { planned.Offers.Select(offer => Draw(account, offer, now)) } };
        if (planned.IsOnDemand)
        {
            SampleScreens.Open<SpecialOfferPopupViewController>(account, new SpecialOffer(SpecialOfferKind.Contextual, new MetagameOffer(account, bundle.Offers[0], "", (long)bundle.Expiration)));
            return true;
        }

        // Removes the bundles already in the account, so that the requested one is not lost among
        // them.
        account.Offers.Data.OfferBundles.Clear();
        OfferRules.Set(account, planned.Kind, bundle);
        SampleScreens.Open<ShopViewController>(account);
        return true;
    }

    private static DataOffer Draw(PlayerAccount account, DataOffer offer, long now)
    {
        // Works on a clone, because the steps below change reward types and replace the list,
        // which would otherwise alter the planned offers shared through LocalMetagame.
        var drawn = offer.Clone();
        foreach (var reward in drawn.Product.Rewards.Where(static reward => reward is { IsCharacter: true, Type: "" }))
            reward.Type = Animal;

        // The decision needs the planned rewards as input, so the list is emptied only afterwards.
        // The constant seed repeats the same random draws each time.
        var rewards = RandomRewards.Decide(account, drawn.Product.Rewards, now, new Random(1));
        drawn.Product.Rewards.Clear();
        drawn.Product.Rewards.Add(rewards);
        return drawn;
    }
}
