using Game.Account.AbTests;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Shop;
using Game.Metagame.Tutorials;
using Game.Platform.Assets;
using Game.Platform.Preferences;
using Game.Screens.Ads;
using Game.Screens.Bans;
using Game.Screens.Chests;
using Game.Screens.Help;
using Game.Screens.Navigation;
using Game.Screens.Players;
using Game.Screens.Promotion;
using Game.Screens.Rating;
using Game.Screens.Results;
using Game.Screens.Shop;
using Game.Screens.Subscriptions;
using Game.Screens.TrophyRoad;
using Game.Screens.Tutorials;

namespace Game.Screens.Home;

/// <summary>What home calls the player's attention to by itself: the first of these that is due when he comes, and nothing else on that visit.</summary>
internal sealed partial class HomeNotices(MainMenuController home)
{
    [Dependency] private partial RatingController Rating { get; }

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
        new BoughtChestsNotice(home),
        new UrgentOfferNotice(),
        new TitleNotice(home),
        new LeagueNotice(home),
        new RoadNotice(),
        new PlayPassNotice(),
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
        new TrophiesNotice(home),
    ];

    private readonly HomeNotice[] _afterRoads = [new NameNotice(), new RoadOfferNotice(), new DebtNotice()];

    /// <summary>Players who are about to be asked what they think of the game are left alone with everything else.</summary>
    public void Show()
    {
        if (HomeNotice.IsPlayerFree && Rating.CheckForRating(home.ScreenName))
            return;

        Array.Find(_inOrder, static notice => notice.IsDue)?.Show();
    }

    /// <summary>Such an offer does not wait until the player comes here again.</summary>
    public void ShowOfferOfTheMoment(MetagameShopCache shop)
    {
        if (home.IsUncovered && _inOrder.OfType<MomentOfferNotice>().First() is { IsNews: true } offer)
            offer.Show();
    }

    /// <summary>Whoever has just got something good may say what he thinks of the game.</summary>
    public void ShowAfterPresents()
    {
        if (home.IsUncovered && HomeNotice.IsPlayerFree)
            Rating.CheckForRating(home.ScreenName);
    }

    /// <summary>Whoever has looked at his roads may hear of what came up there.</summary>
    public void ShowAfterRoads()
    {
        if (!Rating.CheckForRating(home.ScreenName))
            Array.Find(_afterRoads, static notice => notice.IsDue)?.Show();
    }
}

/// <summary>One thing to which home calls the player's attention.</summary>
internal abstract partial class HomeNotice
{
    [Dependency] protected static partial MetagameCacheCollection Caches { get; }
    [Dependency] protected static partial Screens Screens { get; }
    [Dependency] protected static partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private static partial Overlayer Guides { get; }

    public abstract bool IsDue { get; }

    public abstract void Show();

    /// <summary>He has learnt the game and knows his way around, and nobody leads him anywhere just now.</summary>
    public static bool IsPlayerFree => IsPlayerUnled && !PlayerPreferences.GetCanShowReminder(ConditionalTutorialType.PresentTrophyRoad);

    protected static bool IsPlayerUnled => IsTutorialOver && Session.ReminderType == ConditionalTutorialType.None && !Guides.IsLeading;

    protected static bool IsTutorialOver => Caches.PlayerCache.TutorialStep.IsComplete;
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
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial IBasicViewControllerFactory Factory { get; }

    private BanController Bans => new(Wireframe, Factory, Caches.PlayerCache.PublicId, Caches.PlayerCache.Ban);

    public override bool IsDue => Bans.ShouldPresentBan();

    public override void Show()
    {
        if (!IsTutorialOver)
            return;

        var bans = Bans;
        bans.Read = Caches.PlayerCache.ClearBanIfApplicable;
        bans.CheckBans();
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

internal sealed partial class BoughtChestsNotice(MainMenuController home) : HomeNotice
{
    [Dependency] private partial ShopPurchases Purchases { get; }

    public override bool IsDue => Caches.ChestCache.ShopChests.Count > 0 && !Purchases.IsRevealing;
    public override void Show() => home.Enjoy(home.Opening.OpenBought()).Forget();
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
    public override bool IsDue => IsPlayerUnled && Caches.ShouldPresentTrophyRoad;
    public override void Show() => FirstTimeGuide.Lead(ConditionalTutorialType.PresentTrophyRoad, static () => new Hint("tutorial_trophy_road", "league")).Forget();
}

/// <summary>The player comes back with more trophies.</summary>
internal sealed class TrophiesNotice(MainMenuController home) : HomeNotice
{
    public override bool IsDue => Caches.PlayerCache.TrophiesDelta > 0;
    public override void Show() => home.League.Celebrate();
}

internal sealed class PlayPassNotice : HomeNotice
{
    public override bool IsDue => GooglePlayPassViewController.IsDue;
    public override void Show() => Screens.Open<GooglePlayPassViewController>().Forget();
}

/// <summary>Chests can be drawn again for nothing.</summary>
internal sealed class ReRollNotice : HomeNotice
{
    public override bool IsDue => IsPlayerFree && ReRollChestPopupViewController.News != null;
    public override void Show() => Screens.Open<ReRollChestPopupViewController>(ReRollChestPopupViewController.News).Forget();
}

internal sealed class CoinRushNotice : HomeNotice
{
    private readonly CoinRushPromotion _promotion = new();

    public override bool IsDue => IsPlayerFree && _promotion.IsNews;
    public override void Show() => _promotion.Open();
}

internal sealed class UpgradeManiaNotice : HomeNotice
{
    private readonly UpgradeManiaPromotion _promotion = new();

    public override bool IsDue => IsPlayerFree && _promotion.IsNews;
    public override void Show() => _promotion.Open();
}
