using Game.Account.Friends;
using Protos;

namespace Game.Metagame.Friends;

/// <summary>The status of players whom the player may invite to a team.</summary>
public sealed class MetagamePlayerStatusCache(MetagameCacheCollection caches) : MetagameCache<MetagamePlayerStatusCache, GetPlayerStatusAnswer>(caches)
{
    private readonly Dictionary<string, DateTime> _cooldowns = [];
    private readonly HashSet<string> _recommended = [];

    public IReadOnlyList<MetagamePlayerStatus> PlayerStatusList
    {
        get
        {
            Changes.Read();
            return [.. Data.PlayersStatus.Select(status => new MetagamePlayerStatus(status, _cooldowns.GetValueOrDefault(status.PlayerID)))];
        }
    }

    /// <summary>The ids of all players whom the server has recommended since the start of the client.</summary>
    public IReadOnlySet<string> TempRecommendedPlayersIDs => _recommended;

    /// <summary>Players from earlier matches who are suggested for a team, by id.</summary>
    public IReadOnlyDictionary<string, RecommendedPlayer> RecommendedPlayersOnPrefsDict { get; private set; } = new Dictionary<string, RecommendedPlayer>();

    /// <summary>Replaces the list. Players missing in the answer are removed.</summary>
    public override void UpdateCache(GetPlayerStatusAnswer? data)
    {
        var known = Data.PlayersStatus.ToDictionary(static status => status.PlayerID);
        if (data == null || data.PlayersStatus.Count != known.Count || data.PlayersStatus.Any(status => !status.Equals(known.GetValueOrDefault(status.PlayerID))))
            base.UpdateCache(data);
    }

    /// <summary>Adds recommended players, up to a limit.</summary>
    public void AddRecommendedPlayersFound(GetPlayerStatusAnswer answer, int limit)
    {
        PlayerStatus[] found = [.. answer.PlayersStatus.Take(limit)];
        _recommended.UnionWith(found.Select(static status => status.PlayerID));
        UpdateCache(new GetPlayerStatusAnswer { PlayersStatus = { found.Concat(Data.PlayersStatus).DistinctBy(static status => status.PlayerID) } });
    }

    public void UpdateRecommendedPlayersCache(IEnumerable<RecommendedPlayer> players) => RecommendedPlayersOnPrefsDict = players.ToDictionary(static player => player.PlayerId);

    /// <summary>Starts the cooldown after which the player may contact this player again.</summary>
    public void UpdateCooldownStartTime(string playerId)
    {
        if (Data.PlayersStatus.All(status => status.PlayerID != playerId))
            return;

        _cooldowns[playerId] = Runtime.Current.Time.LocalNow;
        NotifyObservers();
    }
}
