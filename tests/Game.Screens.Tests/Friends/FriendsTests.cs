/*
 * Checks the friends list, friend requests, invitations to a team and friend codes from the
 * player's side. Tests open a screen, set answers for server routes, tap, and then compare the
 * visible texts or Known, the account's cached relationships. Known looks them up anew at every
 * use, so it also reflects lists that arrived during the test. Names reads the rows of the list
 * with the headings among them, which is why tests expect or skip headings.
 */
using Engine.Ui;
using Game.Account.Friends;
using Game.Account.Routes;
using Game.Screens.Friends;
using Game.Screens.Players;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Tests.Friends;

public sealed class FriendsTests : ScreenTest
{
    private const string Create = "metagame.friendHandler.createFriendRequest";
    private const string Accept = "metagame.friendHandler.acceptFriendRequest";
    private const string Decline = "metagame.friendHandler.declineRelationship";
    private const string Lists = "metagame.friendHandler.getRelationships";
    private const string Invite = "metagame.teamHandler.inviteFriend";

    private GetRelationshipsResponse Known => Account.Get<GetRelationshipsResponse>().Data;

    [Fact]
    public void Who_is_there_comes_first_and_a_row_says_what_he_does()
    {
        Open<PlayerFriendsViewController>();
        Assert.Equal(["Here now: 4", "半糖奶茶", "慢慢的乌龟", "Margarethe 7", "Bo", "Away: 2"], Names.Take(6));
        See("At home", "In a team", "In a match", "5h ago");

        // A copy is changed, so the list learns of the new status through the server's message and
        // not from its own object.
        var turtle = Known.Friends.Single(static friend => friend.Name == "慢慢的乌龟").Clone();
        turtle.OnlineStatus = OnlineStatus.Battle;
        Hear(IFriends.StatusUpdated, turtle);
        Wait(0.1);
        // In a match, the turtle drops behind Margarethe 7 but stays ahead of Bo. Skip(1) leaves
        // out the heading.
        Assert.Equal(["半糖奶茶", "Margarethe 7", "慢慢的乌龟", "Bo"], Names.Skip(1).Take(4));
        Tap("Bo");
        On<PlayerProfileViewController>();
    }

    [Fact]
    public void Two_taps_are_one_invitation()
    {
        var (asked, late) = (0, new TaskCompletionSource<IMessage>());
        Open<PlayerFriendsViewController>();
        // The unfinished task keeps the first invitation open, so that the locked button can be
        // observed before the answer comes.
        Answer(Invite, late.Task);
        TapTwice(Find<Button>("invite"));
        Wait(0.5);
        Assert.False(CanTap("invite"));
        late.SetResult(new DefaultAnswer { Code = QuenzaCodes.Ok });
        Wait(0.5);
        See("Invited!");
        Answer(Invite, _ =>
        {
            asked++;
            return new DefaultAnswer { Code = QuenzaCodes.Ok };
        });
        Tap("invite");
        // The counter belongs to the second answer, so it shows that one further tap sends one
        // further request.
        Assert.Equal(1, asked);

        // The server's update of the team contains the invited friend.
        Account.Get<Team>().Replace(new Team { Id = "k7m2q", GameMode = "trio", Members = { new TeamMember { Id = Account.Player.Data.Id }, new TeamMember { Id = "00000002-friend", Status = TeamMemberStatus.Invited } } });
        Wait(0.1);
        See("Invited");
    }

    [Fact]
    public void A_friend_is_removed_after_a_question()
    {
        Open<PlayerFriendsViewController>();
        Answer("metagame.friendHandler.deleteRelationship", static _ => new DefaultAnswer());
        Tap("remove");
        See("Remove 半糖奶茶 from your friends?");
        Tap("Remove");
        See("Removed from your friends");
        Assert.DoesNotContain("半糖奶茶", Names);
    }

    [Fact]
    public void A_request_that_has_gone_meanwhile_leaves_the_list_with_a_line()
    {
        OpenRequests();
        // The first request is missing from the server's new lists, so it has to vanish from the
        // screen while Finn's stays.
        Answer(Lists, _ => new GetRelationshipsResponse { Friends = { Known.Friends }, ReceivedFriendshipRequests = { Known.ReceivedFriendshipRequests.Skip(1) } });
        Answer(Accept, static _ => throw new RequestException(QuenzaCodes.NotFound, "friend request does not exist"));
        Tap("accept");
        See("We couldn't accept this request", "Finn");
        Assert.DoesNotContain("小浣熊", Texts);
    }

    [Fact]
    public void All_are_accepted_in_turn_until_one_is_refused()
    {
        var asked = new List<string>();
        OpenRequests();
        // Copied beforehand, as accepted requests leave the list while the test runs.
        var all = Known.ReceivedFriendshipRequests.ToArray();
        Answer(Accept, args =>
        {
            asked.Add(((AcceptFriendRequestArgs)args).RequestorId);
            // Two requests are accepted and the third is refused, which ends the run.
            return asked.Count < 3 ? new FriendAcceptResponse { Requestor = all[asked.Count - 1] } : throw new RequestException(QuenzaCodes.PreconditionFailed, "requestor precondition failed: exceeded relationships limit");
        });
        Tap("acceptAll");
        See("Their friends list is full!");
        Assert.Equal(all.Select(static request => request.Id), asked);
        Assert.Equal(["夏天的西瓜"], Known.ReceivedFriendshipRequests.Select(static request => request.Name));
        // Six friends at the start plus two accepted requests.
        Assert.Equal(8, Known.Friends.Count);

        Answer(Decline, static _ => new DefaultAnswer());
        Tap("declineAll");
        Tap("Decline all");
        Wait(1);
        See("Nobody's waiting for your answer. Give others your code!");
    }

    [Fact]
    public void Who_has_enough_friends_can_only_decline()
    {
        OpenRequests();
        // Fills the list up to the configured limit. The count in the id grows with each friend
        // and so keeps the ids distinct.
        while (Account.Config.RelationshipConfig.MaxRelationships > Known.Friends.Count)
            Known.Friends.Add(new FriendProfile { Id = $"more{Known.Friends.Count}" });

        Account.Get<GetRelationshipsResponse>().Touch();
        Wait(0.1);
        Assert.Equal((false, false, true), (CanTap("accept"), CanTap("acceptAll"), CanTap("decline")));
        Assert.True(Shows("full"));
    }

    /// <param name="code">The code that the player types.</param>
    /// <param name="refusal">The server's error code; null if the client refuses the code without asking the server.</param>
    [Theory]
    [InlineData("5f3a91c", null, "Nobody has that code. Sure it's right?")]
    [InlineData("4f1c09ab", null, "You can't invite this player right now.")]
    [InlineData("00000002", null, "You're already friends!")]
    [InlineData("5F3A91C2", "friend request already received", "You've already asked. Now it takes a yes!")]
    [InlineData("5f3a91c2", "", "Friend request sent!")]
    public void A_code_finds_a_friend(string code, string? refusal, string expected)
    {
        var asked = new List<string>();
        Open<EnterFriendCodeViewController>();
        Answer(Create, args =>
        {
            asked.Add(((CreateFriendRequestArgs)args).RequesteeId);
            return refusal is { Length: > 0 } ? throw new RequestException(QuenzaCodes.Conflict, refusal) : new DefaultAnswer();
        });
        Write("code", code);
        Tap("ask");
        See(expected);
        // Where refusal is null the client must judge the code itself and send nothing, as for
        // 5f3a91c, which is one character shorter than the code that is sent. The code typed as
        // 5F3A91C2 must arrive in lower case.
        Assert.Equal(refusal == null ? [] : [code.ToLowerInvariant()], asked);
        // The popup closes after a request that the server took and stays open in the other cases.
        Assert.Equal(refusal != "", Top is EnterFriendCodeViewController);
    }

    [Fact]
    public void Of_two_who_ask_each_other_the_second_only_has_to_say_yes()
    {
        Open<EnterFriendCodeViewController>();
        var crossed = new FriendProfile { Id = "5f3a91c2-bo", Name = "<b>Bo" };
        Answer(Create, static _ => throw new RequestException(QuenzaCodes.Conflict, "friend request already received"));
        // The new list contains the request that the client did not know of, so it can ask the
        // player to accept it.
        Answer(Lists, _ => new GetRelationshipsResponse { ReceivedFriendshipRequests = { crossed } });
        Answer(Accept, _ => new FriendAcceptResponse { Requestor = crossed });
        Write("code", "5f3a91c2");
        Tap("ask");
        // The carriage return after the bracket breaks up the bold tag in the name, so a player's
        // name can't format the text.
        See("<\rb>Bo has already asked you. Want to be friends?");
        Tap("No, thanks");
        On<EnterFriendCodeViewController>();

        // The request is pending now, so that the client does not send it again.
        Answer(Create, static _ => throw new RequestException(QuenzaCodes.Unknown));
        Tap("ask");
        Tap("Yes!");
        See("You're friends now!");
        // The list from the server holds no friends, so the accepted one is the sole entry.
        Assert.Equal("5f3a91c2-bo", Assert.Single(Known.Friends).Id);
        Assert.False(Top is EnterFriendCodeViewController);
    }

    [Fact]
    public void Scrolling_through_many_friends_makes_hardly_any_garbage()
    {
        FriendSamples.Furnish(Account);
        // 74 friends join the samples before the screen opens, with three statuses in turn.
        Known.Friends.Add(Enumerable.Range(0, 74).Select(static i => new FriendProfile { Id = $"{i}", Name = $"Friend {i}", Score = i * 17, OnlineStatus = (OnlineStatus)(i % 3), TeamSize = 1 }));
        Open<PlayerFriendsViewController>(Account);
        // The first second is left out of the count, so that opening the screen doesn't weigh in.
        Wait(1);
        Assert.InRange(CountGarbage("friends"), 0, 8000);
    }

    /// <summary>The headings and friends in sight, from top to bottom.</summary>
    private IEnumerable<string> Names => Find<List>("friends").Items.Select(static row => row is FriendRow { Friend.Name: var name } ? name : ((FriendsHeading)row!).Title);

    private void OpenRequests()
    {
        Open<PlayerFriendsViewController>();
        Tap("Requests");
    }
}
