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
using TeamMember = Game.Metagame.Teams.TeamMember;

namespace Game.Screens.Teams;

/// <summary>Tells the player when others join or leave the team, and reports changes of its mode to analytics.</summary>
[Listens]
internal sealed partial class TeamNews : IDisposable
{
    /// <summary>Seconds that a message stays.</summary>
    private const double SecondsToRead = 2;

    [Dependency] private partial MetagameTeamCache Team { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    /// <summary>The messages that wait to be shown, by the id of the player who has come or gone.</summary>
    private readonly OrderedDictionary<string, string> _news = [];

    private bool _isTelling;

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
        if (team.Id == before.Id)
        {
            Note("main_menu_warning_team_member_joined", team.GetMatesMissingIn(before));
            Note("main_menu_warning_team_member_left", before.GetMatesMissingIn(team));
            Tell().Forget();
        }

        if (cache.ActualGameMode is { TeamSize: > 1 } && team.TeamGameMode != before.TeamGameMode && FindOrigin() is { } origin)
            Analytics.Send(new GameModeChange(before.TeamGameMode, team.TeamGameMode, origin));

        string? FindOrigin() => team.Me switch
        {
            // Players who have created another team themselves have also chosen its mode.
            { IsTeamOwner: true } => team.Id != before.Id && before.Me is { IsTeamOwner: false } ? "disbanded" : null,
            _ => "socialInvite",
        };
    }

    private void Note(string key, IEnumerable<TeamMember> mates)
    {
        foreach (var mate in mates)
        {
            // A mate who is back, or gone again, before the last message was shown needs none.
            // All messages about a restless player together would last into the match.
            if (!_news.Remove(mate.Id))
                _news.Add(mate.Id, Localize(key, AnnouncementItemFactory.Plain(mate.Name)));
        }
    }

    /// <summary>Shows one message after the other. Several players may have left during a match, or together.</summary>
    private async Task Tell()
    {
        if (_isTelling)
            return;

        _isTelling = true;
        while (_news.Count > 0)
        {
            Wireframe.ShowLocalizedMessage(_news.GetAt(0).Value, ToastMessageType.Warning);
            _news.RemoveAt(0);
            await GameTask.Delay(SecondsToRead);
        }

        _isTelling = false;
    }
}
