using Engine.Ui;
using Game.Account;
using Game.Account.Players;
using Game.Metagame;
using Game.Platform.Reporting;
using Game.Screens.Links;
using Game.Screens.Navigation;
using Game.Screens.Teams;
using Game.Screens.Widgets;

namespace Game.Screens.Friends;

public enum FriendsPage
{
    Friends,
    Requests,
}

/// <summary>The player's friends, friend requests, and the codes by which players find each other.</summary>
/// <remarks>
/// The lists update themselves. They are reloaded once on opening, because the server does not report every change by other players.
/// </remarks>
[Screen]
public sealed partial class PlayerFriendsViewController : MenuController<PlayerFriendsView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial FriendsApiService Friends { get; }
    [Dependency] private partial BadgeSystem Badges { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial CodeCopier Copier { get; }
    [Dependency] private partial Invitations Invitations { get; }

    private Reaction<int>? _news;

    [Bind] public TabBar<FriendsPage> Tabs { get; } = new(new(FriendsPage.Friends, "friends", "friends"), new(FriendsPage.Requests, "friend_requests", "mail"));

    /// <summary>The player's own code, which others enter to send a friend request.</summary>
    [Bind] public string Code => PlayerIds.DisplayablePlayerId(Caches.PlayerCache.PublicId);

    /// <inheritdoc cref="Invitations.ArePossible"/>
    [Bind] public bool CanShare => Invitations.ArePossible;

    /// <summary>Whether the first answer is missing, so that there is nothing to show yet.</summary>
    [Bind] public bool IsLoading => IsAsking && Caches.FriendsCache is { FriendsList.Count: 0, RequestsReceivedList.Count: 0 };

    [Bind] public bool ShowsFriends => !IsLoading && Tabs.Selected == FriendsPage.Friends;
    [Bind] public bool ShowsRequests => !IsLoading && Tabs.Selected == FriendsPage.Requests;

    [Bind] private partial bool IsAsking { get; set; }

    protected override void Present()
    {
        base.Present();
        Analytics.StartInteraction();
        this.ReportShow();
        _news = new Reaction<int>(ViewInstance, () => Badges.GetBadgeNumber(BadgeType.FriendRequests), news => Tabs[FriendsPage.Requests].News = news);
        Load().Forget();
    }

    protected override void Dismiss()
    {
        _news?.Dispose();
        this.ReportExit();
        Analytics.StopInteraction();
        base.Dismiss();
    }

    private async Task Load()
    {
        IsAsking = true;
        await Friends.Refresh();
        IsAsking = false;
    }

    [Handler] private void CopyCode() => Copier.Copy(Code);

    /// <summary>Copies an invitation that the player can paste into other programs.</summary>
    [Handler]
    private void Share()
    {
        Analytics.Send(new GeneratedFriendInviteLink(Analytics.InteractionId));
        Copier.Copy(Invitations.ToFriends());
    }

    [Handler] private void AddFriend() => Present<EnterFriendCodeViewController>().Forget();

    [Handler] private void JoinTeam() => EnterTeamCode().Forget();

    /// <summary>Opens the form for a team code, and closes this screen when the player has joined a team.</summary>
    private async Task EnterTeamCode()
    {
        if (await Present<EnterTeamCodeViewController>() is { IsSuccessful: true } && ViewInstance.Exists())
            Close();
    }

    [Sample] private static void Sample(PlayerAccount account) => FriendSamples.Furnish(account);

    [AnalyticsEvent("GeneratedFriendInviteLink")]
    private sealed record GeneratedFriendInviteLink(string InteractionId);
}
