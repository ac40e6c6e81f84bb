using Game.Metagame.Clans;
using Game.Metagame.Friends;
using Protos;

namespace Game.Metagame.Teams;

/// <summary>The players who go into matches together, as one of them sees it.</summary>
/// <param name="Data">What the server says of them; without an id the player has no team.</param>
/// <param name="PlayerId">Who looks.</param>
public sealed record Team(Protos.Team Data, string PlayerId)
{
    /// <summary>The code by which others join.</summary>
    public string Id => Data.Id;

    public bool IsValid => Id.Length > 0;

    /// <summary>The leader first, and the invited too.</summary>
    public IReadOnlyList<TeamMember> Members => [.. Data.Members.Select(Describe)];

    public int Size => Data.Members.Count;

    public TeamMember? Me => GetTeamMember(PlayerId);

    public TeamMember? Owner => Members.FirstOrDefault();

    public IEnumerable<TeamMember> MembersWithoutMe => Members.Where(static member => !member.IsLocalPlayer);

    /// <summary>The key of what they play.</summary>
    public string TeamGameMode => Data.GameMode;

    /// <summary>The slots among which the mode is; none when the server does not say.</summary>
    public string? TeamGameModeSlotsGroup => Data.GameModeSlotsGroup is { Length: > 0 } group ? group : null;

    public bool IsAllowedToPlayGameMode(DataGameMode mode) => mode.TeamSize >= Size;

    public bool ContainsMemberWithId(string playerId) => GetTeamMember(playerId) != null;

    /// <summary>Rows of lists ask for each player whether he is in the team, most of whom are not.</summary>
    public TeamMember? GetTeamMember(string playerId)
    {
        for (var i = 0; i < Data.Members.Count; i++)
        {
            if (Data.Members[i].Id == playerId)
                return Describe(Data.Members[i]);
        }

        return null;
    }

    /// <summary>How somebody stands in the team; none for others.</summary>
    public TeamMemberStatus? GetStatus(string playerId)
    {
        // Lists ask this for each row that they show, and an enumerator would be garbage.
        for (var i = 0; i < Data.Members.Count; i++)
        {
            if (Data.Members[i].Id == playerId)
                return Data.Members[i].Status;
        }

        return null;
    }

    public int GetNumberOfFriendsOnTeam(MetagameFriendsCache friends) => MembersWithoutMe.Count(member => friends.GetFriendById(member.Id) != null);

    public int GetNumberOfClanMembersOnTeam(MetagameClanCache clan) => MembersWithoutMe.Count(member => clan.GetMemberById(member.Id) != null);

    /// <summary>How many are neither friends nor in the clan.</summary>
    public int GetNumberOfRecommendedPlayersOnTeam(MetagameFriendsCache friends, MetagameClanCache clan) =>
        MembersWithoutMe.Count(member => friends.GetFriendById(member.Id) == null && clan.GetMemberById(member.Id) == null);

    private TeamMember Describe(Protos.TeamMember member) => new(member, member.Id == Data.Members[0].Id, member.Id == PlayerId);
}

/// <summary>One of a team.</summary>
/// <param name="ProtosTeamMember">What the server says of him.</param>
/// <param name="IsTeamOwner">He leads the team.</param>
/// <param name="IsLocalPlayer">He is who looks.</param>
public sealed record TeamMember(Protos.TeamMember ProtosTeamMember, bool IsTeamOwner, bool IsLocalPlayer)
{
    public string Id => ProtosTeamMember.Id;
    public string Name => ProtosTeamMember.Name;
    public TeamMemberStatus Status => ProtosTeamMember.Status;
    public OnlineStatus OnlineStatus => ProtosTeamMember.OnlineStatus;

    /// <summary>The items of his character; none when the server does not say.</summary>
    public DataLoadout ActiveCharLoadout => ProtosTeamMember.ActiveCharLoadout ?? new DataLoadout { CharId = ProtosTeamMember.ActiveChar };
}
