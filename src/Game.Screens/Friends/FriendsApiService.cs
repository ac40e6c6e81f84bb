/*
 * Sends, accepts and declines friend requests, keeps the cached lists in step with the server's
 * answers, and shows a toast for most outcomes. The public methods pass through InFlight under a
 * key made from the player's id, and the private methods behind them do the work. Ask first looks
 * for a reason not to send in the cache, and turns into an acceptance if the other player has
 * already asked. Failures are translated to a text key by Explain or ExplainAcceptance, then go
 * through Refuse, which also reloads the lists. Only request failures and cancellations are
 * caught; other exceptions reach the caller.
 */
using Game.Account.Friends;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Friends;
using Game.Platform.Reporting;
using Game.Screens.Hud;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Friends;

/// <summary>Sends and answers friend requests, and tells the player the result.</summary>
public sealed partial class FriendsApiService
{
    [Dependency] private partial IFriends Friends { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameFriendsClient Client { get; }
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial Screens Screens { get; }

    private MetagameFriendsCache Known => Caches.FriendsCache;

    /// <summary>Whether the player can send a request: not to oneself, to a friend, or to a player whose own request is open.</summary>
    public bool CanAsk(string playerId) =>
        playerId != Caches.Account.Player.Data.Id && Known.GetFriendById(playerId) == null && Known.GetRequestReceivedById(playerId) == null;

    /// <summary>Whether an answer to the player's request is being sent to the server.</summary>
    public bool IsAnswering(string requestorId) => InFlight.Things.Contains(new Reply(requestorId));

    /// <summary>Reloads the lists. If that fails, the cached ones stay.</summary>
    public async Task Refresh()
    {
        try
        {
            await Client.GetFriends();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Warning($"Failed to fetch relationships - Code: {(failure as RequestException)?.Code}");
        }
    }

    /// <param name="requesteeId">The id of a player, or the short beginning of it that players share as a code.</param>
    /// <returns>Whether the request was sent.</returns>
    public Task<bool> CreateFriendRequest(string requesteeId) => InFlight.Once(new Wish(requesteeId), () => Ask(requesteeId));

    /// <summary>Accepts a received request.</summary>
    /// <returns>Whether both players are friends now.</returns>
    public Task<bool> AcceptFriendRequest(string requestorId) => InFlight.Once(new Reply(requestorId), () => Accept(requestorId));

    /// <returns>Whether the request is gone.</returns>
    public Task<bool> DeclineFriendRequest(string requestorId) => InFlight.Once(new Reply(requestorId), () => Decline(requestorId));

    /// <summary>
    /// The cached lists are checked before the server is asked, so a known friend or an open
    /// request costs no call. The lookups take partial ids because the player may have entered only
    /// the short code.
    /// </summary>
    private async Task<bool> Ask(string requesteeId)
    {
        if (Known.GetFriendByPartialId(requesteeId) != null)
            return Tell("error_already_friends", ToastMessageType.Warning);

        // The result then tells whether this request was accepted, so true can also mean a new
        // friendship without any request having been sent.
        if (Known.GetRequestReceivedByPartialId(requesteeId) is { } request)
            return await AskForYes(request);

        if (Known.GetRequestSentByPartialId(requesteeId) != null)
            return Tell("error_friend_request_pending", ToastMessageType.Warning);

        try
        {
            await Friends.CreateFriendRequest(new CreateFriendRequestArgs { RequesteeId = requesteeId });
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            var refusal = failure as RequestException;
            // Sent before the case of crossed requests is sorted out, so such a request is
            // recorded as refused even if the player goes on to accept the other one.
            Analytics.Send(new Asked(refusal?.Code ?? "", failure.Message));
            // A cancellation leaves refusal null, so it also ends here, and Explain gives it the
            // general error.
            if (refusal?.Message != "friend request already received")
                return Refuse(Explain(refusal));

            // The other player has sent a request at the same moment.
            await Refresh();
            // The reload should have brought the other player's request into the cache. If it
            // failed or the request is not in the lists, there is nothing to accept, and the
            // player only learns that a request is pending.
            return Known.GetRequestReceivedByPartialId(requesteeId) is { } crossed ? await AskForYes(crossed) : Tell("error_friend_request_pending", ToastMessageType.Warning);
        }

        Analytics.Send(new Asked(QuenzaCodes.Ok, "success"));
        Known.AddRequestSent(requesteeId);
        Tell("friend_request_sent_success_toast", ToastMessageType.Confirmation);
        return true;
    }

    /// <summary>If the other player has already sent a request, offers to accept it in place of sending another one.</summary>
    private async Task<bool> AskForYes(FriendProfile requestor)
    {
        var question = Localize("friend_request_crossed", AnnouncementItemFactory.Plain(requestor.Name));
        // The acceptance runs only after a yes. Neither way out needs a toast here: a no is the
        // player's own choice, and a failed acceptance has already shown its reason through
        // Refuse.
        if (!await Screens.Ask("friend_requests", question, yes: new("yes", PrimaryButtonType.Green), no: "no") || !await AcceptFriendRequest(requestor.Id))
            return false;

        Tell("friend_request_accepted", ToastMessageType.Confirmation);
        return true;
    }

    private async Task<bool> Accept(string requestorId)
    {
        try
        {
            var answer = await Friends.AcceptFriendRequest(new AcceptFriendRequestArgs { RequestorId = requestorId });
            // Taken after the server's answer, so the hold does not last through the network call.
            // It covers both changes to the cache and ends when the method returns.
            using var _ = Caches.Account.Hold();
            // The server's answer supplies the profile of the new friend. Any request that this
            // player had sent to the same person is settled too, so it is removed next.
            Known.AddFriendFromRequestList(answer.Requestor);
            Known.RemoveRequestSentFromCache(requestorId);
            return true;
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            return Refuse(ExplainAcceptance(failure as RequestException));
        }
    }

    private async Task<bool> Decline(string requestorId)
    {
        Known.RemoveRequestSentFromCache(requestorId);
        try
        {
            await Friends.DeclineRelationship(new DeclineFriendRequestArgs { RequestorId = requestorId });
            // Reached only once the server has agreed. After a failure the received request stays
            // in the cache, at least until the reload that Refuse starts.
            Known.RemoveRequestReceivedFromCache(requestorId);
            return true;
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            return Refuse(("error_declining_friend_request", ToastMessageType.Error));
        }
    }

    /// <summary>
    /// Reloads the lists after a refusal, since they were outdated: the other player, or this one on another device, has changed them.
    /// </summary>
    private bool Refuse((string Key, ToastMessageType Type) reason)
    {
        // Not awaited, so the toast appears at once and the lists follow later. Refresh handles
        // its own request failures and cancellations.
        Refresh().Forget();
        return Tell(reason.Key, reason.Type);
    }

    /// <summary>
    /// Arms are tried from top to bottom, so those with an exact message must stay above the one
    /// that takes any message for the same code. The texts have to match the server's letter for
    /// letter. A precondition failure that names the requestor means the other player's list is
    /// full; any other is reported as the general maximum.
    /// </summary>
    private static (string Key, ToastMessageType Type) ExplainAcceptance(RequestException? refusal) => (refusal?.Code, refusal?.Message) switch
    {
        (QuenzaCodes.Conflict, "friend relationship already exists") => ("error_already_friends", ToastMessageType.Warning),
        (QuenzaCodes.Conflict, _) => ("error_accepting_friend_request", ToastMessageType.Warning),
        (QuenzaCodes.PreconditionFailed, "requestor precondition failed: exceeded relationships limit") => ("friend_request_max_friends_reached_toast", ToastMessageType.Warning),
        (QuenzaCodes.PreconditionFailed, _) => ("friends_maximum_reached_toast", ToastMessageType.Warning),
        _ => ("error_accepting_friend_request", ToastMessageType.Error),
    };

    /// <summary>
    /// Follows the same order as ExplainAcceptance, with the texts for sending. For example,
    /// PreconditionFailed with "found recent friend request" gets its own toast, while the same
    /// code with an unlisted message falls through to friends_maximum_reached_toast. An unlisted
    /// code, or no refusal at all, gives error_inviting_friend.
    /// </summary>
    private static (string Key, ToastMessageType Type) Explain(RequestException? refusal) => (refusal?.Code, refusal?.Message) switch
    {
        (QuenzaCodes.Conflict, "friend relationship already exists") => ("error_already_friends", ToastMessageType.Warning),
        (QuenzaCodes.Conflict, _) => ("error_friend_request_pending", ToastMessageType.Warning),
        (QuenzaCodes.NotFound, "friend id does not exist") => ("error_player_not_found", ToastMessageType.Error),
        (QuenzaCodes.PreconditionFailed, "friend client version is invalid") => ("different_game_version", ToastMessageType.Warning),
        (QuenzaCodes.PreconditionFailed, "found recent friend request") => ("error_found_recent_friend_request", ToastMessageType.Warning),
        (QuenzaCodes.PreconditionFailed, "exceeded received requests limit") => ("friend_max_requests_reached_toast", ToastMessageType.Warning),
        (QuenzaCodes.PreconditionFailed, _) => ("friends_maximum_reached_toast", ToastMessageType.Warning),
        _ => ("error_inviting_friend", ToastMessageType.Error),
    };

    /// <summary>
    /// Returns false in every case, so that a failing path can show its message and return in one
    /// statement. Paths that succeed ignore the result and return true themselves.
    /// </summary>
    private bool Tell(string key, ToastMessageType type)
    {
        Wireframe.ShowMessage(key, type);
        return false;
    }

    /// <summary>
    /// Key for a request being sent. As a record it compares by value, so two calls with the same
    /// text count as the same thing.
    /// </summary>
    private sealed record Wish(string RequesteeId);

    /// <summary>
    /// Key for an answer, shared by accepting and declining so that both count as one action per
    /// player. It differs from Wish by type, which lets Ask accept a crossed request while its own
    /// key is still in use.
    /// </summary>
    private sealed record Reply(string RequestorId);

    [AnalyticsEvent("CreateFriendRequest")]
    private sealed record Asked(string StatusCode, string Message);
}
