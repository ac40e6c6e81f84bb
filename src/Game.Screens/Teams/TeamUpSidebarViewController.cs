using System.Numerics;
using Engine.Ui;
using Game.Account;
using Game.Metagame;
using Game.Metagame.Friends;
using Game.Platform.Preferences;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Teams;

/// <summary>A sidebar at home with the players who could join, and the code of the player's team.</summary>
[Screen]
public sealed partial class TeamUpSidebarViewController : ViewControllerImplementation<TeamUpSidebarView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial TeamInvitations Invitations { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private bool _isOpen;

    [Bind] public TeamUpCandidates Candidates { get; } = new();
    [Bind] public TeamOpening Opening { get; } = new("TeamUpSidebar");

    [Bind] public string CountText => Localize("team_up_count", Candidates.Players.Count);

    /// <summary>Whether the player receives invitations and requests of others.</summary>
    [Bind] public bool IsLooking => !PlayerPreferences.IsTeamUpDoNotDisturb;

    [Bind, TextKey] public string StatusKey => IsLooking ? "im_looking_for_team" : "do_not_disturb";

    [Bind] public string StatusIcon => IsLooking ? "friends" : "not_allowed";
    [Bind] public PanelLook? StatusLook => IsLooking ? ViewInstance.LookingLook : ViewInstance.RestingLook;

    /// <summary>Whether the player has not unlocked the modes for teams yet.</summary>
    [Bind] public bool IsLocked => !Caches.FriendsCache.IsGameModeUnlocked();

    /// <summary>Key of the text for an empty list. It speaks of the team's code only if the player has one.</summary>
    [Bind, TextKey] public string NobodyKey => Code.Length > 0 ? "team_up_nobody" : "team_up_nobody_yet";

    /// <summary>The team's code; empty while the modes for teams are locked.</summary>
    [Bind] public string Code => IsLocked ? "" : Opening.Code;

    [Bind] public PrimaryButtonType JoinType => IsLocked ? PrimaryButtonType.DisabledBlue : PrimaryButtonType.Blue;

    /// <summary>The text that says how to unlock the modes for teams.</summary>
    [Bind]
    public string Obstacle
    {
        get
        {
            var slot = Caches.Account.Config.GameModeConfig.FallbackTeamGameModeSlot(Caches.TeamCache.ActualTeamTeamGameModeSlotsGroup());
            Caches.UnlockedFeaturesCache.IsFeatureEnabled(slot?.Requirements?.FeatureUnlocked, out var trophies);
            var needed = Math.Max(trophies, slot?.MinTrophiesToUnlock ?? 0);
            return Caches.PlayerCache.SeasonMaxTrophies < needed ? Localize("game_mode_requirement_trophies", needed) : Localize("trophy_road_unlock_duo");
        }
    }

    protected override void Present()
    {
        base.Present();
        _isOpen = true;
        Candidates.Follow(() => _isOpen && ViewInstance.Exists()).Forget();
    }

    protected override void Dismiss()
    {
        _isOpen = false;
        base.Dismiss();
    }

    [Handler] private void Invite(MetagamePlayerStatus player) => Invitations.Invite(player).Forget();

    [Handler] private void AskToJoin(MetagamePlayerStatus player) => Invitations.AskToJoin(player).Forget();

    [Handler]
    private void ToggleStatus()
    {
        PlayerPreferences.IsTeamUpDoNotDisturb = IsLooking;

        // Shows requests that arrived while the player did not want any.
        if (IsLooking)
            Caches.TeamCache.NotifyObservers();
    }

    [Handler] private void CopyCode() => Opening.Copy();

    [Handler] private void Share() => Opening.Share();

    [Handler] private void OpenTeam() => Opening.Open().Forget();

    [Handler]
    private void EnterCode()
    {
        if (IsLocked)
            Wireframe.ShowLocalizedMessage(Obstacle, ToastMessageType.Warning);
        else
            Join().Forget();
    }

    /// <summary>Opens the popup for another team's code, and closes the sidebar if the player has joined one.</summary>
    private async Task Join()
    {
        if (await Present<EnterTeamCodeViewController>(setup: static popup => popup.ShowsOwn = false) is { IsSuccessful: true } && ViewInstance.Exists())
            Close();
    }

    [Sample] private static void Sample(PlayerAccount account) => TeamSamples.Furnish(account);
}

/// <summary>The sidebar, which slides in from the left edge.</summary>
public sealed partial class TeamUpSidebarView : FramedView
{
    private const float SecondsToCome = 0.2f;

    [Part] private RectTransform _panel = null!;

    /// <summary>The switch's look while the player receives requests.</summary>
    [Field] public PanelLook? LookingLook { get; private set; }

    /// <summary>The switch's look while the player does not want to be disturbed.</summary>
    [Field] public PanelLook? RestingLook { get; private set; }

    protected override void OnEnable()
    {
        base.OnEnable();
        _panel.AnchoredPosition = new Vector2(-_panel.Size.X, 0);
        _panel.TweenAnchoredMove(Vector2.Zero, SecondsToCome).Ease(Ease.InSine).For(this);
    }
}
