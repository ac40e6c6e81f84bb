using Game.Metagame.Clans;
using Game.Metagame.Friends;
using Protos;

namespace Game.Metagame.Teams;

/// <summary>A team, as seen by one of its members.</summary>
/// <param name="Data">The server's data. The id is empty if the player has no team.</param>
/// <param name="PlayerId">The id of the local player.</param>
public sealed record Team(Protos.Team Data, string PlayerId)
{
    /// <summary>The team's id, which is also the code for joining it.</summary>
    public string Id => Data.Id;

    public bool IsValid => Id.Length > 0;

    /// <summary>The members, including invited players. The leader is the first.</summary>
    public IReadOnlyList<TeamMember> Members => [.. Data.Members.Select(Describe)];

    public int Size => Data.Members.Count;

    public TeamMember? Me => GetTeamMember(PlayerId);

    public TeamMember? Owner => Members.FirstOrDefault();

    public IEnumerable<TeamMember> MembersWithoutMe => Members.Where(static member => !member.IsLocalPlayer);

    /// <summary>The key of the team's mode.</summary>
    public string TeamGameMode => Data.GameMode;

    /// <summary>The group of slots that contains the mode; null if the server has not sent it.</summary>
    public string? TeamGameModeSlotsGroup => Data.GameModeSlotsGroup is { Length: > 0 } group ? group : null;

    public bool IsAllowedToPlayGameMode(DataGameMode mode) => mode.TeamSize >= Size;

    public bool ContainsMemberWithId(string playerId) => GetTeamMember(playerId) != null;

    /// <summary>Finds a member; null if the player is not in the team. Allocates nothing in this case, as lists call this for each row.</summary>
    public TeamMember? GetTeamMember(string playerId)
    {
        for (var i = 0; i < Data.Members.Count; i++)
        {
            if (Data.Members[i].Id == playerId)
                return Describe(Data.Members[i]);
        }

        return null;
    }

    /// <summary>The status of a player in the team; null for other players.</summary>
    public TeamMemberStatus? GetStatus(string playerId)
    {
        // Lists call this for each row, so it avoids the allocation of an enumerator.
        for (var i = 0; i < Data.Members.Count; i++)
        {
            if (Data.Members[i].Id == playerId)
                return Data.Members[i].Status;
        }

        return null;
    }

    /// <summary>The other players who are in this team, but not in the given one. Invited players are in neither.</summary>
    public IEnumerable<TeamMember> GetMatesMissingIn(Team other) =>
        MembersWithoutMe.Where(mate => mate.Status != TeamMemberStatus.Invited && other.GetStatus(mate.Id) is null or TeamMemberStatus.Invited);

    public int GetNumberOfFriendsOnTeam(MetagameFriendsCache friends) => MembersWithoutMe.Count(member => friends.GetFriendById(member.Id) != null);

    public int GetNumberOfClanMembersOnTeam(MetagameClanCache clan) => MembersWithoutMe.Count(member => clan.GetMemberById(member.Id) != null);

    /// <summary>The number of members who are neither friends nor clan members of the player.</summary>
    public int GetNumberOfRecommendedPlayersOnTeam(MetagameFriendsCache friends, MetagameClanCache clan) =>
        MembersWithoutMe.Count(member => friends.GetFriendById(member.Id) == null && clan.GetMemberById(member.Id) == null);

    private TeamMember Describe(Protos.TeamMember member) => new(member, member.Id == Data.Members[0].Id, member.Id == PlayerId);
}

/// <summary>A member of a team.</summary>
/// <param name="ProtosTeamMember">The server's data.</param>
/// <param name="IsTeamOwner">True for the leader of the team.</param>
/// <param name="IsLocalPlayer">True for the player of this client.</param>
public sealed record TeamMember(Protos.TeamMember ProtosTeamMember, bool IsTeamOwner, bool IsLocalPlayer)
{
    public string Id => ProtosTeamMember.Id;
    public string Name => ProtosTeamMember.Name;
    public TeamMemberStatus Status => ProtosTeamMember.Status;
    public OnlineStatus OnlineStatus => ProtosTeamMember.OnlineStatus;

    /// <summary>The items of the member's character; empty if the server has not sent them.</summary>
    public DataLoadout ActiveCharLoadout => ProtosTeamMember.ActiveCharLoadout ?? new DataLoadout { CharId = ProtosTeamMember.ActiveChar };
}
