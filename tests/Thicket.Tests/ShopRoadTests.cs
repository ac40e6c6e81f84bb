using System.Globalization;
using Engine.Ui;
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

/// <summary>Whole ways from a price to what it brings, with a real server behind them.</summary>
public sealed class ShopRoadTests : AccountsTest
{
    /// <param name="draws">How often one may draw from a chest that day.</param>
    [Theory]
    [InlineData("2030-05-01", 1)]
    [InlineData("2030-05-06", 2)]
    public void Gems_for_money_and_a_chest_for_gems_are_there_after_the_next_start(string day, int draws)
    {
        BeginOn(DateTime.Parse($"{day}T12:00:00Z", CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal));
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        Open(ann);
        var gems = ann.Account.Wallet.Gems;
        Buy(ann, static shop => shop.GetIAPWithSKU("thicket.gems_small")!);
        ann.Until(() => ann.Top is PaymentPopupViewController);
        ann.Press("Pay");
        ann.Until(() => ann.Account.Wallet.Gems == gems + 80 && ann.Top is ShopViewController);

        Buy(ann, static shop => shop.GetAllProducts().First(static product => product.ProductId == "shop_chest_1"));
        ann.Until(() => ann.Top is ChestPopupViewController);
        ann.Press("Buy");
        ann.Until(() => ann.Top is RewardViewController);
        var (drawn, inventory) = (1, $"{ann.Account.Inventory.Data}");
        for (var i = 0; i < 600 && ann.Top is not ShopViewController; i++)
        {
            using (ann.Runtime.Enter())
                ann.Top!.ViewSceneObject!.GetComponentsInChildren<Button>().Where(static button => button.Name == "screen").ToList().ForEach(static button => button.Click());

            if (ann.Top is GachaSummaryScreenViewController { CanReRollFree: true })
            {
                Assert.Equal(inventory, $"{ann.Account.Inventory.Data}");
                ann.Press("ReRoll");
                drawn++;
            }
            else if (ann.Top is GachaSummaryScreenViewController)
                ann.GoBack();

            // The account answers in real time, and must not seem to be gone.
            ann.Wait(0.1);
            Thread.Sleep(5);
        }

        Assert.IsType<ShopViewController>(ann.Top);
        Assert.Equal(draws, drawn);
        Assert.Empty(ann.Account.Chests.Data.ShopChests);
        var kept = Look(ann);
        ann.Restart();
        Assert.Equal(kept, Look(ann));
    }

    private static string Look(PlayerProgram player) => $"{player.Account.Wallet.Gold} {player.Account.Wallet.Gems} {player.Account.Inventory.Data}";

    private static void Open(PlayerProgram player)
    {
        using (player.Runtime.Enter())
        {
            PlayerPreferences.SetInt("ReRollWarning", 1);
            player.Runtime.Get<Game.Screens.Screens>().Open<ShopViewController>().Forget();
        }

        player.Until(() => player.Top is ShopViewController);
        player.Wait(1);
    }

    private static void Buy(PlayerProgram player, Func<MetagameShopCache, ShopProduct> find)
    {
        using var _ = player.Runtime.Enter();
        player.Runtime.Get<ShopPurchases>().Buy(find(player.Runtime.Get<MetagameCacheCollection>().ShopCache), "test").Forget();
    }
}
