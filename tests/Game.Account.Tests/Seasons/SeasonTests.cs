/*
 * Checks how SeasonRules carries an account from one season to the next, with times in seconds.
 * Join enters the running season, IsOver tells when it has ended, and End resets trophies and
 * opens the next one. What End returns is handed to TakeOver, which must bring a second account to
 * the same state. Create reads _config, so a test that changes the configuration must do so before
 * calling it.
 */
using Game.Account.Configuration;
using Game.Account.Seasons;
using Protos;

namespace Game.Account.Tests.Seasons;

public sealed class SeasonTests
{
    private const long Start = 1_000_000;
    private const int Week = 7 * 24 * 3600;

    /// <summary>
    /// The number of a league is its place in ConfigLeagues counted from 0, so league 2 begins at
    /// 1000 trophies.
    /// </summary>
    private readonly ConfigGameInfo _config = new()
    {
        ConfigSeason = new ConfigSeason { FirstSeasonTimestamp = (ulong)Start, SeasonDurationSeconds = Week, TrophyResetThreshold = 500 },
        ConfigLeagues = { new ConfigLeague(), new ConfigLeague { TrophiesMin = 100 }, new ConfigLeague { TrophiesMin = 1000, TrophiesThreshold = 50 } },
        ConfigPrestige = new ConfigPrestige { Tiers = { new PrestigeTier { Title = PrestigeTitle.GrandMaster1, ScoreToUnlock = 600 } } },
    };

    [Fact]
    public void A_season_takes_what_lies_above_the_threshold()
    {
        var account = Create();
        SeasonRules.Join(account, Start + 10);
        // The week runs from FirstSeasonTimestamp and not from the moment of joining, so Start +
        // Week is already over although the account joined at Start + 10.
        Assert.Equal((false, true), (SeasonRules.IsOver(account, Start + Week - 1), SeasonRules.IsOver(account, Start + Week)));

        SeasonRules.End(account, Start + Week);

        // Of the characters just the cat lies above 500 and falls from 750 to 500, so 1300 becomes
        // 500 + 500 + 50 = 1050. That still reaches the 1000 of league 2, and MaxTrophies keeps
        // the old best.
        Assert.Equal((1050u, 1050u, 1300u, 2u), (account.Player.Data.Trophies, account.Player.Data.SeasonMaxTrophies, account.Player.Data.MaxTrophies, account.Player.Data.League));
        Assert.Equal([(500u, 750u), (500u, 500u), (50u, 50u)], account.Inventory.Data.Characters.Select(static character => (character.Trophies, character.SeasonPreviousTrophies)));
        // The 500 trophies left are fewer than the 600 that the title needs.
        Assert.Equal(PrestigeTitle.None, account.Inventory.Data.Characters[0].PrestigeTitle);
        Assert.Equal((2u, 1u, (ulong)Start + 2 * Week), (account.Season.Data.CurrentSeasonId, account.Season.Data.LastAcknowledgedSeason, account.Season.Data.CurrentSeasonEndsAt));
    }

    [Fact]
    public void The_players_program_reaches_the_same_account()
    {
        var (server, client) = (Create(), Create());
        SeasonRules.Join(server, Start);
        // The clone keeps the accounts from sharing one message, which would make the comparison
        // of seasons pass by itself.
        client.Season.Replace(server.Season.Data.Clone());
        client.Inventory.Data.CharacterUpgrades.Add(new CharacterUpgrade { Id = "cat", GroundSpeed = 2, Upgrades = new Upgrade() });
        server.Inventory.Data.CharacterUpgrades.Add(new CharacterUpgrade { Id = "cat", GroundSpeed = 2, Upgrades = new Upgrade() });

        SeasonRules.TakeOver(client, SeasonRules.End(server, Start + 5 * Week));

        // Protobuf messages compare by value, so a field that TakeOver misses makes these fail.
        Assert.Equal(server.Player.Data, client.Player.Data);
        Assert.Equal(server.Inventory.Data, client.Inventory.Data);
        Assert.Equal(server.Season.Data, client.Season.Data);
    }

    [Fact]
    public void Without_a_length_there_are_no_seasons()
    {
        _config.ConfigSeason = null;
        var account = Create();
        SeasonRules.Join(account, Start);

        Assert.Equal((0u, false), (account.Season.Data.CurrentSeasonId, SeasonRules.IsOver(account, Start + 100 * Week)));
    }

    private PlayerAccount Create()
    {
        var account = new PlayerAccount(new MetagameConfigCollection(_config, now: 0));
        (account.Player.Data.Trophies, account.Player.Data.MaxTrophies, account.Player.Data.League) = (1300, 1300, 2);
        // The trophies of the three characters add up to the 1300 of the player.
        account.Inventory.Data.Characters.Add(new DataCharacter { Id = "cat", Trophies = 750, MaxTrophies = 800, PrestigeTitle = PrestigeTitle.GrandMaster1 });
        account.Inventory.Data.Characters.Add(new DataCharacter { Id = "bat", Trophies = 500, MaxTrophies = 500 });
        account.Inventory.Data.Characters.Add(new DataCharacter { Id = "rat", Trophies = 50, MaxTrophies = 60 });
        return account;
    }
}
