using Game.Account.Friends;
using Protos;

namespace Game.Metagame.Friends;

/// <summary>What the players around the player are doing.</summary>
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

    /// <summary>All whom the server has recommended since the program began.</summary>
    public IReadOnlySet<string> TempRecommendedPlayersIDs => _recommended;

    /// <summary>Players from earlier matches whom the player may want in his team.</summary>
    public IReadOnlyDictionary<string, RecommendedPlayer> RecommendedPlayersOnPrefsDict { get; private set; } = new Dictionary<string, RecommendedPlayer>();

    /// <summary>Takes over an answer; whoever is missing in it is forgotten.</summary>
    public override void UpdateCache(GetPlayerStatusAnswer? data)
    {
        var known = Data.PlayersStatus.ToDictionary(static status => status.PlayerID);
        if (data == null || data.PlayersStatus.Count != known.Count || data.PlayersStatus.Any(status => !status.Equals(known.GetValueOrDefault(status.PlayerID))))
            base.UpdateCache(data);
    }

    /// <summary>Adds strangers, but no more than there is room for.</summary>
    public void AddRecommendedPlayersFound(GetPlayerStatusAnswer answer, int limit)
    {
        PlayerStatus[] found = [.. answer.PlayersStatus.Take(limit)];
        _recommended.UnionWith(found.Select(static status => status.PlayerID));
        UpdateCache(new GetPlayerStatusAnswer { PlayersStatus = { found.Concat(Data.PlayersStatus).DistinctBy(static status => status.PlayerID) } });
    }

    public void UpdateRecommendedPlayersCache(IEnumerable<RecommendedPlayer> players) => RecommendedPlayersOnPrefsDict = players.ToDictionary(static player => player.PlayerId);

    /// <summary>The player has just wanted somebody in a team.</summary>
    public void UpdateCooldownStartTime(string playerId)
    {
        if (Data.PlayersStatus.All(status => status.PlayerID != playerId))
            return;

        _cooldowns[playerId] = Runtime.Current.Time.LocalNow;
        NotifyObservers();
    }
}
