/*
 * Checks two things a subscriber meets: a daily gift that can be claimed once until midnight, and
 * a reminder about a subscription on hold that can be silenced for three days. Both tests move the
 * game's time on and look at what is offered then.
 */
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Subscriptions;
using Protos;

namespace Game.Screens.Tests.Subscriptions;

public sealed class SubscriberTests : ScreenTest
{
    private const int Day = 24 * 60 * 60;

    [Fact]
    public void There_is_one_present_a_day()
    {
        var asked = 0;
        Answer("metagame.subscriptionHandler.claim", _ =>
        {
            asked++;
            return new PurchaseAnswer { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 5 } } };
        });
        Open<MainMenuController>();
        Account.Subscription.Data.ExpiresAt += 10 * Day;
        Account.Subscription.Touch();
        Wait(0.1);
        var gems = Account.Wallet.Gems;
        Tap("tab");
        Tap("Gift");
        Assert.Equal((1, gems + 5), (asked, Account.Wallet.Gems));

        // It is noon, and the next reward comes at midnight.
        const string left = "11<size=32>h</size> 59<size=32>m</size>";
        // The wait of 0.1 seconds leaves just under twelve hours, hence 11 and 59. Tapping the
        // countdown must not ask the server again.
        See(left);
        Tap(left);
        Assert.Equal(1, asked);
        Wait(Day / 2);
        Tap("Gift");
        Assert.Equal((2, gems + 10), (asked, Account.Wallet.Gems));
    }

    [Fact]
    public void Who_owes_the_store_something_is_reminded_when_he_wants_to_be()
    {
        Open<SubscriptionOnHoldPopupViewController>();
        See("Don't remind me for 3 days");
        Tap("silence");
        GoBack();
        var session = Runtime.Get<PlayerPreferencesVolatile>();
        Assert.False(SubscriptionOnHoldPopupViewController.IsDue);
        // The popup was already shown in this session, which could keep it from being due.
        // Clearing the mark leaves the silence as the reason: it holds after 2 days and is over
        // after 3.
        session.HasDisplayedSubscriptionOnHoldPopup = false;
        Wait(2 * Day);
        Assert.False(SubscriptionOnHoldPopupViewController.IsDue);
        Wait(Day);
        Assert.True(SubscriptionOnHoldPopupViewController.IsDue);
        // An empty subscription is not on hold, so there is nothing left to remind of.
        Runtime.Get<MetagameCacheCollection>().SubscriptionCache.UpdateCache(new Subscription());
        Assert.False(SubscriptionOnHoldPopupViewController.IsDue);
    }
}
