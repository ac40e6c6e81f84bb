using Engine.Ui;
using Game.Account.AbTests;
using Game.Account.Collections;
using Game.Account.Rewards;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Players;
using Game.Metagame.Rewards;
using Game.Metagame.Seasons;
using Game.Metagame.Shop;
using Game.Metagame.Tutorials;
using Game.Platform.Assets;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Ads;
using Game.Screens.Bans;
using Game.Screens.Chests;
using Game.Screens.Clans;
using Game.Screens.Events;
using Game.Screens.Help;
using Game.Screens.Navigation;
using Game.Screens.Players;
using Game.Screens.Popups;
using Game.Screens.Promotion;
using Game.Screens.Rating;
using Game.Screens.Results;
using Game.Screens.Rewards;
using Game.Screens.SagaMaps;
using Game.Screens.Shop;
using Game.Screens.Startup;
using Game.Screens.StatusBar;
using Game.Screens.Subscriptions;
using Game.Screens.TowerOfFortune;
using Game.Screens.TrophyRoad;
using Game.Screens.Tutorials;

namespace Game.Screens.Home;

/// <summary>The notices that the home screen opens by itself. On each visit it shows only the first one that is due.</summary>
internal sealed partial class HomeNotices(MainMenuController home)
{
    private readonly HomeNotice[] _inOrder =
    [
        new DebtNotice(),
        new BanNotice(),
        new SeasonNotice(),
        new OnHoldNotice(),
        new NameNotice(),
        new EconomyNotice(),
        new PaymentNotice(),
        new AdNotice(),
        new LuckySpinNotice(),
        new SpinWheelNotice(),
        new BoughtChestsNotice(home),
        new MorningNotice(home),
        new EventCurrencyNotice(),
        new UrgentOfferNotice(),
        new TitleNotice(home),
        new LeagueNotice(home),
        new PacksNotice(home),
        new RoadNotice(),
        new ClanNotice(),
        new PlayPassNotice(),
        new SagaMapNotice(),
        new UpgradeManiaNotice(),
        new ReRollNotice(),
        new UniqueOfferNotice(),
        new MomentOfferNotice(),
        new OfferNotice(SpecialOfferKind.Scheduled, OfferKind.Scheduled),
        new OfferNotice(SpecialOfferKind.Dynamic, OfferKind.Dynamic),
        new OfferNotice(SpecialOfferKind.League, OfferKind.League),
        new OfferNotice(SpecialOfferKind.SpecialAccess, OfferKind.SpecialAccess),
        new OfferNotice(SpecialOfferKind.Skin, OfferKind.Skin),
        new CoinRushNotice(),
        new EventPointsNotice(),
        new TrophiesNotice(home),
        new EventRewardsNotice(),
        new EventsNotice(),
        new TowerNotice(),
        new PopupNotice(home),
    ];

    /// <summary>A player who wants to play on taps something within this time.</summary>
    private const float SecondsToLinger = 4;

    private readonly HomeNotice[] _afterRoads = [new NameNotice(), new RoadOfferNotice(), new DebtNotice()];
    private int _visits;

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial IMenuHints Hints { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial EventSystem Events { get; }

    /// <summary>Comes before everything else, also before the question how the player likes the game.</summary>
    private BanNotice Warning => _inOrder.OfType<BanNotice>().First();

    /// <summary>Shows the first notice that is due. If the player is asked to rate the game, there is no other notice.</summary>
    public void Show()
    {
        Call();
        PlayerPreferences.NoteTimeAtHome();
    }

    private void Call()
    {
        _visits++;
        Session.HasHomeCalled = true;
        if (Hints.HasOngoingTutorial)
        {
            Analytics.Send(new Entered(_visits, "busy"));
            return;
        }

        var hasTrophies = Caches.PlayerCache.TrophiesDelta > 0;
        if (!hasTrophies && !Warning.IsDue && AskForRating())
            return;

        var notice = Array.Find(_inOrder, static notice => notice.IsDue);
        Session.HasHomeCalled = notice is not (null or TrophiesNotice or PopupNotice);
        if (notice is TrophiesNotice || (notice is HomeCall && hasTrophies))
        {
            CelebrateFirst(notice as HomeCall).Forget();
            return;
        }

        notice?.Show();
        Report(notice);
    }

    /// <summary>Shows a contextual offer as soon as it arrives, unless there was another notice on this visit.</summary>
    public void ShowOfferOfTheMoment(MetagameShopCache shop)
    {
        if (Session.HasHomeCalled || !home.IsUncovered || Hints.HasOngoingTutorial || _inOrder.OfType<MomentOfferNotice>().First() is not { IsForNow: true } offer)
            return;

        Session.HasHomeCalled = true;
        offer.Show();
    }

    /// <summary>Shows a notice about the player's behaviour as soon as it arrives.</summary>
    public void ShowWarning(MetagamePlayerCache player)
    {
        if (player.Ban != null)
            ShowNow(Warning);
    }

    /// <summary>Tells a player who is at home at the end of a season why the animals have lost trophies.</summary>
    public void ShowSeason(MetagameSeasonCache season)
    {
        if (season.WasReset)
            ShowNow(_inOrder.OfType<SeasonNotice>().First());
    }

    /// <summary>Shows a notice to a player who is at home. During a lesson, it waits for the next visit.</summary>
    private void ShowNow(HomeNotice notice)
    {
        if (!home.IsUncovered || Hints.HasOngoingTutorial || !notice.IsDue)
            return;

        Session.HasHomeCalled = true;
        notice.Show();
    }

    /// <summary>Asks the player to rate the game after a reward.</summary>
    public void ShowAfterPresents()
    {
        if (home.IsUncovered)
            HomeNotice.AskForRating(home.ScreenName);
    }

    /// <summary>Shows notices that follow from a visit to the trophy roads.</summary>
    public void ShowAfterRoads()
    {
        if (Hints.HasOngoingTutorial)
            return;

        if (Warning.IsDue)
            Warning.Show();
        else if (!HomeNotice.AskForRating(home.ScreenName))
            Array.Find(_afterRoads, static notice => notice.IsDue)?.Show();
    }

    /// <summary>
    /// Celebrates the won trophies first. An unrequested notice follows only if the player then stays on the home screen without tapping anything.
    /// </summary>
    private async Task CelebrateFirst(HomeCall? call)
    {
        home.League.Celebrate();
        var (presses, time) = (Events.Presses, Runtime.Current.Time);
        var end = time.UnscaledNow + SecondsToLinger;
        await GameTask.Until(() => Events.Presses != presses || !home.IsUncovered || (time.UnscaledNow > end && !home.League.IsCelebrating));
        if (Events.Presses != presses || !home.IsUncovered)
        {
            Analytics.Send(new Entered(_visits, "busy"));
            return;
        }

        if (AskForRating())
            return;

        // The offer may have expired meanwhile.
        var due = call is { IsDue: true } ? call : null;
        due?.Show();
        Report(due);
    }

    /// <summary>
    /// Asks the player to rate the game. Directly after a match, only a victory allows the question: other reasons, such as a new animal, wait for
    /// the next visit.
    /// </summary>
    private bool AskForRating()
    {
        if ((_visits == 1 && PlayerPreferences.LastMatchRank != 1) || !HomeNotice.AskForRating(home.ScreenName))
            return false;

        Analytics.Send(new Entered(_visits, "Rating"));
        return true;
    }

    private void Report(HomeNotice? notice) => Analytics.Send(new Entered(_visits, notice?.GetType().Name ?? (HomeNotice.MayCall ? "none" : "busy")));

    /// <summary>Tells live-ops rules that the home screen is open and uncovered.</summary>
    /// <param name="Visit">1 for the first visit since the last match, or since the start.</param>
    /// <param name="Notice">The name of the shown notice; "none" if a rule may show something; "busy" during the tutorial, in a team, after
    /// a tap, or soon after the last interruption.</param>
    [AnalyticsEvent("HomeEntered")]
    private sealed record Entered(int Visit, string Notice);
}

/// <summary>A notice that the home screen can open by itself.</summary>
internal abstract partial class HomeNotice
{
    [Dependency] protected static partial MetagameCacheCollection Caches { get; }
    [Dependency] protected static partial Screens Screens { get; }
    [Dependency] protected static partial PlayerPreferencesVolatile Session { get; }
    [Dependency] protected static partial IMenuHints Hints { get; }
    [Dependency] private static partial Overlayer Guides { get; }
    [Dependency] private static partial RatingController Rating { get; }
    [Dependency] protected static partial ShopPurchases Purchases { get; }
    [Dependency] protected static partial HomeCalls Calls { get; }

    public abstract bool IsDue { get; }

    public abstract void Show();

    /// <summary>Whether the player has finished the tutorial, follows no guide, and has no team that waits.</summary>
    public static bool IsPlayerFree => IsPlayerUnled && !Caches.TeamCache.ActualTeam.MembersWithoutMe.Any() && !PlayerPreferences.GetCanShowReminder(ConditionalTutorialType.PresentTrophyRoad);

    /// <summary>Whether the player is free, and the frequency cap allows an unrequested notice.</summary>
    public static bool MayCall => IsPlayerFree && Calls.IsTurn;

    /// <summary>Asks the player to rate the game, if it is time and the player is not waiting for a purchase.</summary>
    /// <param name="screenName">The screen that the player is on.</param>
    /// <returns>Whether the question was shown.</returns>
    public static bool AskForRating(string screenName)
    {
        if (!MayCall || Purchases.HasUnderWay || !Rating.CheckForRating(screenName))
            return false;

        Calls.TakeTurn();
        return true;
    }

    protected static bool IsPlayerUnled => IsTutorialOver && Session.ReminderType == ConditionalTutorialType.None && !Guides.IsLeading && !Hints.HasOngoingTutorial;

    protected static bool IsTutorialOver => Caches.PlayerCache.TutorialStep.IsComplete;
}

/// <summary>An unrequested notice, which is subject to the frequency cap.</summary>
internal abstract class HomeCall : HomeNotice
{
    public sealed override bool IsDue => MayCall && IsNews;

    /// <summary>Whether there is something to show.</summary>
    protected abstract bool IsNews { get; }

    public sealed override void Show()
    {
        Calls.TakeTurn();
        Call();
    }

    protected abstract void Call();
}

/// <summary>Unpaid debts. During the tutorial nothing is shown, and no other notice either.</summary>
internal sealed partial class DebtNotice : HomeNotice
{
    [Dependency] private partial DebtController Debts { get; }

    public override bool IsDue => Debts.ShouldPresentDebt();

    public override void Show()
    {
        if (IsTutorialOver)
            Debts.CheckDebts(static () => Screens.Open<ShopViewController>().Forget());
    }
}

/// <summary>A ban, or a notice about the player's behaviour.</summary>
internal sealed partial class BanNotice : HomeNotice
{
    private BanController? _shown;

    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial MetagamePlayerClient Player { get; }
    [Dependency] private partial Menus Menus { get; }

    private BanController Bans => new(Wireframe, Caches.PlayerCache.PublicId, Caches.PlayerCache.Ban);

    public override bool IsDue => _shown is not { IsOpen: true } && Bans.ShouldPresentBan();

    public override void Show()
    {
        if (!IsTutorialOver)
            return;

        var (shown, kind) = (Bans, Caches.PlayerCache.Ban!.NotificationType);
        _shown = shown;
        shown.Read = () => NoteRead(shown, kind).Forget();
        shown.CheckBans();
    }

    /// <summary>Shows the next notice, if one has come while the player read this one. A player who has left home meanwhile sees it at the next visit.</summary>
    private async Task NoteRead(BanController read, string kind)
    {
        await Player.ReadNotice(kind);
        await GameTask.Until(() => !read.IsOpen);
        if (Menus.IsAtHome && IsDue)
            Show();
    }
}

internal sealed partial class SeasonNotice : HomeNotice
{
    [Dependency] private partial SeasonDelegate Seasons { get; }

    public override bool IsDue => Seasons.CanShowSeasonResetPopup();
    public override void Show() => Seasons.ShowSeasonResetPopup().Forget();
}

internal sealed class OnHoldNotice : HomeNotice
{
    public override bool IsDue => SubscriptionOnHoldPopupViewController.IsDue;
    public override void Show() => Screens.Open<SubscriptionOnHoldPopupViewController>().Forget();
}

internal sealed class NameNotice : HomeNotice
{
    public override bool IsDue => PlayerPreferences.ShouldRequestPlayerName;
    public override void Show() => Screens.Open<NameRequestViewController>(new NameRequest(UseRandomName: true, CanClose: false)).Forget();
}

/// <summary>Explains changed prices to the players of an A/B test.</summary>
internal sealed class EconomyNotice : HomeNotice
{
    public override bool IsDue => IsPlayerFree && Caches.Account.IsEconomyGroupOne && PlayerPreferences.ShouldShowGroupOneEconomyPopup;

    public override void Show() => Explain().Forget();

    private static async Task Explain()
    {
        await Screens.Open<HowDoesItWorkPopupViewController>(HowDoesItWorkTutorials.GroupOneEconomyTutorial);
        PlayerPreferences.ShouldShowGroupOneEconomyPopup = false;
    }
}

/// <summary>A purchase that was completed during a match, or while the game was closed.</summary>
internal sealed partial class PaymentNotice : HomeNotice
{
    public override bool IsDue => IsTutorialOver && Purchases is { HasNews: true, IsRevealing: false };
    public override void Show() => Purchases.ShowNews().Forget();
}

/// <summary>The reward for an ad that was watched before the program ended.</summary>
internal sealed class AdNotice : HomeNotice
{
    public override bool IsDue => PlayerPreferences.HasPendingAdsReward && AdsPopupViewController.IsOpen;
    public override void Show() => Screens.Open<AdsPopupViewController>().Forget();
}

/// <summary>The turn of the lucky wheel for an ad that was watched before the program ended.</summary>
internal sealed class LuckySpinNotice : HomeNotice
{
    public override bool IsDue => IsTutorialOver && PlayerPreferences.HasPendingLuckySpinReward;
    public override void Show() => Screens.Open<AdsLuckySpinViewController>().Forget();
}

/// <summary>A prize of the spin wheel that the program could not show before it ended. The account already has it.</summary>
internal sealed partial class SpinWheelNotice : HomeNotice
{
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private partial WalletController Wallet { get; }

    public override bool IsDue => IsTutorialOver && PlayerPreferences.HasPendingLiveopsSpinReward;
    public override void Show() => Reveal().Forget();

    private async Task Reveal()
    {
        if (PlayerPreferences.PendingLiveopsSpinReward is { } reward)
        {
            var prize = Rewards.Recognize([reward]);
            using var gain = Wallet.Hold(prize.Rewards);
            await Screens.Open<RewardViewController>(new RewardReveal(prize, "liveops_spin_wheel"));
            gain.Fly();
        }

        PlayerPreferences.HasPendingLiveopsSpinReward = false;
    }
}

internal sealed partial class BoughtChestsNotice(MainMenuController home) : HomeNotice
{
    public override bool IsDue => Caches.ChestCache.ShopChests.Count > 0 && !Purchases.IsRevealing;
    public override void Show() => home.Enjoy(home.Opening.OpenBought(home.ViewSceneObject)).Forget();
}

/// <summary>Packs of cards that were not opened before the program ended.</summary>
internal sealed partial class PacksNotice(MainMenuController home) : HomeNotice
{
    public override bool IsDue => IsTutorialOver && CollectionRules.IsOpen(Caches.Account) && Caches.CollectionsCache.PacksToOpen.Count > 0 && !Purchases.IsRevealing;
    public override void Show() => home.Enjoy(Screens.Open<RewardViewController>(new RewardReveal(new CollectedRewards(Caches.CollectionsCache.PacksToOpen, RewardsDelta.None), "collections"))).Forget();
}

/// <summary>A new prestige title of the player's animal, which is celebrated on its road.</summary>
internal sealed class TitleNotice(MainMenuController home) : HomeNotice
{
    public override bool IsDue => IsTutorialOver && Caches.InventoryCache.HasReachedNewPrestigeTitle();
    public override void Show() => home.OpenRoads(new ProgressWish(ProgressionTabType.Mastery)).Forget();
}

/// <summary>The player has reached a new league.</summary>
internal sealed partial class LeagueNotice(MainMenuController home) : HomeNotice
{
    [Dependency] private partial IAssetSystem? Downloads { get; }

    /// <summary>
    /// The celebration of the league may need a download. Until that is complete, the road opens only after the match that has led to the league.
    /// </summary>
    public override bool IsDue => IsTutorialOver && Caches.PlayerCache.HasReachedNewLeague() && (Caches.PlayerCache.TrophiesDelta > 0 || Downloads is not { HasAssetsToDownload: true });

    public override void Show() => home.CelebrateLeague().Forget();
}

/// <summary>Unclaimed rewards on the trophy road, for a player who has never opened it.</summary>
internal sealed class RoadNotice : HomeNotice
{
    public override bool IsDue => IsPlayerUnled && Caches.ShouldPresentTrophyRoad && !Hints.IsTriggered(ConditionalTutorialType.PresentTrophyRoad);
    public override void Show() => Hints.TriggerTutorial(ConditionalTutorialType.PresentTrophyRoad);
}

/// <summary>The player has won trophies.</summary>
internal sealed class TrophiesNotice(MainMenuController home) : HomeNotice
{
    public override bool IsDue => Caches.PlayerCache.TrophiesDelta > 0;
    public override void Show() => home.League.Celebrate();
}

/// <summary>The player may join a clan now.</summary>
internal sealed class ClanNotice : HomeCall
{
    protected override bool IsNews => JoinClanLandingPopupViewController.IsDue;

    protected override void Call() => Invite().Forget();

    private static async Task Invite()
    {
        await Screens.Open<JoinClanLandingPopupViewController>();
        PlayerPreferences.SetHasSeenJoinClanLandingPopupOnLeague3();
    }
}

internal sealed class PlayPassNotice : HomeNotice
{
    public override bool IsDue => GooglePlayPassViewController.IsDue;
    public override void Show() => Screens.Open<GooglePlayPassViewController>().Forget();
}

/// <summary>The promotion in which chests can be drawn again for free.</summary>
internal sealed class ReRollNotice : HomeCall
{
    protected override bool IsNews => ReRollChestPopupViewController.News != null;
    protected override void Call() => Screens.Open<ReRollChestPopupViewController>(ReRollChestPopupViewController.News).Forget();
}

internal sealed class CoinRushNotice : HomeCall
{
    private readonly CoinRushPromotion _promotion = new();

    protected override bool IsNews => _promotion.IsNews;
    protected override void Call() => _promotion.Open();
}

/// <summary>A new saga map, whose rules the player has not seen.</summary>
internal sealed partial class SagaMapNotice : HomeCall
{
    [Dependency] private partial IAssetSystem? Downloads { get; }

    protected override bool IsNews => Downloads is not { HasAssetsToDownload: true } && Caches.SagaMapCache is { IsExpired: false, WasCurrentRulesPopupShown: false };

    protected override void Call() => Screens.Open<SagaMapRulePopupController>().Forget();
}

internal sealed class UpgradeManiaNotice : HomeCall
{
    private readonly UpgradeManiaPromotion _promotion = new();

    protected override bool IsNews => _promotion.IsNews;
    protected override void Call() => _promotion.Open();
}
