/*
 * Checks friendships, recommendations and complaints from the clients' side: players log in to a
 * test server, call it through the route interfaces and then read the news pushed to them. The
 * small helpers at the end send a request, accept one, fetch the lists or read the latest status
 * news. Time is moved by hand with Wait, so limits of a second or of two weeks can be stepped over
 * exactly. The constructor sets very low limits, which tests reach with two to four players; the
 * expected refusals depend on those numbers.
 */
using Game.Account.Friends;
using Game.Account.Players;
using Game.Account.Reports;
using Game.Account.Routes;
using Game.Account.Teams;
using Protos;

namespace Backend.Tests.Friends;

public sealed class FriendTests : ServerTest
{
    public FriendTests()
    {
        // With one relationship and two received requests, a second friend or a third request
        // already meets a limit. A test that needs more room raises the value before it logs
        // anybody in.
        Config.ConfigRelationship = new ConfigRelationship { MaxRelationships = 1, MaxReceivedRequests = 2 };
        Config.ConfigReport = new ConfigReport { Reasons = { ["name"] = "" } };
        Config.ConfigGameMode = new ConfigGameMode { Slots = { new GameModeSlot { Key = "duo", GameModes = { new DataGameMode { Key = "duo", TeamSize = 2 } } } } };
    }

    [Fact]
    public async Task Friends_find_each_other_by_a_short_code_and_see_how_they_are()
    {
        var (ann, bob) = (await Login(), await Login());
        // The short code stands in for the full id here; the other tests pass the full id to the
        // same call, so the server has to accept both.
        await Ask(ann, PlayerIds.DisplayablePlayerId(bob.Id));
        Assert.Equal(ann.Id, Assert.Single(await bob.Hear(IFriends.Requested)).Requestor.Id);
        Assert.Equal(bob.Id, Assert.Single((await Look(ann)).SentFriendshipRequests).Id);
        Assert.Equal(ann.Id, (await IFriends.Over(bob).AcceptFriendRequest(new AcceptFriendRequestArgs { RequestorId = ann.Id })).Requestor.Id);
        Assert.Equal(bob.Id, Assert.Single(await ann.Hear(IFriends.Accepted)).Acceptor.Id);

        var team = await ITeams.Over(bob).Create(new CreateTeamArgs { GameMode = "duo" });
        await ITeams.Over(await Login()).Join(new JoinTeamArgs { TeamId = team.Team.Id });
        // Bob's status changed twice in a row, by the new team and by the member who joined. News
        // after the first is held back for up to a second, so the clock must move before Ann can
        // hear of a team of two.
        Wait(seconds: 1);
        Assert.Equal((OnlineStatus.Online, 2), await Hear(ann));
        var end = Now;
        await bob.DisposeAsync();
        // The server notices the closed connection in its own time, and the news then waits for
        // the clock. Hence the clock is moved again in each attempt instead of once before the
        // loop.
        await Patience.Until(async () =>
        {
            Wait(seconds: 1);
            return (await Hear(ann)).Status == OnlineStatus.Offline;
        });
        var friends = await Look(ann);
        Assert.Equal(bob.Id, Assert.Single(friends.Friends).Id);
        // For a friend who is gone, LastLogin tells when he was last there, not when he logged in:
        // it must not lie before the moment at which he left.
        Assert.InRange(friends.Friends[0].LastLogin.Seconds, end, Now);
        Assert.Empty(friends.SentFriendshipRequests);
        bob = await Login(bob.Welcome.Token);
        // The second deletion finds nothing to delete. It must neither be refused nor tell Bob
        // again, which is why he hears exactly one parting, naming Ann as the other side.
        for (var i = 0; i < 2; i++)
            await IFriends.Over(ann).DeleteRelationship(new DeleteRelationshipArgs { RequesteeId = bob.Id });

        Assert.Equal(ann.Id, Assert.Single(await bob.Hear(IFriends.Parted)).RequesteeId);
        Assert.Empty((await Look(bob)).Friends);
    }

    [Fact]
    public async Task Friends_hear_once_a_second_how_somebody_is_who_changes_all_the_time()
    {
        var (ann, bob) = (await Login(), await Login());
        await Ask(ann, bob.Id);
        await Accept(bob, ann);
        // Lets the news caused by the new friendship go out, so that the count taken next is
        // stable and the next change is not held back.
        Wait(seconds: 2);
        var before = (await ann.Hear(IFriends.StatusUpdated)).Count;
        TeamStatusResponse? team = null;
        for (var i = 0; i < 20; i++)
            team = await ITeams.Over(bob).Create(new CreateTeamArgs { GameMode = "duo" });

        await ITeams.Over(await Login()).Join(new JoinTeamArgs { TeamId = team!.Team.Id });
        // Of 21 changes within the same instant, the first is told at once and the other 20 are
        // held back.
        Assert.Equal(before + 1, (await ann.Hear(IFriends.StatusUpdated)).Count);
        // When the second is over, one further message carries the latest state, a team of two,
        // and not the states in between. That makes two messages for 21 changes.
        Wait(seconds: 1);
        Assert.Equal((OnlineStatus.Online, 2), await Hear(ann));
        Assert.Equal(before + 2, (await ann.Hear(IFriends.StatusUpdated)).Count);
    }

    [Fact]
    public async Task A_second_is_each_players_own_though_all_share_a_timer()
    {
        // Ann needs two friends here, one more than the constructor allows.
        Config.ConfigRelationship.MaxRelationships = 2;
        // Number of messages that Changes has already returned. It is shared between calls, so
        // that each call returns just what is new.
        var heard = 0;
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        foreach (var friend in new[] { bob, cid })
        {
            await Ask(ann, friend.Id);
            await Accept(friend, ann);
        }

        Wait(seconds: 1);
        // Drops the news of the friendships themselves, so that the timeline below starts from
        // nothing.
        await Changes();
        await Change(bob);
        Wait(seconds: 0.6);
        await Change(cid);
        // Bob changed at 0 s and Cid at 0.6 s. Both were quiet before, so both were told at once,
        // and their seconds end at 1.0 s and 1.6 s.
        Assert.Equal([bob.Id, cid.Id], await Changes());
        await Change(cid);
        await Change(bob);
        // The clock reaches 1.0 s: Bob's second is over, Cid's is not. With one common second,
        // both would be told here or neither.
        Wait(seconds: 0.4);
        Assert.Equal([bob.Id], await Changes());
        // At 1.6 s it is Cid's turn, although his second change came before Bob's.
        Wait(seconds: 0.6);
        Assert.Equal([cid.Id], await Changes());
        // Nothing has changed since, so the timer must not repeat old news.
        Wait(seconds: 3);
        Assert.Empty(await Changes());

        Task Change(TestPlayer friend) => ITeams.Over(friend).Create(new CreateTeamArgs { GameMode = "duo" });

        async Task<IEnumerable<string>> Changes()
        {
            var (all, before) = (await ann.Hear(IFriends.StatusUpdated), heard);
            heard = all.Count;
            return all.Skip(before).Select(static friend => friend.Id);
        }
    }

    [Fact]
    public async Task Who_comes_back_within_the_second_does_not_seem_to_be_gone()
    {
        var (ann, bob) = (await Login(), await Login());
        await Ask(ann, bob.Id);
        await Accept(bob, ann);
        Wait(seconds: 2);
        // This change is told at once and starts the second in which further news is held back.
        // Without it, Bob's leaving would be told immediately.
        await ITeams.Over(bob).Create(new CreateTeamArgs { GameMode = "duo" });
        await bob.DisposeAsync();
        // Asks for the list instead of waiting for news, since the clock stands still and the news
        // is held back. Bob is really offline before he returns after half a second.
        await Patience.Until(async () => (await Look(ann)).Friends[0].OnlineStatus == OnlineStatus.Offline);
        Wait(seconds: 0.5);
        bob = await Login(bob.Welcome.Token);
        // Steps two seconds ahead, well past the end of the held-back second. The request in each
        // step gives the server an occasion to deliver what is due.
        for (var i = 0; i < 4; i++)
        {
            Wait(seconds: 0.5);
            await Look(ann);
        }

        Assert.Equal(OnlineStatus.Online, (await Hear(ann)).Status);
        Assert.Equal(OnlineStatus.Online, (await Look(ann)).Friends[0].OnlineStatus);
    }

    /// <summary>The clients recognise refusals by these texts.</summary>
    [Fact]
    public async Task Requests_have_limits()
    {
        var (ann, bob, cid, dan) = (await Login(), await Login(), await Login(), await Login());
        await Refuses("QOR-404 friend id does not exist", () => Ask(ann, "00000000"));
        await Refuses("QOR-404 nobody is his own friend", () => Ask(ann, ann.Id));
        await Refuses("QOR-404 friend request does not exist", () => Accept(ann, bob));
        // From here on the order matters. Bob and Cid fill Ann's two places for received requests,
        // so Dan is the first to be turned away.
        await Ask(bob, ann.Id);
        await Refuses("QOR-409 friend request already exists", () => Ask(bob, ann.Id));
        await Refuses("QOR-409 friend request already received", () => Ask(ann, bob.Id));
        await Ask(cid, ann.Id);
        await Refuses("QOR-412 exceeded received requests limit", () => Ask(dan, ann.Id));

        await IFriends.Over(ann).DeclineRelationship(new DeclineFriendRequestArgs { RequestorId = bob.Id });
        // Declining frees the place, as Dan's next request shows, but the refusal is remembered
        // against Bob.
        await Refuses("QOR-412 found recent friend request", () => Ask(bob, ann.Id));
        await Ask(dan, ann.Id);
        await Accept(ann, cid);
        await Refuses("QOR-409 friend relationship already exists", () => Ask(ann, cid.Id));
        // Ann has her one friend, Cid, and Dan has none yet, so the limit reported is Ann's own.
        // Dan's request stays open and is used again below.
        await Refuses("QOR-412 exceeded relationships limit", () => Accept(ann, dan));
        await Ask(bob, dan.Id);
        // Dan may accept although his own request to Ann is still open: accepting does not count
        // requests that were sent.
        await Accept(dan, bob);
        // Now both sides are full, and the requestor's limit is the one reported, which shows that
        // it is checked first.
        await Refuses("QOR-412 requestor precondition failed: exceeded relationships limit", () => Accept(ann, dan));
    }

    [Fact]
    public async Task Requests_that_nobody_answers_take_no_place_for_good()
    {
        var (ann, bob, cid, dan) = (await Login(), await Login(), await Login(), await Login());
        await Ask(ann, bob.Id);
        // When asking, an open request counts like a friend: Ann has none, but her single place is
        // taken by the request to Bob.
        await Refuses("QOR-412 exceeded relationships limit", () => Ask(ann, cid.Id));
        await Ask(cid, bob.Id);
        await Refuses("QOR-412 exceeded received requests limit", () => Ask(dan, bob.Id));

        // After exactly 14 days the requests are gone for both sides. They free Ann's place and
        // both of Bob's, and unlike a declined request they do not keep Ann from asking again.
        Wait(seconds: 14 * 24 * 60 * 60);
        Assert.Empty((await Look(ann)).SentFriendshipRequests);
        Assert.Empty((await Look(bob)).ReceivedFriendshipRequests);
        await Refuses("QOR-404 friend request does not exist", () => Accept(bob, ann));
        await Ask(dan, bob.Id);
        await Ask(ann, bob.Id);
        await Accept(bob, ann);
    }

    [Fact]
    public async Task Strangers_who_are_alone_are_recommended_without_the_code_of_their_team()
    {
        var (ann, bob, cid, dan) = (await Login(), await Login(), await Login(), await Login());
        // Cid and Dan now share a team and are no longer alone. As Ann is not recommended to
        // herself, Bob is the one left.
        await ITeams.Over(cid).Join(new JoinTeamArgs { TeamId = dan.Welcome.Team.Id });
        var found = Assert.Single((await IPlayerStatuses.Over(ann).FindRecommendedPlayers()).PlayersStatus);
        Assert.Equal((bob.Id, OnlineStatus.Online), (found.PlayerID, found.OnlineStatus));
        // Unknown ids are left out of the answer without a refusal, so two ids give one status.
        var status = Assert.Single((await IPlayerStatuses.Over(ann).GetPlayersStatus(new GetPlayerStatusArgs { PlayerIDs = { cid.Id, "nobody" } })).PlayersStatus);
        Assert.Equal(2, status.Team.Members.Count);

        // Players who are offline or in another league are not recommended.
        await bob.DisposeAsync();
        await Patience.Until(async () => (await IPlayerStatuses.Over(ann).GetPlayersStatus(new GetPlayerStatusArgs { PlayerIDs = { bob.Id } })).PlayersStatus.Count == 0);
        await (await Login()).Change(static account =>
        {
            account.Player.Data.League = 5;
            account.Player.Touch();
        });
        Assert.Empty((await IPlayerStatuses.Over(ann).FindRecommendedPlayers()).PlayersStatus);
        // The team id that came with the recommendation must not work as an invitation.
        await Refuses(() => ITeams.Over(ann).Join(new JoinTeamArgs { TeamId = found.Team.Id }));
    }

    [Fact]
    public async Task Complaints_are_kept_as_far_as_they_make_sense()
    {
        var (ann, bob) = (await Login(), await Login());
        // Only the first pair makes sense. The others have a reason that is not configured, the
        // claimant herself as defendant, or a defendant who does not exist. They are dropped
        // without a refusal. The message is SQL, and if it were run, the table counted below would
        // be gone.
        foreach (var (defendant, reason) in new[] { (bob.Id, "name"), (bob.Id, "guessed"), (ann.Id, "name"), ("nobody", "name") })
            await IReports.Over(ann).CreateReport(new CreateReportArgs { DefendantId = defendant, Reason = reason, ClaimantMessage = "'); DROP TABLE reports" });

        Assert.Equal(1, await Server.Do(static transaction => (long)transaction.Database.Find("SELECT COUNT(*) FROM reports")!));
    }

    private static Task Ask(TestPlayer player, string id) => IFriends.Over(player).CreateFriendRequest(new CreateFriendRequestArgs { RequesteeId = id });

    private static Task Accept(TestPlayer player, TestPlayer requestor) => IFriends.Over(player).AcceptFriendRequest(new AcceptFriendRequestArgs { RequestorId = requestor.Id });

    private static Task<GetRelationshipsResponse> Look(TestPlayer player) => IFriends.Over(player).GetRelationships(new GetRelationshipsArgs());

    /// <summary>
    /// Returns the latest status news. The var pattern always matches and just names the value, so
    /// the default is never chosen. At least one message must have arrived, or the index fails.
    /// </summary>
    private static async Task<(OnlineStatus Status, int TeamSize)> Hear(TestPlayer player) =>
        (await player.Hear(IFriends.StatusUpdated))[^1] is var news ? (news.OnlineStatus, news.TeamSize) : default;
}
