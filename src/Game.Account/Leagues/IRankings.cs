using Game.Account.Routes;
using Protos;

namespace Game.Account.Leagues;

/// <summary>Ranks players by their trophies, or by those of one of their characters.</summary>
[Routes("metagame.rankingHandler")]
public interface IRankings
{
    /// <summary>The most that is shown at once.</summary>
    const int PageSize = 100;

    /// <summary>The best of the world, or of a country.</summary>
    [OffQueue, ChangesNothing, RefusesByCode] Task<GetTopAnswer> GetTop(GetTopArgs args);

    /// <summary>How certain players compare, in a clan or among friends.</summary>
    [OffQueue, ChangesNothing, RefusesByCode] Task<GetTopAnswer> GetMembers(GetRankingMemberArgs args);
}
