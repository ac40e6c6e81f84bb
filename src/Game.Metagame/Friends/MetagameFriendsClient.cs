using Game.Account.Friends;
using Game.Metagame.Connection;
using Protos;

namespace Game.Metagame.Friends;

/// <summary>Keeps the player's friends up to date.</summary>
/// <remarks>For sending, accepting and declining requests use <see cref="IFriends"/> directly, and then update the cache.</remarks>
[Listens]
public sealed partial class MetagameFriendsClient : IDisposable
{
    public MetagameFriendsClient()
    {
        Pushes.Subscribe(IFriends.Requested, push => Cache.AddRequest(push.Requestor));
        Pushes.Subscribe(IFriends.Accepted, OnAccepted);
        Pushes.Subscribe(IFriends.Parted, push => Cache.RemoveFriendFromCache(push.RequesteeId));
        Pushes.Subscribe(IFriends.StatusUpdated, profile => Cache.AddFriend(profile));
    }

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial IMetagameClient Pushes { get; }
    [Dependency] private static partial IFriends Friends { get; }

    private MetagameFriendsCache Cache => Caches.FriendsCache;

    /// <param name="contacts">The ids of the player's friends on other platforms.</param>
    /// <exception cref="Game.Account.Routes.RequestException">The server cannot be reached.</exception>
    public async Task GetFriends(IEnumerable<string>? contacts = null) =>
        Cache.UpdateCache(await Friends.GetRelationships(new GetRelationshipsArgs { FbIDs = { contacts ?? [] } }));

    /// <inheritdoc cref="GetFriends"/>
    public async Task DeleteRelationship(string friendId)
    {
        await Friends.DeleteRelationship(new DeleteRelationshipArgs { RequesteeId = friendId });
        Cache.RemoveFriendFromCache(friendId);
    }

    public void Dispose()
    {
        Pushes.Unsubscribe(IFriends.Requested);
        Pushes.Unsubscribe(IFriends.Accepted);
        Pushes.Unsubscribe(IFriends.Parted);
        Pushes.Unsubscribe(IFriends.StatusUpdated);
    }

    private void OnAccepted(FriendAcceptPush push)
    {
        using var _ = Caches.Account.Hold();
        Cache.AddFriend(push.Acceptor);
        Cache.RemoveRequestSentFromCache(push.Acceptor.Id);
    }
}
