/*
 * Rolls a player's trophies, season maxima and season record over to a new ranked season, and
 * repeats the result on the client. IsOver tells whether End is due, since End does not check this
 * itself. End cuts the trophies and returns a SeasonReset read from the changed account, which
 * TakeOver writes into the client's copy. Join, End and TakeOver all go through Begin, so the
 * season's number, its end and the last seen season change together. Sections are edited in place,
 * so each edit must be followed by Touch.
 */
using Game.Account.Leagues;
using Game.Account.TrophyRoad;
using Protos;

namespace Game.Account.Seasons;

/// <summary>Moves players from one ranked season to the next.</summary>
public static class SeasonRules
{
    /// <summary>Adds a new player to the current season.</summary>
    public static void Join(PlayerAccount account, long now)
    {
        // Without a running season this is 0, which IsOver treats as nothing to end.
        var season = account.Config.SeasonConfig.GetSeasonAt(now);
        Begin(account, season, seen: season);
    }

    /// <summary>True if the player's season has ended and the next one has not been started for the player.</summary>
    public static bool IsOver(PlayerAccount account, long now) => account.Season.Data is { CurrentSeasonId: > 0 } season && (long)season.CurrentSeasonEndsAt <= now;

    /// <summary>Ends the player's season. Characters lose their trophies above the threshold. The
    /// season's highest trophies are reset too, unless unclaimed rewards depend on them.</summary>
    /// <returns>The changes, for the client.</returns>
    public static SeasonReset End(PlayerAccount account, long now)
    {
        var config = account.Config;
        var lost = 0L;
        // Must be read before the trophies change, because the season maximum set below depends on
        // the state at the season's end.
        var (player, waits) = (account.Player.Data, TrophyRoadRules.FindNextReward(account) != null);
        var best = Math.Max(player.Trophies, player.SeasonMaxTrophies);
        foreach (var character in account.Inventory.Data.Characters)
        {
            // With a threshold of 500, a character with 620 trophies keeps 500 and adds 120 to the
            // loss; one with 300 keeps all.
            var kept = Math.Min(character.Trophies, (uint)config.SeasonConfig.TrophyResetThreshold);
            lost += character.Trophies - kept;
            character.SeasonPreviousTrophies = character.Trophies;

            // Keep the old maximum while earned rewards are unclaimed.
            var maximum = TrophyRoadRules.FindNextReward(account, character) == null ? kept : Math.Max(character.Trophies, character.SeasonMaxTrophies);
            (character.Trophies, character.SeasonMaxTrophies, character.PrestigeTitle) = (kept, maximum, config.PrestigeConfig.GetTitleForScore((int)kept));
        }

        LeagueRules.ChangeTrophies(account, -(int)lost);
        // The total is read after the league change above; with a reward waiting, the higher value
        // from before the cut stays.
        player.SeasonMaxTrophies = waits ? best : player.Trophies;
        account.Inventory.Touch();
        // The season comes from the time, not from adding 1, so a player who missed several
        // seasons is cut once and lands in the current one. The last seen season is carried over
        // unchanged.
        Begin(account, config.SeasonConfig.GetSeasonAt(now), (int)account.Season.Data.LastAcknowledgedSeason);
        return Describe(account);
    }

    /// <summary>Applies the server's changes at the end of a season to the client's account.</summary>
    public static void TakeOver(PlayerAccount account, SeasonReset reset)
    {
        // Without the player's part nothing is applied, not even the characters.
        if (reset.Player is not { } news)
            return;

        var player = account.Player.Data;
        (player.Trophies, player.League) = ((uint)news.Score, (uint)news.League);
        (player.MaxTrophies, player.SeasonMaxTrophies) = ((uint)Math.Max(news.Score, news.MaxScore), (uint)Math.Max(news.Score, news.SeasonMaxScore));
        account.Player.Touch();

        var inventory = account.Inventory.Data;
        foreach (var change in reset.Chars)
        {
            if (inventory.Characters.FirstOrDefault(character => character.Id == change.CharId) is not { } character)
                continue;

            (character.Trophies, character.TrophyRoadScore) = ((uint)change.Score, (uint)change.TrophyRoadScore);
            (character.MaxTrophies, character.SeasonMaxTrophies, character.SeasonPreviousTrophies) = ((uint)change.MaxScore, (uint)change.SeasonMaxScore, (uint)change.SeasonPreviousScore);
            // The message carries no title, so it is derived from the new score, as in End.
            character.PrestigeTitle = account.Config.PrestigeConfig.GetTitleForScore(change.Score);
            // An upgrade only replaces an entry with the same id; others are ignored.
            if (change.CharacterUpgrade is { } upgrade && IndexOf(inventory, upgrade.Id) is >= 0 and var index)
                inventory.CharacterUpgrades[index] = upgrade;
        }

        account.Inventory.Touch();
        if (reset.PlayerBattlePass is { } pass)
            account.BattlePassRoad.Replace(new DataBattlePassRoad { PlayerBattlePass = pass });

        // The season's number comes from the server, but its end is computed from the client's own
        // configuration.
        Begin(account, news.Season, news.SeasonSeen);
    }

    /// <summary>Marks the current season as seen.</summary>
    public static void See(PlayerAccount account)
    {
        account.Season.Data.LastAcknowledgedSeason = account.Season.Data.CurrentSeasonId;
        account.Season.Touch();
    }

    /// <summary>
    /// Searches from the back and runs down to -1 if no entry has the id.
    /// </summary>
    private static int IndexOf(DataInventory inventory, string charId)
    {
        var index = inventory.CharacterUpgrades.Count - 1;
        while (index >= 0 && inventory.CharacterUpgrades[index].Id != charId)
            index--;

        return index;
    }

    /// <summary>
    /// Season 0 means none and gets the end 0. If seasons of 100 seconds start at 1000, season 3
    /// ends at 1300, the first second of season 4.
    /// </summary>
    private static void Begin(PlayerAccount account, int season, int seen)
    {
        var data = account.Season.Data;
        (data.CurrentSeasonId, data.LastAcknowledgedSeason) = ((uint)season, (uint)seen);
        data.CurrentSeasonEndsAt = season > 0 ? (ulong)account.Config.SeasonConfig.GetEnd(season) : 0;
        account.Season.Touch();
    }

    /// <summary>
    /// Must run after Begin, since it copies the new season from the account. It sets no upgrades
    /// or battle pass, so TakeOver leaves those alone.
    /// </summary>
    private static SeasonReset Describe(PlayerAccount account)
    {
        var (player, season) = (account.Player.Data, account.Season.Data);
        return new SeasonReset
        {
            Player = new PlayerSeasonReset
            {
                Season = (int)season.CurrentSeasonId,
                SeasonSeen = (int)season.LastAcknowledgedSeason,
                Score = (int)player.Trophies,
                MaxScore = (int)player.MaxTrophies,
                SeasonMaxScore = (int)player.SeasonMaxTrophies,
                League = (int)player.League,
            },
            Chars =
            {
                account.Inventory.Data.Characters.Select(static character => new CharacterSeasonReset
                {
                    CharId = character.Id,
                    Score = (int)character.Trophies,
                    MaxScore = (int)character.MaxTrophies,
                    TrophyRoadScore = (int)character.TrophyRoadScore,
                    SeasonMaxScore = (int)character.SeasonMaxTrophies,
                    SeasonPreviousScore = (int)character.SeasonPreviousTrophies,
                }),
            },
        };
    }
}
