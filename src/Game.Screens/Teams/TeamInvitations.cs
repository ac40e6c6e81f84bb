/*
 * Sends invitations and requests to join through the team client, and turns each outcome into a
 * message and often an analytics event. Both public ways to invite run through Ask, which checks
 * the conditions, sends the request and hands the answer to Tell. InFlight holds each request
 * under a key made of its kind and the player's id, and IsInviting looks up the same key. Inviting
 * from the list of candidates and asking to join also start a cooldown for that player in the
 * status cache.
 */
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Friends;
using Game.Metagame.Teams;
using Game.Platform.Dialogs;
using Game.Platform.Publisher;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Teams;

/// <summary>Invites players to the team, sends requests to join others, and tells the player the results.</summary>
public sealed partial class TeamInvitations
{
    [Dependency] private partial MetagameTeamClient Client { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    private MetagameTeamCache Team => Caches.TeamCache;

    /// <summary>
    /// Empty while no mode is known, so that events can still be sent.
    /// </summary>
    private string Mode => Team.ActualGameMode?.Type.ToString() ?? "";

    /// <summary>
    /// Passes no begin action, so this way starts no cooldown in PlayerStatusCache and sends no
    /// TeamUpRequestSent.
    /// </summary>
    public Task Invite(string playerId, OnlineStatus status) => InFlight.Once(new Invitation(playerId), () => Ask(playerId, status));

    /// <summary>Invites a player from the list of candidates. The next invitation to the same player has to wait, no matter what the answer is.</summary>
    public Task Invite(MetagamePlayerStatus player) => InFlight.Once(new Invitation(player.PlayerID), () => Ask(player.PlayerID, player.OnlineStatus, () =>
    {
        // The team's id is reported only if the team is valid, otherwise null.
        Analytics.Send(Describe(TeamUpRequestType.Invite, player, Team.ActualTeam is { IsValid: true, Id: var team } ? team : null));
        Caches.PlayerStatusCache.UpdateCooldownStartTime(player.PlayerID);
    }));

    /// <summary>Asks another player for a place in their team. The answer arrives later as an update of the team, if there is one.</summary>
    public Task AskToJoin(MetagamePlayerStatus player) => InFlight.Once(new Wish(player.PlayerID), async () =>
    {
        // The cooldown starts before the request, so it also holds if the call fails. Exceptions
        // are not caught here but end up in the returned task.
        Caches.PlayerStatusCache.UpdateCooldownStartTime(player.PlayerID);
        var team = await Client.AskToJoinTeam(player.PlayerID);
        Analytics.Send(Describe(TeamUpRequestType.JoinTeam, player, team));
        // An empty id means that there is no team to join. The event above is sent in this case
        // too.
        if (team.Length == 0)
            Wireframe.ShowMessage("error_joining_team", ToastMessageType.Error);
    });

    /// <summary>Whether the request for the invitation is pending.</summary>
    public bool IsInviting(string playerId) => InFlight.Things.Contains(new Invitation(playerId));

    private async Task Ask(string playerId, OnlineStatus status, Action? begin = null)
    {
        // Both conditions are checked before anything is sent. If the mode is locked and the team
        // is full as well, the player reads about the locked mode.
        if (!Caches.FriendsCache.IsGameModeUnlocked() || !Team.IsAnySlotAvailable)
        {
            Wireframe.ShowMessage(Caches.FriendsCache.IsGameModeUnlocked() ? "error_team_full" : "team_building_player_locked_game_mode", ToastMessageType.Error);
            return;
        }

        // Runs only after the checks, so a refused attempt costs no cooldown, but before the
        // request, so a failed one does.
        begin?.Invoke();
        try
        {
            Tell(playerId, status, await Client.InviteFriendToTeam(playerId, status));
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Analytics.Send(new FailedToInviteFriendToTeam(playerId, Mode));
            Wireframe.ShowMessage("error_inviting_friend", ToastMessageType.Error);
        }
    }

    private void Tell(string playerId, OnlineStatus status, TeamInviteObstacle obstacle)
    {
        // Obstacles without a case here are passed over in silence. Only success and cooldown send
        // an event; a failed request is reported in Ask.
        switch (obstacle)
        {
            case TeamInviteObstacle.None:
                Analytics.Send(new InvitedFriendToTeam(playerId, Mode));
                Wireframe.ShowMessage("team_invite_success", ToastMessageType.Confirmation);
                break;
            case TeamInviteObstacle.Cooldown:
                Analytics.Send(new IsInCooldownToInviteFriendToTeam(playerId, Mode));
                // The remaining time is put into the text here, which is why the localized text is
                // shown instead of a key.
                var left = TimeTexts.PrettyStringFromSeconds(Team.InviteHistory.GetInviteCooldownRemainingTime(playerId));
                Wireframe.ShowLocalizedMessage(Localize("friend_invite_cooldown", left), ToastMessageType.Warning);
                break;
            case TeamInviteObstacle.NotLeader:
                Wireframe.ShowMessage("error_invite_leader_only", ToastMessageType.Warning);
                break;
            case TeamInviteObstacle.DifferentVersion:
                ExplainVersion(status).Forget();
                break;
        }
    }

    /// <summary>Explains that the two players have different versions of the game. Only the player with the older one can update it.</summary>
    private Task ExplainVersion(OnlineStatus status)
    {
        // The status describes the other player: Newer means that this player has the older
        // version, so only this case brings a store link.
        var (text, link) = status switch
        {
            OnlineStatus.Newer => ("older_game_version_player", Publisher.StoreLink),
            OnlineStatus.Older => ("older_game_version_friend", ""),
            _ => ("different_game_versions_toast", ""),
        };
        return Screens.Tell("notice", text, title: "different_game_version", setup: popup =>
        {
            // Without a link the notice keeps its usual buttons. With one, the right button opens
            // the store page, with the player's public id as source_app.
            if (link.Length > 0)
                (popup.ButtonsClose, popup.Right) = (false, new PopupButton("update_game", PrimaryButtonType.Yellow, () => NativePopups.ShowPage($"{link}?source_app={Caches.PlayerCache.PublicId}")));
        });
    }

    private TeamUpRequestSent Describe(TeamUpRequestType type, MetagamePlayerStatus player, string? team)
    {
        // A player can be both friend and clan mate, giving true, true, false in the event; a
        // stranger gives false, false, true.
        var (isFriend, isMate) = (Caches.FriendsCache.GetFriendById(player.PlayerID) != null, Caches.ClanCache.GetMemberById(player.PlayerID) != null);
        return new TeamUpRequestSent($"{type}", Caches.PlayerCache.League, Caches.PlayerCache.Trophies, team, isFriend, isMate, !isFriend && !isMate, player.PlayerID, player.Score);
    }

    /// <summary>
    /// As a record it equals any other with the same id, so IsInviting can search with a new
    /// instance. Wish is a separate type, so asking to join a player does not count as inviting
    /// them.
    /// </summary>
    private sealed record Invitation(string PlayerId);

    private sealed record Wish(string PlayerId);

    [AnalyticsEvent("InvitedFriendToTeam")]
    private sealed record InvitedFriendToTeam(string FriendInvitedId, string GameMode);

    [AnalyticsEvent("FailedToInviteFriendToTeam")]
    private sealed record FailedToInviteFriendToTeam(string FriendInvitedId, string GameMode);

    [AnalyticsEvent("IsInCooldownToInviteFriendToTeam")]
    private sealed record IsInCooldownToInviteFriendToTeam(string FriendInvitedId, string GameMode);
}
