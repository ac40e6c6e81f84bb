using Engine.Ui;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.Teams;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Friends;

/// <summary>
/// A friend with the present activity: <c>&lt;FriendCellView friend="{Friend}" onClick="Meet" onInvite="Invite" onRemove="Remove"/&gt;</c>.
/// </summary>
public sealed partial class FriendCellView : Button
{
    /// <summary>The longest absence that is shown, in seconds.</summary>
    private const long LongestAbsence = 30 * 24 * 60 * 60;

    private const float OfflineAlpha = 0.6f;

    private static readonly Color AwayColor = new(0.54f, 0.54f, 0.66f);
    private static readonly Color BattleColor = new(1, 0.6f, 0.2f);
    private static readonly Color OnlineColor = new(0.27f, 0.8f, 0.235f);

    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial TeamInvitations Invitations { get; }

    [Bind] public partial FriendProfile? Friend { get; set; }

    /// <summary>Whether the friend can be removed. True in the player's list of friends.</summary>
    [Bind] public partial bool CanRemove { get; set; } = true;

    [Field] public ObjectEvent OnInvite { get; private set; } = new();
    [Field] public ObjectEvent OnRemove { get; private set; } = new();

    [Bind] public string FriendName => Friend?.Name ?? "";
    [Bind] public string ClanName => Friend?.Clan?.Name ?? "";
    [Bind] public bool IsSubscriber => Friend is { IsSubscriber: true };
    [Bind] public int Trophies => Friend?.Score ?? 0;
    [Bind] public int League => Caches.Account.Config.LeagueConfig.GetLeagueForScore(Trophies);

    [Bind] public bool IsThere => Friend is { OnlineStatus: not OnlineStatus.Offline };
    [Bind] public float Alpha => IsThere ? 1 : OfflineAlpha;
    [Bind] public Color PresenceColor => !IsThere ? AwayColor : Friend is { OnlineStatus: OnlineStatus.Battle } ? BattleColor : OnlineColor;

    [Bind]
    public string Status => Friend switch
    {
        null => "",
        { OnlineStatus: OnlineStatus.Offline } => Localize("last_online", TimeTexts.SimplePrettyStringFromSeconds(Math.Clamp(Caches.Clock.Now() - (Friend.LastLogin?.Seconds ?? 0), 0, LongestAbsence))),
        { OnlineStatus: OnlineStatus.Battle } => Localize("online_status_battle"),
        _ when Place is TeamMemberStatus.Ready or TeamMemberStatus.NotReady => Localize("friend_in_your_team"),
        { TeamSize: > 1 } => Localize("already_in_a_team"),
        _ => Localize("online_status_online"),
    };

    /// <summary>
    /// Whether to show the button for an invitation. It also shows for a friend with another version of the game: a tap then explains the problem.
    /// </summary>
    [Bind]
    public bool CanInvite => Friend is { } friend && !Invitations.IsInviting(friend.Id)
        && (friend.OnlineStatus is OnlineStatus.Newer or OnlineStatus.Older or OnlineStatus.OtherStack || Caches.FriendsCache.IsFriendsAvailableForInvite(friend.Id, friend.TeamSize, friend.OnlineStatus));

    [Bind] public PrimaryButtonType InviteType => CanInvite ? PrimaryButtonType.Yellow : PrimaryButtonType.DisabledFadedBlue;
    [Bind, TextKey] public string InviteKey => Place == TeamMemberStatus.Invited ? FriendBalloonStatus.KeyInvited : "friend_invite";

    /// <summary>The friend's state in the player's team; none if the friend is not in it.</summary>
    private TeamMemberStatus? Place => Friend == null ? null : Caches.TeamCache.ActualTeam.GetStatus(Friend.Id);

    [Handler] private void InviteIt() => OnInvite.Invoke();
    [Handler] private void RemoveIt() => OnRemove.Invoke();
}
