using Game.Account.Modes;
using Game.Metagame.Teams;
using Game.Platform.Reporting;
using Game.Screens.Hud;
using Game.Screens.Modes;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Teams;

/// <summary>Tells the player when others join or leave the team, and reports changes of its mode to analytics.</summary>
internal sealed partial class TeamNews
{
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    private string _known = "";

    public void Follow(MetagameTeamCache cache)
    {
        var (team, before) = (cache.ActualTeam, cache.PreviousTeam);

        // The cache also notifies when the team has not changed, and each change should be told only once.
        var news = $"{team.Data}{before.Data}";
        if (news == _known || !team.IsValid || cache.ActualGameMode is not { TeamSize: > 1 })
            return;

        _known = news;
        var change = cache.HasTeamFormationChanges(out var member);
        if (change is TeamFormationChange.MemberJoined or TeamFormationChange.MemberLeft && member is { IsLocalPlayer: false, Status: not TeamMemberStatus.Invited })
        {
            var key = change == TeamFormationChange.MemberJoined ? "main_menu_warning_team_member_joined" : "main_menu_warning_team_member_left";
            Wireframe.ShowLocalizedMessage(Localize(key, AnnouncementItemFactory.Plain(member.Name)), ToastMessageType.Warning);
        }

        if (team.TeamGameMode != before.TeamGameMode && FindOrigin() is { } origin)
            Analytics.Send(new GameModeChange(before.TeamGameMode, team.TeamGameMode, origin));

        string? FindOrigin() => team.Me switch
        {
            // Players who have created another team themselves have also chosen its mode.
            { IsTeamOwner: true } => team.Id != before.Id && before.Me is { IsTeamOwner: false } ? "disbanded" : null,
            { Status: TeamMemberStatus.Invited } => null,
            _ => "socialInvite",
        };
    }
}
