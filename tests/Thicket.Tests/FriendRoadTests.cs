/*
 * Runs two programs against one account server, from the exchange of a friend code to one friend's
 * leaving. Each wait of one player passes the other program along, so that both go on while
 * requests and answers travel between them. The friends caches of both sides show the result.
 */
using Engine.Ui;
using Game.Metagame;
using Game.Metagame.Friends;
using Game.Screens.Friends;
using Protos;

namespace Thicket.Tests;

/// <summary>Two players become friends by a code, with a real account server.</summary>
public sealed class FriendRoadTests : AccountsTest
{
    [Fact]
    public void One_types_the_code_the_other_accepts_and_each_sees_how_the_other_is()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        // Bob has no using, because his leaving is a part of the test and happens before its end.
        var bob = new PlayerProgram(Accounts, hostsMatches: false);
        bob.Open<PlayerFriendsViewController>();
        var code = ((PlayerFriendsViewController)bob.Top!).Code;
        ann.Open<PlayerFriendsViewController>();
        ann.Press("AddFriend");
        ann.Until(() => ann.Top is EnterFriendCodeViewController, bob);
        ((EnterFriendCodeViewController)ann.Top!).Code = code;
        ann.Press("Ask");
        ann.Until(() => ann.Top is PlayerFriendsViewController, bob);

        bob.Until(() => Friends(bob).RequestsReceivedList.Count == 1, ann);
        ((PlayerFriendsViewController)bob.Top!).Tabs.Selected = FriendsPage.Requests;
        bob.Click<Button>(static button => button is { Name: "accept", IsActiveAndEnabled: true });
        bob.Until(() => Friends(bob) is { FriendsList: [{ OnlineStatus: OnlineStatus.Online }], RequestsReceivedList.Count: 0 }, ann);
        ann.Until(() => Friends(ann) is { FriendsList: [{ OnlineStatus: OnlineStatus.Online }], RequestsSentList.Count: 0 }, bob);

        // The time of a friend's last login is updated when the friend leaves, too.
        var came = Friends(ann).FriendsList[0].LastLogin.Seconds;
        // Login times are whole seconds. Bob stays until the clock is more than a second past the
        // known time, or the later time could equal the earlier one.
        bob.Until(() => Now(bob) > came + 1, ann);
        bob.Dispose();
        ann.Until(() => Friends(ann).FriendsList is [{ OnlineStatus: OnlineStatus.Offline }]);
        Assert.True(Friends(ann).FriendsList[0].LastLogin.Seconds > came);
    }

    private static MetagameFriendsCache Friends(PlayerProgram player) => player.Runtime.Get<MetagameFriendsCache>();

    private static long Now(PlayerProgram player) => player.Runtime.Get<MetagameCacheCollection>().Clock.Now();
}
