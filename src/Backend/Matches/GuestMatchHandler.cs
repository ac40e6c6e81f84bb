/*
 * Serves match servers from the guest matches in memory, without accounts or storage. A match
 * comes into being when its first guest enters, and disappears once it is finished and its last
 * player has left, in whichever order that happens. The methods contain no await, so they complete
 * while GuestServer holds its lock; one that really waited would touch the matches outside it.
 */
using Game.Account.Matches;
using Game.Account.Routes;
using Protos;

namespace Backend.Matches;

/// <summary>Answers match servers for guests: who may play, who else is expected, and how matches ended.</summary>
internal sealed class GuestMatchHandler(GuestMatches matches) : IPlayerRemote, IRoomRemote, IMatchRemote, IBotRemote
{
    public async Task<PlayerEnterAnswer> PlayerEnterRoom(PlayerEnterArgs args)
    {
        // An invalid pass or an unknown animal gets an answer without a profile, and nobody is
        // entered.
        if (GuestPass.Read(args.AccessToken) is not { } guest || guest.CreateProfile(matches.Config, bringsLuggage: true) is not { } profile)
            return new PlayerEnterAnswer();

        // Entering again replaces the guest's earlier entry, since players are stored by profile
        // id.
        matches.Enter(args.MatchId, new MatchPlayer
        {
            Profile = profile,
            AccessToken = args.AccessToken,
            TeamId = guest.PlayerId,
            TeamSize = 1,
            GameMode = matches.GameMode,
        });
        return new PlayerEnterAnswer { Profile = profile, TeamId = guest.PlayerId, TeamSize = 1, GameMode = matches.GameMode };
    }

    /// <summary>
    /// Leaves out those the match server already has; an unknown match gives an empty list.
    /// </summary>
    public async Task<GetMatchPlayersAnswer> GetMatchPlayers(GetMatchPlayersArgs args) =>
        new() { Players = { matches.GetPlayers(args.MatchId).Where(player => !args.PresentPlayerIds.Contains(player.Key)).Select(static player => player.Value) } };

    public async Task<ConfigGameInfo> GetGameConfig() => matches.Config;

    public async Task<OfferRoomAnswer> OfferRoom(DataRoom room) => new();

    public async Task<DefaultAnswer> WithdrawRoom(DefaultArgs matchId) => new();

    public async Task<DefaultAnswer> CreateMatch(DefaultArgs matchId) => Acknowledge(matches.Contains(matchId.Parameter));

    public async Task<DefaultAnswer> StartMatch(StartMatchArgs args) => Acknowledge(matches.Contains(args.MatchId));

    /// <summary>
    /// Succeeds once per match: a repeated report ends in NotFound, like one for an unknown match.
    /// </summary>
    public async Task<DefaultAnswer> FinishMatch(FinishMatchArgs args) => Acknowledge(matches.Finish(args.Match?.MatchId ?? ""));

    /// <summary>Takes each player's result once. A second report is a retry from a match server that did not receive the answer.</summary>
    public async Task<PlayerExitAnswer> PlayerExitRoom(PlayerExitArgs result)
    {
        // Does nothing if the player is no longer listed, so a retry gets the same answer.
        matches.Leave(result.MatchID, result.PlayerID);
        return new PlayerExitAnswer();
    }

    public async Task<GetPersistentBotsAnswer> GetBots(GetPersistentBotsArgs args) => new();

    private static DefaultAnswer Acknowledge(bool isKnown) => isKnown ? new DefaultAnswer() : throw new RequestException(QuenzaCodes.NotFound);
}
