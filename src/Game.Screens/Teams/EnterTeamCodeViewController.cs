using System.Numerics;
using Engine.Ui;
using Game.Account.Routes;
using Game.Account.Teams;
using Game.Metagame.Players;
using Game.Metagame.Teams;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Teams;

/// <summary>Lets a player join a team by typing its code. It closes once the player is in a team with others.</summary>
[Screen]
public sealed partial class EnterTeamCodeViewController : PopupController<EnterTeamCodePopup>
{
    [Dependency] private partial MetagameTeamClient Teams { get; }
    [Dependency] private partial MetagameTeamCache Team { get; }
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private bool _isLeaving;

    /// <summary>The text in the input field.</summary>
    [Bind] public partial string Code { get; set; } = "";

    [Bind] public TeamOpening Opening { get; } = new("EnterTeamCodeView");

    /// <summary>Shows the code of the player's own team. Off if the popup was opened from a screen that already shows it.</summary>
    [Bind] public partial bool ShowsOwn { get; set; } = true;

    [Bind] public string OwnCode => ShowsOwn ? Opening.Code : "";
    [Bind] public bool CanOpen => ShowsOwn && Opening.CanOpen;
    [Bind, TextKey] public string EnterKey => OwnCode.Length > 0 || CanOpen ? "team_code_enter" : "team_code_enter_only";
    [Bind] public Vector2 Size => new(900, OwnCode.Length > 0 || CanOpen ? 660 : 480);

    /// <summary>Whether the player is in a team with others.</summary>
    public bool IsSuccessful { get; private set; }

    /// <summary>Whether the player has joined the team by typing its code.</summary>
    public bool IsWithCode { get; private set; }

    protected override void Present()
    {
        base.Present();
        Team.AddCacheObserverCallback(OnTeamChanged);
    }

    protected override void Dismiss()
    {
        Team.RemoveObserverCallback(OnTeamChanged);
        base.Dismiss();
    }

    [Handler] private void OpenTeam() => Opening.Open().Forget();

    [Handler] private void CopyCode() => Opening.Copy();

    [Handler] private void Share() => Opening.Share();

    [Handler] private void Join() => Ask(Code.Trim().ToLowerInvariant()).Forget();

    private async Task Ask(string code)
    {
        try
        {
            await Teams.Join(code);
            Analytics.Send(new TeamUpRequestSent(nameof(TeamUpRequestType.TeamCode), Player.League, Player.Trophies, Team.ActualTeam is { IsValid: true, Id: var team } ? team : null));
            Leave(isWithCode: true);
        }
        catch (RequestException refusal)
        {
            Wireframe.ShowMessage(KeyOf(refusal), ToastMessageType.Error);
        }
    }

    private void OnTeamChanged(MetagameTeamCache team)
    {
        if (team.ActualTeam is { IsValid: true, Size: > 1 })
            Leave(isWithCode: false);
    }

    /// <summary>Closes the popup. The answer to the request and the update of the team arrive separately, and only the first one counts.</summary>
    private void Leave(bool isWithCode)
    {
        if (_isLeaving)
            return;

        (_isLeaving, IsSuccessful, IsWithCode) = (true, true, isWithCode);
        Close();
    }

    internal static string KeyOf(RequestException refusal) => refusal.Code switch
    {
        QuenzaCodes.PreconditionFailed when refusal.Message == "team already is full" => "error_team_full",
        QuenzaCodes.NotFound => "error_team_not_found",
        _ => "error_joining_team",
    };

    [Sample] private static void Sample(Account.PlayerAccount account) => account.Get<Protos.Team>().Replace(new Protos.Team { Id = "k7m2q", GameMode = "trio", Members = { new Protos.TeamMember { Id = account.Player.Data.Id } } });
}
