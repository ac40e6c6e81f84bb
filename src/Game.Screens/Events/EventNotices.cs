using Game.Account.AbTests;
using Game.Account.Events;
using Game.Account.Shop;
using Game.Screens.Help;
using Game.Screens.Home;

namespace Game.Screens.Events;

/// <summary>Shows the points from recent matches, unless the player has already seen them in the summary after the match.</summary>
internal sealed class EventPointsNotice : HomeNotice
{
    public override bool IsDue => !Caches.Account.HasSpecialEvents && Caches.LiveOpsEventsCache.HasGameplayAccumulatedPoints();
    public override void Show() => Screens.Open<LiveOpsEventsProgressionPopupViewController>().Forget();
}

/// <summary>Shows the results of events that have ended while the player was away and left rewards.</summary>
internal sealed class EventRewardsNotice : HomeNotice
{
    public override bool IsDue => IsPlayerFree && EventRules.IsOpen(Caches.Account) && EndedEvents.Find().AreNews;
    public override void Show() => Screens.Open<LiveOpsEventResultsPopupViewController>(EndedEvents.Find()).Forget();
}

/// <summary>Reminds a player who has not opened the live events for long, or never.</summary>
internal sealed partial class EventsNotice : HomeCall
{
    [Dependency] private partial AssetDatabase Assets { get; }

    protected override bool IsNews => Caches.LiveOpsEventsCache.ShouldRememberEvents();
    protected override void Call() => Introduce().Forget();

    private async Task Introduce()
    {
        Caches.LiveOpsEventsCache.RememberEvents();
        if (await Screens.Open<GenericCarouselPopupViewController>(Assets.Load<Introduction>("EventsIntroduction")!) is { IsAccepted: true })
            await Screens.Open<LiveEventsController>();
    }
}

/// <summary>
/// Warns that the currency won in events expires soon, if it is enough to buy something. There is no other warning, so the frequency cap does not apply.
/// </summary>
internal sealed class EventCurrencyNotice : HomeNotice
{
    public override bool IsDue => IsPlayerFree && Caches.LiveOpsEventsCache.ShouldWarnCurrencyAboutToExpire() && Caches.ShopCache.EventOffers.Exists(static offer => IsWithinReach(offer.OfferProduct));
    public override void Show() => Screens.Open<LiveOpsEventsEndingPopupViewController>().Forget();

    private static bool IsWithinReach(ShopProduct product) => ShopRules.GetPrice(product, Caches.Clock.Now()).EventCurrencyAmount > 0 && ShopRules.CanBuy(product, Caches.Clock.Now());
}
