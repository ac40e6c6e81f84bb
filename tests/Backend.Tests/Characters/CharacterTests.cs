/*
 * Tests what players may do with their characters: upgrade them, pay reduced prices, and take
 * improvements into a match. The constructor sets up two characters, a small tree of upgrades and
 * one game mode. The tests send requests as a logged-in player and then read the wallet, the
 * inventory or the profile that a match receives. The last one collects requests for things not
 * owned or not affordable, all of which must be refused.
 */
using Game.Account.Characters;
using Game.Account.Connection;
using Game.Account.Items;
using Game.Account.Matches;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Account.Stickers;
using Protos;

namespace Backend.Tests.Characters;

public sealed class CharacterTests : ServerTest
{
    public CharacterTests()
    {
        // The cat comes first and is the character a new player starts with; the buffalo has to be
        // unlocked.
        Config.ConfigChars.Add([new ConfigCharacter { Id = "cat" }, new ConfigCharacter { Id = "buffalo" }]);
        Config.ConfigGameMode = new ConfigGameMode { Slots = { new GameModeSlot { Key = "solo", GameModes = { new DataGameMode { Key = "solo", TeamSize = 1, TotalTeams = 2 } } } } };
        // Parent names the level that must be reached before. Both 1.2 and 2.0 follow 1.1, which
        // costs 30 gold and raises the speed in water by one step.
        Config.ConfigCharUpgrade = new ConfigCharUpgrade
        {
            Levels =
            {
                new ConfigCharUpgradeLevel { Level = "1.0" },
                new ConfigCharUpgradeLevel { Level = "1.1", Parent = "1.0", GoldCost = 30, Prize = new ConfigCharUpgradePrize { Speed = "water" } },
                new ConfigCharUpgradeLevel { Level = "1.2", Parent = "1.1" },
                new ConfigCharUpgradeLevel { Level = "2.0", Parent = "1.1" },
            },
            WaterSpeedProgression = { 1.2f },
        };
    }

    [Fact]
    public async Task What_was_improved_in_the_tutorial_stays_better()
    {
        // Connects by hand because this login has to carry the progress made in the tutorial, and
        // so the player is also disposed by hand.
        var ann = await TestPlayer.Connect(Server);
        await ann.Login(tutorial: new SyncPlayerArgs { SelectedCharId = "cat", Trophies = 84 });
        Assert.Contains("1.1", Assert.Single(ann.Welcome.DataInventory.CharacterUpgrades).Upgrades.LevelsReached);
        Assert.Equal(84u, Assert.Single(ann.Welcome.DataInventory.Characters).Trophies);
        await ann.DisposeAsync();
    }

    [Fact]
    public async Task What_a_player_buys_for_his_starter_counts_in_his_next_match()
    {
        var ann = await Login();
        Assert.Equal("cat", ann.Welcome.DataInventory.SelectedCharId);
        Assert.Equal(0u, (await FindMatch(ann)).CharacterUpgrade.WaterSpeed);

        await ICharacters.Over(ann).UpgradeCharacterLevel(new CharacterUpgradeArgs { Id = "cat", Level = "1.1" });

        var profile = await FindMatch(ann);
        // One step was bought, and entry 0 of the progression is the factor 1.2 from the config,
        // so the match gets both the count and its effect.
        Assert.Equal(("cat", 1u, 1.2f), (profile.Char, profile.CharacterUpgrade.WaterSpeed, profile.CharacterUpgrade.GetWaterSpeedProgression(0)));
    }

    [Theory]
    [InlineData(-5, 10)]
    [InlineData(1, 10)]
    [InlineData(-60, 30)]
    public async Task Who_was_shown_a_lower_price_pays_no_more_although_it_has_just_ended_or_begins(int begins, int price)
    {
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["upgrade_mania"] = "true" } };
        var ann = await Login();
        await ann.Change(account =>
        {
            // Brings the wallet to exactly 100, whatever a new player starts with, so the balance
            // at the end shows the price.
            account.Wallet.EarnGold(100 - account.Wallet.Gold);
            var (start, end) = begins > 0 ? (Now + begins, Now + 100) : (Now - 100, Now + begins);
            account.Get<LiveopsPromos>().Replace(new LiveopsPromos
            {
                UpgradeManiaInstance = new UpgradeManiaSpec { StartTime = (ulong)start, EndTime = (ulong)end, CharDiscountsByLevel = { ["cat"] = new CharDiscountsSpec { Discounts = { 2 / 3f } } } },
            });
        });
        await ICharacters.Over(ann).UpgradeCharacterLevel(new CharacterUpgradeArgs { Id = "cat", Level = "1.1" });

        Assert.Equal(100 - price, await ann.Look(static account => account.Wallet.Gold));
        // The player hears that his data is outdated in the two cases with the lower price, and
        // must not hear it when he pays in full.
        Assert.Equal(price < 30, (await ann.Hear(ILogin.Outdated)).Count > 0);
    }

    [Fact]
    public async Task Nobody_gets_more_than_he_pays_for()
    {
        var ann = await Login();

        // With gold alone, a player cannot upgrade a missing animal, skip an upgrade, or buy a whole level.
        await ann.Change(static account => account.Wallet.EarnGold(1000));
        await Refuses(() => ICharacters.Over(ann).UpgradeCharacterLevel(new CharacterUpgradeArgs { Id = "buffalo", Level = "1.1" }));
        await Refuses(() => ICharacters.Over(ann).UpgradeCharacterLevel(new CharacterUpgradeArgs { Id = "cat", Level = "1.2" }));
        await Refuses(() => ICharacters.Over(ann).UpgradeCharacterAllLevel(new CharacterUpgradeAllArgs { Id = "cat", Level = "2.0" }));

        // Leaves 29 gold, one less than level 1.1 costs.
        await ann.Change(static account => account.Wallet.SpendGold(account.Wallet.Gold - 29));

        await Refuses(() => ICharacters.Over(ann).UpgradeCharacterLevel(new CharacterUpgradeArgs { Id = "cat", Level = "1.1" }));
        await Refuses(() => ICharacters.Over(ann).ChangeCharSkin(new ChangeSkinArgs { CharId = "cat", SkinId = 1 }));
        await Refuses(() => ICharacters.Over(ann).UnlockCharacter(new DefaultArgs { Parameter = "buffalo" }));

        await Refuses(() => IPlayers.Over(ann).ChangeChar(new DefaultArgs { Parameter = "buffalo" }));
        await Refuses(() => IPlayerItems.Over(ann).SwapLoadoutItems(new SwapLoadoutItemsArgs { LoadoutId = "cat", CharKey = "cat", ToItemKey = "trophy_belt" }));
        await Refuses(() => IStickers.Over(ann).SwapStickers(new SwapStickersArgs { CharID = "cat", FromStickerKey = "default_type0", ToStickerKey = "cat_skin0_type0" }));
        // Weapon points that this character, still on its first level, has not earned.
        var points = new WeaponUpgrade { WeaponId = "bow_focus_shot", Damage = 9, Skills = { ["range"] = 5 } };
        await Refuses(() => ICharacters.Over(ann).UpdateWeaponPoints(new UpdateWeaponPointsArgs { Id = "cat", WeaponUpgrades = { points } }));

        // A refusal must leave nothing half done: the 29 gold are still there, and no upgrade was
        // recorded.
        Assert.Equal(29, await ann.Look(static account => account.Wallet.Gold));
        Assert.Empty(await ann.Look(static account => account.Inventory.Data.CharacterUpgrades));
    }
}
