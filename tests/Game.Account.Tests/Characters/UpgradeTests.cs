/*
 * Checks the upgrade tree of a character, from buying nodes to the profile sent into a match.
 * UpgradeRules buys single nodes or whole levels, taking gold for nodes and asking for enough
 * tokens at the "x.0" nodes, and each node's prize lands on the character, its weapons or the
 * account. The tests share one small tree for "cat" and mostly walk it through the Buy helper,
 * whose order matters because a node needs its parent first. Others cover discounts, mission
 * progress, the spreading of weapon points and the client's replay of an answer.
 */
using Game.Account.Characters;
using Game.Account.Configuration;
using Game.Account.Items;
using Game.Account.Missions;
using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Game.Account.Tests.Characters;

public sealed class UpgradeTests
{
    private const long Now = 1000;

    /// <summary>
    /// The main path runs 1.0, 1.1, 1.2, 2.0 to 2.4, 3.0, 3.1, and 1.3 is a side branch of 1.2. The
    /// sums in the tests come from these gold costs, so changing one here shifts the expected
    /// balances.
    /// </summary>
    private readonly PlayerAccount _account = new(new MetagameConfigCollection(
        new ConfigGameInfo
        {
            ConfigChars = { new ConfigCharacter { Id = "cat" } },
            ConfigMissions = new ConfigMissions { Missions = { new ConfigMission { Type = MetagameMissionsType.UpgradeChars, TargetScores = { 3 } } } },
            ConfigItems = new ConfigItems
            {
                Items = { new ConfigItem { Key = "belt", Rarity = 3, CharAllowlist = { "cat" } }, new ConfigItem { Key = "boots", Rarity = 1, CharAllowlist = { "cat" } } },
                UpgradeConfigByRarity = { new ConfigItemUpgrade { MinLevel = 1, Amount = { 0, 2 } } },
                MaxLevel = 4,
            },
            ConfigCharUpgrade = new ConfigCharUpgrade
            {
                MaxLevel = 3,
                GroundSpeedProgression = { 1.1f },
                CharWeapons =
                {
                    ["cat"] = new ConfigCharUpgradeWeapons
                    {
                        ConfigCharUpgradeWeapon =
                        {
                            new ConfigCharUpgradeWeapon { WeaponId = "bow_focus_shot", Attributes = { new ConfigCharUpgradeWeaponAttribute { AttributeId = "range", MaxUpgrades = 2, Progression = { 1.1f, 1.2f } } } },
                            new ConfigCharUpgradeWeapon { WeaponId = "bomb_bowling" },
                            new ConfigCharUpgradeWeapon { WeaponId = "spear_thrust" },
                        },
                    },
                },
                SkinRewardIds = { ["cat"] = 2 },
                Levels =
                {
                    Level("1.0", "", 0, 0, null, "1.1"),
                    Level("1.1", "1.0", 0, 0, new ConfigCharUpgradePrize { Damage = "weapon1", Amount = 2 }, "1.2"),
                    Level("1.2", "1.1", 20, 0, new ConfigCharUpgradePrize { Skill = "weapon1", Amount = 3 }, "2.0", "1.3"),
                    Level("1.3", "1.2", 30, 0, new ConfigCharUpgradePrize { Speed = "ground" }),
                    Level("2.0", "1.2", 0, 10, null, "2.1"),
                    Level("2.1", "2.0", 40, 0, new ConfigCharUpgradePrize { Reward = "item_slot", Amount = 1 }, "2.2"),
                    Level("2.2", "2.1", 50, 0, new ConfigCharUpgradePrize { Reward = "item", Info = "rarity_3", Amount = 1 }, "2.3"),
                    Level("2.3", "2.2", 60, 0, new ConfigCharUpgradePrize { Reward = "skin", Amount = 1 }, "2.4"),
                    Level("2.4", "2.3", 70, 0, new ConfigCharUpgradePrize { Reward = "sticker", Info = "charid_skin0_type1", Amount = 1 }, "3.0"),
                    Level("3.0", "2.4", 0, 25, null, "3.1"),
                    Level("3.1", "3.0", 80, 0, new ConfigCharUpgradePrize { Reward = "primal_instinct_unlock", Amount = 1 }),
                },
            },
        },
        Now));

    /// <summary>
    /// Earning zero tokens still brings the character, so the token thresholds of 10 and 25 are
    /// counted from nothing. The 1000 gold is the starting balance of every expected sum.
    /// </summary>
    public UpgradeTests()
    {
        CharacterRules.Earn(_account, "cat", 0);
        CharacterRules.Select(_account, "cat");
        _account.Wallet.EarnGold(1000);
    }

    private DataCharacter Cat => CharacterRules.Find(_account, "cat")!;
    private CharacterUpgrade Upgrade => UpgradeRules.Find(_account, "cat")!;

    [Fact]
    public void A_node_opens_the_next_ones_and_costs_its_gold()
    {
        // 1.2 is refused while its parent 1.1 is missing, and 1.1 is refused the second time
        // because it is already reached.
        Assert.Throws<RequestException>(() => Buy("1.2"));
        Buy("1.1");
        Assert.Throws<RequestException>(() => Buy("1.1"));
        var answer = Buy("1.2");

        // 1.1 is free and 1.2 costs 20, so 980 is left. Reaching 1.2 makes both of its children
        // available, in their configured order.
        Assert.Equal(980, _account.Wallet.Gold);
        Assert.Equal(["1.0", "1.1", "1.2"], answer.CharUpgrade.Upgrades.LevelsReached);
        Assert.Equal(["2.0", "1.3"], answer.CharUpgrade.Upgrades.LevelsUnlocked);
        Assert.Equal((2u, 3u), (Upgrade.Weapon1.Damage, Upgrade.Weapon1.WeaponPointsAvailable));
    }

    [Fact]
    public void A_level_takes_tokens_that_are_never_spent()
    {
        // With 9 tokens the level at 2.0 stays closed. The tenth opens it, and the amount remains
        // 10 because tokens are a threshold and not a price.
        Buy("1.1", "1.2");
        CharacterRules.Earn(_account, "cat", 9);
        Assert.Throws<RequestException>(() => Buy("2.0"));

        CharacterRules.Earn(_account, "cat", 1);
        Assert.Equal(1, Buy("2.0").CharLevel);
        Assert.Equal(10u, Cat.Amount);
    }

    [Fact]
    public void Missions_count_levels()
    {
        var mission = new Mission { Id = "up", Type = MetagameMissionsType.UpgradeChars };
        _account.Missions.Data.Missions.Add(mission);
        CharacterRules.Earn(_account, "cat", 10);
        // Ordinary nodes leave the mission at 0. Only the step to 2.0, which raises the
        // character's level, scores.
        Buy("1.1", "1.2");
        Assert.Equal(0, mission.Score);

        // The copies must be taken before the purchase, so that this second account still has the
        // old state when it takes over the answer. Clones keep the purchase on the first account
        // from changing them too.
        var before = new PlayerAccount(_account.Config);
        before.Inventory.Replace(_account.Inventory.Data.Clone());
        before.Missions.Replace(_account.Missions.Data.Clone());
        var answer = Buy("2.0");
        Assert.Equal(1, mission.Score);

        // The client counts the same mission progress from the server's answer.
        UpgradeRules.TakeOver(before, "cat", answer, Now);
        Assert.Equal(_account.Missions.Data, before.Missions.Data);
    }

    [Fact]
    public void Nobody_upgrades_what_he_cannot_pay()
    {
        Buy("1.1");
        // 1000 - 981 leaves 19, one less than the price of 1.2. The refused purchase must leave
        // the gold as it is.
        _account.Wallet.SpendGold(981);

        Assert.Throws<RequestException>(() => Buy("1.2"));
        Assert.Equal(19, _account.Wallet.Gold);
    }

    [Fact]
    public void Nodes_give_places_for_items_and_things_to_own()
    {
        // 25 tokens cover the level at 2.0, which needs 10, so the nodes behind it depend only on
        // gold and order.
        CharacterRules.Earn(_account, "cat", 25);
        Buy("1.1", "1.2", "2.0");
        Assert.Equal(1, Buy("2.1").LoadoutSize);

        // The prize asks for an item of rarity 3, and "belt" is the only configured one, so the
        // random choice has a single outcome.
        Assert.Equal("belt", Assert.Single(Buy("2.2").Rewards).Type);
        Assert.True(ItemRules.Has(_account, "belt", "cat"));

        // The skin's number comes from SkinRewardIds, not from the prize's amount of 1.
        Assert.Equal(2u, Assert.Single(Buy("2.3").Rewards).Amount);
        Assert.True(CharacterRules.HasSkin(_account, "cat", 2));

        // The "charid" in the configured sticker name is replaced by the character's id.
        Assert.Equal("cat_skin0_type1", Assert.Single(Buy("2.4").Rewards).Type);
        Assert.Equal("cat_skin0_type1", Assert.Single(_account.Stickers.Data.PlayerStickers).StickerKey);
    }

    [Fact]
    public void What_the_player_has_already_comes_as_money_from_its_node()
    {
        CharacterRules.EarnSkin(_account, "cat", 2);
        // Raise brings the character to level 2 without the tokens that Buy would ask for, which
        // opens the way to 2.1.
        UpgradeRules.Raise(_account, "cat", 2, Now, new Dice());
        Buy("2.1");
        Buy("2.2");
        // Skin 2 is owned already, so the node pays 100 hard currency in its place, and that ends
        // up in the wallet as gems.
        Assert.Equal(("hard", 100u), Assert.Single(Buy("2.3").Rewards) is var gift ? (gift.Type, gift.Amount) : default);
        Assert.Equal(100, _account.Wallet.Gems);
    }

    [Fact]
    public void A_whole_level_is_bought_at_once_for_the_price_of_what_is_missing()
    {
        CharacterRules.Earn(_account, "cat", 25);
        Buy("1.1");
        // Buying a whole level is refused until its A/B test group is switched on.
        Assert.Throws<RequestException>(() => UpgradeRules.BuyAll(_account, "cat", "2.0", Now, new Dice()));

        _account.AbTests.Data.Groups["upgrade_all_enabled"] = "true";
        // Level 3.0 cannot be bought while 2.0 is missing, even with enough gold and tokens.
        Assert.Throws<RequestException>(() => UpgradeRules.BuyAll(_account, "cat", "3.0", Now, new Dice()));
        var answer = UpgradeRules.BuyAll(_account, "cat", "2.0", Now, new Dice());

        // The missing nodes are 1.2 for 20 and 1.3 for 30, so 1000 - 50 = 950. The side branch 1.3
        // is bought too, although 2.0 does not descend from it.
        Assert.Equal((950, 1), (_account.Wallet.Gold, answer.CharLevel));
        Assert.Equal(["1.0", "1.1", "1.2", "1.3", "2.0"], answer.CharUpgrade.Upgrades.LevelsReached);

        // The next level is open, but it costs at least the price of the upgrades that are missing before it.
        Assert.True(UpgradeRules.CanBuyAnything(_account, "cat", Now));
        var gold = _account.Wallet.Gold;
        _account.Wallet.SpendGold(gold);
        Assert.False(UpgradeRules.CanBuyAnything(_account, "cat", Now));
        _account.Wallet.EarnGold(gold);
        // This buys 2.1 to 2.4 for 40 + 50 + 60 + 70 = 220 gold along with 3.0. Then 3.1 is the
        // last of the eleven nodes.
        UpgradeRules.BuyAll(_account, "cat", "3.0", Now, new Dice());
        Buy("3.1");
        Assert.True(Upgrade.HasEverMaxedOut);
    }

    /// <summary>An operator who writes 10 for 10 % must not make upgrades pay gold to players.</summary>
    [Theory]
    [InlineData(0.333f, 53)]
    [InlineData(1, 40)]
    [InlineData(10, 60)]
    [InlineData(-1, 60)]
    [InlineData(float.NaN, 60)]
    public void Upgrade_mania_makes_the_nodes_of_some_levels_cheaper(float discount, int price)
    {
        _account.AbTests.Data.Groups["upgrade_mania"] = "true";
        _account.Get<LiveopsPromos>().Data.UpgradeManiaInstance = new UpgradeManiaSpec
        {
            StartTime = Now - 1,
            EndTime = Now + 1,
            CharDiscountsByLevel = { ["cat"] = new CharDiscountsSpec { Discounts = { discount } } },
        };
        CharacterRules.Earn(_account, "cat", 10);
        // The full price is 20 for 1.2 and 40 for 2.1. The single discount applies to 1.2 only:
        // 0.333 makes it 13, so 53 in all, and 1 makes it free, so 40. Values outside 0 to 1 and
        // NaN are ignored, which leaves 60.
        Buy("1.1", "1.2", "2.0", "2.1");

        Assert.Equal(1000 - price, _account.Wallet.Gold);
    }

    [Fact]
    public void Upgrade_mania_names_the_discount_that_the_player_gets_next()
    {
        _account.AbTests.Data.Groups["upgrade_mania"] = "true";
        _account.Get<LiveopsPromos>().Data.UpgradeManiaInstance = new UpgradeManiaSpec { EndTime = Now + 1, CharDiscountsByLevel = { ["cat"] = new CharDiscountsSpec { Discounts = { 0.1f, 0.3f } } } };
        CharacterRules.Earn(_account, "cat", 10);
        Assert.Equal((0.1f, true), (UpgradeManiaRules.GetNextDiscount(_account, "cat", Now), UpgradeManiaRules.IsOfUse(_account, Now)));

        // With every 1.x node reached, the second entry, 0.3, is next, even before 2.0 is bought.
        Buy("1.1", "1.2", "1.3");
        Assert.Equal(0.3f, UpgradeManiaRules.GetNextDiscount(_account, "cat", Now));

        // Marks every node as reached without buying it. The list then holds the first four names
        // twice, which does no harm to the check that nothing is left to discount.
        Upgrade.Upgrades.LevelsReached.Add(_account.Config.CharacterUpgradeConfig.Levels.Select(static level => level.Level));
        Assert.False(UpgradeManiaRules.IsOfUse(_account, Now));
    }

    [Fact]
    public void Points_are_spread_as_far_as_they_reach()
    {
        // 1.2 gives 3 weapon points. Raising "range" once uses 1 and leaves 2.
        Buy("1.1", "1.2");
        Assert.True(Upgrade.Weapon1.IncreaseAttribute("range", _account.Config.CharacterUpgradeConfig));
        Assert.Equal((1, 2u), (Upgrade.Weapon1.UsedPoints, Upgrade.Weapon1.WeaponPointsAvailable));

        // The request claims 900 free points and 50 damage, but only the wanted spread counts: 2
        // of the 3 earned points are used, 1 is left and the damage stays 2.
        Spread(2, claimedPoints: 900);
        Assert.Equal((2, 1u, 2u), (Upgrade.Weapon1.UsedPoints, Upgrade.Weapon1.WeaponPointsAvailable, Upgrade.Weapon1.Damage));
        Assert.False(Upgrade.Weapon1.CanIncreaseAttribute("range", _account.Config.CharacterUpgradeConfig));
        // A third point is available, but "range" allows no more than 2 upgrades.
        Assert.Throws<RequestException>(() => Spread(3, claimedPoints: 0));
    }

    [Fact]
    public void What_was_bought_comes_along_into_the_next_match()
    {
        CharacterRules.Earn(_account, "cat", 25);
        CharacterRules.EarnPrimalInstinct(_account, "cat", "cat_instinct");
        Buy("1.1", "1.2", "1.3", "2.0", "2.1", "2.2");
        Spread(1, claimedPoints: 2);
        // This must follow 2.1, which gives the place, and 2.2, which gives the belt. The empty
        // name stands for an empty place.
        LoadoutRules.Swap(_account, "cat", "", "belt");

        var profile = Describe();
        // The instinct is owned from the start, but the profile leaves it empty until 3.1 unlocks
        // it.
        Assert.Equal(("cat", 1, 1, ""), (profile.Char, profile.ActiveCharLevel, profile.ActiveCharLoadoutSize, profile.ActivePrimalInstinct));
        Assert.Equal("belt", Assert.Single(profile.Items.Items).Key);
        Assert.Equal((1u, 1.1f, 2u), (profile.CharacterUpgrade.GroundSpeed, profile.CharacterUpgrade.GetGroundSpeedProgression(0), profile.CharacterUpgrade.Weapon1.Damage));
        var range = Assert.Single(profile.CharacterUpgrade.Weapon1.Attributes);
        // The configured progression of 1.1 comes out as 0.1, the gain over 1.
        Assert.Equal((1u, 0.1m), (range.CurrentPoints, range.GetMultiplier(1)));

        Buy("2.3", "2.4", "3.0", "3.1");
        Assert.Equal("cat_instinct", Describe().ActivePrimalInstinct);
    }

    /// <summary>
    /// The order of the children is kept and shows up in LevelsUnlocked. A null prize makes a node
    /// that only opens a level or starts the tree.
    /// </summary>
    private static ConfigCharUpgradeLevel Level(string name, string parent, uint gold, uint tokens, ConfigCharUpgradePrize? prize, params string[] children) =>
        new() { Level = name, Parent = parent, GoldCost = gold, PowerUnitsCost = tokens, Prize = prize, Children = { children } };

    /// <summary>
    /// Buys in the given order and returns only the last answer. If a node is refused, the ones
    /// before it stay bought.
    /// </summary>
    private CharacterUpgradeAnswer Buy(params string[] levels)
    {
        var answer = new CharacterUpgradeAnswer();
        foreach (var level in levels)
            answer = UpgradeRules.Buy(_account, "cat", level, Now, new Dice());

        return answer;
    }

    /// <summary>
    /// Only the range varies between tests. The damage of 50 is deliberately more than the nodes
    /// give, so a rule that took it over would show.
    /// </summary>
    private void Spread(uint range, uint claimedPoints) =>
        UpgradeRules.SpreadPoints(_account, "cat", [new WeaponUpgrade { WeaponId = "bow_focus_shot", Damage = 50, WeaponPointsAvailable = claimedPoints, Skills = { ["range"] = range } }]);

    private GetPlayerProfileAnswer Describe()
    {
        var profile = new GetPlayerProfileAnswer();
        MatchProfileRules.Describe(_account, profile, new DataGameMode());
        return profile;
    }
}
