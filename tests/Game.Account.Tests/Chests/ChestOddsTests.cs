/*
 * Compares the chances that players are told about a chest with what many random draws give. An
 * account is opened on a shared configuration, its ChestConfig builds the popup info for a chest
 * type and league, and that one object both draws rewards and reports the rates. Other tests check
 * exact figures: amounts scaled by league, the gem price of waiting time and the rounded item
 * counts. A draw names only kinds of rewards, and RandomRewards.Decide turns them into what the
 * player really gets.
 */
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Configuration;
using Game.Account.Rewards;
using Protos;

namespace Game.Account.Tests.Chests;

public sealed class ChestOddsTests
{
    private const long Now = 100;
    private const int Draws = 20_000;

    /// <summary>
    /// Each chest type covers one case: "mixed" has a bit of everything, "certain" a sure rare
    /// item, "items" only items beside gold, and "tokens" the amounts that depend on the league.
    /// </summary>
    private readonly ConfigGameInfo _config = new()
    {
        ConfigAbTests = new ConfigAbTests { Defaults = { ["economy_group_one"] = "false" } },
        ConfigChars = { new ConfigCharacter { Id = "cat" }, new ConfigCharacter { Id = "owl" }, new ConfigCharacter { Id = "yak" } },
        ConfigLeagueMultiplier = new ConfigLeagueMultiplier { LeagueMultipliers = { [2] = 1.5f } },
        ConfigChest = new ConfigChest
        {
            SecondsPerHard = 3600,
            SecondsPerHardByLeague = { 10, 20, 30 },
            Groups =
            {
                ["default"] = new ConfigChestGroup
                {
                    Types_ =
                    {
                        ["mixed"] = new ConfigChestType { CharMin = 3, Soft = { Between(10, 20) }, ItemChances = { Chances(0.6f, 0.25f, 0.1f), Chances(0.2f, 0.1f, 0.3f, 0.05f) }, NewCharChance = { 0.5f, 0.08f, 0.02f }, PrimalInstinctChance = 0.03f },
                        ["certain"] = new ConfigChestType { Soft = { Between(0, 4) }, Hard = { Between(2, 5) }, ItemChances = { Chances(0, 1) }, NewCharChance = { 0.5f, 0.3f, 0.1f } },
                        ["items"] = new ConfigChestType { Soft = { Between(10, 20) }, ItemChances = { Chances(0.5f, 0.5f) } },
                        ["tokens"] = new ConfigChestType { SoftEU21 = Between(10, 25), CharTokensByLeague = { 4, 6 }, ItemChances = { Chances(0.2f, 0.05f) } },
                    },
                },
            },
            ConfigGambleChests = { new ConfigGambleChests { GambleChests = { ["wheel"] = new GambleChest { RewardsPool = { Gamble("soft", 0.75f), Gamble("hard", 0.25f) } } } } },
        },
    };

    [Theory]
    [InlineData("mixed", false)]
    [InlineData("certain", false)]
    [InlineData("tokens", true)]
    public void Chests_hold_things_as_often_as_players_are_told(string type, bool isEconomyGroupOne)
    {
        var account = Open(isEconomyGroupOne);
        var info = account.Config.ChestConfig.GetChestPopupInfo(account, type, 2, Now);
        var random = new Dice();
        var drawn = Enumerable.Range(0, Draws).Select(_ => info.Draw(random)).ToArray();

        var told = info.GetDropRate();
        var (coins, gems) = (Of(RewardCategory.Currency, "soft"), Of(RewardCategory.Currency, "hard"));
        // Told and drawn rates are compared pairwise, so both lists must keep the same order.
        // "unlocked" stands for tokens of a character the player has, "locked" for something new.
        Assert.Equal([told.Coins, told.Gems, told.AnimalTokens, told.NewAnimal, told.PrimalInstinct], [Rate(coins), Rate(gems), Rate(Of(RewardCategory.Character, "unlocked")), Rate(Of(RewardCategory.Character, "locked")), Rate(Of(RewardCategory.PrimalInstinct, "locked"))], Near);
        // The ranges are narrow, so 20,000 draws are expected to reach the highest amount, and it
        // can be compared exactly.
        Assert.Equal((info.Coins.Max, info.Gems.Max), (coins.Max(), gems.Max()));

        // Counts chests with at least one item of a rarity, not the items themselves, so two
        // common items in one chest count once.
        Assert.Equal([told.CommonItem, told.RareItem, told.EpicItem, told.UniqueItem], Enumerable.Range(1, 4).Select(rarity => drawn.Count(rewards => rewards.Exists(reward => reward.Category == RewardCategory.Item && reward.Rarity == rarity)) / (float)Draws), Near);

        // One number per chest, with 0 where the reward is missing, so that every list has as many
        // entries as there were draws.
        int[] Of(RewardCategory category, string name) => [.. drawn.Select(rewards => (int)(rewards.Find(reward => reward.Category == category && reward.Type == name)?.Amount ?? 0))];

        // Zero amounts do not count as a find. This matters for "certain", whose gold range starts
        // at 0.
        static float Rate(int[] amounts) => amounts.Count(static amount => amount > 0) / (float)Draws;
    }

    [Fact]
    public void Whoever_can_use_no_items_is_told_of_the_gold_that_he_gets_for_them()
    {
        // The configuration has no items, so the player lacks none.
        var account = Open(isEconomyGroupOne: false);
        var (info, random) = (account.Config.ChestConfig.GetChestPopupInfo(account, "items", 2, Now), new Dice());
        // Adds the chest's own gold to the gold paid for useless items. The lowest and highest
        // sums must match the forecast, so both extremes have to turn up among the draws.
        var gold = Enumerable.Range(0, Draws).Select(_ => RandomRewards.Decide(account, info.Draw(random), Now, random).Sum(static reward => reward is { IsCurrency: true, Type: "soft" } ? reward.Amount : 0)).ToArray();

        var foreseen = info.Foresee(account, Now);
        Assert.Equal((foreseen.Coins.Min, foreseen.Coins.Max, 0), ((int)gold.Min(), (int)gold.Max(), foreseen.MaxTotalItemAmount));
    }

    [Fact]
    public void A_new_character_may_take_the_place_of_the_certain_item()
    {
        var account = Open(isEconomyGroupOne: false);
        var info = account.Config.ChestConfig.GetChestPopupInfo(account, "certain", 1, Now);

        // Two characters make two items, each of which is missing with the new character's probability.
        Assert.Equal([0.3f, 0.91f], [info.GetDropRate().NewAnimal, info.GetDropRate().RareItem], Near);
    }

    [Fact]
    public void Amounts_grow_with_the_league_and_round_to_the_even_number()
    {
        var account = Open(isEconomyGroupOne: true);

        // League 2 multiplies by 1.5: 10 becomes 15, and 25 becomes 37.5, which rounds to 38. The
        // unscaled range is kept beside the result.
        Assert.Equal(new ChestCurrencyAmount(15, 38, 10, 25, 1.5f), account.Config.ChestConfig.GetChestPopupInfo(account, "tokens", 2, Now).Coins);
    }

    [Fact]
    public void A_gamble_chest_holds_one_thing()
    {
        var account = Open(isEconomyGroupOne: false);
        var info = account.Config.ChestConfig.GetChestPopupInfo(account, "wheel", 1, Now);
        var random = new Dice();

        // Assert.Single also fails the test as soon as one draw holds no reward or several.
        Assert.Equal(0.25f, Enumerable.Range(0, Draws).Count(_ => Assert.Single(info.Draw(random)).Type == "hard") / (float)Draws, Near);
    }

    /// <summary>
    /// Outside the economy group a gem covers 3600 seconds, and a started hour costs a full gem.
    /// Inside it the league picks the step: league 2 takes the second entry, so 60 / 20 = 3. League
    /// 0 uses the first entry and league 5 the last.
    /// </summary>
    [Theory]
    [InlineData(0, false, 1, 0)]
    [InlineData(1, false, 1, 1)]
    [InlineData(3600, false, 1, 1)]
    [InlineData(3601, false, 1, 2)]
    [InlineData(60, true, 0, 6)]
    [InlineData(60, true, 2, 3)]
    [InlineData(60, true, 5, 2)]
    public void Every_gem_skips_some_time(long seconds, bool isEconomyGroupOne, int league, int expected) =>
        Assert.Equal(expected, Open(isEconomyGroupOne).Config.ChestConfig.GetGemsForTime(seconds, isEconomyGroupOne, league));

    /// <summary>
    /// An uncertain number is widened to the multiples of five around it, so 7 is told as 5 to 10,
    /// while 30 is one already. With a chance of 1 the exact amount is told.
    /// </summary>
    [Theory]
    [InlineData(5, 0.7f, 5, 5)]
    [InlineData(7, 0.7f, 5, 10)]
    [InlineData(30, 0.7f, 30, 30)]
    [InlineData(31, 0.7f, 30, 35)]
    [InlineData(12, 1f, 12, 12)]
    public void Players_are_told_roughly_how_many_items_there_are(int amount, float chance, int min, int max)
    {
        var items = new ChestItemInfo(0, chance, 0, 0, amount);

        Assert.Equal((min, max), (items.MinAmount, items.MaxAmount));
    }

    /// <summary>
    /// With 20,000 draws the standard error of a rate is at most about 0.0035, so this tolerance
    /// spans more than four of them. Fewer draws or a tighter limit would make the tests fail by
    /// chance.
    /// </summary>
    private static bool Near(float left, float right) => Math.Abs(left - right) < 0.015f;

    private static ConfigChestCurrencyInterval Between(uint min, uint max) => new() { Min = min, Max = max };

    private static ConfigChestItemsChance Chances(float common, float rare = 0, float epic = 0, float unique = 0) => new() { CommonChance = common, RareChance = rare, EpicChance = epic, UniqueChance = unique };

    private static GambleReward Gamble(string currency, float chance) => new() { Reward = new Reward { Category = RewardCategory.Currency, Type = currency, Amount = 1 }, Chance = { chance } };

    /// <summary>
    /// The group is set in the shared configuration before the account is built. Owning two of the
    /// three characters leaves "yak" as the one that can still be new.
    /// </summary>
    private PlayerAccount Open(bool isEconomyGroupOne)
    {
        _config.ConfigAbTests.Defaults["economy_group_one"] = isEconomyGroupOne ? "true" : "false";
        var account = new PlayerAccount(new MetagameConfigCollection(_config, Now));
        CharacterRules.Earn(account, "cat", 1);
        CharacterRules.Earn(account, "owl", 1);
        return account;
    }
}
