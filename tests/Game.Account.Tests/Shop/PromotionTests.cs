/*
 * Checks the coin rush and the price of drawing a chest again, on an account whose promotions both
 * have the ends 10 and 20. The constructor runs anew for each case, so changes to the account do
 * not carry over. The time passed to a rule decides whether a promotion runs, not the 100 given to
 * the configuration.
 */
using Game.Account.Chests;
using Game.Account.Configuration;
using Game.Account.Shop;
using Protos;

namespace Game.Account.Tests.Shop;

public sealed class PromotionTests
{
    private readonly PlayerAccount _account = new(new MetagameConfigCollection(new ConfigGameInfo(), now: 100));

    public PromotionTests()
    {
        foreach (var test in new[] { "coin_rush", "free_re_roll_chest", "paid_re_roll_chest" })
            _account.AbTests.Data.Groups[test] = "true";

        _account.Get<LiveopsPromos>().Replace(new LiveopsPromos
        {
            CoinRushInstance = new CoinRushSpec { StartTime = 10, EndTime = 20, ShopChestMultiplier = 2, MatchChestMultiplier = 3 },
            RerollInstance = new ReRollSpec
            {
                ChestData = { ["default"] = new ChestDataDictionary { Data = { ["chest_1"] = new ChestData { BaseValue = 5, LeagueMultiplier = { 1, 1.5f } } } } },
                ReRollMultipliers = { 1, 2, 4 },
                FreeData = new FreeReRollData { StartDate = 10, EndDate = 20, Limit = 1 },
            },
        });
    }

    /// <summary>
    /// Both ends lie outside the promotion: 10 and 20 give the plain 1, while 11 and 19 give the
    /// multiplier 2.
    /// </summary>
    [Theory]
    [InlineData(10, 1)]
    [InlineData(11, 2)]
    [InlineData(19, 2)]
    [InlineData(20, 1)]
    public void Promotions_run_between_their_ends(long now, float expected) => Assert.Equal(expected, PromotionRules.GetCoinRushMultiplier(_account, now));

    /// <summary>
    /// A free chest takes the multiplier of shop chests.
    /// </summary>
    [Theory]
    [InlineData(ChestType.ShopChest, 2)]
    [InlineData(ChestType.MatchChest, 3)]
    [InlineData(ChestType.FreeChest, 2)]
    public void A_coin_rush_can_bring_more_gold_in_chests_of_one_origin(ChestType origin, float expected) =>
        Assert.Equal(expected, _account.Config.ChestConfig.GetChestPopupInfo(_account, "chest_1", 1, now: 15, origin).Multiplier);

    /// <summary>
    /// The price is BaseValue times the multipliers of the league and of the draws used: league 2
    /// with one used gives 5 * 1.5 * 2 = 15. League 0 takes the first league multiplier, and nine
    /// draws used take the last step, 4.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 5)]
    [InlineData(0, 1, 10)]
    [InlineData(2, 1, 15)]
    [InlineData(2, 2, 30)]
    [InlineData(2, 9, 30)]
    public void Drawing_again_costs_more_each_time(uint league, int used, int expected)
    {
        _account.Player.Data.League = league;

        Assert.Equal(expected, ReRollRules.GetPrice(_account, new DataChest { Type = "chest_1", PaidReRollData = new ReRollData { UsedCount = used } }, now: 15));
    }

    [Fact]
    public void A_chest_keeps_the_free_draw_with_which_it_was_opened()
    {
        var chest = new DataChest { Type = "chest_1", FreeReRollData = new ReRollData { IsEnabled = true, Limit = 1 } };

        Assert.True(ReRollRules.HasFree(_account, chest, now: 15));
        Assert.False(ReRollRules.HasFree(_account, chest, now: 25));
        Assert.Equal(5, ReRollRules.GetPrice(_account, chest, now: 25));

        // Once ReRollId is set, the free draw outlasts the promotion, which ended at 20; until
        // then the same chest costs 5.
        chest.ReRollId = "opened";
        Assert.Equal(0, ReRollRules.GetPrice(_account, chest, now: 25));
    }
}
