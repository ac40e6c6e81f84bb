/*
 * Checks how paid products prolong a subscription and when its daily reward can be claimed. Sales
 * come from a StandInStore that Configure also gives to the server as its source of receipts, so
 * Settle can look up what _store.Sell returns. The payload ties a sale to a player's account. The
 * tests then move the clock with Wait.
 */
using Backend.Hosting;
using Backend.Shop;
using Game.Account.Routes;
using Game.Account.Subscriptions;
using Protos;

namespace Backend.Tests.Subscriptions;

public sealed class SubscriptionTests : ServerTest
{
    private const int Hour = 3600;
    private const int Day = 24 * Hour;

    private readonly StandInStore _store = new();

    public SubscriptionTests() => Config.ConfigStore = new ConfigStore
    {
        Refund = new Refund { Map = { ["weekly"] = 600, ["gems_and_month"] = 1800 } },
        ProductSections =
        {
            ["2_section_hard"] = new ProductList { Products = { new Product { Id = "gems", BuyInfo = new BuyInfo { Type = "sku", Info = "gems" }, Rewards = { Gems(80) } } } },
            ["hidden_section"] = new ProductList { Products = { new Product { Id = "gems_and_month", BuyInfo = new BuyInfo { Type = "sku", Info = "gems_and_month" }, Rewards = { Gems(30), new Reward { Category = RewardCategory.Subscription, Type = "month" } } } } },
        },
        Subscription = new ConfigSubscription { DurationInDays = { ["weekly"] = 7 }, DailyReward = { Gems(5) }, DiscountedChests = { "chest_1" } },
        SubscriptionBundle = new ConfigSubscriptionBundle { Rewards = { ["gems_and_month"] = new ConfigSubscriptionBundleReward { Iap = "gems", Duration = "month" } } },
    };

    [Fact]
    public async Task Payments_make_subscriptions_last_longer()
    {
        var ann = await Login();
        var gems = await ann.Look(static account => account.Wallet.Gems);

        Assert.True(await Server.Settle(_store.Sell("weekly", 600, Payload(ann))));
        Assert.True(await Server.Settle(_store.Sell("gems_and_month", 1800, Payload(ann))));

        // The second payment adds to the first instead of starting again from now: 7 days + 30 for
        // the month = 37.
        Assert.Equal(Now + 37 * Day, (long)(await ISubscriptions.Over(ann).GetPlayerSubscription()).ExpiresAt);
        // The gems are those of the bundle itself, 30, not the 80 of the product that it refers
        // to.
        Assert.Equal(gems + 30, await ann.Look(static account => account.Wallet.Gems));
    }

    [Fact]
    public async Task There_is_one_reward_a_day_and_at_most_one_before_its_time()
    {
        var ann = await Login();
        await Refuses(() => ISubscriptions.Over(ann).Claim());
        await Server.Settle(_store.Sell("weekly", 600, Payload(ann)));

        // The player claims just before midnight, just after it, and then once a day.
        await ISubscriptions.Over(ann).Claim();
        Wait(60);
        await ISubscriptions.Over(ann).Claim();
        Wait(60);
        await Refuses(() => ISubscriptions.Over(ann).Claim());
        for (var day = 0; day < 5; day++)
        {
            Wait(Day);
            await ISubscriptions.Over(ann).Claim();
        }

        // Two claims at the start and five in the loop make seven rewards, after little more than
        // five and a half days. An eighth is refused, although the subscription of seven days
        // still runs.
        Wait(12 * Hour);
        await Refuses(() => ISubscriptions.Over(ann).Claim());
    }

    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Receipts = _store };

    private static Reward Gems(uint amount) => new() { Category = RewardCategory.Currency, Type = "hard", Amount = amount };

    /// <summary>
    /// The field "p" carries the ID of the account for which the sale is settled.
    /// </summary>
    private static string Payload(TestPlayer player) => $$"""{"o": "", "p": "{{player.Id}}"}""";
}
