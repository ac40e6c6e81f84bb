/*
 * Restarts the game in the middle of payments, purchases, chats and matches, and checks that
 * nothing is logged as a fault or booked twice. Begin prepares a player with a clan and gems, and
 * from then on collects faults from her log. The theory starts a deed with Do, lets a few frames
 * pass, restarts with BeginAnew, and waits for late errors before it looks at the faults.
 */
using Game.Account.Chests;
using Game.Account.Clans;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Metagame.Shop;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Screens.Chests;
using Game.Screens.Clans.Chat;
using Game.Screens.Payments;
using Game.Screens.Shop;
using Protos;

namespace Thicket.Tests;

/// <summary>The game restarts in the middle of something. This is no fault, so the log must not report any.</summary>
public sealed class RestartTests : AccountsTest
{
    private const int Frames = 20;

    /// <summary>
    /// Filled by the log handler that Begin attaches. xUnit creates a new instance for each case,
    /// so it starts empty.
    /// </summary>
    private readonly List<string> _faults = [];

    [Fact]
    public void A_payment_that_a_restart_interrupts_is_booked_exactly_once()
    {
        using var ann = Begin();
        var gems = ann.Account.Wallet.Gems;

        // The store has taken the money, and the server has not heard of it yet.
        Buy(ann, static shop => shop.GetIAPWithSKU("thicket.gems_small")!);
        ann.Until(() => ann.Top is PaymentPopupViewController);
        ann.Press("Pay");
        // The money counts as spent from here on, and the restart follows at once, before the test
        // has seen any gems arrive.
        ann.Until(static () => PlayerPreferences.SpentPocketMoney > 0);
        ann.BeginAnew();
        ann.Until(() => ann.Account.Wallet.Gems > gems);
        // A second restart gives the game another chance to book the same payment. That would show
        // as 160 more gems instead of 80.
        ann.Restart();
        Assert.Equal(gems + 80, ann.Account.Wallet.Gems);
        Assert.Empty(_faults);
    }

    [Theory]
    [InlineData("choice of payment")]
    [InlineData("payment")]
    [InlineData("purchase")]
    [InlineData("chest")]
    [InlineData("chat")]
    [InlineData("background")]
    [InlineData("search for a match")]
    public void A_restart_in_the_middle_of_something_is_no_fault(string deed)
    {
        using var ann = Begin();
        // Different delays catch the deed at different stages, from its very start to 20 frames
        // later. The same player goes through all rounds, so leftovers of one round meet the next.
        foreach (var frames in (int[])[0, 1, 3, Frames])
        {
            // The chest of the round before may be open.
            var chest = new DataChest { Type = "chest_5", League = 3, UnlockTimestamp = (ulong)ann.Runtime.Time.UtcNow.TotalSeconds() + 3600 };
            Change(ann, account =>
            {
                // Slot 0 is the one that the "chest" deed opens. The chest unlocks in an hour, so
                // it is still locked when the player presses "OpenNow".
                account.Chests.Data.MatchChests[0] = chest.Clone();
                account.Chests.Touch();
            });
            Do(ann, deed);
            for (var i = 0; i < frames; i++)
                ann.Step();

            ann.BeginAnew();
            // Interrupted work may fail only some time after the restart, so its errors get 15
            // seconds to reach the log.
            ann.Wait(15);
            Assert.True(_faults.Count == 0, $"After {frames} frames:\n{string.Join('\n', _faults)}");
        }
    }

    private static void Do(PlayerProgram player, string deed)
    {
        // Each name in the InlineData needs a case here, since an unknown one would do nothing and
        // pass.
        switch (deed)
        {
            // Both deeds go as far as the choice of payment, but only "payment" confirms it.
            case "choice of payment" or "payment":
                Buy(player, static shop => shop.GetIAPWithSKU("thicket.gems_small")!);
                player.Until(() => player.Top is PaymentPopupViewController);
                if (deed == "payment")
                    player.Press("Pay");

                break;
            case "purchase":
                Buy(player, static shop => shop.GetAllProducts().First(static product => product.ProductId == "shop_chest_1"));
                player.Until(() => player.Top is ChestPopupViewController);
                player.Press("Buy");
                break;
            case "chest":
                player.Open<ChestPopupViewController>(new ChestGlance(ChestRules.Find(player.Account, ChestType.MatchChest, 0)!, "main_menu"));
                player.Press("OpenNow");
                break;
            case "chat":
                player.Until(() => player.Runtime.Get<IClanChat>().IsConnected);
                using (player.Runtime.Enter())
                    player.Runtime.Get<ChatOutbox>().Say("Hello!", ChatMessageType.UserMessage).Forget();

                break;
            case "search for a match":
                player.Play();
                break;
            case "background":
                player.Runtime.SetPaused(true);
                player.Wait(1);
                player.Runtime.SetPaused(false);
                break;
        }
    }

    private static void Buy(PlayerProgram player, Func<MetagameShopCache, ShopProduct> find)
    {
        using var _ = player.Runtime.Enter();
        // Not awaited, because the purchase waits for popups that the caller has yet to handle.
        player.Runtime.Get<ShopPurchases>().Buy(find(player.Runtime.Get<MetagameCacheCollection>().ShopCache), "test").Forget();
    }

    /// <summary>Brings a player home who has a clan, and gems to spend.</summary>
    private PlayerProgram Begin()
    {
        var player = new PlayerProgram(Accounts, hostsMatches: true);
        Change(player, static account =>
        {
            (account.Player.Data.League, account.Player.Data.Trophies) = (3, 400);
            account.Player.Touch();
            account.Wallet.EarnGold(1000);
            account.Wallet.EarnGems(5000);
        });
        // The "chat" deed needs a clan, since it waits for the clan chat to connect.
        player.Wait(static () => Runtime.Current.Get<MetagameClanClient>().CreateClan(new ClanCreationArgs { Name = "Otters", AllowApplication = true, AutoApprove = true, Badge = new ClanBadge() }));
        // Attached last, so that messages from the preparations do not count.
        player.Runtime.Log.Received += entry =>
        {
            // A cancelled task counts as a fault even if it is logged below the level of an error.
            if (entry.Type >= LogType.Error || entry.Text.EndsWith("A task was canceled.", StringComparison.Ordinal))
                _faults.Add($"{entry.Text}\n{entry.Stack}");
        };
        return player;
    }
}
