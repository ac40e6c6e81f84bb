using Engine.Ui;
using Game.Metagame.Clans;
using Game.Metagame.Players;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Clans;

/// <summary>The members of the player's clan, those first who are online. A tap on a member opens the possible actions.</summary>
public sealed partial class ClanScreenMembersContent : UiBehaviour
{
    [Dependency] private static partial MetagameClanCache Clan { get; }
    [Dependency] private static partial MetagamePlayerCache Player { get; }

    /// <remarks>Copies, because the cache changes its members in place, and rows are only updated for another object.</remarks>
    [Bind]
    public IReadOnlyList<ClanMember> Members =>
    [
        .. Clan.ClanMembers
            .OrderBy(static member => member.Status == OnlineStatus.Offline)
            .ThenBy(static member => member.Id == Player.PublicId)
            .ThenByDescending(static member => member.Rank, StringComparer.Ordinal)
            .ThenBy(static member => member.Name, StringComparer.Ordinal)
            .Select(static member => member.Clone()),
    ];

    [Bind] public string Count => Localize("clan_members_online", Clan.GetTotalOnlineMembersCount(), Clan.ClanMembers.Count);

    [Handler]
    private void Meet(ClanMember member)
    {
        var row = Array.Find(GetComponentsInChildren<ClanMemberCellView>(), row => row.Member?.Id == member.Id);
        if (row.Exists())
            TooltipView.Explain<ClanMemberTooltipContent>(row.RectTransform, content => content.MemberId = member.Id, AnchorType.Left, autoClose: false);
    }
}

/// <summary>The actions for a clan member. They depend on the ranks of both players.</summary>
public sealed partial class ClanMemberTooltipContent : UiBehaviour
{
    [Dependency] private static partial MetagameClanCache Clan { get; }
    [Dependency] private static partial MetagamePlayerCache Player { get; }
    [Dependency] private static partial ClanMemberActions Actions { get; }

    [Bind] public partial string MemberId { get; set; } = "";

    [Bind] public bool CanInvite => Other is { Status: not OnlineStatus.Offline };
    [Bind] public bool CanPromote => Leads && Other is { IsOwner: false, IsOfficer: false };
    [Bind] public bool CanDemote => Clan.PlayerInfo.IsOwner && Other is { IsOfficer: true };
    [Bind] public bool CanRemove => Leads && Other is { IsOwner: false };

    /// <summary>The member; none for the player's own row, and after the member has left.</summary>
    private ClanMember? Other => MemberId == Player.PublicId ? null : Clan.GetMemberById(MemberId);

    private static bool Leads => Clan.PlayerInfo is { IsOwner: true } or { IsOfficer: true };

    [Handler] private void Invite() => Do(Actions.Invite);
    [Handler] private void Promote() => Do(Actions.Promote);
    [Handler] private void Demote() => Do(Actions.Demote);
    [Handler] private void Remove() => Do(Actions.Remove);

    [Handler]
    private void Meet()
    {
        GetComponentInParent<TooltipView>()!.Hide();
        Actions.Meet(MemberId);
    }

    private void Do(Func<ClanMember, Task> action)
    {
        GetComponentInParent<TooltipView>()!.Hide();
        if (Other is { } member)
            action(member).Forget();
    }
}
