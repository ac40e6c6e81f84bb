using Engine.Ui;
using Game.Account;
using Game.Account.Chests;
using Game.Account.PiggyBank;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.PiggyBank;
using Game.Metagame.Shop;
using Game.Screens.Chests;
using Game.Screens.Help;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.PiggyBank;

/// <summary>Shows what the player has saved, and breaks the bank for him.</summary>
[Screen("PiggyBankChestPopup")]
public sealed partial class PiggyBankPopupViewController : PopupController<PiggyBankPopupView, string>
{
    private const int Percent = 100;

    private readonly MetagamePiggyBankClient _client = new();
    private bool _isOpening;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameShopClient Shop { get; }
    [Dependency] private partial CurrencyOffers Missing { get; }
    [Dependency] private partial PiggyBankReports Reports { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial WalletController Wallet { get; }

    [Bind] public int Level => Bank.CurrentLevel;
    [Bind] public float Fill => (float)Bank.FillPercentage;
    [Bind] public string FillText => $"{(int)(Bank.FillPercentage * Percent)}%";
    [Bind] public bool CanBeOpened => Bank.CanBeOpened;
    [Bind] public ShopProduct Product => Bank.GetPiggyBankShopProduct();
    [Bind] public IReadOnlyList<ShopBenefit> Prizes => [.. ShopBenefit.Of(Bank.CurrentPiggyBankPrizes)];

    /// <summary>A full bank does not wait for ever.</summary>
    [Bind] public long EndsAt => Bank.IsFull ? Bank.ExpiresAt : 0;

    [Bind] public bool HasEnd => EndsAt > 0;

    /// <summary>The player is choosing how to pay, or waits for what he has paid for.</summary>
    [Bind] public partial bool IsPaying { get; private set; }

    private MetagamePiggyBankCache Bank => Caches.PiggyBankCache;

    [Handler] private void Explain() => Present<HowDoesItWorkPopupViewController>(HowDoesItWorkTutorials.PiggyBankTutorial).Forget();

    [Handler] private void Break() => Open().Forget();

    /// <summary>The bank has emptied itself.</summary>
    [Handler]
    private void Expire()
    {
        if (!_isOpening)
            Close();
    }

    private async Task Open()
    {
        if (_isOpening || !CanBeOpened)
            return;

        _isOpening = true;
        try
        {
            if (!(Bank.IsIap ? await Pay() : await Cover()))
                return;

            var chest = new MetagameChest(Caches.Account, ChestType.PiggyBank, 0, new DataChest { Type = "piggy_bank" });
            if (await Present<OpenChestViewController>(new ChestOpening(chest, Model)) == null)
                await TakeOut();

            Close();
        }
        finally
        {
            _isOpening = false;
        }
    }

    private async Task<bool> Cover()
    {
        var price = new ShopCurrency(0, Bank.CostToOpen);
        if (!price.CanPay(Caches.Account, Caches.Clock.Now()))
            Reports.NotEnoughCurrency();

        return await Missing.Cover("piggyBank", price);
    }

    /// <summary>The player gets exactly what he is told before he pays.</summary>
    private async Task<bool> Pay()
    {
        IsPaying = true;
        try
        {
            await _client.CanOpenPiggyBank();
            await Shop.Purchase("piggyBank", Product);
            return true;
        }
        catch (Exception failure) when (failure is RequestException or PaymentException)
        {
            _client.ForgetPrizes();
            Log.Error($"PurchaseFailed {failure.Message}");
            Wireframe.ShowMessage("purchase_error", ToastMessageType.Error);
            return false;
        }
        finally
        {
            IsPaying = false;
        }
    }

    /// <summary>Without the ceremony, when that could not play.</summary>
    private async Task TakeOut()
    {
        try
        {
            Wallet.Earn((await _client.OpenPiggyBank()).OriginalRewards);
        }
        catch (RequestException refusal)
        {
            Log.Error($"The piggy bank stays closed: {refusal.Message}");
            Wireframe.ShowMessage("purchase_error", ToastMessageType.Error);
        }
    }

    [Sample] private static string Sample() => "piggy_shop";

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        TutorialRules.Set(account, MetagameTutorialStepType.Complete);
        account.Wallet.EarnGems(500);
        account.PiggyBank.Replace(new DataPiggyBank { Level = 1, League = 3 });
        var now = Runtime.Current.Get<MetagameCacheCollection>().Clock.Now();
        for (var i = 0; i < 6; i++)
            PiggyBankRules.AddPoints(account, "chest_3", now);
    }
}
