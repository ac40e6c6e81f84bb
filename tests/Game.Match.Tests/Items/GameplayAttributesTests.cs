/*
 * Checks how items, weapon upgrades and prestige titles become numbers on a player. The
 * constructor fills a small item config, which the factory turns into attributes either directly
 * with Create or as a component on a player with Inject. The helpers at the end build the config
 * and profile messages, so that each test shows just the numbers it needs.
 */
using Game.Account.Items;
using Game.Account.Prestige;
using Game.Match.Animals;
using Game.Match.Items;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Testing;
using Protos;

namespace Game.Match.Tests.Items;

public sealed class GameplayAttributesTests : RuntimeTest
{
    private readonly GameplayAttributesFactory _factory;

    public GameplayAttributesTests()
    {
        var items = new MetagameItemConfig();
        // Boots and cape share the attribute speed but have different bases, 1 and 5, so a test
        // can tell which base is used. The numbers after the base are the values for level 1,
        // level 2 and so on.
        items.UpdateConfig(new ConfigItems { Items = { Item("boots", "speed", "add", 1, 0.1f, 0.2f), Item("cape", "speed", "add", 5, 0.5f), Item("belt", "wpn_range_bow", "multiply", 2, 3, 4) } });
        _factory = new GameplayAttributesFactory(items);
    }

    [Fact]
    public void Items_share_attributes()
    {
        var attributes = _factory.Create(Items(("boots", 2), ("cape", 1), ("unknown", 1), ("belt", 9)));

        // The base comes once, from the boots: 1 + 0.2 + 0.5. The cape adds its 0.5 but not its
        // base of 5, and the unknown item is skipped.
        Assert.Equal(new GameplayAttributeValue(1f + 0.2f + 0.5f, 2, 2), attributes.Attributes["speed"]);
        // The belt has two levels, so 9 is cut to 2 and the value is 2 * 4 = 8.
        Assert.Equal(new GameplayAttributeValue(8, 2, 2), attributes.Attributes["wpn_range_bow"]); // there is no level 9
        Assert.True(attributes.IsAttributeInMaxLevel("speed"));
    }

    [Fact]
    public void Weapon_upgrades_add_to_items()
    {
        var upgrade = new ProfileCharacterUpgrade
        {
            Weapon1 = Weapon("bow_single_shot", ("range", 2, [1.1f, 1.2f]), ("cooldown", 1, [1.154f]), ("knockback", 0, [2])),
            Weapon3 = Weapon("own", ("cooldown", 9, [0.9f])),
        };
        var player = new SceneObject("Player");
        // The profile with the upgrades has to be there before Inject, which reads them from the
        // player.
        player.AddComponent<PlayerController>().SetupProfile(new PlayerProfile("Ada", "p", "cat", characterUpgrade: upgrade));

        _factory.Inject(Items(("belt", 1)), player);
        _factory.Inject(Items(("boots", 1)), player); // too late: the attributes exist already

        var attributes = player.GetComponent<GameplayAttributesBehaviour>()!.Attributes.Attributes;
        // Knockback has 0 points and gets no attribute. The weapon named "own" gives a key without
        // a weapon's name at its end. The boots' speed is missing because the second Inject
        // changed nothing.
        Assert.Equal(["wpn_range_bow", "wpn_cd_bow", "wpn_cd"], attributes.Keys);
        // The belt's 2 * 3 = 6 stands although the bow has a range upgrade too. The cooldown step
        // of 1.154 counts as the part above 1, rounded to 0.15.
        Assert.Equal([6, 0.15f, 0], attributes.Values.Select(static attribute => attribute.Value));
    }

    /// <summary>
    /// The number is the item's place in the config, counted from 0: 1 is the cape. There is no
    /// item 7, so that entry is dropped.
    /// </summary>
    [Fact]
    public void Bots_have_items_by_number() =>
        Assert.Equal(Items(("cape", 3)), _factory.ConvertProfileItems(new BotProfileItems { Items = { new BotProfileItem { Id = 1, Level = 3 }, new BotProfileItem { Id = 7 } } }));

    [Fact]
    public void A_prestige_title_brings_a_handicap_once()
    {
        var config = new MetagamePrestigeConfig();
        config.UpdateConfig(new ConfigPrestige { Tiers = { new PrestigeTier { Title = PrestigeTitle.GrandMaster2, HandicapFactor = 1.5f } } });
        var player = new SceneObject("Player");

        new GameplayPrestigeFactory(config).Inject(PrestigeTitle.GrandMaster2, player);
        // A title without a handicap must neither remove nor change the one already set.
        new GameplayPrestigeFactory(config).Inject(PrestigeTitle.None, player);

        // The factor is subtracted and not multiplied: 10 - 1.5 = 8.5. Applied twice it would give
        // 7.
        Assert.Equal(8.5f, player.GetComponent<PrestigeController>()!.ModifyLevel(10));
    }

    private static ConfigItem Item(string key, string attribute, string operation, float start, params float[] levels) =>
        new() { Key = key, GameplayConfigs = { new ConfigGameplayItem { Attribute = attribute, Operation = operation, Base = start, StatByLevel = { levels } } } };

    private static PlayerProfileItems Items(params (string Key, int Level)[] items) =>
        new() { Items = { items.Select(static item => new PlayerProfileItem { Key = item.Key, Level = item.Level }) } };

    /// <summary>
    /// MaxPoints is the same for each attribute. A progression may be shorter than the points, as
    /// with the 9 points and single step above.
    /// </summary>
    private static ProfileWeaponUpgrade Weapon(string id, params (string Name, uint Points, float[] Progression)[] attributes) => new()
    {
        WeaponId = id,
        Attributes = { attributes.Select(static attribute => new ProfileWeaponAttribute { AttributeName = attribute.Name, CurrentPoints = attribute.Points, MaxPoints = 5, Progression = { attribute.Progression } }) },
    };
}
