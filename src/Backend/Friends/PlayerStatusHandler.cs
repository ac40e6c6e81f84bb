using Backend.Hosting;
using Game.Account.Friends;
using Protos;

namespace Backend.Friends;

/// <summary>Recommends players for a team and reports players' status.</summary>
internal sealed class PlayerStatusHandler(Visit visit) : IPlayerStatuses, IPresencePart
{
    private const int MostAsked = 200;
    private const int MostRecommended = 10;

    /// <summary>The number of online players to choose from. Larger numbers would make a search slow.</summary>
    private const int Sample = 300;

    private const int MaxCandidates = 30;

    private readonly ShownStatuses _statuses = visit.Shared<ShownStatuses>();

    public async Task<GetPlayerStatusAnswer> GetPlayersStatus(GetPlayerStatusArgs args) => new() { PlayersStatus = { args.PlayerIDs.Distinct().Take(MostAsked).Select(Find).OfType<PlayerStatus>() } };

    public async Task<GetPlayerStatusAnswer> FindRecommendedPlayers()
    {
        string[] there = [.. visit.Transaction.World.Sessions.PlayerIds];
        if (there.Length > Sample)
            there = visit.Random.GetItems(there, Sample);

        // The client shows only players of the same league and language. Those with the nearest trophies come first.
        var player = visit.Account.Player.Data;
        var friends = new FriendBook(visit.Transaction).FindFriends(player.Id);
        return new GetPlayerStatusAnswer
        {
            PlayersStatus =
            {
                there.Distinct().Except([player.Id, .. friends])
                    .Select(Find).OfType<PlayerStatus>()
                    .Where(other => other.OnlineStatus == OnlineStatus.Online && other.Team is { Members.Count: 0 } && other.League == player.League && other.Locale == player.Locale)
                    .Take(MaxCandidates)
                    .OrderBy(other => Math.Abs(other.Score - (int)player.Trophies))
                    .Take(MostRecommended),
            },
        };
    }

    /// <summary>Drops the cached status when the player's or the team's status has changed.</summary>
    public void Show() => _statuses.Forget(visit.Player.Id);

    private PlayerStatus? Find(string playerId) => _statuses.Find(playerId, visit.Transaction);
}
