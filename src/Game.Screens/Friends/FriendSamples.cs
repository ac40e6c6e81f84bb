/*
 * Fills an account with made-up data, so that sample views can show a player with or without
 * friends and requests. Furnish starts from ProfileSamples, turns the two tables of tuples into
 * profiles and stores them in the account. It then makes the sample server answer the
 * relationships route from that same account data, so a screen that reloads its lists gets the
 * same people back.
 */
using Game.Account;
using Game.Metagame;
using Game.Screens.Navigation;
using Game.Screens.Players;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Screens.Friends;

/// <summary>A player with friends and requests, for sample views of screens.</summary>
public static class FriendSamples
{
    private const int Minute = 60, Hour = 60 * Minute;

    private static readonly (string Name, int Trophies, OnlineStatus Status, int Team, int Away, string Clan)[] Friends =
    [
        ("爱吃锦鲤", 960, OnlineStatus.Offline, 1, 5 * Hour, "月光水獭"), ("Bo", 1310, OnlineStatus.Battle, 3, Hour, ""), ("半糖奶茶", 1840, OnlineStatus.Online, 1, 9 * Minute, "月光水獭"),
        ("Margarethe 7", 742, OnlineStatus.Online, 2, 2 * Hour, "Storm Paws"), ("Dot", 97, OnlineStatus.Offline, 1, 12 * 24 * Hour, ""), ("慢慢的乌龟", 288, OnlineStatus.Online, 1, 40 * Minute, ""),
    ];

    private static readonly (string Name, int Trophies, string Clan)[] Requests = [("小浣熊", 512, "雪山猛虎"), ("Finn", 1204, ""), ("夏天的西瓜", 60, "萤火虫谷")];

    public static void Furnish(PlayerAccount account) => Furnish(account, hasFriends: true);

    public static void Furnish(PlayerAccount account, bool hasFriends)
    {
        ProfileSamples.Furnish(account);
        (account.Player.Data.Id, account.Player.Data.Trophies) = ("4f1c09ab-ann", 1240);
        account.Player.Touch();
        // Login times count back from this clock: Bo, away for one Hour, gets now - 3600 seconds.
        var now = Runtime.Current.Get<MetagameCacheCollection>().Clock.Now();
        var relationships = new GetRelationshipsResponse();
        if (hasFriends)
        {
            // Ids come from the position in the table: the third friend, at index 2, becomes
            // 00000002-friend and is the one subscriber.
            relationships.Friends.Add(Friends.Select((friend, index) => new FriendProfile
            {
                Id = $"{index:x8}-friend",
                Name = friend.Name,
                Score = friend.Trophies,
                OnlineStatus = friend.Status,
                TeamSize = friend.Team,
                LastLogin = new Timestamp { Seconds = now - friend.Away },
                Source = "game",
                IsSubscriber = index == 2,
                Clan = Describe(friend.Clan),
            }));
            relationships.ReceivedFriendshipRequests.Add(Requests.Select(static (request, index) => new FriendProfile
            {
                Id = $"{index:x8}-request",
                Name = request.Name,
                Score = request.Trophies,
                Source = "game",
                Clan = Describe(request.Clan),
            }));
        }

        // Without friends, an empty response is still stored and served, which replaces any lists
        // the account had.
        account.Get<GetRelationshipsResponse>().Replace(relationships);
        // The account is read at each request, and the clone keeps the receiver from changing the
        // stored message.
        Runtime.Current.Get<SampleServer>().Answer("metagame.friendHandler.getRelationships", _ => account.Get<GetRelationshipsResponse>().Data.Clone());
    }

    /// <summary>
    /// An empty name gives no clan at all; otherwise the name also serves as the id.
    /// </summary>
    private static DataClan? Describe(string clan) => clan.Length > 0 ? new DataClan { Id = clan, Name = clan } : null;
}
