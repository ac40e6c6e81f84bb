/*
 * Checks when planned promotions begin and end and how their multipliers act on accounts.
 * Configure gives the server _plan, in which a coin rush and a trophy multiplier each run for 10
 * hours and pause for 6. The tests log in, ask for the promotions through ILiveops and move the
 * clock relative to the EndTime they were given, so they need no fixed dates.
 */
using Backend.Events;
using Backend.Hosting;
using Game.Account.Events;
using Game.Account.Shop;
using Protos;

namespace Backend.Tests.Events;

public sealed class PromotionTests : ServerTest
{
    private const int Hour = 60 * 60;

    private readonly PromotionPlan _plan = new()
    {
        Promotions =
        {
            new PlannedPromotion { Hours = 10, PauseHours = 6, Promotion = new LiveopsPromos { CoinRushInstance = new CoinRushSpec { ShopChestMultiplier = 2 } } },
            Trophies(hours: 10, pauseHours: 6, multiplier: 2),
        },
    };

    [Fact]
    public async Task Promotions_come_and_go_for_everybody_who_asks()
    {
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["coin_rush"] = "true" } };
        var ann = await Login();

        // The promotion runs for ten hours in every sixteen, and at noon of this day it is on.
        var rush = (await ILiveops.Over(ann).GetLiveopsPromos()).LiveopsPromos.CoinRushInstance;
        Assert.Equal(10 * Hour, (int)(rush.EndTime - rush.StartTime));
        Assert.InRange(Now, (long)rush.StartTime, (long)rush.EndTime);
        Assert.Equal(2, await ann.Look(account => PromotionRules.GetCoinRushMultiplier(account, Now)));

        // The clock stands exactly at the end, which no longer belongs to the promotion. The
        // multiplier falls back to 1.
        Wait((long)rush.EndTime - Now);
        Assert.Null((await ILiveops.Over(ann).GetLiveopsPromos()).LiveopsPromos?.CoinRushInstance);
        Assert.Equal(1, await ann.Look(account => PromotionRules.GetCoinRushMultiplier(account, Now)));
    }

    /// <summary>Clients ask for the promotions as soon as one has ended, also during a match.</summary>
    [Fact]
    public async Task The_last_match_of_a_promotion_brings_the_trophies_that_its_lobby_has_promised()
    {
        var ann = await Login();
        var promotion = (await ILiveops.Over(ann).GetLiveopsPromos()).LiveopsPromos.TrophyMultiplierInstance;
        // The promotion ended a minute ago. Asking again must not take it from the running match,
        // whose 8 trophies still count double and make 16.
        Wait((long)promotion.EndTime - Now + 60);
        await ILiveops.Over(ann).GetLiveopsPromos();
        await Finish(ann, new PlayerExitArgs { ScoreDelta = 8 });
        Assert.Equal(16u, await ann.Look(static account => account.Player.Data.Trophies));

        // Once the time of a match has passed as well, the promotion is gone.
        Wait(PromotionRules.SecondsOfMatch);
        Assert.Null((await ILiveops.Over(ann).GetLiveopsPromos()).LiveopsPromos?.TrophyMultiplierInstance);
    }

    [Fact]
    public async Task A_promotion_for_trophies_that_has_ended_does_not_replace_a_running_one()
    {
        // Without a pause this one is always on. While both run, the later entry with multiplier 2
        // wins.
        _plan.Promotions.Insert(0, Trophies(hours: 16, pauseHours: 0, multiplier: 3));
        var ann = await Login();
        var promotion = (await ILiveops.Over(ann).GetLiveopsPromos()).LiveopsPromos.TrophyMultiplierInstance;
        Assert.Equal(2, promotion.Multiplier);
        // A minute after its end the doubled one could still count for a last match, but the
        // running one with 3 must take its place.
        Wait((long)promotion.EndTime - Now + 60);
        Assert.Equal(3, (await ILiveops.Over(ann).GetLiveopsPromos()).LiveopsPromos.TrophyMultiplierInstance.Multiplier);
    }

    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Plans = [_plan] };

    private static PlannedPromotion Trophies(uint hours, uint pauseHours, int multiplier) =>
        new() { Hours = hours, PauseHours = pauseHours, Promotion = new LiveopsPromos { TrophyMultiplierInstance = new TrophyMultiplierSpec { Multiplier = multiplier } } };
}
