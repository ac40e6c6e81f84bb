using Protos;

namespace Game.Metagame.Friends;

/// <summary>The status of another player.</summary>
/// <param name="CooldownStartTime">When this player last invited the other one, or
/// asked to join; in the device's local time. The default date if never.</param>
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

    /// <summary>The player's status in their own team.</summary>
    public TeamMemberStatus? TeamMemberStatus => Team?.Members.LastOrDefault(member => member.Id == PlayerID)?.Status;
}
