/*
 * Checks that the wallet on the screen counts a gain only when it arrives, although the account
 * has it at once. Most tests call Start, then book an amount on the account and announce the same
 * amount to WalletController with Earn or Hold. Until it lands, the wallet shows the balance less
 * what is on its way. The other tests cover what tapping the wallet opens, when it shows above a
 * popup, the energy of an event, and the room it leaves for a title.
 */
using System.Numerics;
using Engine.Ui;
using Game.Account.Events;
using Game.Account.Tutorials;
using Game.Screens.Characters;
using Game.Screens.Events;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.StatusBar;
using Game.Screens.Tests.Navigation;
using Protos;

namespace Game.Screens.Tests.StatusBar;

public sealed class WalletTests : ScreenTest
{
    private WalletController Wallet => Runtime.Get<WalletController>();

    [Fact]
    public void The_wallet_counts_a_gain_as_it_arrives_and_is_right_whatever_comes_between()
    {
        Start(gold: 100);
        Account.Wallet.EarnGold(50);
        Wallet.Earn(gold: 50);
        Wait(0.5);
        // The account has 150, but 50 are still flying.
        See("100");

        // A further gain flies to the wallet, and a purchase shows at once.
        Account.Wallet.EarnGold(300);
        Wallet.Earn(gold: 300);
        Account.Wallet.SpendGold(20);
        Wait(0.1);
        // The account has 150 + 300 - 20 = 430; less the 300 and any of the earlier 50 still in
        // flight, 80 remain.
        See("80");
        Wait(5);
        See("430");

        // The player spends gold that is still flying.
        Account.Wallet.EarnGold(70);
        Wallet.Earn(gold: 70);
        Account.Wallet.SpendGold(500);
        Wait(0.1);
        // 430 + 70 - 500 = 0. Taking off the 70 in flight as well would show -70, but a gain that
        // is already spent must not be subtracted again.
        See("0");
        Wait(5);
        See("0");
        Account.Wallet.EarnGold(430);

        // The player owes more gold than the new gain brings.
        Account.Wallet.SpendGold(500);
        Account.Wallet.EarnGold(30);
        Wallet.Earn(gold: 30);
        Wait(0.5);
        // Here the debt comes before the gain: 430 - 500 = -70, and the 30 in flight bring it to
        // -40 only once they land.
        See("-70");
        Wait(5);
        See("-40");
    }

    [Fact]
    public void What_waits_for_its_moment_is_not_counted_before()
    {
        Start(gold: 100);
        // Held before the account is credited, so the wallet does not show the 40 even for a
        // moment.
        var gain = Wallet.Hold(gold: 40);
        Account.Wallet.EarnGold(40);
        Wait(1);
        See("100");
        gain.Fly();
        gain.Dispose();
        Wait(5);
        See("140");
        // Disposed without Fly, the hold just ends, and the 5 show at once instead of after a
        // flight.
        using (Wallet.Hold(gold: 5))
            Account.Wallet.EarnGold(5);

        Wait(0.1);
        See("145");
    }

    [Fact]
    public void Menus_that_close_in_the_middle_of_a_flight_leave_nothing_behind()
    {
        Start(gold: 100);
        Account.Wallet.EarnGold(50);
        Wallet.Earn(gold: 30);
        // 30 in flight and 20 held make up the 50 earned, so nothing of it shows yet.
        var forgotten = Wallet.Hold(gold: 20);
        Wait(0.5);
        Runtime.Get<SceneWireframe>().DismissRootViewController();
        Wait(0.1);
        Assert.Equal(150, Wallet.Gold);
        // The menus are gone and the 20 already counted, so ending the hold late must not add them
        // again.
        forgotten.Dispose();
        Assert.Equal(150, Wallet.Gold);

        // Without a wallet on the screen the gain shows at once.
        Account.Wallet.EarnGold(7);
        Wallet.Earn(gold: 7);
        Assert.Equal(157, Wallet.Gold);
    }

    [Fact]
    public void The_wallet_comes_over_a_popup_while_something_flies_to_it()
    {
        Start(gold: 100);
        Runtime.Get<Screens>().Open<ScreensTests.Question>("Sure?").Forget();
        Wait(1);
        Assert.False(Shows("gold"));
        Account.Wallet.EarnGold(1);
        Wallet.Earn(gold: 1);
        Wait(0.5);
        Assert.True(Shows("gold"));
        // Once the gain has landed, the wallet has to leave the popup again.
        Wait(6);
        Assert.False(Shows("gold"));
        GoBack();
        See("101");
    }

    [Fact]
    public void Whoever_wants_more_taps_what_he_has()
    {
        Start(gold: 100);
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.Complete;
        Account.Player.Touch();
        Wait(0.1);
        Tap("gold");
        On<ShopViewController>();
        // Tapping gems inside the shop must not stack a second shop, or a single step back would
        // not reach the main menu.
        Tap("gems");
        GoBack();
        On<MainMenuController>();

        Runtime.Get<Screens>().Open<SelectionMenuController>(setup: static animals => animals.ShowDetails("cat", CharSideBarButton.Upgrades)).Forget();
        Wait(1);
        On<CharacterStatsSideBarViewController>();
        Tap("gems");
        On<ShopViewController>();

        // Above a popup the wallet only counts, and its buttons do nothing.
        Runtime.Get<Screens>().Open<ScreensTests.Question>("Sure?").Forget();
        Account.Wallet.EarnGold(1);
        Wallet.Earn(gold: 1);
        Wait(1);
        Tap("gold");
        On<ScreensTests.Question>();
    }

    [Fact]
    public void Home_counts_the_energy_of_the_special_event_while_it_runs()
    {
        // The event ends 60 seconds from now, and its id has to match CurrentEvent below for its
        // energy to be counted.
        var special = new Event { Id = "derby", Type = "event_single", EndsAt = (ulong)new DateTimeOffset(Runtime.Time.UtcNow).ToUnixTimeSeconds() + 60, EventEnergy = new EventEnergyConfig { EnergyCost = 2 } };
        Account.Events.Data.Events.Add(special);
        Account.Player.Data.EventEnergy = new EventEnergy { CurrentEvent = special.Id, Amount = 7 };
        Start(gold: 100);
        See("7");
        EventEnergyRules.Earn(Account, 4, 0);
        Wallet.Earn([new Reward { Category = RewardCategory.Energy, Amount = 4 }]);
        Wait(0.5);
        See("7");
        Wait(5);
        See("11");
        // More than 60 seconds have now passed in all, so the event is over and its count has to
        // vanish.
        Wait(60);
        Assert.DoesNotContain("11", Texts);
    }

    [Fact]
    public void A_long_wallet_covers_no_title()
    {
        // Far enough ahead that neither the currency nor the event lapses. As a constant it also
        // converts to the unsigned EndsAt without a cast.
        const long End = 4_000_000_000;
        Account.Events.Data.SeasonalCurrencies.Add(new SeasonalCurrency { Name = "shell", Amount = 77, ExpireDate = new() { Seconds = End } });
        Account.Events.Data.Events.Add(new Event { Id = "derby", Type = "event_single", EndsAt = End, EventEnergy = new EventEnergyConfig { EnergyCost = 2 } });
        Account.Player.Data.EventEnergy = new EventEnergy { CurrentEvent = "derby", Amount = 7 };
        Open<ShopViewController>(Account);
        Wait(1);
        See("77");
        var title = Find<Text>("title");
        var wallet = Find<EventCurrencyWidget>("counter").RectTransform;
        // The right end of the drawn text, which is the centre plus half the laid-out width; the
        // title's rectangle may be wider than its text. Both ends are then compared in screen
        // coordinates, since each is given in the space of its own object.
        var titleEnd = title.RectTransform.TransformPoint(new Vector3(title.RectTransform.Rect.Center.X + title.Layout.Size.X / 2, 0, 0));
        Assert.True(CanvasPoints.ToScreen(title, titleEnd).X < CanvasPoints.ToScreen(wallet, wallet.TransformPoint(new Vector3(wallet.Rect.Min, 0))).X);
    }

    /// <summary>
    /// Gold is earned before the menu opens, so it is there from the beginning and nothing has to
    /// fly.
    /// </summary>
    private void Start(int gold)
    {
        Account.Wallet.EarnGold(gold);
        Open<MainMenuController>(Account);
        See($"{gold}");
    }
}
