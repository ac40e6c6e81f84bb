/*
 * Tests what a player gains from watching ads: the rewards of a road, the doubled gold of a match
 * and the lucky wheel. The constructor sets up small, certain rewards, so that each test can
 * compare the wallet with an exact sum. A test logs in, announces an ad with StartWatchingAd, and
 * then claims something for it. Claims are often repeated, to show that a repetition pays nothing
 * more.
 */
using Game.Account.Ads;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Ads;

public sealed class AdsTests : ServerTest
{
    private const int Day = 24 * 60 * 60;

    public AdsTests()
    {
        Config.ConfigLeagues.Add([new ConfigLeague(), new ConfigLeague()]);
        Config.ConfigBattle = new ConfigBattle { ConfigRewards = new ConfigBattleRewards { MaxGoldPerDayByLeague = { 1000, 1000 } } };
        // This group must have the same name as the key of the road in Specs below.
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["ads_reward_road"] = "group" } };
        Config.ConfigAds = new ConfigAds { Specs = { ["group"] = new AdsConfigSpec { CyclicRoads = { new AdsRewardRoadSpec { Duration = Day, AdsRewards = { Gold(10), Gold(20) } } } } } };
        // The wheel needs 2 matches and turns once a day. Its single reward has all the
        // probability, so the outcome is certain, and its position comes back as the index.
        Config.ConfigAdsLuckySpin = new ConfigAdsLuckySpin
        {
            Config = new AdsLuckySpinConfig
            {
                MaxPlacementsPerDay = { 1 },
                Interval = { 2 },
                AvailableRewards = { new AdsLuckySpinReward { Reward = Gold(500).Reward, ProbabilityByLeague = { 1 }, Position = 3 } },
            },
        };
    }

    [Fact]
    public async Task An_ad_is_rewarded_once_however_often_its_reward_is_fetched()
    {
        var ann = await Login();
        var gold = await ann.Look(static account => account.Wallet.Gold);
        // No ad has been started yet, so there is nothing to claim.
        await Refuses(() => IAds.Over(ann).WatchAd());

        await IAds.Over(ann).StartWatchingAd();
        var first = await IAds.Over(ann).WatchAd();
        Assert.Equal(first, await IAds.Over(ann).WatchAd());
        Assert.Equal(gold + 10, await ann.Look(static account => account.Wallet.Gold));

        // A new start separates the next ad from a repeated claim, so this one earns the second
        // reward.
        await IAds.Over(ann).StartWatchingAd();
        Assert.Equal(2, (await IAds.Over(ann).WatchAd()).AmountOfWatchedAds);
        // The road has two rewards, so a third ad on the same day is refused.
        await IAds.Over(ann).StartWatchingAd();
        await Refuses(() => IAds.Over(ann).WatchAd());

        Wait(Day);
        // Needs no new start, as the refused claim above has not used up its ad. The road begins
        // again, so the count is 1 and the reward 10.
        Assert.Equal(1, (await IAds.Over(ann).WatchAd()).AmountOfWatchedAds);
        Assert.Equal(gold + 10 + 20 + 10, await ann.Look(static account => account.Wallet.Gold));
    }

    [Fact]
    public async Task An_ad_doubles_the_gold_of_the_last_match_once()
    {
        var ann = await Login();
        var gold = await ann.Look(static account => account.Wallet.Gold);
        await Finish(ann, new PlayerExitArgs { MatchID = "first", GoldReceived = 30 });
        await Finish(ann, new PlayerExitArgs { MatchID = "second", GoldReceived = 40 });

        await IAds.Over(ann).StartWatchingAd();
        // The older match is refused, but the ad remains and serves for the second match.
        await Refuses(() => IAds.Over(ann).MultiplyRewardsUsingAd(new AdsMultiplyRewardsArgs { MatchId = "first" }));
        Assert.Equal(2, (await IAds.Over(ann).MultiplyRewardsUsingAd(new AdsMultiplyRewardsArgs { MatchId = "second" })).Multiplier);
        // With a fresh ad, the refusal can only come from the match, which has been doubled
        // already.
        await IAds.Over(ann).StartWatchingAd();
        await Refuses(() => IAds.Over(ann).MultiplyRewardsUsingAd(new AdsMultiplyRewardsArgs { MatchId = "second" }));

        Assert.Equal(gold + 30 + 40 + 40, await ann.Look(static account => account.Wallet.Gold));
    }

    [Fact]
    public async Task The_lucky_wheel_turns_after_some_matches_and_once_a_day()
    {
        var ann = await Login();
        // Starts an ad first, so that the refusal is due to the missing matches. The same ad later
        // pays for the spin.
        await IAds.Over(ann).StartWatchingAd();
        await Refuses(() => IAds.Over(ann).ApplyLuckySpin());
        for (var i = 0; i < 4; i++)
            await Finish(ann, new PlayerExitArgs());

        // The client decides with each push whether to show the wheel, and asks again whenever the player comes home.
        for (var i = 0; i < 3; i++)
            await IAds.Over(ann).RequestMultiplyRewardsUsingAds();

        // Three requests must not lead to three messages: the client hears one false and then one
        // true.
        Assert.Equal([false, true], (await ann.Hear(IAds.CanUseLuckySpin)).Select(static news => news.CanUseLuckySpin));
        var gold = await ann.Look(static account => account.Wallet.Gold);
        // The second spin repeats the answer of the first without paying again. The pattern "is
        // var" always matches and merely names the answer.
        for (var i = 0; i < 2; i++)
            Assert.Equal((500u, 3), await IAds.Over(ann).ApplyLuckySpin() is var answer ? (answer.Reward.Amount, answer.Index) : default);

        Assert.Equal(gold + 500, await ann.Look(static account => account.Wallet.Gold));

        // Enough matches and a new ad leave the daily limit as the reason for the refusal.
        for (var i = 0; i < 4; i++)
            await Finish(ann, new PlayerExitArgs());

        await IAds.Over(ann).StartWatchingAd();
        await Refuses(() => IAds.Over(ann).ApplyLuckySpin());
    }

    [Fact]
    public async Task Another_ad_does_not_take_the_place_of_one_for_the_wheel()
    {
        var ann = await Login();
        var gold = await ann.Look(static account => account.Wallet.Gold);
        for (var day = 1; day <= 2; day++)
        {
            // Two matches are just enough for the wheel, and empty results add no gold to the sum
            // below.
            for (var i = 0; i < 2; i++)
                await Finish(ann, new PlayerExitArgs());

            // Two ads are started before either is claimed. One pays for the road and the other
            // must still be there for the wheel.
            await IAds.Over(ann).StartWatchingAd();
            Wait(8);
            await IAds.Over(ann).StartWatchingAd();
            Wait(8);
            await IAds.Over(ann).WatchAd();
            for (var i = 0; i < 2; i++)
                await IAds.Over(ann).ApplyLuckySpin();

            Assert.Equal(gold + day * (10 + 500), await ann.Look(static account => account.Wallet.Gold));
            // A day later the road is back at its first reward and the wheel may turn again, so
            // both days bring 510.
            Wait(Day);
        }
    }

    private static AdsReward Gold(uint amount) => new() { Reward = new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = amount } };
}
