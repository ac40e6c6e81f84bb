/*
 * Shows friends and clan mates in one list for inviting, next to the team's code, with everything
 * read from the metagame caches. Opening the popup reports it to analytics and starts updates of
 * the friends and the clan without waiting for them, so the list begins with what the caches
 * already hold. A row leads to the player's profile or to TeamInvitations, which sends the
 * invitation and tells its result. Telling the clan and entering a code do wait for an answer, and
 * close the popup only when they succeed.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Platform.Reporting;
using Game.Screens.Clans.Chat;
using Game.Screens.Friends;
using Game.Screens.Navigation;
using Game.Screens.Players;
using Game.Screens.Widgets;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Screens.Teams;

/// <summary>Lets the player invite friends and clan mates, post the team's code in the clan's chat, or join another team by its code.</summary>
/// <remarks>Players with <see cref="TeamUpSidebarViewController"/> do not need it.</remarks>
[Screen]
public sealed partial class TeamBuildingPopupViewController : PopupController<TeamBuildingPopupView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameClanClient Clan { get; }
    [Dependency] private partial FriendsApiService Friends { get; }
    [Dependency] private partial TeamInvitations Invitations { get; }
    [Dependency] private partial ChatTeams Chat { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    [Bind] public TeamOpening Opening { get; } = new("TeamBuildingPopup");

    [Bind] public IReadOnlyList<FriendsLine> Rows => FriendsLine.Arrange(Caches.FriendsCache.FriendsList.Concat(Mates));

    [Bind] public bool IsEmpty => Rows.Count == 0;

    /// <summary>Whether the player leads a team with free places.</summary>
    [Bind] public bool HasCode => Caches.TeamCache is { ActualTeam: { IsValid: true, Me.IsTeamOwner: true } team, ActualGameMode: { } mode } && team.Size < mode.TeamSize;

    /// <summary>
    /// HasCode comes first because it also checks that the team is valid before the id is read.
    /// With a TeamSize of 3, a leader with one mate sees the code (2 &lt; 3), while a full team
    /// shows "…" (3 &lt; 3 fails), as does a lone player in a mode of size 1.
    /// </summary>
    [Bind] public string Code => HasCode ? Caches.TeamCache.ActualTeam.Id.ToUpperInvariant() : "…";

    [Bind] public bool CanTellClan => HasCode && Chat.IsOpen;

    /// <summary>The clan mates. Those who are also friends are listed only there.</summary>
    private IEnumerable<FriendProfile> Mates => Caches.ClanCache.ClanMembers
        .Where(member => member.Id != Caches.PlayerCache.PublicId && Caches.FriendsCache.GetFriendById(member.Id) == null)
        .Select(member => new FriendProfile
        {
            Id = member.Id,
            Name = member.Name,
            Score = member.Score,
            IsSubscriber = member.Subscriber,
            OnlineStatus = member.Status,
            TeamSize = member.TeamSize,
            LastLogin = new Timestamp { Seconds = (long)member.LastLogin },
            Clan = new DataClan { Id = Caches.ClanCache.ClanId, Name = Caches.ClanCache.ClanName },
        });

    protected override void Present()
    {
        base.Present();
        // The counts are taken before the updates below have answered, so they are those the
        // caches knew at opening.
        Analytics.Send(new OpenTeamBuildingPopup(Caches.ClanCache.GetOnlineMembers().Count, Caches.FriendsCache.GetOnlineFriends().Count, 0, Caches.PlayerCache.Trophies, Caches.PlayerCache.League));
        Friends.Refresh().Forget();
        if (Caches.ClanCache.HasClan)
            FetchClan().Forget();
    }

    /// <summary>Updates the clan's members. Without an answer the popup shows those known before.</summary>
    private async Task FetchClan()
    {
        try
        {
            await Clan.GetClan(Caches.ClanCache.ClanId);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // Only a RequestException has a code; after a cancelled call this part of the message
            // is empty. Other exceptions are not caught here.
            Log.Warning($"The clan does not say who is there. Code: {(failure as RequestException)?.Code}");
        }
    }

    [Handler] private void Meet(FriendRow row) => Screens.Open<PlayerProfileViewController>(row.Friend.Id, static profile => profile.ShowsClanInfo = false).Forget();

    [Handler] private void Invite(FriendRow row) => Invitations.Invite(row.Friend.Id, row.Friend.OnlineStatus).Forget();

    [Handler] private void TellClan() => Tell().Forget();

    /// <summary>
    /// Takes the code from Opening, which asks only for a mode with more than one place, not for
    /// leadership or a free place as HasCode does.
    /// </summary>
    [Handler] private void Share() => Opening.Share();

    [Handler] private void EnterCode() => Join().Forget();

    private async Task Tell()
    {
        // A repeated call only warns, and leaves the popup open. After a new one the view is
        // checked again, as the player may have closed the popup during the wait.
        if (Chat.IsInvited)
            Wireframe.ShowMessage("team_code_sharing_cooldown", ToastMessageType.Warning);
        else if (await Chat.Invite() && ViewInstance.Exists())
            Close();
    }

    private async Task Join()
    {
        // No result, or an unsuccessful one, keeps this popup open so that the player can still
        // invite others.
        if (await Present<EnterTeamCodeViewController>() is { IsSuccessful: true } && ViewInstance.Exists())
            Close();
    }

    [Sample] private static void Sample(PlayerAccount account) => TeamSamples.Furnish(account);
}
