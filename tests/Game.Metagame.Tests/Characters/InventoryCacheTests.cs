using Game.Account.Characters;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Tests.Characters;

public sealed class InventoryCacheTests : CacheTest
{
    public InventoryCacheTests()
    {
        Config.ConfigChars.Add([new ConfigCharacter { Id = "cat", LeagueA = 2 }, new ConfigCharacter { Id = "frog", LeagueA = 1 }, new ConfigCharacter { Id = "owl", LeagueA = 3 }, new ConfigCharacter { Id = "bee", LeagueA = 1 }]);
        Config.ConfigCharUpgrade = new ConfigCharUpgrade { MaxLevel = 3, Levels = { Root("1.0", 0), Root("2.0", 10), Root("3.0", 30) } };
    }

    [Fact]
    public void Screens_follow_a_character_through_changes_and_logins()
    {
        Caches.InventoryCache.UpdateCache(new DataInventory { Characters = { Character("cat", 7) } });
        var cat = Caches.InventoryCache.GetMetagameCharacter("cat")!;
        var seen = new List<string>();
        using var reaction = new Reaction<string>(null, () => $"{cat.CurrentAmountOfTokens}/{cat.AmountOfTokensToUpgrade} {cat.IsReadyForAnUpgrade}", seen.Add);

        CharacterRules.Earn(Account, "cat", 5);
        Caches.InventoryCache.UpdateCache(new DataInventory { Characters = { Character("cat", 0, level: 1) } });

        Assert.Equal(["7/10 False", "12/10 True", "0/20 False"], seen);
        Assert.Equal(cat, Caches.InventoryCache.GetAllCharacters().Single());
    }

    [Fact]
    public void Tokens_improve_only_whom_the_player_has()
    {
        Caches.InventoryCache.UpdateCache(new DataInventory { Characters = { Character("cat", 7), new DataCharacter { Id = "owl", Treats = 3 } } });
        Assert.Equal([true, false, false], new[] { "cat", "owl", "bee" }.Select(charId => Caches.InventoryCache.GetUpgradable(new Reward { Category = RewardCategory.Character, Type = charId, Amount = 5 }) != null));
    }

    [Fact]
    public void What_was_just_bought_is_news_for_three_seconds()
    {
        Caches.InventoryCache.UpdateCache(new DataInventory { Characters = { Character("cat", 7) } });
        var upgrade = Caches.InventoryCache.GetCharacterUpgrade("cat");
        var seen = new List<string>();
        using var reaction = new Reaction<string>(null, () => Caches.InventoryCache.GetRecentUpgrade("cat").LevelReached, seen.Add);

        Caches.InventoryCache.UpdateCharacterUpgrade("cat", new CharacterUpgradeAnswer { CharUpgrade = upgrade, LoadoutSize = 2 }, "1.1", ["1.2"]);
        Wait(2);
        Assert.Equal(["1.2"], Caches.InventoryCache.GetRecentUpgrade("cat").LevelsUnlocked);
        Wait(1);

        Assert.Equal(["", "1.1", ""], seen);
        Assert.Equal(2, Caches.InventoryCache.GetMetagameCharacter("cat")!.LoadoutSize);
    }

    [Fact]
    public void Menus_show_first_what_the_player_plays_and_has()
    {
        Caches.InventoryCache.UpdateCache(new DataInventory { SelectedCharId = "frog", Characters = { Character("cat", 0, trophies: 50), Character("frog", 0, trophies: 20), new DataCharacter { Id = "owl", Treats = 3 } } });

        Assert.Equal(["frog", "cat", "bee", "owl"], Sort(null, selectedFirst: true, foundFirst: true));
        Assert.Equal(["bee", "cat", "frog", "owl"], Sort("bee", selectedFirst: false, foundFirst: false));

        IEnumerable<string> Sort(string? first, bool selectedFirst, bool foundFirst) =>
            Caches.InventoryCache.SortedCharacterObjects(["owl", "bee", "frog", "cat"], static charId => charId, first, selectedFirst, foundFirst);
    }

    [Fact]
    public void Starters_that_a_new_player_did_not_choose_wait_on_the_road_in_an_order_that_stays()
    {
        Caches.InventoryCache.UpdateCache(new DataInventory { Characters = { Character("gorilla", 0) } });
        Caches.InventoryCache.SetupInitialCharacter("cat");
        var order = (PlayerPreferences.CharacterFirst, PlayerPreferences.CharacterSecond, PlayerPreferences.CharacterThird);
        Assert.Equal(["buffalo", "cat", "gorilla"], new[] { order.CharacterFirst, order.CharacterSecond, order.CharacterThird }.Order());
        Assert.Equal("cat", order.CharacterFirst);
        Assert.True(Caches.InventoryCache.HasCharacter("cat"));

        Caches.InventoryCache.UpdateCache(new DataInventory { Characters = { Character("cat", 0) } });
        Assert.Equal(order, (PlayerPreferences.CharacterFirst, PlayerPreferences.CharacterSecond, PlayerPreferences.CharacterThird));
    }

    [Fact]
    public void A_new_title_is_celebrated_once()
    {
        Caches.InventoryCache.UpdateCache(new DataInventory { SelectedCharId = "cat", Characters = { Character("cat", 0) } });
        Assert.False(Caches.InventoryCache.HasReachedNewPrestigeTitle());
        CharacterRules.Find(Account, "cat")!.PrestigeTitle = PrestigeTitle.GrandMaster2;
        Assert.True(Caches.InventoryCache.HasReachedNewPrestigeTitle());

        PlayerPreferences.ReachedAPrestigeTitle();
        Caches.InventoryCache.SetupHasSeenPrestigeAnimations();
        Assert.False(Caches.InventoryCache.HasReachedNewPrestigeTitle());

        CharacterRules.Find(Account, "cat")!.PrestigeTitle = PrestigeTitle.None;
        Caches.InventoryCache.SetupHasSeenPrestigeAnimations();
        CharacterRules.Find(Account, "cat")!.PrestigeTitle = PrestigeTitle.GrandMaster1;
        Assert.True(Caches.InventoryCache.HasReachedNewPrestigeTitle());
    }

    [Fact]
    public void Rewards_of_the_mastery_road_wait_where_trophies_have_reached_them()
    {
        Config.ConfigTrophyRoad = new ConfigTrophyRoad { CharSteps = { new[] { 20u, 50u }.Select(static trophies => new ConfigTrophyRoadStep { Trophies = trophies, Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft" } } }) } };
        Caches.InventoryCache.UpdateCache(new DataInventory { Characters = { Character("cat", 0, trophies: 60), Character("frog", 0, trophies: 30), Character("owl", 0, trophies: 10) } });
        CharacterRules.Find(Account, "cat")!.TrophyRoadScore = 20;

        Assert.Equal(["frog", "cat"], Caches.InventoryCache.GetAllRewardsToCollect());
        Assert.Equal([false, true, false], Enumerable.Range(0, 3).Select(index => Caches.InventoryCache.IsCharacterRewardCollectible("cat", index)));
    }

    private static ConfigCharUpgradeLevel Root(string level, uint tokens) => new() { Level = level, PowerUnitsCost = tokens };

    private static DataCharacter Character(string id, uint tokens, uint level = 0, uint trophies = 0) => new() { Id = id, Amount = tokens, Level = level, Trophies = trophies, IsUnlocked = true };
}
