/*
 * Lists the received friend requests and lets the player answer one or all of them. The rows come
 * straight from the friends cache, and FriendRequestCellView passes taps on as events, while
 * FriendRequestsView calls the service. Accepting all and declining all share AnswerAll, which
 * works through a fixed list of ids one by one and publishes its progress. IsProcessing admits one
 * such run at a time and is cleared however the run ends.
 */
using Engine.Ui;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Players;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Friends;

/// <summary>Received friend requests. The player answers each of them, or all at once.</summary>
public sealed partial class FriendRequestsView : UiBehaviour
{
    /// <summary>How long the full progress bar stays visible.</summary>
    private const float SecondsToSee = 0.3f;

    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial FriendsApiService Service { get; }
    [Dependency] private static partial Screens Screens { get; }

    [Bind] public IReadOnlyList<FriendRequestRow> Rows => [.. Caches.FriendsCache.RequestsReceivedList.Select(static request => new FriendRequestRow(request))];

    [Bind] public bool HasRequests => Rows.Count > 0;
    /// <summary>
    /// The list can run empty before the run is over, so the empty state waits until the progress
    /// bar is gone.
    /// </summary>
    [Bind] public bool IsEmpty => !HasRequests && !IsProcessing;

    /// <summary>Whether the player has the maximum number of friends.</summary>
    [Bind] public bool IsFull => HasRequests && !Caches.FriendsCache.IsAcceptAllowed;

    [Bind] public string FullText => Localize("friends_maximum_number_reached_message", Caches.Account.Config.RelationshipConfig.MaxRelationships);

    /// <summary>
    /// Concerns accepting only. A full list of friends does not prevent declining.
    /// </summary>
    [Bind] public bool CanAcceptAll => !IsFull && !IsProcessing;
    [Bind] public PrimaryButtonType AcceptAllType => CanAcceptAll ? PrimaryButtonType.Green : PrimaryButtonType.DisabledFadedBlue;

    /// <summary>Whether all requests are being answered, one after the other.</summary>
    [Bind] public partial bool IsProcessing { get; private set; }

    /// <summary>
    /// Keeps its value after a run, so it has a meaning only while IsProcessing is true.
    /// </summary>
    [Bind] public partial bool IsDeclining { get; private set; }
    [Bind, TextKey] public string OperationKey => IsDeclining ? "declining_all_requests" : "accepting_all_requests";

    /// <summary>The share of answered requests, from 0 to 1.</summary>
    [Bind] public partial float Progress { get; private set; }

    [Handler] private void Meet(FriendRequestRow row) => Screens.Open<PlayerProfileViewController>(row.Request.Id, static profile => profile.ShowsClanInfo = false).Forget();

    [Handler] private void Accept(FriendRequestRow row) => Service.AcceptFriendRequest(row.Request.Id).Forget();

    [Handler] private void Decline(FriendRequestRow row) => Service.DeclineFriendRequest(row.Request.Id).Forget();

    [Handler] private void AcceptAll() => AnswerAll(isDeclining: false, Service.AcceptFriendRequest).Forget();

    [Handler] private void DeclineAll() => AskToDeclineAll().Forget();

    private async Task AskToDeclineAll()
    {
        // The ids are collected in AnswerAll, after the confirmation, so requests that arrive
        // while the question is open are declined too.
        if (await Screens.Ask("confirm_decline_all_popup_title", Localize("confirm_decline_all_popup_message"), yes: new("decline_all", PrimaryButtonType.Red), no: new("cancel", PrimaryButtonType.Blue)))
            await AnswerAll(isDeclining: true, Service.DeclineFriendRequest);
    }

    /// <summary>Answers all requests, and stops at the first one that the server refuses.</summary>
    private async Task AnswerAll(bool isDeclining, Func<string, Task<bool>> answer)
    {
        // Covers both operations: accepting all cannot start during declining all, or the other
        // way round.
        if (IsProcessing)
            return;

        // A copy of the ids, because the list in the cache can change while the answers are
        // awaited.
        string[] requests = [.. Caches.FriendsCache.RequestsReceivedList.Select(static request => request.Id)];
        (IsProcessing, IsDeclining, Progress) = (true, isDeclining, 0);
        try
        {
            // The index advances inside the progress update, so the bar moves after each request,
            // including skipped ones. With four requests it shows 0.25 after the first and 1 after
            // the last. The cast comes before the division, which would otherwise be one of whole
            // numbers and give 0 until the end.
            for (var i = 0; i < requests.Length; Progress = (float)++i / requests.Length)
            {
                // Skips requests that the player has answered individually meanwhile.
                if (Caches.FriendsCache.GetRequestReceivedById(requests[i]) != null && !await answer(requests[i]))
                    return;
            }

            // Reached only if no answer was refused. Without the pause the bar would vanish as
            // soon as it was full.
            await GameTask.Delay(SecondsToSee);
        }
        finally
        {
            // Also runs after a refusal or an exception, which would otherwise block further runs
            // and leave the list marked as busy.
            IsProcessing = false;
        }
    }
}

/// <summary>A friend request, as a row of the list.</summary>
public sealed partial record FriendRequestRow([property: Bind] FriendProfile Request);

/// <summary>
/// A friend request: <c>&lt;FriendRequestCellView request="{Request}" onClick="Meet" onAccept="Accept" onDecline="Decline"/&gt;</c>.
/// </summary>
public sealed partial class FriendRequestCellView : Button
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial FriendsApiService Service { get; }

    [Bind] public partial FriendProfile? Request { get; set; }

    /// <summary>
    /// The cell does not answer requests itself. Whoever places it in a list attaches the handlers.
    /// </summary>
    [Field] public ObjectEvent OnAccept { get; private set; } = new();
    [Field] public ObjectEvent OnDecline { get; private set; } = new();

    [Bind] public string RequestorName => Request?.Name ?? "";
    [Bind] public string ClanName => Request?.Clan?.Name ?? "";
    [Bind] public bool IsSubscriber => Request is { IsSubscriber: true };
    [Bind] public int Trophies => Request?.Score ?? 0;
    [Bind] public int League => Caches.Account.Config.LeagueConfig.GetLeagueForScore(Trophies);

    /// <summary>
    /// False while an answer to this request is under way, which keeps the player from answering it
    /// twice.
    /// </summary>
    [Bind] public bool CanDecline => Request != null && !Service.IsAnswering(Request.Id);
    /// <summary>
    /// Accepting needs everything that declining needs, and also room in the list of friends.
    /// </summary>
    [Bind] public bool CanAccept => CanDecline && Caches.FriendsCache.IsAcceptAllowed;

    [Handler] private void AcceptIt() => OnAccept.Invoke();
    [Handler] private void DeclineIt() => OnDecline.Invoke();
}
