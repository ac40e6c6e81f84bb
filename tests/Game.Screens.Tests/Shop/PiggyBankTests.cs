/*
 * Checks the bank that fills with points from chests and is opened for gems or real money. The
 * constructor gives each test a finished tutorial, 100 gems and a bank filled by nine chests;
 * tests that need an empty one replace the bank first. From there the tests follow the way from
 * the filling jar at home over the celebration and the popup to the opened rewards. They also
 * check that repeated taps and late payments do not open it twice.
 */
using Engine.Ui;
using Game.Account.PiggyBank;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Teams;
using Game.Account.Tutorials;
using Game.Metagame.Shop;
using Game.Screens.Chests;
using Game.Screens.Home;
using Game.Screens.Matches;
using Game.Screens.Navigation;
using Game.Screens.PiggyBank;
using Game.Screens.Rewards;
using Game.Screens.Shop;
using Game.Screens.Teams;
using Game.Screens.Widgets;
using Protos;
using Team = Protos.Team;
using TeamMember = Protos.TeamMember;

namespace Game.Screens.Tests.Shop;

public sealed class PiggyBankTests : ScreenTest
{
    private const string Route = "metagame.piggyBankHandler.openPiggyBank";

    public PiggyBankTests()
    {
        TutorialRules.Set(Account, MetagameTutorialStepType.Complete);
        Account.Wallet.EarnGems(100);
        // The bank must be replaced before Save, because a new DataPiggyBank starts without
        // points.
        Account.PiggyBank.Replace(new DataPiggyBank { Level = 1, League = 3 });
        Save(9);
    }

    [Fact]
    public void Whoever_taps_on_at_the_explanation_has_not_paid_yet()
    {
        // Without gems, tapping the price leads to another screen. If the tap on "Got it" had also
        // hit the price beneath, the popup would no longer be on top.
        Account.Wallet.SpendGems(100);
        Open<PiggyBankPopupViewController>(Account, "test");
        Runtime.Scenes.FindAll<InfoButton>().Single().Click();
        Wait(1);
        TapOn("Got it");
        On<PiggyBankPopupViewController>();
        Tap("30");
        Assert.IsNotType<PiggyBankPopupViewController>(Top);
    }

    [Fact]
    public void What_was_saved_comes_out_once_for_its_price()
    {
        var opened = 0;
        Answer(Route, _ =>
        {
            opened++;
            return new OpenPiggyBankAnswer { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 900 } }, PiggyBank = new DataPiggyBank { Level = 2, League = 3 } };
        });
        var popup = Open<PiggyBankPopupViewController>(Account, "test");
        var button = Find<Button>("30");
        button.Click();
        // The second click must not send a second request: opened stays 1, and the gems go from
        // 100 to 70.
        button.Click();
        WaitFor<OpenChestViewController>();
        // Taps through the opening animation, one tap per 0.1 seconds. The limit of 200 ends the
        // loop if the screen never closes, and the check after it then fails.
        for (var i = 0; i < 200 && Top is OpenChestViewController; i++)
        {
            Find<Button>("screen").Click();
            Wait(0.1);
        }

        On<GachaSummaryScreenViewController>();
        GoBack();
        Assert.Equal((1, 70, 900, 2), (opened, Account.Wallet.Gems, Account.Wallet.Gold, Account.PiggyBank.Data.Level));
        Assert.False(popup.ViewSceneObject.Exists());
    }

    [Fact]
    public void A_bank_fills_at_home_bursts_and_leaves_room_for_others()
    {
        // Empties the bank that the constructor filled, since the display has to start at 0%.
        Account.PiggyBank.Replace(new DataPiggyBank { Level = 1, League = 3 });
        Answer(Route, static _ => new OpenPiggyBankAnswer { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 900 } }, PiggyBank = new DataPiggyBank { Level = 2, League = 3 } });
        // The invitation further down names the member "ann", so the player needs this id to be
        // the one invited.
        Account.Player.Data.Id = "ann";
        Open<MainMenuController>(Account);
        Wait(5);
        See("0%");
        Save(2);
        Wait(3);
        See("53%");
        // Two chests made 53%, so three more are enough to fill the bank and start the
        // celebration.
        Save(3);
        Wait(3);
        On<PiggyBankFullOverlayViewController>();

        // The back key does not skip the animation.
        GoBack();
        On<PiggyBankFullOverlayViewController>();
        Wait(7);
        GoBack();
        On<PiggyBankPopupViewController>();
        Tap("30");
        WaitFor<OpenChestViewController>();
        for (var i = 0; i < 200 && Top is OpenChestViewController; i++)
        {
            Find<Button>("screen").Click();
            Wait(0.1);
        }

        GoBack();
        WaitFor<MainMenuController>();
        See("0%");
        // The invitation comes last, to show that the celebration and the popup no longer hold
        // back other popups at home.
        Hear(ITeams.Updated, new Team
        {
            Id = "k7",
            OwnerId = "bo",
            GameMode = "duo",
            Members = { new TeamMember { Id = "bo", Name = "Bo", ActiveChar = "fox" }, new TeamMember { Id = "ann", Name = "Ann", Status = TeamMemberStatus.Invited } },
        });
        WaitFor<TeamInvitePopupViewController>();
    }

    [Fact]
    public void Only_new_savings_fall_into_a_bank()
    {
        var jar = Make<PiggyJar>();
        // The first value stands for old savings, whose coins are there without any wait. Raising
        // it later lets coins fall over time, so the count is still the same right after the
        // change and higher two seconds on.
        jar.Fill = 0.5f;
        var old = Coins();
        Assert.True(old > 0);
        Wait(0.1);
        jar.Fill = 1;
        Assert.Equal(old, Coins());
        Wait(2);
        Assert.True(Coins() > old);

        int Coins() => jar.GetComponentsInChildren<Image>().Count(static image => image.Name == "coin");
    }

    [Fact]
    public void A_bank_that_the_server_keeps_closed_costs_nothing()
    {
        // The refusal must leave the gems at 100, whether they were held back or returned.
        Answer(Route, static _ => throw new RequestException(QuenzaCodes.PreconditionFailed, "no"));
        Open<PiggyBankPopupViewController>(Account, "test");
        Tap("30");
        Wait(5);
        Assert.Equal((100, 0), (Account.Wallet.Gems, Account.Wallet.Gold));
    }

    [Fact]
    public void A_bank_whose_payment_is_late_opens_once_however_often_it_is_tapped()
    {
        // The bank of level 2 is sold for real money, unlike the one of level 1 that costs 30
        // gems.
        Account.PiggyBank.Replace(new DataPiggyBank { Level = 2, League = 3 });
        Save(5);
        // The store accepts the payment but no word of it reaches the game until the test sends
        // it, so the receipt stays open during both visits.
        Runtime.Set<IPayments>(new StandInPayments(static _ => Task.FromResult("good"), static _ => Task.CompletedTask));
        Answer("metagame.piggyBankHandler.canOpenPiggyBank", static _ => new OpenPiggyBankAnswer
        {
            Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 110 } },
            PiggyBank = new DataPiggyBank { Level = 3, League = 3 },
        });
        // The route for paying with gems refuses, so the rewards can come just from the answer of
        // canOpenPiggyBank.
        Answer(Route, static _ => throw new RequestException(QuenzaCodes.PreconditionFailed, "It costs real money."));
        Open<MainMenuController>(Account);
        for (var visit = 0; visit < 2; visit++)
        {
            GoBack();
            Runtime.Get<Screens>().Open<PiggyBankPopupViewController>("test").Forget();
            Wait(1);
            Tap("6元");
            // Long enough for the popup to stop waiting, so the second visit can tap the price
            // again while the first payment is still open.
            Wait(11);
        }

        // The gems in the bank are as good as there, so the player need not buy others.
        GoBack();
        Runtime.Get<CurrencyOffers>().Cover("test", new ShopCurrency(0, 100)).Forget();
        On<MainMenuController>();
        Runtime.Get<Screens>().Open<PiggyBankPopupViewController>("test").Forget();
        Wait(1);

        Hear(IShop.ReceiptValidated, new DefaultAnswer { Code = "good" });
        Wait(5);
        On<PiggyBankPopupViewController>();
        // 100 gems plus one content of 110. Opening the bank for both taps would give 320.
        Assert.Equal((210, 3), (Account.Wallet.Gems, Account.PiggyBank.Data.Level));
    }

    [Fact]
    public void A_match_that_begins_while_the_full_bank_is_celebrated_is_not_covered()
    {
        Account.PiggyBank.Replace(new DataPiggyBank { Level = 1, League = 3 });
        Open<MainMenuController>(Account);
        Save(5);
        Wait(4);
        On<PiggyBankFullOverlayViewController>();
        Runtime.Get<SceneWireframe>().PresentGameplay(new MatchmakingViewController());
        Wait(1);
        On<MatchmakingViewController>();
    }

    /// <summary>
    /// Adds the points of this many chests at the current game time. The percentages in the tests
    /// depend on the level and league set before.
    /// </summary>
    private void Save(int chests)
    {
        for (var i = 0; i < chests; i++)
            PiggyBankRules.AddPoints(Account, "chest_3", new DateTimeOffset(Runtime.Time.UtcNow).ToUnixTimeSeconds());
    }
}
