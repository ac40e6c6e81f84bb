using Game.Account.Friends;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Friends;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Friends;

/// <summary>Asks players to be friends, and tells the player what became of that.</summary>
public sealed partial class FriendsApiService
{
    [Dependency] private partial IFriends Friends { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    private MetagameFriendsCache Known => Caches.FriendsCache;

    /// <summary>Somebody else, who is no friend yet and has not asked himself.</summary>
    public bool CanAsk(string playerId) =>
        playerId != Caches.Account.Player.Data.Id && Known.GetFriendById(playerId) == null && Known.GetRequestReceivedById(playerId) == null;

    /// <param name="requesteeId">The whole id of a player, or its beginning as players tell each other.</param>
    /// <returns>Whether he was asked.</returns>
    public async Task<bool> CreateFriendRequest(string requesteeId)
    {
        if (Known.GetFriendByPartialId(requesteeId) != null)
            return Tell("error_already_friends", ToastMessageType.Warning);

        if (Known.GetRequestReceivedByPartialId(requesteeId) != null || Known.GetRequestSentByPartialId(requesteeId) != null)
            return Tell("error_friend_request_pending", ToastMessageType.Warning);

        try
        {
            await Friends.CreateFriendRequest(new CreateFriendRequestArgs { RequesteeId = requesteeId });
        }
        catch (RequestException refusal)
        {
            Analytics.Send(new Asked(refusal.Code, refusal.Message));
            var (key, type) = Explain(refusal);
            return Tell(key, type);
        }

        Analytics.Send(new Asked(QuenzaCodes.Ok, "success"));
        Known.AddRequestSent(requesteeId);
        Tell("friend_request_sent_success_toast", ToastMessageType.Confirmation);
        return true;
    }

    private static (string Key, ToastMessageType Type) Explain(RequestException refusal) => (refusal.Code, refusal.Message) switch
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

    private bool Tell(string key, ToastMessageType type)
    {
        Wireframe.ShowMessage(key, type);
        return false;
    }

    [AnalyticsEvent("CreateFriendRequest")]
    private sealed record Asked(string StatusCode, string Message);
}
