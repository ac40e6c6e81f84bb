using Engine.Ui;
using Game.Account;
using Game.Account.Chests;
using Game.Account.Routes;
using Game.Account.Shop;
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

public sealed partial class PiggyBankPopupView : PopupView
{
    [Part] public PiggyJar Jar { get; private set; } = null!;
}

/// <summary>Shows the player's savings, and breaks the piggy bank for its price.</summary>
[Screen("PiggyBankChestPopup")]
public sealed partial class PiggyBankPopupViewController : PopupController<PiggyBankPopupView, string>
{
    private const int Percent = 100;

    private readonly MetagamePiggyBankClient _client = new();
    private bool _isOpening;
    private bool _isBreaking;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameShopClient Shop { get; }
    [Dependency] private partial ShopPurchases Purchases { get; }
    [Dependency] private partial CurrencyOffers Missing { get; }
    [Dependency] private partial PiggyBankReports Reports { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial PiggyBankTint Tint { get; }

    [Bind] public string LevelText => Localize("level_n", Bank.CurrentLevel);
    [Bind] public float Fill => (float)Bank.FillPercentage;
    [Bind] public string FillText => $"{(int)(Bank.FillPercentage * Percent)}%";
    [Bind] public bool CanBeOpened => Bank.CanBeOpened;
    [Bind] public ShopProduct Product => Bank.GetPiggyBankShopProduct();
    [Bind] public IReadOnlyList<ShopBenefit> Prizes => [.. ShopBenefit.Of(Bank)];

    /// <summary>When a full bank expires, in Unix seconds; 0 while it is not full.</summary>
    [Bind] public long EndsAt => Bank.IsFull ? Bank.ExpiresAt : 0;

    [Bind] public bool HasEnd => EndsAt > 0;

    /// <summary>Whether the player is choosing how to pay, or the payment is pending.</summary>
    [Bind] public partial bool IsPaying { get; private set; }

    [Bind] public PanelLook? Ribbon => Colors.Ribbon;
    [Bind] public PanelLook? Frame => Colors.Frame;
    [Bind] public PanelLook? Bar => Colors.Bar;

    private PiggyBankColors Colors => Tint[PiggyBankTint.GetState(Bank)];
    private MetagamePiggyBankCache Bank => Caches.PiggyBankCache;

    /// <summary>Ignores the back key while the player pays, and until the rewards have arrived.</summary>
    protected override void OnBackPressed()
    {
        if (!IsPaying && !_isBreaking)
            base.OnBackPressed();
    }

    [Handler] private void Explain() => Present<HowDoesItWorkPopupViewController>(HowDoesItWorkTutorials.PiggyBankTutorial).Forget();

    [Handler] private void Break() => Open().Forget();

    /// <summary>Called when the bank has expired and is empty.</summary>
    [Handler]
    private void Expire()
    {
        if (!_isOpening)
            Close();
    }

    private async Task Open()
    {
        // A payment from an earlier visit that is still pending opens the bank when it comes.
        if (_isOpening || !CanBeOpened || Purchases.IsOnItsWay(Product))
            return;

        _isOpening = true;
        try
        {
            var isPaid = Bank.IsIap;
            if (isPaid ? await Pay() : await Cover())
                await Burst(isPaid);
        }
        finally
        {
            _isOpening = _isBreaking = false;
        }
    }

    private async Task Burst(bool isPaid)
    {
        _isBreaking = true;
        if (ViewInstance.Exists())
            await GameTask.Delay(ViewInstance.Jar.Crack());

        if (!ViewInstance.Exists())
        {
            // The player has left the screen while the payment was pending, and gets the rewards without the ceremony.
            if (isPaid)
                await TakeOut();

            return;
        }

        var chest = new MetagameChest(Caches.Account, ChestType.PiggyBank, 0, new DataChest { Type = "piggy_bank" });
        if (await Present<OpenChestViewController>(new ChestOpening(chest, Model)) == null)
            await TakeOut();

        if (ViewInstance.Exists())
            Close();
    }

    private async Task<bool> Cover()
    {
        var price = new ShopCurrency(0, Bank.CostToOpen);
        if (!price.CanPay(Caches.Account, Caches.Clock.Now()))
            Reports.NotEnoughCurrency();

        return await Missing.Cover("piggyBank", price);
    }

    /// <summary>Asks the server before the payment whether the bank can be opened, so that the player gets exactly what the popup promises.</summary>
    private async Task<bool> Pay()
    {
        IsPaying = true;
        try
        {
            await _client.CanOpenPiggyBank();
            var purchase = Shop.Purchase("piggyBank", Product);
            Wait(purchase).Forget();
            await purchase;
            return true;
        }
        catch (Exception failure) when (failure is RequestException or PaymentException)
        {
            _client.ForgetPrizes();
            if (failure is not PaymentException { IsGivenUp: true })
            {
                Log.Error($"PurchaseFailed {failure.Message}");
                Wireframe.ShowMessage("purchase_error", ToastMessageType.Error);
            }

            return false;
        }
        finally
        {
            IsPaying = false;
        }
    }

    private async Task Wait(Task purchase)
    {
        await Purchases.WaitFor(purchase, Product.IsIap);
        IsPaying = false;
    }

    /// <summary>Collects the rewards without the ceremony, when the ceremony could not play.</summary>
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
        account.Wallet.EarnGems(500);
        PiggyBankSamples.Fill(account, 2);
    }
}
