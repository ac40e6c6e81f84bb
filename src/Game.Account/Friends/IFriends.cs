using Game.Account.Routes;
using Protos;

namespace Game.Account.Friends;

/// <summary>Manages friends and friend requests. Clients compare the texts of refusals.</summary>
[Routes("metagame.friendHandler")]
public interface IFriends
{
    /// <summary>Another player has sent a friend request.</summary>
    static readonly Push<FriendRequestPush> Requested = new("metagame.friendHandler.createFriendRequest");

    /// <summary>Another player has accepted the player's friend request.</summary>
    static readonly Push<FriendAcceptPush> Accepted = new("metagame.friendHandler.acceptFriendRequest");

    /// <summary>A friend's status has changed.</summary>
    static readonly Push<FriendProfile> StatusUpdated = new("metagame.friendHandler.friendStatusUpdated");

    /// <summary>Another player has ended the friendship.</summary>
    static readonly Push<DeleteRelationshipArgs> Parted = new("metagame.friendHandler.deleteRelationship");

    [OffQueue, ChangesNothing] Task<GetRelationshipsResponse> GetRelationships(GetRelationshipsArgs args);

    /// <param name="args">Contains the other player's id, or its first eight characters.</param>
    [OffQueue] Task<DefaultAnswer> CreateFriendRequest(CreateFriendRequestArgs args);

    [OffQueue] Task<FriendAcceptResponse> AcceptFriendRequest(AcceptFriendRequestArgs args);

    [OffQueue] Task<DefaultAnswer> DeclineRelationship(DeclineFriendRequestArgs args);

    [OffQueue] Task<DefaultAnswer> DeleteRelationship(DeleteRelationshipArgs args);
}
