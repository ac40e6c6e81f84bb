/*
 * Answers console buttons by opening popups, showing ads and reminders, or reloading the account
 * on demand. The short methods pass straight on to the service concerned; those that need a
 * tester's settings take the options object of the page, which is why some exist once for
 * AccountOptions and once for QaOptions. ShowContextualOffer has several steps whose order
 * matters: it fetches an offer, places it in the shop cache, opens the popup from there and then
 * drops it. Listening starts in the constructor and ends with Dispose.
 */
using Game.Account.Tutorials;
using Game.Match.Hosting;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Metagame.Shop;
using Game.Platform.Ads;
using Game.Platform.Cheats;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Rating;
using Game.Screens.Shop;
using Game.Screens.Teams;

namespace Game.Screens.Cheats;

/// <summary>Shows testers in the menus what players see only at certain moments.</summary>
[InMenus]
internal sealed partial class MomentCheats : IDisposable
{
    private const string Placement = "cheats";

    /// <summary>The occasions for contextual offers, as the offer plan names them.</summary>
    private static readonly string[] Occasions = ["ctx_character", "ctx_gold", "ctx_gems", "ctx_energy", "ctx_chest"];

    [Dependency] private partial AccountRefresh Refresh { get; }
    [Dependency] private partial AdsSystem Ads { get; }
    [Dependency] private partial DebugConsole Console { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameContextualOfferClient Offers { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial RatingController Rating { get; }
    [Dependency] private partial ServerDefines Defines { get; }
    [Dependency] private static partial Screens Screens { get; }

    /// <summary>
    /// Null if the server does not enable cheats. In that case nothing listens, the buttons have no
    /// effect through this class, and Dispose has nothing to end.
    /// </summary>
    private readonly IDisposable? _answers;

    public MomentCheats() => _answers = Defines.CheatsEnabled ? Console.Listen(this) : null;

    public void Dispose() => _answers?.Dispose();

    [Answers] private Task ReloadCaches() => Refresh.Fetch();
    [Answers] private void TriggerRating() => Rating.ShowRatingPopUp(Placement, Placement);
    [Answers] private Task ReceivedTeamInvite() => Screens.Open<TeamInvitePopupViewController>(TeamSamples.Invitation);
    [Answers] private Task ShowInterstitialAd() => Show(AdPlacement.SummaryScreen);
    [Answers] private Task ShowRewardedAd() => Show(AdPlacement.YarvoTV);
    /// <summary>
    /// Copies the cached segment into the options, where the console shows it. No request is sent,
    /// so the value is as recent as the cache.
    /// </summary>
    [Answers] private void GetAdsSegment(AccountOptions options) => options.AdsSegment = Caches.AdsCache.PlayerAdsSegment;
    [Answers] private void GetAdsSegment(QaOptions options) => options.AdsSegment = Caches.AdsCache.PlayerAdsSegment;
    [Answers] private Task TestTutorialReminder(AccountOptions options) => Remind(options.TestReminder);
    [Answers] private Task TestTutorialReminder(QaOptions options) => Remind(options.TestReminder);

    [Answers]
    private async Task ShowContextualOffer(AccountOptions options)
    {
        // The enum has ten members but there are five occasions, so the remainder keeps the index
        // within the array. Eight has the value 7, and 7 % 5 = 2 selects "ctx_gems", just as Three
        // does.
        var occasion = Occasions[(int)options.ContextualOfferIndex % Occasions.Length];
        var bundle = await Offers.GetContextualOffer(occasion, Caches.InventoryCache.SelectedCharId, "{}");
        if (bundle.Offers.Count == 0)
        {
            // Logged as a warning because the console shows lines of that level by default.
            // Returning here leaves the session and the shop cache untouched.
            Log.Warning($"The player cannot get {occasion} again yet.");
            return;
        }

        // Otherwise the home screen would open the new offer, too.
        Session.HasHomeCalled = true;
        // Has to come before the popup is opened, because the next line takes the offer from the
        // cache and relies on it not being null.
        Caches.ShopCache.OnNewContextualOffer(bundle, actionId: 0);
        await Screens.Open<SpecialOfferPopupViewController>(new SpecialOffer(SpecialOfferKind.Contextual, Caches.ShopCache.ContextualOffer!));
        // Removes the test offer from the cache once the call that opens the popup has completed.
        Caches.ShopCache.DropContextualOffer();
    }

    private async Task Show(AdPlacement placement)
    {
        // Only a failure is reported. Every other outcome ends without a message.
        if (await Ads.WatchAd(placement) == AdOutcome.Failed)
            Log.Warning("No ad is available.");
    }

    /// <summary>
    /// UpgradeCharacter has no case of its own and takes the last one, as would a number outside
    /// the enum. The weapon reminders map to the types for available weapon points.
    /// </summary>
    private static Task Remind(TestReminderType type) => new Reminders().Remind(type switch
    {
        TestReminderType.EquipItem => ConditionalTutorialType.ItemEquip,
        TestReminderType.EquipItem2d => ConditionalTutorialType.ItemEquip2d,
        TestReminderType.ChestToOpen => ConditionalTutorialType.PendingChestOpen,
        TestReminderType.ChestToUnlock => ConditionalTutorialType.PendingChestUnlock,
        TestReminderType.WeaponUpgrade => ConditionalTutorialType.WeaponPointsAvailable,
        TestReminderType.WeaponUpgrade2d => ConditionalTutorialType.WeaponPointsAvailable2d,
        TestReminderType.UpgradeCharacter2d => ConditionalTutorialType.CharUpgrade2d,
        _ => ConditionalTutorialType.CharUpgrade,
    });
}
