/*
 * Shows the cached friends as rows under headings, and handles the buttons on each row.
 * FriendsView reads the cache and leaves sorting and grouping to FriendsLine.Arrange, which
 * returns headings and friends as one flat list. The handlers open a profile, invite to the team
 * or remove the friend, each starting from the profile that the clicked row carries. They start
 * their work without waiting for it.
 */
using Engine.Ui;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Friends;
using Game.Platform.Texts;
using Game.Screens.Hud;
using Game.Screens.Navigation;
using Game.Screens.Players;
using Game.Screens.Teams;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Friends;

/// <summary>The player's friends: first those who can join the team now, then others who are online, and last those who are offline.</summary>
public sealed partial class FriendsView : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial MetagameFriendsClient Client { get; }
    [Dependency] private static partial TeamInvitations Teams { get; }
    [Dependency] private static partial SceneWireframe Wireframe { get; }
    [Dependency] private static partial Screens Screens { get; }

    [Bind] public IReadOnlyList<FriendsLine> Rows => FriendsLine.Arrange(Caches.FriendsCache.FriendsList);

    [Bind] public bool IsEmpty => Caches.FriendsCache.FriendsList.Count == 0;

    [Handler] private void Meet(FriendRow row) => Screens.Open<PlayerProfileViewController>(row.Friend.Id, static profile => profile.ShowsClanInfo = false).Forget();

    [Handler] private void Invite(FriendRow row) => Teams.Invite(row.Friend.Id, row.Friend.OnlineStatus).Forget();

    [Handler] private void Remove(FriendRow row) => AskToRemove(row.Friend).Forget();

    private static async Task AskToRemove(FriendProfile friend)
    {
        var question = Localize("remove_friend_popup_message", AnnouncementItemFactory.Plain(friend.Name));
        // Nothing is sent to the server unless the player confirms.
        if (!await Screens.Ask("remove_friend_popup_title", question, yes: new("remove", PrimaryButtonType.Red), no: new("cancel", PrimaryButtonType.Blue)))
            return;

        try
        {
            // The success message depends on this call returning; a request failure or a
            // cancellation is logged and shown as an error instead.
            await Client.DeleteRelationship(friend.Id);
            Wireframe.ShowMessage("success_delete_friend", ToastMessageType.Confirmation);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Error($"Failed to delete friend. Code: {(failure as RequestException)?.Code}.");
            Wireframe.ShowMessage("failed_to_delete_friend", ToastMessageType.Error);
        }
    }
}

/// <summary>A line in the list of friends.</summary>
public abstract partial record FriendsLine
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    /// <summary>Sorts players: first those who can join the team now, then others who are online, and last those who are offline.</summary>
    public static IReadOnlyList<FriendsLine> Arrange(IEnumerable<FriendProfile> players)
    {
        // True sorts before false in descending order, so those who can be invited lead. Ties go
        // by Rank, then by the latest login, where a missing one counts as 0 and comes last, then
        // by name in an order that does not depend on the language. Of three friends who cannot be
        // invited, one in Battle and two Online with logins at 100 and 200, the order is 200, 100,
        // Battle. ToLookup keeps this order within both groups.
        var rows = players
            .OrderByDescending(static friend => Caches.FriendsCache.IsFriendsAvailableForInvite(friend.Id, friend.TeamSize, friend.OnlineStatus))
            .ThenBy(static friend => Rank(friend.OnlineStatus))
            .ThenByDescending(static friend => friend.LastLogin?.Seconds ?? 0)
            .ThenBy(static friend => friend.Name, StringComparer.Ordinal)
            .ToLookup(static friend => friend.OnlineStatus != OnlineStatus.Offline, static friend => new FriendRow(friend));
        // A lookup gives an empty sequence for a missing key, so a group without players needs no
        // check here.
        return
        [
            .. List(rows[true], static count => Localize("online_friends", count)),
            .. List(rows[false], static count => Localize("offline_friends", count)),
        ];
    }

    private static IEnumerable<FriendsLine> List(IEnumerable<FriendRow> friends, Func<int, string> describe)
    {
        // Copied to an array because the heading needs the count before the rows follow. An empty
        // group returns nothing, not even a heading.
        FriendRow[] rows = [.. friends];
        return rows.Length == 0 ? [] : [new FriendsHeading(describe(rows.Length)), .. rows];
    }

    /// <summary>
    /// Lower ranks come first. Offline falls to 5, but it never competes with the others in the
    /// result, because Arrange puts offline friends in a group of their own. A status added to the
    /// enum would also get 5, and so come after Battle among those online.
    /// </summary>
    private static int Rank(OnlineStatus status) => status switch
    {
        OnlineStatus.Online => 0,
        OnlineStatus.Newer => 1,
        OnlineStatus.Older => 2,
        OnlineStatus.OtherStack => 3,
        OnlineStatus.Battle => 4,
        _ => 5,
    };
}

/// <summary>The heading above the friends who are online, and above those who are offline.</summary>
public sealed partial record FriendsHeading([property: Bind] string Title) : FriendsLine;

/// <summary>A friend, as a row of the list.</summary>
public sealed partial record FriendRow([property: Bind] FriendProfile Friend) : FriendsLine;
