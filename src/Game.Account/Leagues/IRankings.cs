using Game.Account.Routes;
using Protos;

namespace Game.Account.Leagues;

/// <summary>Ranks players by their trophies, or by the trophies of one of their characters.</summary>
[Routes("metagame.rankingHandler")]
public interface IRankings
{
    /// <summary>The number of players on one page.</summary>
    const int PageSize = 100;

    /// <summary>Returns the best players of the world or of a country.</summary>
    [OffQueue, ChangesNothing, RefusesByCode] Task<GetTopAnswer> GetTop(GetTopArgs args);

    /// <summary>Ranks the given players only, such as a clan or friends.</summary>
    [OffQueue, ChangesNothing, RefusesByCode] Task<GetTopAnswer> GetMembers(GetRankingMemberArgs args);
}
