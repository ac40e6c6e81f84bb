using Backend.Hosting;
using Backend.Players;
using Backend.Storage;
using Backend.Teams;
using Protos;

namespace Backend.Friends;

/// <summary>Caches players' status for team recommendations: thousands of clients ask for the same players every few seconds.</summary>
/// <remarks>Several answers share one message, so nobody may change it.</remarks>
internal sealed class ShownStatuses(World world)
{
    /// <summary>The highest age of shown trophies. Other changes are announced by <see cref="Forget"/>.</summary>
    private const int SecondsToKeep = 10;

    private readonly Presence _presence = world.Get<Presence>();
    private readonly Lineups _lineups = world.Get<Lineups>();
    private readonly Dictionary<string, (PlayerStatus Status, long MadeAt)> _statuses = [];

    /// <returns>Null if the player is offline.</returns>
    public PlayerStatus? Find(string playerId, Transaction transaction)
    {
        if (_presence.Find(playerId) is OnlineStatus.Offline)
            return null;

        if (_statuses.TryGetValue(playerId, out var known) && transaction.Now < known.MadeAt + SecondsToKeep)
            return known.Status;

        if (transaction.Find(playerId) is not { } player)
            return null;

        var status = Describe(player, transaction);
        _statuses[playerId] = (status, transaction.Now);
        return status;
    }

    public void Forget(string playerId) => _statuses.Remove(playerId);

    private PlayerStatus Describe(Participant player, Transaction transaction)
    {
        var data = player.Account.Player.Data;
        return new PlayerStatus
        {
            PlayerID = player.Id,
            Name = data.Name,
            League = (int)data.League,
            Score = (int)data.Trophies,
            Locale = data.Locale,
            OnlineStatus = _presence.Find(player.Id),
            Team = _lineups.Find(player.Id) is { } lineup ? Describe(lineup, transaction) : null,
            LastUpdate = player.Account.Get<PlayerRecord>().Data.LastLogin,
        };
    }

    /// <summary>Describes a team without its code, which would let anybody join. For a player alone, only the game mode is given.</summary>
    private Team Describe(Lineup lineup, Transaction transaction) => lineup.Members.Count == 1 ? new Team { GameMode = lineup.Mode.Key } : new Team
    {
        Id = lineup.PublicId,
        GameMode = lineup.Mode.Key,
        Members =
        {
            lineup.Members.Select(transaction.Find).OfType<Participant>().Select(member => new TeamMember
            {
                Id = member.Id,
                Name = member.Account.Player.Data.Name,
                Score = (int)member.Account.Player.Data.Trophies,
                Status = lineup.GetStatus(member.Id),
                OnlineStatus = _presence.Find(member.Id),
            }),
        },
    };
}
