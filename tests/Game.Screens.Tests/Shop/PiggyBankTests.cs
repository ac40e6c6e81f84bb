using Engine.Ui;
using Game.Account.PiggyBank;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Screens.Chests;
using Game.Screens.PiggyBank;
using Game.Screens.Rewards;
using Protos;

namespace Game.Screens.Tests.Shop;

public sealed class PiggyBankTests : ScreenTest
{
    private const string Route = "metagame.piggyBankHandler.openPiggyBank";

    public PiggyBankTests()
    {
        TutorialRules.Set(Account, MetagameTutorialStepType.Complete);
        Account.Wallet.EarnGems(100);
        Account.PiggyBank.Replace(new DataPiggyBank { Level = 1, League = 3 });
        for (var i = 0; i < 9; i++)
            PiggyBankRules.AddPoints(Account, "chest_3", new DateTimeOffset(Runtime.Time.UtcNow).ToUnixTimeSeconds());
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
        button.Click();
        WaitFor<OpenChestViewController>();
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
    public void A_bank_that_the_server_keeps_closed_costs_nothing()
    {
        Answer(Route, static _ => throw new RequestException(QuenzaCodes.PreconditionFailed, "no"));
        Open<PiggyBankPopupViewController>(Account, "test");
        Tap("30");
        Wait(5);
        Assert.Equal((100, 0), (Account.Wallet.Gems, Account.Wallet.Gold));
    }
}
