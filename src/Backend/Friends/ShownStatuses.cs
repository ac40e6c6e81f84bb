using Backend.Hosting;
using Backend.Players;
using Backend.Storage;
using Backend.Teams;
using Protos;

namespace Backend.Friends;

/// <summary>Cache of what players see of each other while they look for company: thousands ask for the same ones every few seconds.</summary>
/// <remarks>Many answers share one message, which nobody may change.</remarks>
internal sealed class ShownStatuses(World world)
{
    /// <summary>Trophies may be as old. Whatever else changes is told by <see cref="Forget"/>.</summary>
    private const int SecondsToKeep = 10;

    private readonly Presence _presence = world.Get<Presence>();
    private readonly Lineups _lineups = world.Get<Lineups>();
    private readonly Dictionary<string, (PlayerStatus Status, long MadeAt)> _statuses = [];

    /// <returns>None for whoever is not there.</returns>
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

    /// <summary>Without the code, by which anybody could join. Of a player who is alone, there is nothing else to tell.</summary>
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
