using Engine.Ui;
using Game.Account;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Help;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Clans;

/// <summary>The packages that clan members have bought for each other, and the player's shares in them.</summary>
[Screen]
public sealed partial class ClanPackagesPopupViewController : PopupController<ClanPackagesPopupView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameClanClient Client { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>The packages. Kinds that this version of the game does not know are left out.</summary>
    [Bind]
    public IReadOnlyList<ClanPackageRow> Rows =>
    [
        .. from purchase in Packages.All
           where Caches.Clock.Now() < purchase.ExpiresAt && Caches.Account.Config.ClanConfig.GetClanPurchaseConfig(purchase.Type) is { Rewards.Count: > 0 }
           select new ClanPackageRow(purchase),
    ];

    [Bind] public bool IsLoading => !Packages.IsLoaded;
    [Bind] public bool HasRows => Rows.Count > 0;
    [Bind] public int Tickets => Caches.PlayerCache.ClanTickets;

    /// <summary>The gems that the player has received since the last visit, because others took shares in the player's packages.</summary>
    [Bind] public int GemsReceived => Packages.GemsWonRecently;

    /// <summary>Whether the clan sees the player's name beside purchases.</summary>
    [Bind]
    public bool ShowsName
    {
        get => !Caches.Account.Player.Data.AnonymousPurchases;
        set
        {
            if (value != ShowsName)
                SetShowsName(value).Forget();
        }
    }

    private ClanPackages Packages => Caches.ClanCache.Packages;

    protected override void Present()
    {
        base.Present();
        this.ReportShow();
        Load().Forget();
        PlayerPreferences.SetLastTimeInPurchaseViewTimestamp((int)Caches.Clock.Now());
    }

    private async Task Load()
    {
        if (Packages.IsLoaded)
            return;

        try
        {
            await Client.GetClanPurchases(PlayerPreferences.GetLastTimeInPurchaseViewTimestamp());
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Warning($"Could not fetch clan purchases: {failure.Message}");
            if (!IsPresent || !IsLoading)
                return;

            Wireframe.ShowMessage("error_connection", ToastMessageType.Error);
            Close();
        }
    }

    [Handler] private void Explain() => Present<HowDoesItWorkPopupViewController>(HowDoesItWorkTutorials.ClanPackagesTutorial).Forget();

    [Handler]
    private void Claim(ClanPackageRow row)
    {
        if (row.IsAvailable)
            Present<ClanPackagesBuyConfirmationPopupViewController>(row.Purchase, popup => popup.Referrer = OriginalLocation).Forget();
    }

    private async Task SetShowsName(bool isShown)
    {
        try
        {
            await Client.SetShowPurchaseName(makeMeAnonymous: !isShown);
            Wireframe.ShowMessage("clan_purchases_anonymity_change_success", ToastMessageType.Confirmation);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Wireframe.ShowMessage("clan_purchases_anonymity_change_error", ToastMessageType.Error);
        }
    }

    [Sample] private static void Sample(PlayerAccount account) => ClanLifeSamples.Join(account);
}

/// <summary>A package that a member has bought for the clan.</summary>
public sealed partial record ClanPackageRow(ClanPurchase Purchase)
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Bind] public bool IsOwn => Packages.IsOwn(Purchase);
    [Bind] public bool IsClaimed => !IsOwn && Purchase.Claimed;
    [Bind] public bool IsAvailable => !IsOwn && !Purchase.Claimed;

    /// <summary>The name of the buyer. It is unknown if the buyer has left the clan.</summary>
    [Bind] public string Buyer => Packages.GetOwnerName(Purchase) ?? Localize("anonymous");

    [Bind] public Reward Reward => Schema.Rewards[0];

    /// <summary>Price of a share, in clan tickets.</summary>
    [Bind] public int Cost => Schema.Cost;

    [Bind] public string Remaining => Localize("packages_left", Purchase.Remaining);
    [Bind] public string TimeLeft => TimeTexts.PrettyStringFromSeconds(Math.Max(0, Purchase.ExpiresAt - Caches.Clock.Now()));

    private static ClanPackages Packages => Caches.ClanCache.Packages;

    private ConfigClanPurchaseSchema Schema => Caches.Account.Config.ClanConfig.GetClanPurchaseConfig(Purchase.Type)!;
}
