using Game.Account.AbTests;
using Game.Account.Events;
using Game.Screens.Help;
using Game.Screens.Home;

namespace Game.Screens.Events;

/// <summary>Matches have brought points; where there is a summary for that, players have seen it there.</summary>
internal sealed class EventPointsNotice : HomeNotice
{
    public override bool IsDue => !Caches.Account.HasSpecialEvents && Caches.LiveOpsEventsCache.HasGameplayAccumulatedPoints();
    public override void Show() => Screens.Open<LiveOpsEventsProgressionPopupViewController>().Forget();
}

/// <summary>An event has ended while the player was away, and has something for him.</summary>
internal sealed class EventRewardsNotice : HomeNotice
{
    public override bool IsDue => IsPlayerFree && EventRules.IsOpen(Caches.Account) && EndedEvents.Find().AreNews;
    public override void Show() => Screens.Open<LiveOpsEventResultsPopupViewController>(EndedEvents.Find()).Forget();
}

/// <summary>Events run, and the player has not looked at them for long, or never.</summary>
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

/// <summary>What events have brought the player is worth nothing soon.</summary>
internal sealed class EventCurrencyNotice : HomeCall
{
    protected override bool IsNews => Caches.LiveOpsEventsCache.ShouldWarnCurrencyAboutToExpire();
    protected override void Call() => Screens.Open<LiveOpsEventsEndingPopupViewController>().Forget();
}
