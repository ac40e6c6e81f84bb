using System.Globalization;
using Game.Account;
using Game.Account.Configuration;
using Game.Account.Players;
using Protos;

namespace Game.Metagame.Players;

/// <summary>The public profile of a player.</summary>
public sealed class MetagamePlayerProfile
{
    private readonly Protos.MetagamePlayerProfile _data;

    public MetagamePlayerProfile(Protos.MetagamePlayerProfile data, MetagameConfigCollection config)
    {
        _data = data;
        Account = new PlayerAccount(config);
        Account.Inventory.Replace(data.DataInventory);
        Account.Loadouts.Replace(data.DataLoadouts);
    }

    /// <summary>The player's characters and loadouts, as an account to which the usual rules can be applied.</summary>
    public PlayerAccount Account { get; }

    public string Id => _data.Player.Id;
    public string Name => _data.Player.Name;
    public string DisplayId => PlayerIds.DisplayablePlayerId(Id);
    public int League => _data.Player.League;
    public int Trophies => _data.Player.Score;
    public bool IsSubscriber => _data.Player.IsSubscriber;
    public IReadOnlyList<string> Roles => _data.Player.Roles;

    /// <summary>The player's clan; null if there is none.</summary>
    public DataClan? Clan => _data.DataClan;

    public string ClanPlayerRank => _data.ClanRank;

    /// <summary>The player's statistics in display order. The keys are those of their texts.</summary>
    public IReadOnlyList<PlayerStatistic> Stats
    {
        get
        {
            var (won, kills, favorite) = (_data.Stats ?? new PlayerStats()).GetCharStatsAggregate();
            return
            [
                new("stats_highest_trophies", Write(_data.Player.MaxScore)),
                new("stats_matches_won", Write(won)),
                new("stats_total_kills", Write(kills)),
                new("stats_favorite_animal", favorite == PlayerStatsRules.Nobody ? "" : Localize($"character_{favorite}")),
                new("stats_biggest_winstreak", Write((int)(_data.Stats?.WinStreakMax ?? 0))),
            ];
        }
    }

    public bool IsSamePlayer(string playerId) => Id == playerId;

    private static string Write(int number) => number.ToString("N0", CultureInfo.InvariantCulture);
}

/// <summary>One line of a player's statistics.</summary>
public sealed record PlayerStatistic(string Key, string Value);
