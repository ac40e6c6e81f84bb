using Game.Account.Characters;
using Game.Metagame.Chests;
using Protos;

namespace Game.Metagame.Tests.Chests;

public sealed class ChestTextsTests : CacheTest
{
    public ChestTextsTests()
    {
        TextsIn("en");
        Config.ConfigChars.Add(new ConfigCharacter { Id = "cat" });
        Config.ConfigItems = new ConfigItems { MaxLevel = 2, Items = { new ConfigItem { Key = "belt", Rarity = 1, CharAllowlist = { "cat" } }, new ConfigItem { Key = "boots", Rarity = 2, CharAllowlist = { "cat" } } } };
        Config.ConfigChest = new ConfigChest
        {
            Groups =
            {
                ["default"] = new ConfigChestGroup
                {
                    Types_ =
                    {
                        ["plain"] = new ConfigChestType { CharMin = 1, Soft = { new ConfigChestCurrencyInterval { Min = 1000, Max = 1500 } }, ItemChances = { new ConfigChestItemsChance { CommonChance = 0.7f, RareChance = 0.25f } } },
                        ["rich"] = new ConfigChestType { ItemChances = { new ConfigChestItemsChance { RareChance = 0.9f, UniqueChance = 0.1f } } },
                    },
                },
            },
        };
        CharacterRules.Earn(Account, "cat", 1);
    }

    [Fact]
    public void Players_read_what_a_chest_can_hold()
    {
        var (plain, rich) = (Caches.ChestCache.GetChestPopupInfo("plain", 1), Caches.ChestCache.GetChestPopupInfo("rich", 1));

        Assert.Equal("1,000-1,500", plain.CoinsRange);
        Assert.Null(plain.GetChanceOfAtleastOneUnique());
        Assert.Equal("10% chance of at least one legendary item", rich.GetChanceOfAtleastOneUnique());
    }
}
