/*
 * Tests friendships between two players on a local server, and the two client caches behind them.
 * The first test goes through request, acceptance, loss of connection and deletion; news from the
 * other player arrives by itself, so Until waits for it, while Wait finishes the client's own
 * requests. The other two tests feed the caches directly and check how entries are merged and when
 * observers are called.
 */
using Game.Account.Friends;
using Game.Metagame.Friends;
using Protos;

namespace Game.Metagame.Tests.Friends;

public sealed partial class FriendPlayTests : BothSidesTest
{
    [Dependency] private static partial IFriends Friends { get; }

    private MetagameFriendsCache Cache => Caches.FriendsCache;

    [Fact]
    public void A_friend_is_won_seen_and_lost()
    {
        Login();
        var client = Runtime.Get<MetagameFriendsClient>();
        var (bob, welcome) = Meet();
        var id = welcome.DataPlayer.Id;
        Wait(Friends.CreateFriendRequest(new CreateFriendRequestArgs { RequesteeId = id[..8] }));
        // The request is stored under the first eight characters of the id, yet it must disappear
        // once the friend with the full id arrives.
        Cache.AddRequestSent(id[..8]);
        Wait(IFriends.Over(bob).AcceptFriendRequest(new AcceptFriendRequestArgs { RequestorId = Account.Player.Data.Id }));
        Until(() => Cache.FriendsList.Count == 1);
        Assert.Equal((id, OnlineStatus.Online), (Cache.FriendsList[0].Id, Cache.GetOnlineFriends()[0].OnlineStatus));
        Assert.Empty(Cache.RequestsSentList);
        // Closing the other player's connection is what turns the status to offline.
        Wait(bob.DisposeAsync().AsTask());
        Until(() => Cache.FriendsList[0].OnlineStatus == OnlineStatus.Offline);
        // A full fetch must not add the friend a second time beside the one that came as news.
        Wait(client.GetFriends());
        Assert.Equal(id, Assert.Single(Cache.FriendsList).Id);
        Wait(client.DeleteRelationship(id));
        Assert.Empty(Cache.FriendsList);
        Agree();
    }

    [Fact]
    public void News_says_only_what_is_new()
    {
        Cache.UpdateCache(new GetRelationshipsResponse
        {
            Friends = { new FriendProfile { Id = "bob", Source = "game", Score = 1 }, new FriendProfile { Id = "bob", Source = "elsewhere", Score = 7, Clan = new DataClan { Id = "clan" } } },
            ReceivedFriendshipRequests = { new FriendProfile { Id = "cid" } },
        });
        // Only id and status are set here. The empty source and the score of 0 must not overwrite
        // what is known.
        Cache.AddFriend(new FriendProfile { Id = "bob", OnlineStatus = OnlineStatus.Battle });
        var friend = Assert.Single(Cache.FriendsList);
        Assert.Equal(("elsewhere", 7, OnlineStatus.Battle, "clan"), (friend.Source, friend.Score, friend.OnlineStatus, friend.Clan.Id));
        Cache.AddRequest(new FriendProfile { Id = "dan" });
        // A new request goes in front of the older ones.
        Assert.Equal(["dan", "cid"], Cache.RequestsReceivedList.Select(static request => request.Id));
    }

    [Fact]
    public void Only_a_change_of_status_is_told()
    {
        var (cache, changes) = (Caches.PlayerStatusCache, 0);
        cache.AddCacheObserverCallback(_ => changes++);
        var answer = new GetPlayerStatusAnswer { PlayersStatus = { new PlayerStatus { PlayerID = "bob" }, new PlayerStatus { PlayerID = "cid" } } };
        cache.UpdateCache(answer);
        // An equal copy isn't a change, so the count stays at 1.
        cache.UpdateCache(answer.Clone());
        Assert.Equal(1, changes);
        // The limit cuts off "eve" from both lists: two known players and "dan" make three.
        cache.AddRecommendedPlayersFound(new GetPlayerStatusAnswer { PlayersStatus = { new PlayerStatus { PlayerID = "dan" }, new PlayerStatus { PlayerID = "eve" } } }, limit: 1);
        Assert.Equal(["dan"], cache.TempRecommendedPlayersIDs);
        Assert.Equal(3, cache.PlayerStatusList.Count);
        cache.UpdateCache(answer.Clone());
        // A full update drops the recommended player again. That is the third change, after the
        // first update and the recommendation.
        Assert.Equal((3, 2), (changes, cache.PlayerStatusList.Count));
    }
}
