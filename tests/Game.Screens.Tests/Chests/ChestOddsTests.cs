/*
 * Checks the texts that tell players what a chest holds, once as a short summary and once as a
 * list of odds. Each case sets up its own items and chest types, asks the chest cache for the
 * popup info, and writes both results as one string each. The number of owned animals matters,
 * because it multiplies the item draws.
 */
using Game.Account.Characters;
using Game.Metagame;
using Game.Screens.Chests;
using Protos;

namespace Game.Screens.Tests.Chests;

public sealed class ChestOddsTests : ScreenTest
{
    /// <summary>
    /// The percentages follow from the chances below. "plain" adds 70% and 25% to 95%. "either"
    /// leaves 80% for the item after a 20% chance of a new animal. "several" has two draws at 50%,
    /// so at least one hits in 1 - 0.5² = 75%; with six animals there are twelve draws, and 1 -
    /// 0.5¹² gives 99.98%.
    /// </summary>
    [Theory]
    [InlineData("plain", 1, "1,000-1,500; 1 animal token; 1 item 95%", "Gold 100%; Animal tokens 100%; Common items 70%; Rare items 25%")]
    [InlineData("rich", 1, "1 item", "Rare items 90%; Legendary items 10%")]
    [InlineData("either", 1, "1 item: Rare items 80%; New animal 20%", "Rare items 80%; New animal 20%")]
    [InlineData("several", 1, "Up to 2 items: Rare items 75%", "Rare items 75%")]
    [InlineData("several", 6, "Up to 12 items: Rare items", "Rare items 99.98%")]
    public void Players_read_what_a_chest_can_hold_and_how_likely_that_is(string type, int animals, string summary, string odds)
    {
        foreach (var charId in new[] { "cat", "lion", "fox", "owl", "rat", "bat" }.Take(animals))
            CharacterRules.Earn(Account, charId, 1);

        // Replacing the item and chest configs keeps the expected texts independent of the game's
        // own balancing. This has to happen before the popup info is requested.
        Account.Config.ItemConfig.UpdateConfig(new ConfigItems { MaxLevel = 2, Items = { new ConfigItem { Key = "belt", Rarity = 1, CharAllowlist = { "cat" } }, new ConfigItem { Key = "boots", Rarity = 2, CharAllowlist = { "cat" } } } });
        Account.Config.ChestConfig.UpdateConfig(new ConfigChest
        {
            Groups =
            {
                ["default"] = new ConfigChestGroup
                {
                    Types_ =
                    {
                        ["plain"] = new ConfigChestType { CharMin = 1, Soft = { new ConfigChestCurrencyInterval { Min = 1000, Max = 1500 } }, ItemChances = { new ConfigChestItemsChance { CommonChance = 0.7f, RareChance = 0.25f } } },
                        ["rich"] = new ConfigChestType { ItemChances = { new ConfigChestItemsChance { RareChance = 0.9f, UniqueChance = 0.1f } } },
                        ["several"] = new ConfigChestType { ItemChances = { new ConfigChestItemsChance { RareChance = 0.5f }, new ConfigChestItemsChance { RareChance = 0.5f } } },
                        ["either"] = new ConfigChestType { NewCharChance = { 0.2f, 0.2f }, ItemChances = { new ConfigChestItemsChance { RareChance = 1 } } },
                    },
                },
            },
        });
        var info = Runtime.Get<MetagameCacheCollection>().ChestCache.GetChestPopupInfo(type, 1);

        Assert.Equal(summary, Write(ChestOdds.Summarize(info)));
        Assert.Equal(odds, Write(ChestOdds.List(info)));
    }

    /// <summary>
    /// Some chances have no percentage, as in "1 item"; trimming removes the space that would then
    /// be left at the end.
    /// </summary>
    private static string Write(IEnumerable<ChestChance> chances) => string.Join("; ", chances.Select(static chance => $"{chance.Name} {chance.Chance}".TrimEnd()));
}
