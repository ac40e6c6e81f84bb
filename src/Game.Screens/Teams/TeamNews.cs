using Game.Account.Modes;
using Game.Metagame.Connection;
using Game.Metagame.Teams;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Hud;
using Game.Screens.Modes;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Teams;

/// <summary>Tells the player when others join or leave the team, and reports changes of its mode to analytics.</summary>
[Listens]
internal sealed partial class TeamNews : IDisposable
{
    [Dependency] private partial MetagameTeamCache Team { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    /// <summary>The team of which the player has been told.</summary>
    private Metagame.Teams.Team? _known;

    public TeamNews() => Team.AddCacheObserverCallback(Follow);

    public void Dispose() => Team.RemoveObserverCallback(Follow);

    private void Follow(MetagameTeamCache cache)
    {
        // What happens during a match is told after it.
        var team = cache.ActualTeam;
        if (!team.IsValid || team.Me?.Status == TeamMemberStatus.Invited || Session.InGameplay)
            return;

        var before = _known ?? cache.PreviousTeam;
        _known = team;

        // Whoever accepts an invitation was a member before, but only an invited one.
        var key = (cache.HasTeamFormationChanges(out var member, before), member?.Status) switch
        {
            (TeamFormationChange.MemberJoined, not TeamMemberStatus.Invited) or (TeamFormationChange.ChangedStatus, TeamMemberStatus.Invited) => "main_menu_warning_team_member_joined",
            (TeamFormationChange.MemberLeft, not TeamMemberStatus.Invited) => "main_menu_warning_team_member_left",
            _ => "",
        };
        if (key.Length > 0 && member is { IsLocalPlayer: false })
            Wireframe.ShowLocalizedMessage(Localize(key, AnnouncementItemFactory.Plain(member.Name)), ToastMessageType.Warning);

        if (cache.ActualGameMode is { TeamSize: > 1 } && team.TeamGameMode != before.TeamGameMode && FindOrigin() is { } origin)
            Analytics.Send(new GameModeChange(before.TeamGameMode, team.TeamGameMode, origin));

        string? FindOrigin() => team.Me switch
        {
            // Players who have created another team themselves have also chosen its mode.
            { IsTeamOwner: true } => team.Id != before.Id && before.Me is { IsTeamOwner: false } ? "disbanded" : null,
            _ => "socialInvite",
        };
    }
}
