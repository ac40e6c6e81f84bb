/*
 * Checks how tokens create items and raise their level, and how a character puts items on and
 * takes them off. The account knows three items in two rarities with their own prices, and the
 * constructor gives it a cat to wear them. ItemRules.Earn adds items for a named character,
 * LoadoutRules.Swap changes what that character wears, and upgrades are observed through the
 * account's Happened event.
 */
using Game.Account.Characters;
using Game.Account.Configuration;
using Game.Account.Items;
using Game.Account.Routes;
using Protos;

namespace Game.Account.Tests.Items;

public sealed class ItemTests
{
    private readonly List<uint> _levels = [];
    /// <summary>
    /// Amount lists the price of each level in turn: at rarity 1, level 2 costs 2 tokens, level 3
    /// costs 4 and level 4 costs 8. Rarity 2 starts at level 3, so only its last price is still to
    /// be paid.
    /// </summary>
    private readonly PlayerAccount _account = new(new MetagameConfigCollection(
        new ConfigGameInfo
        {
            ConfigItems = new ConfigItems
            {
                Items =
                {
                    new ConfigItem { Key = "belt", Rarity = 1, CharAllowlist = { "cat" } },
                    new ConfigItem { Key = "boots", Rarity = 1, CharAllowlist = { "cat" } },
                    new ConfigItem { Key = "crown", Rarity = 2 },
                },
                UpgradeConfigByRarity = { new ConfigItemUpgrade { MinLevel = 1, Amount = { 0, 2, 4, 8 } }, new ConfigItemUpgrade { MinLevel = 3, Amount = { 0, 1, 1, 5 } } },
                MaxLevel = 4,
            },
        },
        now: 100));

    public ItemTests()
    {
        CharacterRules.Earn(_account, "cat", 1);
        _account.Happened += deed =>
        {
            if (deed is ItemUpgraded upgraded)
                _levels.Add(upgraded.Item.Level);
        };
    }

    /// <summary>
    /// 7 tokens pay 2 + 4 for level 3 and leave 1. At the highest level tokens are kept up to 14,
    /// which is 2 + 4 + 8, the price of all levels together.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0)]
    [InlineData(1, 1, 1)]
    [InlineData(2, 2, 0)]
    [InlineData(7, 3, 1)]
    [InlineData(14, 4, 0)]
    [InlineData(20, 4, 6)]
    [InlineData(1000, 4, 14)] // more than an item can hold
    public void Tokens_raise_an_item_level_by_level(int tokens, uint level, uint rest)
    {
        Assert.True(ItemRules.Earn(_account, "belt", "cat", tokens, now: 100));

        var belt = ItemRules.Find(_account, "belt", "cat")!;
        Assert.Equal((level, rest, true), (belt.Level, belt.Amount, belt.IsNew));
        // Each level passed is announced by itself, so level 4 expects 2, 3 and 4, and level 1
        // expects nothing.
        Assert.Equal(Enumerable.Range(2, (int)level - 1).Select(static reached => (uint)reached), _levels);
    }

    [Fact]
    public void A_rare_item_begins_higher_and_an_unknown_one_does_not_exist()
    {
        ItemRules.Earn(_account, "crown", "cat", 0, now: 100);
        Assert.Equal(3u, ItemRules.Find(_account, "crown", "cat")!.Level);

        // Earn answers false and stores nothing, so the crown remains the only item.
        Assert.False(ItemRules.Earn(_account, "sceptre", "cat", 1, now: 100));
        Assert.Single(_account.Items.Data.Items);
    }

    [Fact]
    public void A_character_equips_its_own_items_as_far_as_it_has_places()
    {
        ItemRules.Earn(_account, "belt", "cat", 0, now: 100);
        ItemRules.Earn(_account, "boots", "cat", 0, now: 100);
        ItemRules.Earn(_account, "crown", "cat", 0, now: 100);
        ItemRules.Earn(_account, "belt", "frog", 0, now: 100);
        // The cat has no place for items yet.
        Assert.Throws<RequestException>(() => Swap("", "belt"));

        // With a single place, a second item can be worn only by exchange. Adding the belt twice
        // or the boots beside it is refused, while belt for boots succeeds.
        CharacterRules.Find(_account, "cat")!.LoadoutSize = 1;
        Assert.Throws<RequestException>(() => Swap("", "crown")); // an item that cats cannot wear
        Swap("", "belt");
        Assert.Throws<RequestException>(() => Swap("", "belt"));
        Assert.Throws<RequestException>(() => Swap("", "boots"));
        Swap("belt", "boots");
        Assert.Equal(["boots"], LoadoutRules.Find(_account, "cat")!.ItemKeys);

        Swap("boots", "");
        Assert.Empty(LoadoutRules.Find(_account, "cat")!.ItemKeys);
        Assert.Throws<RequestException>(() => Swap("boots", ""));
    }

    /// <summary>
    /// An empty "from" puts an item on without taking one off, and an empty "to" only takes one
    /// off.
    /// </summary>
    private void Swap(string from, string to) => LoadoutRules.Swap(_account, LoadoutRules.Find(_account, "cat")!.LoadoutId, from, to);
}
