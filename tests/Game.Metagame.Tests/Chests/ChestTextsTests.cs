using Game.Account.Characters;
using Game.Metagame.Chests;
using Protos;

namespace Game.Metagame.Tests.Chests;

public sealed class ChestTextsTests : CacheTest
{
    public ChestTextsTests()
    {
        TextsIn("en");
        Config.ConfigChars.Add([new ConfigCharacter { Id = "cat" }, new ConfigCharacter { Id = "owl" }]);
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
                        ["either"] = new ConfigChestType { NewCharChance = { 0.2f, 0.2f }, ItemChances = { new ConfigChestItemsChance { RareChance = 1 } } },
                    },
                },
            },
        };
        CharacterRules.Earn(Account, "cat", 1);
    }

    [Fact]
    public void Players_read_what_a_chest_can_hold()
    {
        var (plain, rich, either) = (Caches.ChestCache.GetChestPopupInfo("plain", 1), Caches.ChestCache.GetChestPopupInfo("rich", 1), Caches.ChestCache.GetChestPopupInfo("either", 1));

        Assert.Equal("1,000-1,500", plain.CoinsRange);
        Assert.Equal("Common items: 70.00% | Rare items: 25.00%", plain.DropRateText);
        Assert.Equal(("1 ANIMAL TOKEN", "Animal tokens: 100.00%"), plain.GetTokenChanceAmountAndDropRate());
        Assert.Equal(("1 ITEM POSSIBLE", "Common items: 70%", MetagameRarityType.Common), plain.GetItemChance());
        Assert.Equal(("More animals await in higher leagues", false), plain.GetCharacterChance());
        Assert.Equal(["Rare items: 90%", "Legendary items: 10%"], rich.GetItemsChance().Chances);
        Assert.Equal("10% chance of at least one legendary item", rich.GetChanceOfAtleastOneUnique());
        Assert.Equal(("1 item", "80.0%", MetagameRarityType.Rare), either.GetItemBesideCharacter());
        Assert.Equal(("New animal:\n20.00%", true), either.GetCharacterChance());
    }
}
