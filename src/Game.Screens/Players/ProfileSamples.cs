/*
 * Fills a sample account and registers ready-made server answers, so that the profile and clan
 * screens can open without a real server. Furnish prepares the account and the answers, and
 * Describe builds the profile that one of them returns. Characters and loadouts both come from the
 * one Animals table, so their ids match.
 */
using Game.Account;
using Game.Account.Characters;
using Game.Account.Clans;
using Game.Account.Items;
using Game.Account.Routes;
using Game.Screens.Clans;
using Game.Screens.Loadouts;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Players;

/// <summary>The profile of a famous player, for screens that are opened on their own.</summary>
public static class ProfileSamples
{
    public const string Id = "5f3a91c2-famous";

    /// <summary>
    /// Ordered from the strongest to the weakest, with item lists from four entries down to none,
    /// so that full and empty loadouts both occur.
    /// </summary>
    private static readonly (string Id, uint Level, uint Trophies, PrestigeTitle Title, string[] Items)[] Animals =
    [
        ("rhino", 9, 2310, PrestigeTitle.GrandMaster4, ["leaf_cape", "lunch_box", "trophy_belt", "vampire_tooth"]),
        ("cat", 8, 1620, PrestigeTitle.GrandMaster3, ["coffee_mug", "leaf_cape", "gummy_vitamins"]),
        ("owl", 7, 980, PrestigeTitle.GrandMaster2, ["bush_goggles", "binoculars"]),
        ("lion", 6, 640, PrestigeTitle.GrandMaster1, ["lunch_box"]),
        ("penguin", 4, 333, PrestigeTitle.None, ["snorkel"]),
        ("frog", 2, 120, PrestigeTitle.None, []),
        ("gorilla", 1, 45, PrestigeTitle.None, []),
    ];

    public static void Furnish(PlayerAccount account)
    {
        // Runs before the id and name are set, so that "ann" and "Ann" stand whatever it puts
        // there.
        LoadoutSamples.Furnish(account);
        (account.Player.Data.Id, account.Player.Data.Name) = ("ann", "Ann");
        account.Player.Touch();
        account.Get<DataFeatureStatus>().Replace(new DataFeatureStatus { ReportButton = true });
        // The request is ignored, so whichever player is asked for, the same famous one is
        // returned. Describe runs when the answer is needed, not here.
        Runtime.Current.Get<SampleServer>().Answer("metagame.playerHandler.getMetagamePlayerProfile", static _ => new GetMetagamePlayerProfileAnswer { Code = QuenzaCodes.Ok, MetagamePlayerProfile = Describe() });
        Runtime.Current.Get<SampleServer>().Answer("metagame.clanHandler.getClan", static _ => ClanSamples.Describe());
    }

    /// <summary>
    /// The selected cat is not the strongest animal, so the hero differs from the first one listed.
    /// Rhino has an achieved instinct, cat only the open slot, and the others neither. LoadoutSize
    /// uses whole-number division and stops at 4: level 9 gives 5, cut to 4, level 4 gives 3, and
    /// level 1 gives 1.
    /// </summary>
    public static MetagamePlayerProfile Describe() => new()
    {
        Player = new Player { Id = Id, Name = "半糖奶茶", Score = 6048, MaxScore = 6312, League = 8, IsSubscriber = true, Roles = { "vip_gold", "content_creator" } },
        DataClan = new DataClan { Id = ClanSamples.Id, Name = "月光水獭", Badge = new ClanBadge { LeftColor = 7, RightColor = 6, Icon = 6 } },
        ClanRank = MetagameClanConfig.Officer,
        Stats = new PlayerStats { WinStreakMax = 11, CharStats = { ["rhino"] = new PlayerCharStats { MatchesPlayed = 640, MatchesWon = 212, Kills = 2904 } } },
        DataInventory = new DataInventory
        {
            SelectedCharId = "cat",
            Characters = { Animals.Select(static animal => new DataCharacter { Id = animal.Id, IsUnlocked = true, Level = animal.Level, Trophies = animal.Trophies, PrestigeTitle = animal.Title, LoadoutSize = Math.Min(4, animal.Level / 2 + 1) }) },
            CharacterUpgrades =
            {
                new CharacterUpgrade { Id = "rhino", PrimalInstinctUnlocked = true, AchievedPrimalInstincts = new AchievedPrimalInstincts { Keys = { "rhino_instinct" } } },
                new CharacterUpgrade { Id = "cat", PrimalInstinctUnlocked = true },
            },
        },
        DataLoadouts = new DataLoadouts { Loadouts = { Animals.Select(static animal => new DataLoadout { CharId = animal.Id, LoadoutId = animal.Id, ItemKeys = { animal.Items } }) } },
    };
}
