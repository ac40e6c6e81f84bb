using Game.Account.Characters;
using Game.Account.Configuration;
using Game.Account.Items;
using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Account.Stickers;
using Protos;

namespace Game.Account.Tests.Rewards;

public sealed class RewardTests
{
    private const long Now = 100;

    private readonly PlayerAccount _account = new(new MetagameConfigCollection(
        new ConfigGameInfo
        {
            ConfigChars =
            {
                new ConfigCharacter { Id = "cat", Skins = { Skin(0), Skin(1), Skin(2, tier: 1), Skin(3, isOnOffer: false) } },
                new ConfigCharacter { Id = "owl", Skins = { Skin(0), Skin(1) } },
                new ConfigCharacter { Id = "yak", OffersOnly = 1000 },
                new ConfigCharacter { Id = "emu", IsDisabled = 1000 },
            },
            ConfigItems = new ConfigItems
            {
                Items = { new ConfigItem { Key = "belt", Rarity = 1, CharAllowlist = { "cat" } }, new ConfigItem { Key = "boots", Rarity = 1, CharAllowlist = { "cat" } } },
                UpgradeConfigByRarity = { new ConfigItemUpgrade { MinLevel = 1, Amount = { 0, 2 } } },
                MaxLevel = 2,
            },
            ConfigCharUpgrade = new ConfigCharUpgrade { MaxLevel = 2, Levels = { new ConfigCharUpgradeLevel { Level = "1.0" }, new ConfigCharUpgradeLevel { Level = "2.0", PowerUnitsCost = 20 } } },
            ConfigSticker = new ConfigSticker { Stickers = { new Sticker { Key = "owl_skin0_type1", Category = StickerCategory.Character }, new Sticker { Key = "wave" } } },
        },
        Now));

    public RewardTests()
    {
        CharacterRules.Earn(_account, "cat", 1);
        _account.Events.Data.SeasonalCurrencies.Add(new SeasonalCurrency { Name = "shell", Amount = 2, ExpireDate = new() { Seconds = Now + 1 } });
        _account.Events.Data.SeasonalCurrencies.Add(new SeasonalCurrency { Name = "leaf", Amount = 2, ExpireDate = new() { Seconds = Now } });
    }

    [Fact]
    public void Everything_that_can_be_won_gets_into_the_account()
    {
        var news = RewardRules.Earn(
            _account,
            [
                new Reward { Category = RewardCategory.Skin, Type = "owl", Amount = 1 },
                new Reward { Category = RewardCategory.Character, Type = "owl", Amount = 4 },
                new Reward { Category = RewardCategory.Character, Type = "owl", Amount = 5 },
                new Reward { Category = RewardCategory.Item, Type = "belt", ReceiverChar = "cat", Amount = 1 },
                new Reward { Category = RewardCategory.Item, Type = "belt", ReceiverChar = "cat", Amount = 1 },
                new Reward { Category = RewardCategory.Seasonal, Type = "shell", Amount = 5 },
                new Reward { Category = RewardCategory.Seasonal, Type = "leaf", Amount = 5 },
                new Reward { Category = RewardCategory.Chest, Type = "chest_2", Amount = 2 },
                new Reward { Category = RewardCategory.Pack, Type = "7", Amount = 1 },
                new Reward { Category = RewardCategory.Sticker, Type = "wave" },
                new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 50 },
                new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 3 },
            ],
            Now);

        Assert.Equal(["owl"], news.NewEarnedCharacters);
        Assert.Equal([("cat", "belt")], news.NewEarnedItems);
        Assert.Equal([("owl", 1u)], news.NewEarnedSkins);
        Assert.Equal(["wave"], news.NewEarnedStickers);
        Assert.Equal(9u, CharacterRules.Find(_account, "owl")!.Amount);
        Assert.Equal(2u, ItemRules.Find(_account, "belt", "cat")!.Level);
        Assert.Equal([7, 2], _account.Events.Data.SeasonalCurrencies.Select(static currency => currency.Amount));
        Assert.Equal(["chest_2", "chest_2"], _account.Chests.Data.ShopChests.Select(static chest => chest.Type));
        Assert.Equal(["7"], _account.Get<UnopenedPacks>().Data.Packs.Select(static pack => pack.Type));
        Assert.Equal((50, 3), (_account.Wallet.Gold, _account.Wallet.Gems));
    }

    [Fact]
    public void What_a_login_has_brought_is_new_to_who_has_nothing_else_of_it()
    {
        Reward[] rewards =
        [
            new() { Category = RewardCategory.Character, Type = "cat", Amount = 3 },
            new() { Category = RewardCategory.Character, Type = "owl", Amount = 4 },
            new() { Category = RewardCategory.Item, Type = "belt", ReceiverChar = "cat", Amount = 1 },
            new() { Category = RewardCategory.Item, Type = "boots", ReceiverChar = "cat", Amount = 1 },
        ];
        ItemRules.Earn(_account, "belt", "cat", 1, Now);
        var before = RewardRules.Recognize(_account, rewards.Where(static reward => reward.Type is "owl" or "boots"), Now);
        RewardRules.Earn(_account, rewards, Now);
        var after = RewardRules.Recognize(_account, rewards, Now);
        Assert.Equal(["owl"], after.NewEarnedCharacters);
        Assert.Equal([("cat", "boots")], after.NewEarnedItems);
        Assert.Equivalent(after, before);
    }

    [Theory]
    [InlineData(RewardCategory.Character, "locked", 0, "owl")]
    [InlineData(RewardCategory.Character, "unlocked", 0, "cat")]
    [InlineData(RewardCategory.Skin, "locked", 0, "cat 1")]
    [InlineData(RewardCategory.Skin, "locked", 1, "cat 2")]
    [InlineData(RewardCategory.Item, "locked", 1, "boots")]
    [InlineData(RewardCategory.Item, "unlocked", 1, "belt")]
    [InlineData(RewardCategory.Sticker, "locked", 0, "wave")]
    [InlineData(RewardCategory.PrimalInstinct, "locked", 0, "cat_instinct")]
    public void Random_rewards_bring_what_the_player_can_use(RewardCategory category, string type, uint rarity, string expected)
    {
        ItemRules.Earn(_account, "belt", "cat", 0, now: 100);

        var drawn = Assert.Single(RandomRewards.Draw(_account, [new Reward { Category = category, Type = type, Rarity = rarity, Amount = 1 }], Now, new Dice()));

        Assert.Equal(expected, category == RewardCategory.Skin ? $"{drawn.Type} {drawn.Amount}" : drawn.Type);
        Assert.Equal(type, drawn.TypeOrigin);
    }

    [Fact]
    public void Treats_go_on_to_whom_the_player_has_begun_to_win_over()
    {
        var treats = new Reward { Category = RewardCategory.Treats, Type = "locked", Amount = 2 };
        Assert.Empty(RandomRewards.Draw(_account, [treats], Now, new Dice()));

        foreach (var character in _account.Config.CharacterConfig.Chars)
            character.UnlockAmount = 3;

        _account.Config.Source.ConfigChars.Add(new ConfigCharacter { Id = "ant", UnlockAmount = 3 });
        _account.Config.CharacterConfig.UpdateConfig(_account.Config.Source.ConfigChars, Now);
        CharacterRules.EarnTreats(_account, "ant", 1);
        Assert.Equal("ant", Earn());
        Assert.False(OfferRules.IsOfUse(_account, new Reward { Category = RewardCategory.Treats, Type = "ant" }, Now));

        // The ant has all its treats and only waits to be unlocked, so the next treats go to the owl.
        Assert.Equal("owl", Earn());
        Assert.True(OfferRules.IsOfUse(_account, new Reward { Category = RewardCategory.Treats, Type = "owl" }, Now));
        CharacterRules.Earn(_account, "owl", 1);
        Assert.False(OfferRules.IsOfUse(_account, new Reward { Category = RewardCategory.Treats, Type = "owl" }, Now));

        string Earn() => Assert.Single(RandomRewards.Earn(_account, [treats], Now, new Dice())).Type;
    }

    [Fact]
    public void Tokens_come_to_who_can_use_all_of_them()
    {
        CharacterRules.Earn(_account, "cat", 17);
        CharacterRules.Earn(_account, "owl", 1);
        var (tokens, random) = (new Reward { Category = RewardCategory.Character, Type = "unlocked", Amount = 5 }, new Dice());

        Assert.All(Enumerable.Range(0, 20), _ => Assert.Equal("owl", Assert.Single(RandomRewards.Draw(_account, [tokens], Now, random)).Type));
    }

    [Fact]
    public void Nobody_draws_the_same_new_thing_twice_at_once()
    {
        var skin = new Reward { Category = RewardCategory.Skin, Type = "locked" };
        var character = new Reward { Category = RewardCategory.Character, Type = "locked", Amount = 1 };

        Assert.Equal(["cat", "owl"], RandomRewards.Draw(_account, [skin, skin, character, character], Now, new Dice()).Select(static reward => reward.Type));
        Assert.Empty(RandomRewards.Draw(_account, [skin], Now, new Dice(), promised: RandomRewards.Draw(_account, [skin], Now, new Dice())));
    }

    [Fact]
    public void Who_has_everything_that_a_prize_could_be_gets_something_else()
    {
        var skin = new Reward { Category = RewardCategory.Skin, Type = "locked", Rarity = 1 };
        var gems = _account.Wallet.Gems;
        Assert.Equal(["cat", "hard"], RandomRewards.Earn(_account, [skin, skin], Now, new Dice()).Select(static reward => reward.Type));
        Assert.Equal(gems + 100, _account.Wallet.Gems);
    }

    [Fact]
    public void What_is_full_gets_no_tokens_and_what_the_player_has_comes_as_money()
    {
        Reward tokens = new() { Category = RewardCategory.Character, Type = "unlocked", Amount = 5 }, item = new() { Category = RewardCategory.Item, Type = "unlocked", Rarity = 1, Amount = 3 };
        CharacterRules.Earn(_account, "cat", 20);
        CharacterRules.Earn(_account, "owl", 1);
        ItemRules.Earn(_account, "belt", "cat", 2, Now);
        Assert.Equal(["owl 5", "boots 3"], Earn(tokens, item));

        CharacterRules.Earn(_account, "owl", 20);
        StickerRules.Earn(_account, "wave");
        CharacterRules.EarnSkin(_account, "cat", 1);
        _account.BattlePassRoad.Data.PlayerBattlePass = new PlayerBattlePass { PremiumRoad = { new PlayerBattlePassPoint { ScoreRequired = 30 } }, Score = 10 };
        Assert.Equal([" 20"], Earn(Of(RewardCategory.BattlePassPoints, "", 20)));
        Reward[] useless =
        [
            tokens, item, new() { Category = RewardCategory.Character, Type = "locked", Amount = 1 }, Of(RewardCategory.Character, "owl"),
            new() { Category = RewardCategory.Skin, Type = "cat", Amount = 1 }, new() { Category = RewardCategory.Sticker, Type = "wave" },
            Of(RewardCategory.BattlePassPoints, "", 20),
        ];
        string[] money = ["soft 50", "soft 30", "hard 100", "hard 100", "hard 100", "hard 30", "soft 100"];
        Assert.Equal(money, useless.Select(reward => Name(RandomRewards.Foresee(_account, reward, Now))));
        Assert.Equal(money, Earn(useless));

        string[] Earn(params Reward[] rewards) => [.. RandomRewards.Earn(_account, rewards, Now, new Dice()).Select(Name)];
        static string Name(Reward reward) => $"{reward.Type} {reward.Amount}";
    }

    [Fact]
    public void The_most_exciting_rewards_come_first()
    {
        ItemRules.Earn(_account, "belt", "cat", 0, now: 100);
        Reward[] rewards =
        [
            Of(RewardCategory.Subscription, "week"),
            Of(RewardCategory.Currency, "soft", 50),
            Of(RewardCategory.Character, "cat"),
            Of(RewardCategory.Currency, "hard", 1),
            Of(RewardCategory.Item, "belt", rarity: 4),
            Of(RewardCategory.Item, "boots", rarity: 5),
            new Reward { Category = RewardCategory.Item, Type = "crown", Rarity = 4 },
            Of(RewardCategory.Currency, "soft", 70),
            Of(RewardCategory.Chest, "chest_1"),
            Of(RewardCategory.Chest, "chest_8"),
            Of(RewardCategory.Character, "owl"),
            new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 9, Metadata = new RewardMetadata { Data = { ["packID"] = "7" } } },
        ];

        var sorted = RewardUtils.Sort(_account, rewards, Now);

        Assert.Equal(["crown", "boots", "belt", "owl", "chest_8", "chest_1", "cat", "soft", "hard", "soft", "week"], sorted.Select(static reward => reward.Type));
        Assert.Equal(120u, sorted[7].Amount);
    }

    [Theory]
    [InlineData("12", 12, true)]
    [InlineData("twelve", ulong.MaxValue, false)]
    [InlineData(null, ulong.MaxValue, false)]
    public void A_card_is_known_by_its_number(string? text, ulong expected, bool isKnown)
    {
        var card = new Reward { Metadata = new RewardMetadata() };
        if (text != null)
            card.Metadata.Data["cardIndex"] = text;

        Assert.Equal(isKnown, card.TryGetCardId(out var id));
        Assert.Equal(expected, id);
    }

    [Theory]
    [InlineData(RewardCategory.Skin, "cat", "", 3, 0, "cat_skin_3")]
    [InlineData(RewardCategory.Skin, "cat", "locked", 3, 0, "random_skin")]
    [InlineData(RewardCategory.Skin, "locked", "", 0, 1, "random_skin_legendary")]
    [InlineData(RewardCategory.Currency, "soft", "", 5, 0, "trophy_road_soft")]
    [InlineData(RewardCategory.Item, "belt", "", 1, 3, "item_tag_epic")]
    [InlineData(RewardCategory.Seasonal, "Shell", "", 1, 0, "currency_event_shell")]
    public void Rewards_name_their_pictures(RewardCategory category, string type, string origin, uint amount, uint rarity, string expected) =>
        Assert.Equal(expected, new Reward { Category = category, Type = type, TypeOrigin = origin, Amount = amount, Rarity = rarity }.GetSpriteKey(useTypeOrigin: true));

    private static Reward Of(RewardCategory category, string type, uint amount = 1, uint rarity = 0) =>
        new() { Category = category, Type = type, Amount = amount, Rarity = rarity, ReceiverChar = category == RewardCategory.Item ? "cat" : "" };

    private static ConfigSkin Skin(uint id, uint tier = 0, bool isOnOffer = true) => new() { Id = id, Tier = tier, IsEnabledOnMetagameCycle = isOnOffer };
}
