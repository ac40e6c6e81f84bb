/*
 * Checks how the raw stats of an item become the texts shown to players. The constructor sets the
 * language and fills a configuration with one item, whose effects have two levels and different
 * transforms. The tests then ask for the texts at both levels, or pass a transform directly.
 */
using Game.Account.Items;
using Game.Match.Animals;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Widgets;

public sealed class ItemTextsTests : RuntimeTest
{
    private readonly MetagameItemConfig _items = new();

    public ItemTextsTests()
    {
        TextsIn("en");
        _items.UpdateConfig(new ConfigItems
        {
            UpgradeConfigByRarity = { new ConfigItemUpgrade { MinLevel = 2 } },
            Items =
            {
                new ConfigItem
                {
                    Key = "mug",
                    Rarity = 1,
                    GameplayConfigs =
                    {
                        Effect("mult:100", "percent", 0.07f, 0.29f),
                        Effect("div:20", "seconds", 60, 90),
                        Effect("tier:cooldown", "", 1, 2),
                        Effect("", "", 3, 4.5f),
                        Effect("", "", 200, 240.5f, "shield"),
                    },
                },
            },
        });
    }

    [Fact]
    public void Effects_are_told_in_units_that_players_know()
    {
        // Levels start at 1, which picks the first stat. 0.07 times 100 gives 7%, 60 divided by 20
        // gives 3s, and cooldown tier 1 becomes -5.
        Assert.Equal(["7%", "3s", "-5", "3", "200"], ItemTexts.LocalizedItemBonuses(_items, "mug", 1, animalLevel: 0));
        Assert.Equal(["29%", "4.5s", "-10", "4.5", "240"], ItemTexts.LocalizedItemBonuses(_items, "mug", 2, animalLevel: 0));
        // The last effect is a shield, shown as health: 240.5 loses its fraction, and the animal's
        // level raises it.
        Assert.Equal($"{CharacterObject.GetShownHealth(240, 5)}", ItemTexts.LocalizedItemBonuses(_items, "mug", 2, animalLevel: 5)[^1]);
        Assert.Equal("", ItemTexts.ItemDescription(_items, "unknown", 0, animalLevel: 0));
    }

    /// <summary>
    /// These have an amount that is no number, no amount, an unknown operation and an unknown tier.
    /// </summary>
    [Theory]
    [InlineData("mult:many")]
    [InlineData("mult")]
    [InlineData("root:2")]
    [InlineData("tier:speed")]
    public void What_nobody_understands_leaves_the_number_alone(string transform)
    {
        // Messages from the setup would otherwise count towards the single one expected below.
        Logged.Clear();
        Assert.Equal(5, ItemTexts.GetItemBonusValue(5, transform));
        Assert.Single(Logged);
    }

    private static ConfigGameplayItem Effect(string transform, string unit, float first, float second, string name = "") =>
        new() { UiTransform = transform, UiLocalizedUnitKey = unit, UiLocalizedNameKey = name, StatByLevel = { first, second } };
}
