/*
 * Shows the clan's open requests for help and lets the player answer one or all of them. The popup
 * keeps no list of its own: Rows, Coins and the button states are worked out from the clan cache
 * at each reading, so Load only has to fill that cache. A single help goes through ChestHelper,
 * while helping everybody is done here in the same manner, with the reward and the confirmation
 * given before the server has answered. ChestHelpRow wraps one request and turns it into the texts
 * and numbers of a row.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Platform.Clock;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Chests;
using Game.Screens.Help;
using Game.Screens.Navigation;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Clans;

/// <summary>The chests for which clan members have asked for help. Each help brings the player gold.</summary>
[Screen]
public sealed partial class ClanChestHelpPopupViewController : PopupController<ClanChestHelpPopupView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameClanClient Client { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial ChestHelper Helper { get; }

    /// <summary>Requests that accept more help, and the player's own, until their chests unlock.</summary>
    [Bind]
    public IReadOnlyList<ChestHelpRow> Rows =>
    [
        .. from request in Helps.All
           let row = new ChestHelpRow(request)
           where (ulong)Caches.Clock.Now() < request.ExpiresAt && (row.IsOwn || row.HelpsReceived < row.MaxHelps)
           select row,
    ];

    /// <summary>
    /// An empty list counts as loading only until the cache has been filled. Rows that are already
    /// known are shown without waiting.
    /// </summary>
    [Bind] public bool IsLoading => !Helps.IsLoaded && !HasRows;
    [Bind] public bool HasRows => Rows.Count > 0;

    /// <summary>The gold for helping with all of them.</summary>
    [Bind] public int Coins => Helps.CoinsForAll;

    [Bind] public bool CanHelpAll => HasRows && Caches.FeatureToggleCache.FeatureStatus.ClanChestHelp;
    /// <summary>
    /// This sets only the look of the button. HelpEverybody makes the same test again and explains
    /// itself if nobody is eligible.
    /// </summary>
    [Bind] public PrimaryButtonType HelpAllType => Helps.Eligible.Count > 0 ? PrimaryButtonType.Yellow : PrimaryButtonType.DisabledFadedBlue;

    /// <summary>
    /// Fetched from the clan cache at each use and not stored, so the popup follows the cache if it
    /// gets another object.
    /// </summary>
    private ClanChestHelps Helps => Caches.ClanCache.Helps;

    protected override void Present()
    {
        base.Present();
        this.ReportShow();
        // Requests that are already in the cache make a fetch needless here.
        if (IsLoading)
            Load().Forget();
    }

    private async Task Load()
    {
        try
        {
            await Client.GetChestHelps();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Warning($"Could not fetch the requests for help: {failure.Message}");
            // The player may have closed the popup during the request, or the list may have
            // arrived by another way. In both cases the error no longer matters, and Close must
            // not run.
            if (!IsPresent || !IsLoading)
                return;

            Wireframe.ShowMessage("error_connection", ToastMessageType.Error);
            Close();
        }
    }

    [Handler] private void Explain() => Present<HowDoesItWorkPopupViewController>(HowDoesItWorkTutorials.ClanHelpTutorial).Forget();

    [Handler]
    private void Help(ChestHelpRow row)
    {
        // The player's own request is tested first, so it gets its own explanation whatever its
        // Helped flag says.
        if (row.IsOwn)
            Wireframe.ShowMessage("cant_help_own_chest_help", ToastMessageType.Warning);
        else if (row.IsHelped)
            Wireframe.ShowMessage("already_helped_chest_help", ToastMessageType.Warning);
        else
            Helper.Help(row.Request).Forget();
    }

    [Handler] private void HelpAll() => HelpEverybody().Forget();

    private async Task HelpEverybody()
    {
        if (Helps.Eligible.Count == 0)
        {
            Wireframe.ShowMessage("no_friends_to_help", ToastMessageType.Warning);
            return;
        }

        // Read before the call, because Coins is worked out from the cache, and helping may change
        // which requests still count.
        var coins = Coins;
        var help = Client.HelpAllClanmates();
        // A task that has already failed brings no gold and no confirmation. One that is still
        // running does, and a later failure is reported by the catch below.
        if (!help.IsFaulted)
        {
            Wallet.Earn(gold: coins);
            Wireframe.ShowMessage("success_give_chest_help", ToastMessageType.Confirmation);
        }

        try
        {
            await help;
            Analytics.Send(HelpedAllClanMatesChest.Of(Helps.All));
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // The given key is used only if the server answers that a precondition failed. Other
            // failures get the general text in ChestHelper.
            Helper.Explain(failure, late: "help_all_clanmates_error");
        }
    }

    [Sample] private static void Sample(PlayerAccount account) => ClanLifeSamples.Join(account);

    [AnalyticsEvent("HelpedAllClanMatesChest")]
    private sealed record HelpedAllClanMatesChest(string ChestHelps, int ChestHelpsAvailable)
    {
        /// <summary>
        /// Packs the requests into one text, with "empty" for none. For example, p1 with a helped
        /// "a" chest and p2 with an unhelped "b" chest give "p1:a:True|p2:b:False" and a count of
        /// 1.
        /// </summary>
        public static HelpedAllClanMatesChest Of(IReadOnlyList<ChestHelpRequest> requests) => new(
            requests.Count == 0 ? "empty" : string.Join('|', requests.Select(static request => $"{request.PlayerId}:{request.ChestType}:{request.Helped}")),
            requests.Count(static request => !request.Helped));
    }
}

/// <summary>A clan member's request for help with a chest.</summary>
public sealed partial record ChestHelpRow(ChestHelpRequest Request)
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial RewardPictures Pictures { get; }

    [Bind] public string Owner => IsOwn ? Localize("clan_own_chest") : Localize("by_someone", GetName(Request));
    [Bind] public Sprite? Picture => Pictures.Find(ChestModels.GetKey(Request.ChestType));
    [Bind] public int HelpsReceived => Request.HelpsReceived;
    [Bind] public int MaxHelps => Config.GetMaxHelps(Request.ChestType);
    /// <summary>
    /// Own requests remain in the popup's list even with all helps received, while those of others
    /// leave it at MaxHelps.
    /// </summary>
    [Bind] public bool IsOwn => Request.PlayerId == Caches.PlayerCache.PublicId;
    [Bind] public bool IsHelped => Request.Helped;
    /// <summary>
    /// Uses the same two conditions that the popup's Help handler checks one by one to pick its
    /// warning.
    /// </summary>
    [Bind] public bool CanHelp => !IsOwn && !IsHelped;

    /// <summary>The gold for helping.</summary>
    [Bind] public int Coins => (int)(Config.GetRewardsForSpeedUpHelp(Request.ChestType).FirstOrDefault()?.Amount ?? 0);

    /// <summary>The unlocking time that the clan has saved so far.</summary>
    [Bind] public string TimeReduced => HelpsReceived > 0 ? $"-{TimeTexts.PrettyStringFromSeconds((long)Config.GetTimeReducedPerHelp(Request.ChestType) * HelpsReceived)}" : "";

    /// <summary>
    /// The end is converted to a signed number before the subtraction, so a request that ended 30
    /// seconds ago gives -30, which is raised to 0.
    /// </summary>
    [Bind] public string TimeLeft => TimeTexts.PrettyStringFromSeconds(Math.Max(0, (long)Request.ExpiresAt - Caches.Clock.Now()));

    /// <summary>
    /// The limits, rewards and times saved all come from this configuration and depend on the type
    /// of chest.
    /// </summary>
    private static MetagameClanConfig Config => Caches.Account.Config.ClanConfig;

    /// <summary>The name of the owner. A member who has just joined may be missing in the list, and then a general word is used.</summary>
    internal static string GetName(ChestHelpRequest request) => Caches.ClanCache.GetMemberName(request.PlayerId) ?? Localize("clan_mate");
}
