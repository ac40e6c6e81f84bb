using Backend.Hosting;
using Backend.Players;
using Backend.Storage;
using Backend.Teams;
using Game.Account.Friends;
using Protos;

namespace Backend.Friends;

/// <summary>Shows players who could be in a team with them.</summary>
internal sealed class PlayerStatusHandler(Visit visit) : IPlayerStatuses
{
    private const int MostAsked = 200;
    private const int MostRecommended = 10;

    /// <summary>Of so many who are there, those nearest to the player are recommended.</summary>
    private const int Sample = 60;

    private readonly TeamDesk _teams = new(visit.Transaction);

    private Presence Presence => visit.Shared<Presence>();

    public async Task<GetPlayerStatusAnswer> GetPlayersStatus(GetPlayerStatusArgs args) => Describe(args.PlayerIDs.Distinct().Take(MostAsked).Select(visit.Find).OfType<Participant>());

    public async Task<GetPlayerStatusAnswer> FindRecommendedPlayers()
    {
        var friends = new FriendBook(visit.Database).FindFriends(visit.Player.Id).ToHashSet();
        string[] there = [.. visit.Transaction.World.Sessions.PlayerIds];
        if (there.Length > Sample)
            there = visit.Random.GetItems(there, Sample);

        var trophies = (int)visit.Account.Player.Data.Trophies;
        return Describe(there.Distinct()
            .Where(playerId => playerId != visit.Player.Id && !friends.Contains(playerId) && Presence.Find(playerId) == OnlineStatus.Online && _teams.Lineups.Find(playerId) is { Members.Count: 1 })
            .Select(visit.Find)
            .OfType<Participant>()
            .OrderBy(player => Math.Abs((int)player.Account.Player.Data.Trophies - trophies))
            .Take(MostRecommended));
    }

    private GetPlayerStatusAnswer Describe(IEnumerable<Participant> players) => new() { PlayersStatus = { players.Select(Describe) } };

    private PlayerStatus Describe(Participant player)
    {
        var data = player.Account.Player.Data;
        return new PlayerStatus
        {
            PlayerID = player.Id,
            Name = data.Name,
            League = (int)data.League,
            Score = (int)data.Trophies,
            Locale = data.Locale,
            OnlineStatus = Presence.Find(player.Id),
            Team = _teams.Lineups.Find(player.Id) is { } lineup ? _teams.Describe(lineup, isPublic: true) : null,
            LastUpdate = player.Account.Get<PlayerRecord>().Data.LastLogin,
        };
    }
}
