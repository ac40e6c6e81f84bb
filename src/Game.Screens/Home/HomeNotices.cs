using Engine.Ui;
using Game.Account.AbTests;
using Game.Account.Collections;
using Game.Account.Rewards;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Players;
using Game.Metagame.Rewards;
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

/// <summary>What home calls the player's attention to by itself: the first of these that is due when he comes, and nothing else on that visit.</summary>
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
        new PacksNotice(home),
        new MorningNotice(home),
        new UrgentOfferNotice(),
        new TitleNotice(home),
        new LeagueNotice(home),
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
        new EventCurrencyNotice(),
        new TowerNotice(),
        new PopupNotice(home),
    ];

    /// <summary>Whoever wants to play on does something before that.</summary>
    private const float SecondsToLinger = 4;

    private readonly HomeNotice[] _afterRoads = [new NameNotice(), new RoadOfferNotice(), new DebtNotice()];
    private int _visits;

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial IMenuHints Hints { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial EventSystem Events { get; }

    /// <summary>Players who are about to be asked what they think of the game are left alone with everything else.</summary>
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
        if (!hasTrophies && AskForRating())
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

    /// <summary>Such an offer does not wait until the player comes here again, unless something else has called for him on this visit.</summary>
    public void ShowOfferOfTheMoment(MetagameShopCache shop)
    {
        if (Session.HasHomeCalled || !home.IsUncovered || Hints.HasOngoingTutorial || _inOrder.OfType<MomentOfferNotice>().First() is not { IsForNow: true } offer)
            return;

        Session.HasHomeCalled = true;
        offer.Show();
    }

    /// <summary>A word about the player's behaviour does not wait until he comes here again.</summary>
    public void ShowWarning(MetagamePlayerCache player)
    {
        if (player.Ban == null || !home.IsUncovered || Hints.HasOngoingTutorial || _inOrder.OfType<BanNotice>().First() is not { IsDue: true } warning)
            return;

        Session.HasHomeCalled = true;
        warning.Show();
    }

    /// <summary>Whoever has just got something good may say what he thinks of the game.</summary>
    public void ShowAfterPresents()
    {
        if (home.IsUncovered)
            HomeNotice.AskForRating(home.ScreenName);
    }

    /// <summary>Whoever has looked at his roads may hear of what came up there.</summary>
    public void ShowAfterRoads()
    {
        if (!Hints.HasOngoingTutorial && !HomeNotice.AskForRating(home.ScreenName))
            Array.Find(_afterRoads, static notice => notice.IsDue)?.Show();
    }

    /// <summary>Nothing that the player has not asked for steps between a match and what it has brought, and only who lingers after that is called.</summary>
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

        // Offers may have run out meanwhile.
        var due = call is { IsDue: true } ? call : null;
        due?.Show();
        Report(due);
    }

    private bool AskForRating()
    {
        if (!HomeNotice.AskForRating(home.ScreenName))
            return false;

        Analytics.Send(new Entered(_visits, "Rating"));
        return true;
    }

    private void Report(HomeNotice? notice) => Analytics.Send(new Entered(_visits, notice?.GetType().Name ?? (HomeNotice.MayCall ? "none" : "busy")));

    /// <summary>The player stands at home, which is the moment for rules of live-ops that must not come on top of anything else.</summary>
    /// <param name="Visit">1 for the first time since his last match, or since the start.</param>
    /// <param name="Notice">What calls for his attention. "none" if nothing does and he is free for something, "busy" while he learns the game, goes on at once, has company or was called not long ago.</param>
    [AnalyticsEvent("HomeEntered")]
    private sealed record Entered(int Visit, string Notice);
}

/// <summary>One thing to which home calls the player's attention.</summary>
internal abstract partial class HomeNotice
{
    [Dependency] protected static partial MetagameCacheCollection Caches { get; }
    [Dependency] protected static partial Screens Screens { get; }
    [Dependency] protected static partial PlayerPreferencesVolatile Session { get; }
    [Dependency] protected static partial IMenuHints Hints { get; }
    [Dependency] private static partial Overlayer Guides { get; }
    [Dependency] private static partial RatingController Rating { get; }
    [Dependency] protected static partial HomeCalls Calls { get; }

    public abstract bool IsDue { get; }

    public abstract void Show();

    /// <summary>He has learnt the game and knows his way around, nobody leads him anywhere just now, and no team waits for him to be ready.</summary>
    public static bool IsPlayerFree => IsPlayerUnled && !Caches.TeamCache.ActualTeam.MembersWithoutMe.Any() && !PlayerPreferences.GetCanShowReminder(ConditionalTutorialType.PresentTrophyRoad);

    /// <summary>He is free, and it is time for something that he has not asked for.</summary>
    public static bool MayCall => IsPlayerFree && Calls.IsTurn;

    /// <summary>Asks a player what he thinks of the game, if it is time and nothing else calls for him.</summary>
    /// <param name="screenName">Where he is.</param>
    /// <returns>Whether he is asked now.</returns>
    public static bool AskForRating(string screenName)
    {
        if (!MayCall || !Rating.CheckForRating(screenName))
            return false;

        Calls.TakeTurn();
        return true;
    }

    protected static bool IsPlayerUnled => IsTutorialOver && Session.ReminderType == ConditionalTutorialType.None && !Guides.IsLeading && !Hints.HasOngoingTutorial;

    protected static bool IsTutorialOver => Caches.PlayerCache.TutorialStep.IsComplete;
}

/// <summary>Something that the player has not asked for, and that waits for its turn.</summary>
internal abstract class HomeCall : HomeNotice
{
    public sealed override bool IsDue => MayCall && IsNews;

    /// <summary>There is something to say.</summary>
    protected abstract bool IsNews { get; }

    public sealed override void Show()
    {
        Calls.TakeTurn();
        Call();
    }

    protected abstract void Call();
}

/// <summary>The player owes something. While he learns the game he is spared that, and everything else as well.</summary>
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

/// <summary>The makers have something to say about the player's behaviour.</summary>
internal sealed partial class BanNotice : HomeNotice
{
    private BanController? _shown;

    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial MetagamePlayerClient Player { get; }

    private BanController Bans => new(Wireframe, Caches.PlayerCache.PublicId, Caches.PlayerCache.Ban);

    public override bool IsDue => _shown is not { IsOpen: true } && Bans.ShouldPresentBan();

    public override void Show()
    {
        if (!IsTutorialOver)
            return;

        _shown = Bans;
        _shown.Read = () => Player.ReadNotice().Forget();
        _shown.CheckBans();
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

/// <summary>Players of one of the tests pay in another way than they are used to.</summary>
internal sealed class EconomyNotice : HomeNotice
{
    public override bool IsDue => IsPlayerFree && Caches.Account.IsEconomyGroupOne && PlayerPreferences.ShouldShowGroupOneEconomyPopup;

    public override void Show()
    {
        PlayerPreferences.ShouldShowGroupOneEconomyPopup = false;
        Screens.Open<HowDoesItWorkPopupViewController>(HowDoesItWorkTutorials.GroupOneEconomyTutorial).Forget();
    }
}

/// <summary>What the player has paid for came while he was away.</summary>
internal sealed partial class PaymentNotice : HomeNotice
{
    [Dependency] private partial ShopPurchases Purchases { get; }

    public override bool IsDue => IsTutorialOver && Purchases is { HasNews: true, IsRevealing: false };
    public override void Show() => Purchases.ShowNews().Forget();
}

/// <summary>The player has watched an ad, and the program has ended before he had its reward.</summary>
internal sealed class AdNotice : HomeNotice
{
    public override bool IsDue => PlayerPreferences.HasPendingAdsReward && AdsPopupViewController.IsOpen;
    public override void Show() => Screens.Open<AdsPopupViewController>().Forget();
}

/// <summary>The wheel has yet to turn for an ad.</summary>
internal sealed class LuckySpinNotice : HomeNotice
{
    public override bool IsDue => IsTutorialOver && PlayerPreferences.HasPendingLuckySpinReward;
    public override void Show() => Screens.Open<AdsLuckySpinViewController>().Forget();
}

/// <summary>The player has won something at a wheel of prizes, and the program has ended before he saw it. It is in his account already.</summary>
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
    [Dependency] private partial ShopPurchases Purchases { get; }

    public override bool IsDue => Caches.ChestCache.ShopChests.Count > 0 && !Purchases.IsRevealing;
    public override void Show() => home.Enjoy(home.Opening.OpenBought(home.ViewSceneObject)).Forget();
}

/// <summary>The player has got packs of cards, and the program has ended before he could open them.</summary>
internal sealed partial class PacksNotice(MainMenuController home) : HomeNotice
{
    [Dependency] private partial ShopPurchases Purchases { get; }

    public override bool IsDue => IsTutorialOver && CollectionRules.IsOpen(Caches.Account) && Caches.CollectionsCache.PacksToOpen.Count > 0 && !Purchases.IsRevealing;
    public override void Show() => home.Enjoy(Screens.Open<RewardViewController>(new RewardReveal(new CollectedRewards(Caches.CollectionsCache.PacksToOpen, RewardsDelta.None), "collections"))).Forget();
}

/// <summary>The player's animal has earned a title, which is celebrated on its road.</summary>
internal sealed class TitleNotice(MainMenuController home) : HomeNotice
{
    public override bool IsDue => IsTutorialOver && Caches.InventoryCache.HasReachedNewPrestigeTitle();
    public override void Show() => home.OpenRoads(new ProgressWish(ProgressionTabType.Mastery)).Forget();
}

/// <summary>The player comes back to another league.</summary>
internal sealed partial class LeagueNotice(MainMenuController home) : HomeNotice
{
    [Dependency] private partial IAssetSystem? Downloads { get; }

    /// <summary>Its celebration may wait for a download. Until then, only the match that has led there is worth a journey.</summary>
    public override bool IsDue => IsTutorialOver && Caches.PlayerCache.HasReachedNewLeague() && (Caches.PlayerCache.TrophiesDelta > 0 || Downloads is not { HasAssetsToDownload: true });

    public override void Show() => home.CelebrateLeague().Forget();
}

/// <summary>Rewards wait on the trophy road for a player who has never been there.</summary>
internal sealed class RoadNotice : HomeNotice
{
    public override bool IsDue => IsPlayerUnled && Caches.ShouldPresentTrophyRoad && !Hints.IsTriggered(ConditionalTutorialType.PresentTrophyRoad);
    public override void Show() => Hints.TriggerTutorial(ConditionalTutorialType.PresentTrophyRoad);
}

/// <summary>The player comes back with more trophies.</summary>
internal sealed class TrophiesNotice(MainMenuController home) : HomeNotice
{
    public override bool IsDue => Caches.PlayerCache.TrophiesDelta > 0;
    public override void Show() => home.League.Celebrate();
}

/// <summary>The player is old enough for a clan.</summary>
internal sealed class ClanNotice : HomeCall
{
    protected override bool IsNews => JoinClanLandingPopupViewController.IsDue;

    protected override void Call()
    {
        PlayerPreferences.SetHasSeenJoinClanLandingPopupOnLeague3();
        Screens.Open<JoinClanLandingPopupViewController>().Forget();
    }
}

internal sealed class PlayPassNotice : HomeNotice
{
    public override bool IsDue => GooglePlayPassViewController.IsDue;
    public override void Show() => Screens.Open<GooglePlayPassViewController>().Forget();
}

/// <summary>Chests can be drawn again for nothing.</summary>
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

/// <summary>The player has a new saga map, whose rules he has not read.</summary>
internal sealed partial class SagaMapNotice : HomeCall
{
    [Dependency] private partial IAssetSystem? Downloads { get; }

    protected override bool IsNews => Downloads is not { HasAssetsToDownload: true } && Caches.SagaMapCache is { IsExpired: false, WasCurrentRulesPopupShown: false };

    protected override void Call()
    {
        Caches.SagaMapCache.SetCurrentRulesPopupShown();
        Screens.Open<SagaMapRulePopupController>().Forget();
    }
}

internal sealed class UpgradeManiaNotice : HomeCall
{
    private readonly UpgradeManiaPromotion _promotion = new();

    protected override bool IsNews => _promotion.IsNews;
    protected override void Call() => _promotion.Open();
}
