using Engine.Ui;
using Game.Account.Modes;
using Game.Account.Routes;
using Game.Account.Teams;
using Game.Metagame.Modes;
using Game.Metagame.Players;
using Game.Metagame.Teams;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Modes;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Teams;

/// <summary>Lets a player type the code of a team that he wants to join, and closes once he has company.</summary>
[Screen]
public sealed partial class EnterTeamCodeViewController : PopupController<EnterTeamCodePopup>
{
    [Dependency] private partial ITeams Teams { get; }
    [Dependency] private partial MetagameTeamCache Team { get; }
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial GameModeSchedule Schedule { get; }

    private static readonly GameModeType[] TeamModes = [GameModeType.Duo, GameModeType.Trio];

    private readonly GameModeChoice _choice = new("EnterTeamCodeView");
    private bool _isLeaving;

    /// <summary>What the player has typed.</summary>
    [Bind] public partial string Code { get; set; } = "";

    /// <summary>By this code others come to him; none while he plays something for which he needs nobody.</summary>
    [Bind] public string OwnCode => Team.ActualGameMode is { TeamSize: > 1 } ? Team.ActualTeam.Id.ToUpperInvariant() : "";

    /// <summary>He could play something for which others can join him.</summary>
    [Bind] public bool CanOpenTeam => OwnCode.Length == 0 && OpenModes.Any();

    [Bind, TextKey] public string EnterKey => OwnCode.Length > 0 || CanOpenTeam ? "team_code_enter" : "team_code_enter_only";

    /// <summary>What he can play with others now.</summary>
    private IEnumerable<MetagameGameModeSlot> OpenModes => TeamModes.Select(Schedule.FindOpen).OfType<MetagameGameModeSlot>();

    /// <summary>The player has joined a team.</summary>
    public bool IsSuccessful { get; private set; }

    /// <summary>And did so by its code.</summary>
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

    [Handler] private void OpenTeam() => ChooseMode().Forget();

    /// <summary>Where there is only one way to play together, there is nothing to ask.</summary>
    private async Task ChooseMode()
    {
        MetagameGameModeSlot[] open = [.. OpenModes];
        if ((open is [var only] ? only : (await Present<SelectGameModeViewController>(TeamModes))?.Chosen) is { } mode)
            await _choice.Play(mode);
    }

    [Handler] private void Join() => Ask(Code.Trim().ToLowerInvariant()).Forget();

    private async Task Ask(string code)
    {
        try
        {
            await Teams.Join(new JoinTeamArgs { TeamId = code });
            Analytics.Send(new CodeUsed("TeamCode", Player.League, Player.Trophies, Team.ActualTeam is { IsValid: true, Id: var team } ? team : null));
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

    /// <summary>The answer and the news of the team arrive one after the other; whichever is first counts.</summary>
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

    /// <summary>The player has come to others, who have not asked for him.</summary>
    [AnalyticsEvent("TeamUpRequestSent")]
    private sealed record CodeUsed(
        string RequestType, int League, int PlayerTrophies, string? TeamId, bool IsFriend = false, bool IsClanMember = false, bool IsSuggested = false, string InviteeId = "", int InviteeTrophies = 0);

    [Sample] private static void Sample(Account.PlayerAccount account) => account.Get<Protos.Team>().Replace(new Protos.Team { Id = "k7m2q", GameMode = "trio", Members = { new Protos.TeamMember { Id = account.Player.Data.Id } } });
}
