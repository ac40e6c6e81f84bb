using Engine.Ui;
using Game.Account.Modes;
using Game.Metagame;
using Game.Metagame.Friends;
using Game.Platform.Texts;
using Game.Screens.Friends;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Teams;

/// <summary>The actions that a candidate's row offers, and the reasons why it offers none.</summary>
public enum JoinButtonState
{
    None,
    Invite,
    Invited,
    AskToJoin,
    FullTeam,
    Battling,
    OnYourTeam,

    /// <summary>Both players are in teams with others.</summary>
    AlreadyInATeam,
}

/// <summary>The row of a candidate: <c>&lt;TeamUpEnhancedCellView player="{this}" onInvite="Invite" onAsk="AskToJoin"/&gt;</c>.</summary>
public sealed partial class TeamUpEnhancedCellView : UiBehaviour
{
    private static readonly Color VacantColor = new(0.35f, 0.9f, 0.3f);
    private static readonly Color FullColor = new(0.72f, 0.68f, 0.85f);

    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial TeamInvitations Invitations { get; }

    [Part] private RectTransform _team = null!;

    [Bind] public partial MetagamePlayerStatus? Player { get; set; }

    [Field] public ObjectEvent OnInvite { get; private set; } = new();
    [Field] public ObjectEvent OnAsk { get; private set; } = new();

    [Bind] public string PlayerName => Player?.Name ?? "";
    [Bind] public int Trophies => Player?.Score ?? 0;
    [Bind] public int League => Player?.League ?? 0;

    /// <summary>The icon that says how the player knows the candidate.</summary>
    [Bind] public string Origin => Player == null ? "" : Caches.FriendsCache.GetFriendById(Player.PlayerID) != null ? "friends" : Caches.ClanCache.GetMemberById(Player.PlayerID) != null ? "clan" : "star";

    /// <summary>The size and capacity of the candidate's team, such as "2/3"; empty in modes for single players.</summary>
    [Bind] public string TeamText => Capacity > 1 ? $"{TeamSize}/{Capacity}" : "";

    [Bind] public Color TeamColor => TeamSize < Capacity ? VacantColor : FullColor;

    [Bind]
    public JoinButtonState State => Player switch
    {
        null => JoinButtonState.None,
        { OnlineStatus: OnlineStatus.Battle } => JoinButtonState.Battling,
        _ when Place is TeamMemberStatus.Ready or TeamMemberStatus.NotReady => JoinButtonState.OnYourTeam,
        _ when Place == TeamMemberStatus.Invited => JoinButtonState.Invited,
        _ when TeamSize > 1 && TeamSize >= Capacity => JoinButtonState.FullTeam,
        _ when TeamSize > 1 && Caches.TeamCache.ActualTeam.Size > 1 => JoinButtonState.AlreadyInATeam,
        _ when TeamSize > 1 => JoinButtonState.AskToJoin,
        _ => JoinButtonState.Invite,
    };

    [Bind] public bool CanInvite => State == JoinButtonState.Invite && !IsResting;
    [Bind] public bool CanAsk => State == JoinButtonState.FullTeam || (State == JoinButtonState.AskToJoin && !IsResting);
    [Bind] public bool HasRoom => State != JoinButtonState.FullTeam;
    [Bind] public PrimaryButtonType AskType => HasRoom ? PrimaryButtonType.Blue : PrimaryButtonType.DisabledFadedBlue;
    [Bind] public bool IsIdle => Player != null && !Invitations.IsInviting(Player.PlayerID);

    /// <summary>Whether the button is disabled for some seconds after the last request to the same candidate.</summary>
    [Bind] public bool IsResting => State is JoinButtonState.Invite or JoinButtonState.AskToJoin && TeamUpCooldownView.IsOnCooldown(Since);

    [Bind] public DateTime Since => Player?.CooldownStartTime ?? default;

    [Bind, TextKey]
    public string InfoKey => State switch
    {
        JoinButtonState.Invited => FriendBalloonStatus.KeyInvited,
        JoinButtonState.Battling => FriendBalloonStatus.KeyInMatch,
        JoinButtonState.OnYourTeam => "friend_in_your_team",
        JoinButtonState.AlreadyInATeam => "already_in_a_team",
        _ => "",
    };

    /// <summary>The candidate's status in the player's own team; null if not a member.</summary>
    private TeamMemberStatus? Place => Caches.TeamCache.ActualTeam.GetStatus(Player!.PlayerID);

    private int TeamSize => Math.Max(1, Player?.Team?.Members.Count ?? 1);

    /// <summary>The capacity of the candidate's team. It is cached, since rows are filled again and again while the player scrolls.</summary>
    [Bind] private partial int Capacity { get; set; } = 1;

    partial void OnPlayerChanged() => Capacity = Player?.Team is { } team ? TeamInfoPopupView.GetCapacity(team) : 1;

    [Handler] private void InviteIt() => OnInvite.Invoke();
    [Handler] private void AskIt() => OnAsk.Invoke();

    /// <summary>Shows the members of the candidate's team in a tooltip.</summary>
    [Handler]
    public void ShowTeam()
    {
        if (Player is { } player)
            TooltipView.Explain<TeamInfoPopupView>(_team, balloon => balloon.PlayerId = player.PlayerID, AnchorType.Right, autoClose: false);
    }
}

/// <summary>Counts down until the player may send another request to the same candidate: <c>&lt;TeamUpCooldownView since="{Since}"/&gt;</c>.</summary>
public sealed partial class TeamUpCooldownView : UiBehaviour
{
    private const double Duration = 15;

    [Part] private Image _disc = null!;

    /// <summary>The time of the last request, by the device's own clock.</summary>
    [Bind] public partial DateTime Since { get; set; }

    [Bind] public int Seconds => (int)Math.Ceiling(GetSecondsLeft(Since));

    public static bool IsOnCooldown(DateTime since) => GetSecondsLeft(since) > 0;

    protected override void LateUpdate() => _disc.FillAmount = (float)(GetSecondsLeft(Since) / Duration);

    /// <remarks>Candidates without a request are handled first, since reading the clock costs time.</remarks>
    private static double GetSecondsLeft(DateTime since) => since == default ? 0 : Math.Clamp((since - Runtime.Current.Time.LocalNow).TotalSeconds + Duration, 0, Duration);
}

/// <summary>The tooltip with the members of a team and its free places.</summary>
public sealed partial class TeamInfoPopupView : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Bind] public partial string PlayerId { get; set; } = "";

    /// <summary>The members. The server sends none for a player who is alone, who is then added here.</summary>
    [Bind]
    public IReadOnlyList<Protos.TeamMember> Members => Player is not { Team: { } team } player ? []
        : team.Members.Count > 0 ? [.. team.Members]
        : [new Protos.TeamMember { Name = player.Name, Score = player.Score }];

    [Bind] public GameModeType Mode => GameModeExtensions.GetModeFromString(Team?.GameMode ?? "");
    [Bind] public int Size => Members.Count;
    [Bind] public int Capacity => Team is { } team ? GetCapacity(team) : 0;
    [Bind] public string SeatsText => Capacity > Size ? Localize("team_seats_left", Capacity - Size) : Localize("error_team_full");

    private Protos.Team? Team => Player?.Team;

    private MetagamePlayerStatus? Player => Caches.PlayerStatusCache.PlayerStatusList.FirstOrDefault(player => player.PlayerID == PlayerId);

    /// <summary>Returns the capacity of a team. A mode that this version does not know counts as full.</summary>
    internal static int GetCapacity(Protos.Team team) =>
        Caches.Account.Config.GameModeConfig.GetGameMode(team.GameMode, MetagameGameModeConfig.SlotsAny) is { } mode ? (int)mode.TeamSize : Math.Max(1, team.Members.Count);

    /// <summary>Closes the tooltip when the team has changed to a mode for single players.</summary>
    protected override void LateUpdate()
    {
        if (Capacity <= 1 && GetComponentInParent<TooltipView>() is { Showing: true } balloon)
            balloon.Hide();
    }
}
