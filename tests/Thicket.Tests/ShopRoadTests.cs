/*
 * Buys from the shop as a player would, through its popups, with an account server behind the
 * game. Each test sets the server's day before it starts the player's program, because the offers
 * depend on the date. Buy only starts a purchase, so the tests then wait for the popup or balance
 * that shows how far it has come. At the end Look records wallet and inventory, and the same text
 * must come back after a restart.
 */
using System.Globalization;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Shop;
using Game.Platform.Preferences;
using Game.Screens.Chests;
using Game.Screens.Navigation;
using Game.Screens.Payments;
using Game.Screens.Rewards;
using Game.Screens.Shop;

namespace Thicket.Tests;

/// <summary>Players buy things and find them again after a restart, with a real account server.</summary>
public sealed class ShopRoadTests : AccountsTest
{
    /// <summary>A day on which the daily deals include tokens.</summary>
    private static readonly DateTime DayOfTokens = new(2030, 5, 4, 12, 0, 0, DateTimeKind.Utc);

    /// <param name="draws">The number of draws from a chest that are possible on that day.</param>
    [Theory]
    [InlineData("2030-05-01", 1)]
    [InlineData("2030-05-06", 2)]
    public void Gems_for_money_and_a_chest_for_gems_are_there_after_the_next_start(string day, int draws)
    {
        // AdjustToUniversal keeps the time at noon UTC. Without it, Parse would convert it to the
        // time zone of the machine.
        BeginOn(DateTime.Parse($"{day}T12:00:00Z", CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal));
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        Open(ann);
        var gems = ann.Account.Wallet.Gems;
        PayForGems(ann, PaymentMethod.Paw);
        // Both conditions are needed: the next purchase starts from the shop, and the gems must
        // have arrived.
        ann.Until(() => ann.Account.Wallet.Gems == gems + 80 && ann.Top is ShopViewController);

        Buy(ann, static shop => shop.GetAllProducts().First(static product => product.ProductId == "shop_chest_1"));
        ann.Until(() => ann.Top is ChestPopupViewController);
        ann.Press("Buy");
        Assert.Equal(draws, ann.SeeRewards<ShopViewController>());
        Assert.Empty(ann.Account.Chests.Data.ShopChests);
        var kept = Look(ann);
        ann.Restart();
        Assert.Equal(kept, Look(ann));
    }

    [Fact]
    public void Only_what_was_paid_for_comes_and_a_deal_for_which_gold_is_missing_can_be_had_for_gems()
    {
        BeginOn(DayOfTokens);
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        Open(ann);
        var gems = ann.Account.Wallet.Gems;
        // Null cancels the payment, so the gems stay as they were.
        PayForGems(ann, method: null);
        Assert.Equal(gems, ann.Account.Wallet.Gems);
        PayForGems(ann, PaymentMethod.OldCard);
        // This payment brings no gems, so the balance can't tell when it is over; IsPaying does.
        ann.Until(() => !((ShopViewController)ann.Top!).IsPaying);
        Assert.Equal(gems, ann.Account.Wallet.Gems);
        PayForGems(ann, PaymentMethod.Snail);
        ann.Until(() => ann.Account.Wallet.Gems == gems + 80);

        var (prices, wasShort) = (new List<int>(), false);
        // Three rounds use up the deal's MaxPurchases of 3. The deal is looked up again each time
        // because its price rises.
        for (var i = 0; i < 3; i++)
        {
            var deal = FindDeal(ann.Runtime.Get<MetagameCacheCollection>().ShopCache);
            // Gold and price are read before the purchase, which changes both.
            var (gold, price) = (ann.Account.Wallet.Gold, deal.GetPrice().Gold);
            prices.Add(price);
            Buy(ann, FindDeal);
            ann.Until(() => ann.Top is ShopTokenConfirmationPopupViewController);
            ann.Press("Confirm");
            ann.Until(() => ann.Top is RewardViewController or OfferCurrencyPopupViewController);
            if (ann.Top is OfferCurrencyPopupViewController)
            {
                wasShort = true;
                ann.Press("Exchange");
            }

            ann.SeeRewards<ShopViewController>();
            // With 100 gold and a price of 150, gems cover the missing 50 and the gold ends at 0.
            // With 200 gold, 50 remain.
            Assert.Equal(Math.Max(0, gold - price), ann.Account.Wallet.Gold);
        }

        // Makes sure that the gold ran short at least once; otherwise the exchange for gems would
        // go untested.
        Assert.True(wasShort);
        // The price grows by the first price each time: 50, 100, 150, for example.
        Assert.Equal([prices[0], 2 * prices[0], 3 * prices[0]], prices);
        var kept = Look(ann);
        ann.Restart();
        Assert.Equal(kept, Look(ann));
    }

    /// <summary>
    /// Picks the deal by its traits, not by its id. First throws if the day has no such deal.
    /// </summary>
    private static ShopProduct FindDeal(MetagameShopCache shop) => shop.GetShopSessionsList()[ShopSections.DailyOffers].First(static product => product is { MaxPurchases: 3, HasCharacter: true });

    private static string Look(PlayerProgram player) => $"{player.Account.Wallet.Gold} {player.Account.Wallet.Gems} {player.Account.Inventory.Data}";

    private static void Open(PlayerProgram player)
    {
        using (player.Runtime.Enter())
            PlayerPreferences.DrawsAgainUnwarned = true;

        player.Open<ShopViewController>();
        player.Wait(1);
    }

    private static void Buy(PlayerProgram player, Func<MetagameShopCache, ShopProduct> find)
    {
        // The runtime is entered only while the purchase starts. Forget leaves the purchase
        // running, since it can't end before the caller has answered its popups.
        using var _ = player.Runtime.Enter();
        player.Runtime.Get<ShopPurchases>().Buy(find(player.Runtime.Get<MetagameCacheCollection>().ShopCache), "test").Forget();
    }

    /// <param name="method">The payment method; null if the player cancels.</param>
    private static void PayForGems(PlayerProgram player, PaymentMethod? method)
    {
        Buy(player, static shop => shop.GetIAPWithSKU("thicket.gems_small")!);
        player.Until(() => player.Top is PaymentPopupViewController);
        if (method is { } chosen)
        {
            using (player.Runtime.Enter())
                ((PaymentPopupViewController)player.Top!).Methods.Selected = chosen;

            player.Press("Pay");
        }
        else
            player.GoBack();

        // Paid or cancelled, the player has to be back in the shop before the next purchase.
        player.Until(() => player.Top is ShopViewController);
        player.Wait(1);
    }
}
