using Game.Account.Routes;
using Protos;

namespace Game.Account.Friends;

/// <summary>Lets players become friends. Their programs know the texts of refusals.</summary>
[Routes("metagame.friendHandler")]
public interface IFriends
{
    /// <summary>Somebody wants to be the player's friend.</summary>
    static readonly Push<FriendRequestPush> Requested = new("metagame.friendHandler.createFriendRequest");

    /// <summary>Somebody has become the player's friend, as he wished.</summary>
    static readonly Push<FriendAcceptPush> Accepted = new("metagame.friendHandler.acceptFriendRequest");

    /// <summary>A friend does something else now.</summary>
    static readonly Push<FriendProfile> StatusUpdated = new("metagame.friendHandler.friendStatusUpdated");

    /// <summary>Somebody is the player's friend no more.</summary>
    static readonly Push<DeleteRelationshipArgs> Parted = new("metagame.friendHandler.deleteRelationship");

    [OffQueue, ChangesNothing] Task<GetRelationshipsResponse> GetRelationships(GetRelationshipsArgs args);

    /// <param name="args">Names the other one by his id or its first eight characters.</param>
    [OffQueue] Task<DefaultAnswer> CreateFriendRequest(CreateFriendRequestArgs args);

    [OffQueue] Task<FriendAcceptResponse> AcceptFriendRequest(AcceptFriendRequestArgs args);

    [OffQueue] Task<DefaultAnswer> DeclineRelationship(DeclineFriendRequestArgs args);

    [OffQueue] Task<DefaultAnswer> DeleteRelationship(DeleteRelationshipArgs args);
}
