using Engine.Ui;
using Game.Account;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Clans;

/// <summary>Shows the content and the price of a share in a clan package, and claims it.</summary>
[Screen]
public sealed partial class ClanPackagesBuyConfirmationPopupViewController : PopupController<ClanPackagesBuyConfirmationPopupView, ClanPurchase>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameClanClient Client { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial WalletController Wallet { get; }

    /// <summary>The previous screen, for analytics.</summary>
    public string Referrer { get; set; } = "";

    [Bind] public ClanPackageRow Package => new(Model);
    [Bind] public string Description => Localize("clan_purchase_description", Package.Buyer);
    [Bind] public PrimaryButtonType BuyType => CanPay ? PrimaryButtonType.GreenWithIcon : PrimaryButtonType.DisabledPurchaseBlue;

    /// <summary>Whether the player has enough tickets. Otherwise the popup explains where to get them.</summary>
    [Bind] public bool CanPay => Caches.PlayerCache.ClanTickets >= Package.Cost;

    protected override void Present()
    {
        base.Present();
        this.ReportShow();
    }

    [Handler]
    private void Buy()
    {
        if (CanPay)
            Claim().Forget();
        else
            Wireframe.ShowMessage("clan_purchase_not_enough_currency", ToastMessageType.Error);
    }

    /// <summary>
    /// Gives the share to the player at once. If the last share was gone already, the tickets are returned, and the player is told why.
    /// </summary>
    private async Task Claim()
    {
        var rewards = Caches.Account.Config.ClanConfig.GetClanPurchaseConfig(Model.Type)!.Rewards;
        var claim = Client.CollectClanPurchase(Model.Id);
        Close();
        if (!claim.IsFaulted)
        {
            Wallet.Earn(rewards);
            Wireframe.ShowMessage("clan_purchase_success", ToastMessageType.Confirmation);
        }

        try
        {
            await claim;
            Analytics.Send(new BuyClanPackages("CLAN_PACKAGES_POPUP", Referrer, Model.Id, Model.Type, DateTime.UnixEpoch.AddSeconds(Model.ExpiresAt), Analytics.InteractionId));
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Wireframe.ShowMessage("clan_purchase_error", ToastMessageType.Error);
        }
    }

    [Sample]
    private static ClanPurchase Sample() => new() { Id = "gift", PurchaserId = "mate1", Type = "thicket.gems_large", Remaining = 4, ExpiresAt = 4_102_444_800 };

    [Sample] private static void Sample(PlayerAccount account) => ClanLifeSamples.Join(account);

    [AnalyticsEvent("BuyClanPackages", HasCapitalKeys = true)]
    private sealed record BuyClanPackages(string ScreenName, string OriginalLocation, string PackageId, string PackageType, DateTime ExpiresAt, string InteractionId);
}
