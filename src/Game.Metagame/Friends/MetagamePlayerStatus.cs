using Protos;

namespace Game.Metagame.Friends;

/// <summary>What another player is doing.</summary>
/// <param name="CooldownStartTime">When the player last wanted him in a team, by the device's own clock; the first of all dates if never.</param>
public sealed record MetagamePlayerStatus(PlayerStatus Data, DateTime CooldownStartTime)
{
    public string PlayerID => Data.PlayerID;
    public string Name => Data.Name;
    public int League => Data.League;
    public int Score => Data.Score;
    public string Locale => Data.Locale;
    public OnlineStatus OnlineStatus => Data.OnlineStatus;
    public Protos.Team? Team => Data.Team;
    public DateTime LastUpdate => DateTimeOffset.FromUnixTimeSeconds(Data.LastUpdate).UtcDateTime;

    /// <summary>How he stands in his own team.</summary>
    public TeamMemberStatus? TeamMemberStatus => Team?.Members.LastOrDefault(member => member.Id == PlayerID)?.Status;
}
