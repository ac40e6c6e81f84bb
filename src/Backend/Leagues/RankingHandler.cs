/*
 * Turns the stored trophies of Rankings into lists of player summaries with ranks. GetTop pages
 * through the best players, and GetMembers ranks just the players whose ids the client sends; both
 * build their entries with Add. The visiting player's entries are updated in Complete at login and
 * removed in Erase.
 */
using Backend.Hosting;
using Backend.Players;
using Game.Account.Leagues;
using Game.Account.Routes;
using Protos;

namespace Backend.Leagues;

/// <summary>Serves the rankings of players and characters.</summary>
internal sealed class RankingHandler(Visit visit) : IRankings, IArrival, IErasure
{
    /// <summary>
    /// Pages count from 0, so ten can be requested.
    /// </summary>
    private const int LastPage = 9;

    private readonly Rankings _rankings = new(visit.Database);

    public void Complete(AuthenticatePlayerAnswer answer) => _rankings.Update(visit.Account);

    public void Erase() => _rankings.Remove(visit.Player.Id);

    public async Task<GetTopAnswer> GetTop(GetTopArgs args)
    {
        if (args.Page is < 0 or > LastPage)
            throw new RequestException(QuenzaCodes.NotFound, "no such page");

        // The offset uses the full page size even if the client asks for fewer entries, so a
        // smaller PageSize shortens a page without shifting its start.
        var first = args.Page * IRankings.PageSize;
        var answer = new GetTopAnswer { PlayerPosition = FindPosition(args.Char, args.Locale) };
        foreach (var (playerId, trophies) in _rankings.FindBest(args.Char, args.Locale, first, Math.Clamp(args.PageSize, 1, IRankings.PageSize)))
            Add(answer, playerId, trophies, first);

        return answer;
    }

    public async Task<GetTopAnswer> GetMembers(GetRankingMemberArgs args)
    {
        var answer = new GetTopAnswer();
        // The limit applies before duplicates are removed, so repeated ids use up places. Players
        // without an entry have null trophies and are dropped below.
        var members = args.MembersIds.Take(IRankings.PageSize).Distinct().Select(id => (Id: id, Trophies: _rankings.FindTrophies(id, args.Char)));
        foreach (var (id, trophies) in members.Where(static member => member.Trophies != null).OrderByDescending(static member => member.Trophies).ToArray())
            Add(answer, id, trophies!.Value, first: 0);

        // The position is relative to the requested members, and stays unset if the visiting
        // player is not among them.
        if (answer.Ranking.FirstOrDefault(player => player.Id == visit.Player.Id) is { } self)
            answer.PlayerPosition = new PlayerPositionInRanking { Score = self.Score, Rank = self.Rank };

        return answer;
    }

    /// <summary>
    /// The rank follows from the entries added so far: with first at 100 and two entries present,
    /// the next gets 103. A player who cannot be found is skipped and leaves no gap.
    /// </summary>
    private void Add(GetTopAnswer answer, string playerId, int trophies, int first)
    {
        if (visit.Find(playerId) is not { } player)
            return;

        var summary = PlayerSummary.Describe(player.Account, visit.Now);
        (summary.Score, summary.Rank) = (trophies, first + answer.Ranking.Count + 1);
        answer.Ranking.Add(summary);
    }

    /// <summary>
    /// A position exists for the whole world or the player's own country; otherwise it is empty.
    /// FindPlace counts players with strictly more trophies, so equal players share a place here,
    /// although the list numbers them consecutively.
    /// </summary>
    private PlayerPositionInRanking FindPosition(string character, string country) =>
        _rankings.FindTrophies(visit.Player.Id, character) is { } trophies && (country.Length == 0 || country == visit.Account.Player.Data.Locale)
            ? new PlayerPositionInRanking { Score = trophies, Rank = _rankings.FindPlace(trophies, character, country) }
            : new PlayerPositionInRanking();
}
