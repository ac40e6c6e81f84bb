using Game.Account.Routes;
using Protos;

namespace Game.Account.Clans;

/// <summary>Founds, finds, joins and manages clans.</summary>
[Routes("metagame.clanHandler")]
public interface IClans
{
    /// <summary>A clan has accepted the player's application, and the player is now a member.</summary>
    static readonly Push<DataClan> ApplicationApproved = new("metagame.clanHandler.applicationApproved");

    static readonly Push<DefaultArgs> RemovedFromClan = new("metagame.clanHandler.removedFromClan");

    static readonly Push<ClanMemberStatusPush> MemberStatusUpdated = new("metagame.clanHandler.memberStatusUpdated");

    [Refreshes] Task<GetClanAnswer> GetClan(DefaultArgs clanId);

    Task<ClanCreationAnswer> CreateClan(ClanCreationArgs args);

    /// <summary>Changes all of a clan's settings except its name.</summary>
    [RefusesByCode] Task<DefaultAnswer> UpdateClan(ClanCreationArgs args);

    Task<ClanApplicationAnswer> ApplyForClan(ClanApplicationArgs args);

    /// <remarks>Refuses with an error instead of a code, because the error's text tells whether the applicant has joined another clan.</remarks>
    Task<DefaultAnswer> ApproveApplication(DefaultArgs playerId);

    [RefusesByCode] Task<DefaultAnswer> DenyApplication(DefaultArgs playerId);

    [RefusesByCode] Task<DefaultAnswer> PromoteMember(DefaultArgs playerId);

    [RefusesByCode] Task<DefaultAnswer> DemoteMember(DefaultArgs playerId);

    /// <summary>Removes a member, or lets the player leave.</summary>
    Task<RemoveMemberAnswer> RemoveMember(DefaultArgs playerId);

    [ChangesNothing] Task<SearchClansAnswer> SearchClans(DefaultArgs name);

    [ChangesNothing] Task<SearchClansAnswer> RecommendClans(RecommendClansArgs args);

    [ChangesNothing] Task<GetClanRankingsAnswer> GetClanRankings(GetClanRankingsArgs args);

    [RefusesByCode] Task<DefaultAnswer> AuthorizeInChat();

    Task<DefaultAnswer> ChatMessagesSent(DefaultInt32Args count);
}
