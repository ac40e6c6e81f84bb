using Game.Account.Routes;
using Protos;

namespace Game.Account.Clans;

/// <summary>Brings players together in clans.</summary>
[Routes("metagame.clanHandler")]
public interface IClans
{
    /// <summary>The player is in a clan now that he had asked.</summary>
    static readonly Push<DataClan> ApplicationApproved = new("metagame.clanHandler.applicationApproved");

    static readonly Push<DefaultArgs> RemovedFromClan = new("metagame.clanHandler.removedFromClan");

    static readonly Push<ClanMemberStatusPush> MemberStatusUpdated = new("metagame.clanHandler.memberStatusUpdated");

    [Refreshes] Task<GetClanAnswer> GetClan(DefaultArgs clanId);

    Task<ClanCreationAnswer> CreateClan(ClanCreationArgs args);

    /// <summary>Changes everything but the name.</summary>
    [RefusesByCode] Task<DefaultAnswer> UpdateClan(ClanCreationArgs args);

    Task<ClanApplicationAnswer> ApplyForClan(ClanApplicationArgs args);

    /// <remarks>A refusal is an error, for its text says whether the applicant has found another clan.</remarks>
    Task<DefaultAnswer> ApproveApplication(DefaultArgs playerId);

    [RefusesByCode] Task<DefaultAnswer> DenyApplication(DefaultArgs playerId);

    [RefusesByCode] Task<DefaultAnswer> PromoteMember(DefaultArgs playerId);

    [RefusesByCode] Task<DefaultAnswer> DemoteMember(DefaultArgs playerId);

    /// <summary>Throws somebody out, or lets the player leave.</summary>
    Task<RemoveMemberAnswer> RemoveMember(DefaultArgs playerId);

    [ChangesNothing] Task<SearchClansAnswer> SearchClans(DefaultArgs name);

    [ChangesNothing] Task<SearchClansAnswer> RecommendClans(RecommendClansArgs args);

    [ChangesNothing] Task<GetClanRankingsAnswer> GetClanRankings(GetClanRankingsArgs args);

    [RefusesByCode] Task<DefaultAnswer> AuthorizeInChat();

    Task<DefaultAnswer> ChatMessagesSent(DefaultInt32Args count);
}
