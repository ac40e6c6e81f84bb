/*
 * Starts a fetch, lets the player act before its answer is taken in, and then checks that client
 * and server still agree. The constructor loads the game's configuration and Configure gives the
 * server its events and offers, both before the test logs in. The test fills the caches, prepares
 * an account in which something can be claimed or bought, and runs each pair of fetch and deed
 * through Check.
 */
using Backend.Events;
using Backend.Hosting;
using Backend.Shop;
using Game.Account;
using Game.Account.Missions;
using Game.Account.Shop;
using Game.Match.Configuration;
using Game.Metagame.Events;
using Game.Metagame.Missions;
using Game.Metagame.Shop;
using Game.Metagame.Subscriptions;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.Connection;

/// <summary>The player acts while an answer with the account's earlier state is still on its way.</summary>
public sealed partial class OvertakenAnswerTests : BothSidesTest
{
    /// <summary>
    /// In seconds, like the time that the subscription's expiry is counted from.
    /// </summary>
    private const int Day = 24 * 60 * 60;

    public OvertakenAnswerTests()
    {
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        (Config.ConfigEvents.MinPlayerLeague, Config.ConfigEvents.FeatureUnlocked) = (0, "");
    }

    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial MetagameMissionClient Missions { get; }
    [Dependency] private static partial MetagameSubscriptionClient Subscription { get; }
    [Dependency] private static partial MetagameLiveOpsEventsClient Events { get; }
    [Dependency] private static partial MetagameShopClient Shop { get; }

    [Fact]
    public void What_a_player_does_before_an_answer_comes_is_not_undone_by_it()
    {
        Login();
        // Events and offers are fetched once beforehand, because the event and the deal used below
        // are picked from the client's caches.
        Wait(Events.GetEvents());
        Wait(Shop.FetchOffers());
        Change(account =>
        {
            account.Wallet.EarnGold(50_000);
            // A change made directly in the data is followed by Touch, whereas the wallet and the
            // subscription are changed through their own methods.
            account.Missions.Data.Missions[0].Score = 1000;
            account.Missions.Touch();
            account.Subscription.Replace(new Subscription { ExpiresAt = (ulong)(Now + 20 * Day), IsFeatureActive = true });
        });

        // First throws if no mission can be claimed, so a faulty preparation fails here and not in
        // Check.
        var mission = Caches.MissionsCache.DailyMissions.First(mission => MissionRules.CanClaim(mission, Now));
        Check(Missions.GetMissions, () => Missions.ClaimMission(mission.Id));
        Check(Subscription.GetSubscription, Subscription.ClaimDailyRewards);
        var evt = Caches.LiveOpsEventsCache.ActiveEvents()[0];
        Check(Events.GetEvents, () =>
        {
            Events.SeeEvent(evt.Id);
            // SeeEvent gives no task to wait for, so Check gets a completed one.
            return Task.CompletedTask;
        });
        var deal = Caches.ShopCache.DailyProducts.First(deal => ShopRules.CanBuy(deal, Now));
        Check(Shop.FetchOffers, () => Shop.Purchase("test", deal));
    }

    protected override AccountServerOptions Configure(AccountServerOptions options) =>
        options with { Plans = [JsonParser.Default.Parse<EventPlan>(Assets.LoadText("events"))], Offers = JsonParser.Default.Parse<OfferPlan>(Assets.LoadText("offers")) };

    private void Check(Func<Task> ask, Func<Task> act)
    {
        // Both calls start before either is waited for. Waiting for the fetch first would deliver
        // its answer before the deed, and nothing would be overtaken.
        var asked = ask();
        var done = act();
        Wait(asked);
        Wait(done);
        Agree();
    }
}
