/*
 * Tests the battle pass from the player's side: claiming tiers, buying points, the change of
 * season and the letters for unclaimed rewards. The constructor fixes season and prices, and
 * Configure supplies a pass with tiers at 10 and 20 points on both roads. A test logs in, gains
 * points by a match or directly through Change, moves the clock with Wait, and compares answers,
 * account state or messages heard. The order of Wait and Login decides which season a call falls
 * into.
 */
using Backend.Hosting;
using Game.Account.BattlePass;
using Game.Account.Connection;
using Game.Account.Inbox;
using Game.Account.Missions;
using Game.Account.Routes;
using Game.Account.Seasons;
using Protos;

namespace Backend.Tests.BattlePass;

public sealed class BattlePassTests : ServerTest
{
    private const int Week = 7 * 24 * 60 * 60;

    public BattlePassTests()
    {
        // The season began 10 seconds ago, so waiting one Week lands 10 seconds inside the second
        // season and not on its border.
        Config.ConfigSeason = new ConfigSeason { FirstSeasonTimestamp = (ulong)(Now - 10), SeasonDurationSeconds = Week };
        // With these prices 10 points cost 1 + 10 × 0.5 = 6 gems, and one purchase may cover a
        // single tier.
        Config.ConfigBattlePass = new ConfigBattlePass { BattlePassPointsPerKill = 2, PointsPricesStartValue = 1, PointsPriceMultiplier = 0.5f, MaxTiersBuyAtATime = 1 };
    }

    [Fact]
    public async Task Tiers_are_paid_in_their_order_and_once()
    {
        var ann = await Login();
        var pass = new DefaultArgs { Parameter = ann.Welcome.DataBattlePassRoad.PlayerBattlePass.BattlePassId };
        await Refuses(() => IBattlePass.Over(ann).ClaimFreeBattlePassRoad(pass));

        // Ten kills at 2 points make 20, enough for both free tiers. A claim takes one tier, the
        // lowest still open, so the answers are 10, then 20, then a refusal.
        await Finish(ann, new PlayerExitArgs { Kills = { Enumerable.Repeat(new PlayerStatsKill { OtherCharID = "guard" }, 10) } });
        Assert.Equal(10, (await IBattlePass.Over(ann).ClaimFreeBattlePassRoad(pass)).TierClaimed);
        Assert.Equal(20, (await IBattlePass.Over(ann).ClaimFreeBattlePassRoad(pass)).TierClaimed);
        await Refuses(() => IBattlePass.Over(ann).ClaimFreeBattlePassRoad(pass));
        await Refuses(() => IBattlePass.Over(ann).ClaimPremiumBattlePassRoad(pass));

        await ann.Change(account => account.Subscription.Replace(new Subscription { ExpiresAt = (ulong)Now + 10 }));
        Assert.Equal(10, (await IBattlePass.Over(ann).ClaimPremiumBattlePassRoad(pass)).TierClaimed);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-5)]
    [InlineData(11)]
    public async Task Points_are_sold_up_to_the_tiers_that_one_purchase_may_cover(int amount)
    {
        var ann = await Login();
        await ann.Change(static account => account.Wallet.EarnGems(100));
        var gems = await ann.Look(static account => account.Wallet.Gems);
        // From 0 points the first tier is at 10, so 11 goes past the one tier allowed. The refusal
        // must cost nothing: the balance below falls by the 6 gems of the valid purchase alone.
        await Refuses(() => IBattlePass.Over(ann).PurchaseBattlePassPoints(new PurchaseBattlePassPointsArgs { Amount = amount }));
        await IBattlePass.Over(ann).PurchaseBattlePassPoints(new PurchaseBattlePassPointsArgs { Amount = 10 });
        Assert.Equal((gems - 6, 10), await ann.Look(static account => (account.Wallet.Gems, BattlePassRules.Find(account)!.Score)));

        // The client has not asked for the new battle pass yet.
        Wait(Week);
        // The account still holds the pass of the season that has ended, and points for that one
        // are no longer sold.
        await Refuses(() => IBattlePass.Over(ann).PurchaseBattlePassPoints(new PurchaseBattlePassPointsArgs { Amount = 10 }));
    }

    [Fact]
    public async Task A_season_brings_a_new_battle_pass()
    {
        var ann = await Login();
        await ann.Change(static account => BattlePassRules.AddPoints(account, 15));
        Wait(Week);
        await ISeasons.Over(ann).ProcessSeasonResetAsync(new DefaultArgs());
        var pass = Assert.Single(await ann.Hear(ISeasons.Reset)).PlayerBattlePass;
        Assert.Equal(("2", 0), (pass.BattlePassId, pass.Score));
    }

    [Fact]
    public async Task What_was_reached_and_not_fetched_comes_as_a_letter_after_the_season()
    {
        var ann = await Login();
        await ann.Change(account =>
        {
            BattlePassRules.AddPoints(account, 15);
            // The season ends at Now - 10 + Week, so the subscription outlasts it by 10 seconds
            // and the premium tier at 10 still counts.
            account.Subscription.Replace(new Subscription { ExpiresAt = (ulong)(Now + Week) });
        });
        // Fetching the free tier at 10 leaves one reached reward, the premium one, so the letter
        // must hold 1 soft and not 2.
        await IBattlePass.Over(ann).ClaimFreeBattlePassRoad(new DefaultArgs { Parameter = "1" });

        Wait(5 * Week);
        ann = await Login(ann.Welcome.Token);
        var letter = Assert.Single((await ann.Hear(IMails.Known))[^1].Claims);
        Assert.Equal(("mail_battle_pass", 1u), (letter.Message, Assert.Single(letter.Rewards).Amount));
        ann = await Login(ann.Welcome.Token);
        Assert.Single((await ann.Hear(IMails.Known))[^1].Claims);
    }

    [Fact]
    public async Task What_a_premium_pass_had_brought_is_not_lost_when_it_ends()
    {
        Config.ConfigMissions = new ConfigMissions
        {
            Missions = { new ConfigMission { Type = "dance", TargetScores = { 1, 1, 1, 1 } } },
            PremiumRewards = { new Reward { Category = RewardCategory.BattlePassPoints, Amount = 5 } },
        };
        var ann = await Login();
        await ann.Change(account =>
        {
            BattlePassRules.AddPoints(account, 15);
            account.Subscription.Replace(new Subscription { ExpiresAt = (ulong)(Now + 100) });
            MissionRules.Count(account, "dance", 1, Now);
        });

        // A player who is online when the subscription ends gets the mail without a new login.
        ann = await Login(ann.Welcome.Token);
        Wait(101);
        Assert.NotEmpty(await ann.Hear(ILogin.Outdated));
        // The 15 points and the 5 from the mission's premium reward make 20, so both premium tiers
        // are reached when the subscription ends. Their rewards of 1 soft each arrive summed as
        // one reward of 2. A mail of any other shape yields default, and the comparison fails.
        Assert.Equal(("mail_premium_pass", 2u), (await ann.Hear(IMails.Known))[^1].Claims is [{ Rewards: [var reward] } letter] ? (letter.Message, reward.Amount) : default);
        await ann.Change(static account => BattlePassRules.AddPoints(account, 10));
        ann = await Login(ann.Welcome.Token);
        Assert.Single((await ann.Hear(IMails.Known))[^1].Claims);
        Assert.Equal(20, ann.Welcome.DataBattlePassRoad.PlayerBattlePass.PremiumClaimed);
    }

    [Fact]
    public async Task Whoever_comes_again_and_again_on_the_last_day_leaves_one_timer()
    {
        var ann = await Login();
        await ann.Change(account => account.Subscription.Replace(new Subscription { ExpiresAt = (ulong)(Now + 60 * 60) }));
        ann = await Login(ann.Welcome.Token);
        // Counted after a login that already found the subscription, so that its timer is part of
        // the number compared.
        var timers = await CountTimers();
        for (var i = 0; i < 10; i++)
            ann = await Login(ann.Welcome.Token);

        Assert.Equal(timers, await CountTimers());

        // Friends are told of the login a little later, which uses a timer for a moment.
        async Task<int> CountTimers()
        {
            // Both counts together wait 240 seconds, far less than the hour until the subscription
            // ends, so its timer is still pending while short ones run out.
            for (var i = 0; i < 3; i++)
            {
                Wait(seconds: 40);
                await ann.Hear(ILogin.Outdated);
            }

            return Timers;
        }
    }

    /// <summary>
    /// The free road lists 20 before 10, so claims that followed the list and not the scores would
    /// fail the first test.
    /// </summary>
    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Plans = [new PlayerBattlePass { FreeRoad = { Tier(20), Tier(10) }, PremiumRoad = { Tier(10), Tier(20) } }] };

    private static PlayerBattlePassPoint Tier(int score) =>
        new() { ScoreRequired = score, Rewards = new RewardList { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 1 } } } };
}
