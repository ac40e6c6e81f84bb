/*
 * Checks how players form teams, get ready, enter matches together, and part again through lost
 * connections, refusals or expiry. Most tests let TestPlayers call ITeams, IMatchmaking and
 * IPresence, while a connected room plays the match server by offering matches with OfferRoom. The
 * results are read from answers and from the news that Hear returns, which includes all that a
 * player has heard so far. Wait moves the server's clock; Patience.Until polls for what happens in
 * the background. Pair, TeamOf, Hear and Vanish at the end of the class carry most of the
 * scenarios.
 */
using Backend.Hosting;
using Backend.Teams;
using Game.Account.Characters;
using Game.Account.Clans;
using Game.Account.Connection;
using Game.Account.Friends;
using Game.Account.Matches;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Account.Teams;
using Protos;

namespace Backend.Tests.Teams;

public sealed class TeamTests : ServerTest
{
    /// <summary>
    /// Shared by all tests, so none may set its fields. As the answer to an invitation, it means
    /// the one that is open.
    /// </summary>
    private static readonly DefaultArgs Nothing = new();

    /// <summary>
    /// The second league begins at 100 trophies, and trio requires it. Players who log in without
    /// further arguments are newcomers who cannot choose trio; tests that need a veteran log in
    /// with league 1 and 200 trophies. Several tests change a slot by its index, so the order
    /// matters: 1 is duo and 2 is trio.
    /// </summary>
    public TeamTests()
    {
        Config.ConfigLeagues.Add([new ConfigLeague(), new ConfigLeague { TrophiesMin = 100 }]);
        Config.ConfigGameMode = new ConfigGameMode
        {
            Slots =
            {
                new GameModeSlot { Key = "1 solo", GameModes = { new DataGameMode { Key = "solo", TeamSize = 1, TotalTeams = 4 } } },
                new GameModeSlot { Key = "2 duo", GameModes = { new DataGameMode { Key = "duo", TeamSize = 2, TotalTeams = 4 } } },
                new GameModeSlot { Key = "3 trio", GameModes = { new DataGameMode { Key = "trio", TeamSize = 3, TotalTeams = 2 } }, Requirements = new GameModeRequirements { MinLeague = 1 } },
            },
        };
    }

    [Fact]
    public async Task A_duo_forms_by_its_code_enters_one_match_and_comes_back_together()
    {
        await using var room = await ConnectRoom(RoomKey);
        await IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "first", Address = ":7001" } });
        var (ann, bob) = await Pair();
        await ITeams.Over(ann).SetStatusReady(new SetStatusReadyArgs());
        // One of two is ready, so the search has not begun.
        Assert.Empty(await ann.Hear(IMatchmaking.FoundForTeam));
        await ITeams.Over(bob).SetStatusReady(new SetStatusReadyArgs());
        foreach (var player in new[] { ann, bob })
        {
            Assert.Equal("first", Assert.Single(await player.Hear(IMatchmaking.FoundForTeam)).MatchInfo.MatchId);
            // The match server lets a player in with a pass made from token, player and match, not
            // with the bare token.
            var welcome = await IPlayerRemote.Over(room).PlayerEnterRoom(new PlayerEnterArgs { AccessToken = PlayerPass.Create(player.Welcome.Token, player.Id, "first"), MatchId = "first" });
            Assert.Equal((2u, "duo"), (welcome.TeamSize, welcome.GameMode));
            // The team in the match has another ID than the team of friends, whose ID is the code
            // by which others join.
            Assert.NotEqual((await player.Hear(ITeams.Updated))[^1].Id, welcome.TeamId);
        }

        // During a match, a player may lose the connection to the account server without losing the team.
        await Vanish(bob, ann);
        // Far longer than the 31 seconds after which other tests find an absent member removed.
        // The match is what keeps Bob in the team.
        Wait(seconds: 300);
        Assert.Equal([$"{ann.Id} Battle NotReady", $"{bob.Id} Offline NotReady"], await Hear(ann));
        bob = await Login(bob.Welcome.Token);
        // Both leave the match and then report that they are back. They must find themselves in
        // the same team, with nobody ready yet.
        foreach (var player in new[] { ann, bob })
            await IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { MatchID = "first", PlayerID = player.Id });

        Assert.Equal((await IPresence.Over(ann).SetPlayerOnline(Nothing)).Team, (await IPresence.Over(bob).SetPlayerOnline(Nothing)).Team);
        Assert.Equal([$"{ann.Id} Online NotReady", $"{bob.Id} Online NotReady"], await Hear(ann));
    }

    [Fact]
    public async Task Friends_get_no_match_whose_teams_have_only_single_places_left()
    {
        // Two teams of three places. The first pair leaves one place in the first team and the
        // second pair one in the other. Two places are free then, but not side by side, so the
        // third pair has to go to the second match.
        Config.ConfigGameMode.Slots[1].GameModes[0] = new DataGameMode { Key = "duo", TeamSize = 3, TotalTeams = 2 };
        await using var first = await ConnectRoom(RoomKey);
        await using var second = await ConnectRoom(RoomKey);
        await IRoomRemote.Over(first).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "first", Address = ":7001" } });
        await IRoomRemote.Over(second).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "second", Address = ":7002" } });
        List<string> matches = [];
        for (var i = 0; i < 3; i++)
        {
            var (ann, bob) = await Pair();
            await ITeams.Over(ann).SetStatusReady(new SetStatusReadyArgs());
            await ITeams.Over(bob).SetStatusReady(new SetStatusReadyArgs());
            matches.Add(Assert.Single(await bob.Hear(IMatchmaking.FoundForTeam)).MatchInfo.MatchId);
        }

        Assert.Equal(["first", "first", "second"], matches);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_duo_waits_in_no_lobby_without_its_leader(bool isLeader)
    {
        await using var room = await ConnectRoom(RoomKey);
        await IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "first", Address = ":7001" } });
        var (ann, bob) = await Pair();
        foreach (var player in new[] { ann, bob })
            await ITeams.Over(player).SetStatusReady(new SetStatusReadyArgs());

        var (leaves, stays) = isLeader ? (ann, bob) : (bob, ann);
        // Both have been given the match, which has not started yet.
        Assert.Equal("first", (await stays.Hear(IMatchmaking.FoundForTeam))[^1].MatchInfo.MatchId);
        // Reporting to be online again means leaving the lobby.
        await IPresence.Over(leaves).SetPlayerOnline(Nothing);
        // If the leader leaves, the other's place is withdrawn by a second message with an error
        // code. If the other leaves, the leader keeps the match and hears nothing more.
        Assert.Equal(isLeader ? [QuenzaCodes.Ok, QuenzaCodes.PreconditionFailed] : [QuenzaCodes.Ok], (await stays.Hear(IMatchmaking.FoundForTeam)).Select(static news => news.Code));
    }

    [Fact]
    public async Task Those_who_are_ready_wait_for_nobody_who_has_left()
    {
        // Without its requirement, newcomers can choose trio as well.
        Config.ConfigGameMode.Slots[2].Requirements = null;
        await using var room = await ConnectRoom(RoomKey);
        await IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "first", Address = ":7001" } });
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        var team = (await ITeams.Over(ann).Create(new CreateTeamArgs { GameMode = "trio" })).Team;
        foreach (var player in new[] { bob, cid })
            await ITeams.Over(player).Join(new JoinTeamArgs { TeamId = team.Id });

        foreach (var player in new[] { ann, bob })
            await ITeams.Over(player).SetStatusReady(new SetStatusReadyArgs());

        // Cid is in the team but not ready, so the other two wait.
        Assert.Empty(await ann.Hear(IMatchmaking.FoundForTeam));
        // Nobody taps again after this. Cid's leaving must itself start the search for the two who
        // are ready, although a trio has room for three.
        await ITeams.Over(cid).Leave(Nothing);
        foreach (var player in new[] { ann, bob })
            Assert.Equal("first", Assert.Single(await player.Hear(IMatchmaking.FoundForTeam)).MatchInfo.MatchId);
    }

    /// <summary>Players without a team search three times.</summary>
    [Fact]
    public async Task A_team_is_as_patient_as_a_player_alone()
    {
        var (ann, bob) = await Pair();
        foreach (var player in new[] { ann, bob })
            await ITeams.Over(player).SetStatusReady(new SetStatusReadyArgs());

        // No match has been offered since the two began to search. After 12 seconds they must
        // still be searching, so that the offer below reaches them.
        Wait(seconds: 12);
        await using var room = await ConnectRoom(RoomKey);
        await IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "first", Address = ":7001" } });
        // Single also proves that no message of failure came before the match.
        foreach (var player in new[] { ann, bob })
            Assert.Equal("first", Assert.Single(await player.Hear(IMatchmaking.FoundForTeam)).MatchInfo?.MatchId);
    }

    [Fact]
    public async Task A_team_gets_the_places_of_those_who_do_not_come()
    {
        // One team of two fills the match, so the second pair finds no place at first.
        Config.ConfigGameMode.Slots[1].GameModes[0].TotalTeams = 1;
        await using var room = await ConnectRoom(RoomKey);
        await IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "first", Address = ":7001" } });
        var ((ann, bob), (cid, dan)) = (await Pair(), await Pair());
        foreach (var player in new[] { ann, bob, cid, dan })
            await ITeams.Over(player).SetStatusReady(new SetStatusReadyArgs());

        Assert.Empty(await cid.Hear(IMatchmaking.FoundForTeam));
        // Ann and Bob have been given places but never enter the room. After 15 seconds these go
        // to the team that waits.
        Wait(seconds: 15);
        // The places are passed on in the background after the clock has moved, hence the polling.
        await Patience.Until(async () => (await cid.Hear(IMatchmaking.FoundForTeam)).Count > 0);
        Assert.Equal("first", (await cid.Hear(IMatchmaking.FoundForTeam))[^1].MatchInfo?.MatchId);
    }

    /// <summary>Also if it was looking for a match already.</summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(true, true)]
    public async Task A_team_waits_for_the_answer_of_whom_it_has_invited(bool isComing, bool isSearching)
    {
        Config.ConfigGameMode.Slots[2].Requirements = null;
        await using var room = await ConnectRoom(RoomKey);
        // The room is connected but offers no match yet. So a team that is ready can search
        // without finding one before the invitation is sent.
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        var team = (await ITeams.Over(ann).Create(new CreateTeamArgs { GameMode = "trio" })).Team;
        await ITeams.Over(bob).Join(new JoinTeamArgs { TeamId = team.Id });
        if (!isSearching)
            await Invite();

        foreach (var player in new[] { ann, bob })
            await ITeams.Over(player).SetStatusReady(new SetStatusReadyArgs());

        if (isSearching)
            await Invite();

        await IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "first", Address = ":7001" } });
        // Ann and Bob are ready and there is a match, but the open invitation holds them back.
        Assert.Empty(await ann.Hear(IMatchmaking.FoundForTeam));
        // By getting ready, the invited player also accepts. By declining, he sets the other two
        // free to go without him.
        if (isComing)
            await ITeams.Over(cid).SetStatusReady(new SetStatusReadyArgs());
        else
            await ITeams.Over(cid).RejectInvite(Nothing);

        Assert.Single(await ann.Hear(IMatchmaking.FoundForTeam));
        // Cid hears of the match exactly if he has come along.
        Assert.Equal(isComing, (await cid.Hear(IMatchmaking.FoundForTeam)).Count == 1);

        // The leader may tap once more before the news of the match arrives.
        if (!isComing)
            await Refuses(QuenzaCodes.PreconditionFailed, Invite);

        // Sent before the others get ready, after that, or, as the last step, when the match has
        // been found and the invitation must be refused.
        Task Invite() => ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = cid.Id });
    }

    [Fact]
    public async Task Who_stays_away_leaves_no_ghost()
    {
        var (ann, bob) = await Pair();
        await ITeams.Over(ann).SetStatusReady(new SetStatusReadyArgs());
        // Ann was ready, but losing the connection takes that back. So Bob's getting ready below
        // does not start a match with someone who is absent.
        await Vanish(ann, bob);
        await ITeams.Over(bob).SetStatusReady(new SetStatusReadyArgs());
        Assert.Equal([$"{ann.Id} Offline NotReady", $"{bob.Id} Online Ready"], await Hear(bob));
        // After 31 seconds the absent member is removed, and Bob, now alone, is no longer ready.
        Wait(seconds: 31);
        Assert.Equal([$"{bob.Id} Online NotReady"], await Hear(bob));
        // Solo would be refused with a second member, so this also shows that no hidden one is
        // left. Ann gets another team when she returns.
        await ITeams.Over(bob).SetGameMode(new SetGameModeArgs { GameMode = "solo" });
        Assert.NotEqual((await TeamOf(bob)).Id, (await Login(ann.Welcome.Token)).Welcome.Team.Id);
    }

    /// <summary>
    /// Players who have lost the connection in a match, also those who are beaten and were watching the others, stay in the team until the others
    /// are home. These do not wait for the end of the match.
    /// </summary>
    [Theory]
    [InlineData(true, false, false)]
    [InlineData(true, true, false)]
    [InlineData(true, true, true)]
    [InlineData(false, false, false)]
    public async Task Who_misses_the_match_is_not_kept_in_the_team_like_those_who_play_it(bool hasCome, bool isBeaten, bool hasEnded)
    {
        await using var room = await ConnectRoom(RoomKey);
        // The same object is changed and offered again below. As its match ID stays the same, the
        // server takes that as news about this match and not as another one.
        var match = new DataRoom { Match = new DataMatchInfo { MatchId = "first", Address = ":7001" } };
        await IRoomRemote.Over(room).OfferRoom(match);
        var (ann, bob) = await Pair();
        foreach (var player in new[] { ann, bob })
            await ITeams.Over(player).SetStatusReady(new SetStatusReadyArgs());

        (match.HasStarted, string[] there) = (true, hasCome ? [ann.Id, bob.Id] : [ann.Id]);
        // The room tells who has really come. If Bob is not in the list, he has missed the match
        // for which he was given a place.
        match.Players.Add(there.Select(static id => new RoomPlayer { Id = id }));
        await IRoomRemote.Over(room).OfferRoom(match);
        // This reports the defeat, but Bob is still in the room's list and so counts as watching.
        if (isBeaten)
            await IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { MatchID = "first", PlayerID = bob.Id });

        await Vanish(bob, ann);
        Wait(seconds: 31);
        // After 31 seconds Bob is still in the team if he has come to the match, and removed if
        // not. TeamOf also reports Ann as back from the match, on which the next step relies.
        Assert.Equal(there, (await TeamOf(ann)).Members.Select(static member => member.Id));
        // A room has one match at a time, so offering another one ends the first.
        if (hasEnded)
            await IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "second", Address = ":7001" } });

        // Ann is home now, so nothing keeps the absent Bob any longer, and a few seconds are
        // enough to remove him.
        Wait(seconds: 3);
        Assert.Equal([ann.Id], (await TeamOf(ann)).Members.Select(static member => member.Id));
        // Bob can still return to the match if he was in it and it goes on, even though the team
        // has let him go.
        Assert.Equal(hasCome && !hasEnded, (await Login(bob.Welcome.Token)).Welcome.DataMatchInfo != null);
    }

    [Fact]
    public async Task A_bad_line_in_a_match_alone_does_not_end_the_code_that_friends_have()
    {
        await using var room = await ConnectRoom(RoomKey);
        var match = new DataRoom { Match = new DataMatchInfo { MatchId = "first", Address = ":7001" } };
        await IRoomRemote.Over(room).OfferRoom(match);
        var (ann, bob) = (await Login(), await Login());
        // Ann is alone in a duo team whose code her friends may have, and plays a solo match in
        // the meantime.
        var code = (await ITeams.Over(ann).Create(new CreateTeamArgs { GameMode = "duo" })).Team.Id;
        await IMatchmaking.Over(ann).FindMatch(new FindMatchArgs { GameMode = "solo" });
        match.HasStarted = true;
        match.Players.Add(new RoomPlayer { Id = ann.Id });
        await IRoomRemote.Over(room).OfferRoom(match);
        await ann.DisposeAsync();
        // The clock must not move before the server has noticed the lost connection, or the 40
        // seconds would pass while Ann still counts as present.
        await Patience.Until(() => Server.Do(transaction => transaction.World.Sessions.Find(ann.Id) == null));
        // Longer than an absent member of a team is otherwise kept.
        Wait(seconds: 40);
        // The code still leads to Ann's team while she is away, and on her return she is in it
        // again.
        await ITeams.Over(bob).Join(new JoinTeamArgs { TeamId = code });
        Assert.Equal(code, (await Login(ann.Welcome.Token)).Welcome.Team.Id);
    }

    /// <summary>Players who read their results can be invited, and agree to play again.</summary>
    [Fact]
    public async Task Who_watches_the_others_after_a_defeat_is_in_the_match_until_he_leaves_it()
    {
        await using var room = await ConnectRoom(RoomKey);
        var match = new DataRoom { Match = new DataMatchInfo { MatchId = "first", Address = ":7001" } };
        await IRoomRemote.Over(room).OfferRoom(match);
        var (ann, bob) = await Pair();
        foreach (var player in new[] { ann, bob })
            await ITeams.Over(player).SetStatusReady(new SetStatusReadyArgs());

        match.HasStarted = true;
        match.Players.Add([new RoomPlayer { Id = ann.Id }, new RoomPlayer { Id = bob.Id }]);
        await IRoomRemote.Over(room).OfferRoom(match);
        // The defeat alone does not bring Bob home: he is still listed by the room and shown in
        // battle.
        await IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { MatchID = "first", PlayerID = bob.Id });
        Assert.Equal([$"{ann.Id} Battle NotReady", $"{bob.Id} Battle NotReady"], await Hear(ann));

        // Index 1 is Bob. That the room no longer lists him is what shows that he has left.
        match.Players.RemoveAt(1);
        await IRoomRemote.Over(room).OfferRoom(match);
        Assert.Equal([$"{ann.Id} Battle NotReady", $"{bob.Id} Online NotReady"], await Hear(ann));
    }

    [Fact]
    public async Task A_leader_who_is_gone_is_not_awaited_in_a_match_to_which_nobody_comes()
    {
        await using var room = await ConnectRoom(RoomKey);
        await IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "first", Address = ":7001" } });
        var (ann, bob) = await Pair();
        foreach (var player in new[] { ann, bob })
            await ITeams.Over(player).SetStatusReady(new SetStatusReadyArgs());

        // Both have places in the match, but neither has entered the room. Ann's place must not
        // protect her as a match that is being played would.
        await Vanish(ann, bob);
        // Bob reports that he is home, so that nobody of the team is on the way to the match any
        // more.
        await IPresence.Over(bob).SetPlayerOnline(Nothing);
        Wait(seconds: 31);
        Assert.Equal([$"{bob.Id} Online NotReady"], await Hear(bob));
    }

    [Fact]
    public async Task Who_comes_back_goes_on_with_the_mode_that_he_has_chosen()
    {
        var (ann, bob) = await Pair();
        // A player's first team has the mode solo, so the duo found at the end must come from
        // Ann's choice.
        Assert.Equal("solo", ann.Welcome.Team.GameMode);
        await ITeams.Over(ann).SetGameMode(new SetGameModeArgs { GameMode = "duo" });
        await Vanish(ann, bob);
        // Long enough for Ann to be removed from Bob's team. She returns to a new team of her own,
        // which takes over her mode.
        Wait(seconds: 31);
        await Hear(bob);
        Assert.Equal("duo", (await Login(ann.Welcome.Token)).Welcome.Team.GameMode);
    }

    /// <summary>Also if one of the two is a newcomer, who has not unlocked the team's mode.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Who_comes_back_late_can_join_by_the_same_code(bool isNewcomer)
    {
        // Duo now has the requirement of trio, so the newcomer gets into it only through the
        // veteran's invitation.
        Config.ConfigGameMode.Slots[1].Requirements = Config.ConfigGameMode.Slots[2].Requirements;
        var (newcomer, veteran) = (await Login(), await Login(league: 1, trophies: 200));
        await ITeams.Over(veteran).InviteFriend(new InviteFriendToTeamArgs { FriendId = newcomer.Id });
        await ITeams.Over(newcomer).AcceptInvite(Nothing);
        // Ann is the one who drops out, in one case the newcomer and in the other the veteran who
        // leads the team.
        var (ann, bob) = isNewcomer ? (newcomer, veteran) : (veteran, newcomer);
        var code = (await TeamOf(ann)).Id;
        await Vanish(ann, bob);
        Wait(seconds: 31);
        await Hear(bob);
        ann = await Login(ann.Welcome.Token);
        // The code must outlive the change of members, and also of the leader if the veteran was
        // the one who left. The team is back in duo even if the newcomer was alone in it for a
        // while.
        await ITeams.Over(ann).Join(new JoinTeamArgs { TeamId = code });
        Assert.Equal((code, "duo"), ((await TeamOf(ann)).Id, (await TeamOf(ann)).GameMode));
    }

    [Fact]
    public async Task The_last_place_goes_to_the_first()
    {
        var (ann, _) = await Pair();
        var cid = await Login();
        var code = (await TeamOf(ann)).Id;
        // The duo is full. The refusal must differ from the one for an unknown code below, as the
        // player can wait for a place in the first case only.
        var refusal = await Assert.ThrowsAsync<RequestException>(() => ITeams.Over(cid).Join(new JoinTeamArgs { TeamId = code }));
        Assert.Equal((QuenzaCodes.PreconditionFailed, "team already is full"), (refusal.Code, refusal.Message));
        refusal = await Assert.ThrowsAsync<RequestException>(() => ITeams.Over(cid).Join(new JoinTeamArgs { TeamId = "aaaaaaaa" }));
        Assert.Equal(QuenzaCodes.NotFound, refusal.Code);
    }

    [Fact]
    public async Task Only_the_leader_decides_and_leadership_passes_on()
    {
        var (ann, bob) = await Pair();
        var cid = await Login();
        // Bob is a member but not the leader, so he may neither change the mode nor remove or
        // invite anybody.
        await Refuses(QuenzaCodes.Forbidden, () => ITeams.Over(bob).SetGameMode(new SetGameModeArgs { GameMode = "duo" }));
        await Refuses(QuenzaCodes.Forbidden, () => ITeams.Over(bob).RemovePartyMember(new RemovePartyMemberArgs { MemberID = ann.Id }));
        await Refuses(QuenzaCodes.Forbidden, () => ITeams.Over(bob).InviteFriend(new InviteFriendToTeamArgs { FriendId = cid.Id }));
        // The leader is refused for other reasons: solo has no place for the second member, and
        // trio is locked for both newcomers.
        await Refuses(QuenzaCodes.PreconditionFailed, () => ITeams.Over(ann).SetGameMode(new SetGameModeArgs { GameMode = "solo" }));
        await Refuses(QuenzaCodes.PreconditionFailed, () => ITeams.Over(ann).SetGameMode(new SetGameModeArgs { GameMode = "trio" }));
        // Each of the two ends up in a team alone, and Bob leads his own in solo.
        await ITeams.Over(ann).Leave(Nothing);
        Assert.Equal([$"{ann.Id} Online NotReady"], await Hear(ann));
        Assert.Equal([$"{bob.Id} Online NotReady"], await Hear(bob));
        Assert.Equal("solo", (await TeamOf(bob)).GameMode);
    }

    /// <summary>Otherwise the player's next change of status would start a match alone.</summary>
    [Fact]
    public async Task Who_was_ready_and_is_left_alone_is_asked_again()
    {
        var (ann, bob) = await Pair();
        // Bob is ready and only Ann is missing. If he stayed ready after she leaves, he would
        // count as a complete team.
        await ITeams.Over(bob).SetStatusReady(new SetStatusReadyArgs());
        await ITeams.Over(ann).Leave(Nothing);
        Assert.Equal([$"{bob.Id} Online NotReady"], await Hear(bob));
    }

    [Fact]
    public async Task A_newcomer_whom_friends_have_left_in_their_mode_can_play_on()
    {
        // Ann alone has unlocked trio. Bob may play it as long as he is in her team.
        var (ann, bob, cid) = (await Login(league: 1, trophies: 200), await Login(), await Login());
        var code = (await ITeams.Over(ann).Create(new CreateTeamArgs { GameMode = "trio" })).Team.Id;
        await ITeams.Over(bob).Join(new JoinTeamArgs { TeamId = code });
        await ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = cid.Id });
        await ITeams.Over(ann).Leave(Nothing);
        // The invitation came from Ann, who has left, so Cid cannot accept it any more.
        await Refuses(QuenzaCodes.NotFound, () => ITeams.Over(cid).AcceptInvite(Nothing));
        var left = (await bob.Hear(ITeams.Updated))[^1];
        // Trio would be refused here, as Bob has not unlocked it. The team must have fallen back
        // to a mode in which he can search.
        await IMatchmaking.Over(bob).FindMatch(new FindMatchArgs { GameMode = left.GameMode });
        Assert.Equal("solo", left.GameMode);
    }

    [Fact]
    public async Task Who_is_left_alone_as_he_gets_ready_goes_nowhere()
    {
        // With the side bar, Bob's own team stays on his screen beside the invitation, so getting
        // ready refers to that team.
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["team_up_sidebar"] = "true" } };
        var (bob, cid) = (await Login(), await Login());
        await ITeams.Over(cid).InviteFriend(new InviteFriendToTeamArgs { FriendId = bob.Id });
        await ITeams.Over(bob).SetStatusReady(new SetStatusReadyArgs());
        // Getting ready has not accepted the invitation, unlike in clients without the side bar.
        // Nor is Bob ready in his own team, where he is alone.
        Assert.Equal([$"{cid.Id} Online NotReady", $"{bob.Id} Online Invited"], await Hear(cid));
        Assert.Equal([$"{bob.Id} Online NotReady"], await Hear(bob));
    }

    /// <summary>With the side bar for teams, clients show an invitation beside the player's own team, otherwise in its place.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task An_open_invitation_is_still_there_after_another_login(bool hasSidebar)
    {
        // A bool is written as "True", while the configuration has "true", hence the lower case.
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["team_up_sidebar"] = $"{hasSidebar}".ToLowerInvariant() } };
        var (ann, bob) = (await Login(), await Login());
        await ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = bob.Id });
        // The same account logs in again while its first connection is still open.
        bob = await Login(bob.Welcome.Token);
        string[] own = [$"{bob.Id} Online NotReady"], both = [$"{ann.Id} Online NotReady", $"{bob.Id} Online Invited"];
        // With the side bar, the answer is Bob's own team; without it, the team that has invited
        // him.
        Assert.Equal(hasSidebar ? own : both, Read(await TeamOf(bob)));
        // With the side bar, the invitation follows the login as a separate message. Without it,
        // the invitation is already in the welcome.
        Assert.Equal(both, hasSidebar ? await Hear(bob) : Read(bob.Welcome.Team));
        Assert.Equal(ann.Id, (await ITeams.Over(bob).AcceptInvite(Nothing)).Team.OwnerId);
    }

    [Fact]
    public async Task Who_is_thrown_out_has_a_team_of_his_own()
    {
        var (ann, bob) = await Pair();
        var code = (await TeamOf(ann)).Id;
        await ITeams.Over(ann).RemovePartyMember(new RemovePartyMemberArgs { MemberID = bob.Id });
        // The last message to Bob must be about his new team, so that his screen does not stay
        // with the one that he has lost.
        var own = (await bob.Hear(ITeams.Updated))[^1];
        Assert.Equal(bob.Id, own.OwnerId);
        Assert.NotEqual(code, own.Id);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Who_was_sent_away_comes_back_only_when_the_leader_wants_him_again(bool wasMember)
    {
        Config.ConfigGameMode.Slots[2].Requirements = null;
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        var code = (await ITeams.Over(ann).Create(new CreateTeamArgs { GameMode = "trio" })).Team.Id;
        // Cid is there so that Bob can later ask an ordinary member instead of the leader.
        await Join(cid);
        // There are two ways to be sent away: as a member, or by an invitation that the leader
        // takes back.
        if (wasMember)
        {
            await Join(bob);
            await ITeams.Over(ann).RemovePartyMember(new RemovePartyMemberArgs { MemberID = bob.Id });
        }
        else
        {
            await Invite();
            await ITeams.Over(ann).CancelInvite(new CancelFriendInvite { FriendId = bob.Id });
        }

        // The code no longer works for Bob. The detour of asking Cid is closed as well, since
        // Cid's consent does not count against the leader's decision.
        await Refuses(QuenzaCodes.PreconditionFailed, () => Join(bob));
        await ITeams.Over(bob).AskToJoin(new AskToJoinTeam { RequesteePlayerId = cid.Id });
        await Refuses(QuenzaCodes.PreconditionFailed, () => ITeams.Over(cid).AcceptRequest(new TeamRequestArgs { PlayerId = bob.Id }));

        // After a new invitation, the player may also decline it and join later.
        await Invite();
        // The new invitation has lifted the ban. Declining it is Bob's own decision and does not
        // bring the ban back, so the code works again.
        await ITeams.Over(bob).RejectInvite(Nothing);
        await Join(bob);
        Assert.Equal(3, (await TeamOf(ann)).Members.Count);

        Task Join(TestPlayer player) => ITeams.Over(player).Join(new JoinTeamArgs { TeamId = code });

        Task Invite() => ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = bob.Id });
    }

    [Fact]
    public async Task An_invitation_reserves_a_place_until_it_is_answered()
    {
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        await ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = bob.Id });
        string[] both = [$"{ann.Id} Online NotReady", $"{bob.Id} Online Invited"];
        Assert.Equal(both, await Hear(ann));
        Assert.Equal(both, await Hear(bob));
        // Ann's solo team had no place for a guest, so the invitation has switched it to duo.
        Assert.Equal("duo", (await TeamOf(ann)).GameMode);
        // The duo counts as full, although Bob has not answered yet.
        await Refuses(QuenzaCodes.PreconditionFailed, () => ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = cid.Id }));
        await ITeams.Over(bob).RejectInvite(Nothing);
        Assert.Equal([$"{bob.Id} Online NotReady"], await Hear(bob));
        // With the place no longer reserved, the team goes back to solo.
        Assert.Equal("solo", (await TeamOf(ann)).GameMode);

        // A friend's invitation replaces that of a stranger, but not the other way round.
        await ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = bob.Id });
        // The team's ID, by which Bob's later answers refer to this invitation.
        var stranger = (await TeamOf(ann)).Id;
        // Bob already has an open invitation, and Cid is a stranger to him, so hers does not
        // replace it.
        await Refuses(QuenzaCodes.PreconditionFailed, () => ITeams.Over(cid).InviteFriend(new InviteFriendToTeamArgs { FriendId = bob.Id }));
        await IFriends.Over(cid).CreateFriendRequest(new CreateFriendRequestArgs { RequesteeId = bob.Id });
        await IFriends.Over(bob).AcceptFriendRequest(new AcceptFriendRequestArgs { RequestorId = cid.Id });
        // The same call succeeds once the two are friends. Ann's team loses its guest and, as a
        // stranger, she cannot win the place back.
        await ITeams.Over(cid).InviteFriend(new InviteFriendToTeamArgs { FriendId = bob.Id });
        Assert.Equal([$"{ann.Id} Online NotReady"], await Hear(ann));
        await Refuses(QuenzaCodes.PreconditionFailed, () => ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = bob.Id }));

        // An answer to the replaced invitation does not affect the friend's.
        await ITeams.Over(bob).RejectInvite(new DefaultArgs { Parameter = stranger });
        // The parameter names a team, and its invitation is gone. The answers with Nothing below
        // take the open one, first Cid's, and then find none.
        await Refuses(QuenzaCodes.NotFound, () => ITeams.Over(bob).AcceptInvite(new DefaultArgs { Parameter = stranger }));
        Assert.Equal(cid.Id, (await ITeams.Over(bob).AcceptInvite(Nothing)).Team.OwnerId);
        await Refuses(QuenzaCodes.NotFound, () => ITeams.Over(bob).AcceptInvite(Nothing));
    }

    [Fact]
    public async Task Whoever_asks_all_the_time_is_heard_now_and_then()
    {
        var (ann, bob) = (await Login(), await Login());
        // Twenty requests are accepted without an error, but Ann hears of one only. The
        // twenty-first is refused.
        for (var i = 0; i < 20; i++)
            await Ask();

        await Refuses(QuenzaCodes.TooMany, Ask);
        Assert.Single(await ann.Hear(ITeams.Asked));
        // After 30 seconds Bob may ask again, and Ann hears of it a second time.
        Wait(seconds: 30);
        await Ask();
        Assert.Equal(2, (await ann.Hear(ITeams.Asked)).Count);

        // A deleted account cannot be let in.
        await IAccounts.Over(bob).ErasePlayerAccount();
        await Refuses(QuenzaCodes.NotFound, () => ITeams.Over(ann).AcceptRequest(new TeamRequestArgs { PlayerId = bob.Id }));

        Task Ask() => ITeams.Over(bob).AskToJoin(new AskToJoinTeam { RequesteePlayerId = ann.Id });
    }

    [Fact]
    public async Task Who_asks_comes_in_when_he_who_was_asked_agrees()
    {
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        // Bob pretends to ask for Cid. The server must put in the ID and name of the player who is
        // really calling, as the message to Ann shows below.
        var answer = await ITeams.Over(bob).AskToJoin(new AskToJoinTeam { RequesteePlayerId = ann.Id, RequesterPlayerId = cid.Id, RequesterPlayerName = "Cid" });
        // The answer contains a team ID, but not one that lets Bob in without Ann's consent.
        await Refuses(QuenzaCodes.NotFound, () => ITeams.Over(bob).Join(new JoinTeamArgs { TeamId = answer.TeamId }));
        var request = Assert.Single(await ann.Hear(ITeams.Asked));
        Assert.Equal((bob.Id, bob.Welcome.DataPlayer.Name), (request.RequesterPlayerId, request.RequesterPlayerName));
        // Cid was never asked, so she cannot let Bob in.
        await Refuses(QuenzaCodes.NotFound, () => ITeams.Over(cid).AcceptRequest(new TeamRequestArgs { PlayerId = bob.Id }));
        await ITeams.Over(ann).AcceptRequest(new TeamRequestArgs { PlayerId = bob.Id });
        Assert.Equal([$"{ann.Id} Online NotReady", $"{bob.Id} Online NotReady"], await Hear(bob));
        // The first consent has used up the request.
        await Refuses(QuenzaCodes.NotFound, () => ITeams.Over(ann).AcceptRequest(new TeamRequestArgs { PlayerId = bob.Id }));
    }

    [Fact]
    public async Task Who_asks_several_teams_is_let_in_by_the_first_that_agrees()
    {
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        await ITeams.Over(bob).AskToJoin(new AskToJoinTeam { RequesteePlayerId = ann.Id });
        await ITeams.Over(bob).AskToJoin(new AskToJoinTeam { RequesteePlayerId = cid.Id });
        await ITeams.Over(ann).AcceptRequest(new TeamRequestArgs { PlayerId = bob.Id });
        Assert.Equal([$"{ann.Id} Online NotReady", $"{bob.Id} Online NotReady"], await Hear(bob));
        // Cid is told by Bob's ID whose request has lapsed. Ann, whose team has taken him, gets no
        // such message.
        Assert.Equal(bob.Id, Assert.Single(await cid.Hear(ITeams.AskedNoMore)).Parameter);
        Assert.Empty(await ann.Hear(ITeams.AskedNoMore));
        await Refuses(QuenzaCodes.NotFound, () => ITeams.Over(cid).AcceptRequest(new TeamRequestArgs { PlayerId = bob.Id }));
    }

    [Fact]
    public async Task Who_asks_more_and_more_teams_is_no_longer_let_in_by_the_first()
    {
        var bob = await Login();
        var asked = new List<TestPlayer>();
        // Ten requests stay open at a time. The eleventh, at i = 10, pushes out the oldest.
        for (var i = 0; i < 11; i++)
        {
            asked.Add(await Login());
            // Checked before each request, so the first player must still be asked after ten of
            // them.
            Assert.Empty(await asked[0].Hear(ITeams.AskedNoMore));
            await ITeams.Over(bob).AskToJoin(new AskToJoinTeam { RequesteePlayerId = asked[i].Id });
        }

        Assert.Equal(bob.Id, Assert.Single(await asked[0].Hear(ITeams.AskedNoMore)).Parameter);
        await Refuses(QuenzaCodes.NotFound, () => ITeams.Over(asked[0]).AcceptRequest(new TeamRequestArgs { PlayerId = bob.Id }));
        // The second request is not affected, so only one has been dropped.
        await ITeams.Over(asked[1]).AcceptRequest(new TeamRequestArgs { PlayerId = bob.Id });
    }

    [Fact]
    public async Task Who_has_found_company_since_he_asked_is_not_torn_out_of_it()
    {
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        await ITeams.Over(bob).AskToJoin(new AskToJoinTeam { RequesteePlayerId = ann.Id });
        // Bob now leads a team with Cid. Ann's consent to his earlier request would tear him away
        // from her, so the request has lapsed.
        await ITeams.Over(bob).InviteFriend(new InviteFriendToTeamArgs { FriendId = cid.Id });
        await ITeams.Over(cid).AcceptInvite(Nothing);
        await Refuses(QuenzaCodes.NotFound, () => ITeams.Over(ann).AcceptRequest(new TeamRequestArgs { PlayerId = bob.Id }));
        Assert.Equal(2, (await TeamOf(cid)).Members.Count);
    }

    [Fact]
    public async Task Two_who_invite_each_other_at_the_same_moment_stand_together()
    {
        var (ann, bob) = (await Login(), await Login());
        // Either call may be handled first. The second then finds an invitation from the very
        // player whom it wants to invite, and must count as accepting it.
        await Task.WhenAll(
            ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = bob.Id }),
            ITeams.Over(bob).InviteFriend(new InviteFriendToTeamArgs { FriendId = ann.Id }));
        // It is left to chance who owns the team, so the test compares what both see and looks for
        // the leader below.
        var team = await TeamOf(ann);
        Assert.Equal(team, await TeamOf(bob));
        Assert.Equal([TeamMemberStatus.NotReady, TeamMemberStatus.NotReady], team.Members.Select(static member => member.Status));

        // An invitation may also arrive just after the friend has joined by the team's code.
        var (leader, mate) = team.OwnerId == ann.Id ? (ann, bob) : (bob, ann);
        // Inviting someone who is a member already is no error and leaves the team unchanged.
        await ITeams.Over(leader).InviteFriend(new InviteFriendToTeamArgs { FriendId = mate.Id });
        Assert.Equal(team, await TeamOf(leader));
    }

    [Fact]
    public async Task Who_is_no_longer_wanted_learns_it_even_if_he_has_no_other_team()
    {
        var (ann, bob) = (await Login(), await Login());
        await ITeams.Over(ann).Create(new CreateTeamArgs { GameMode = "duo" });
        await ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = bob.Id });
        // The last message to Bob before the invitation is taken back is about the inviting team.
        var invitation = (await bob.Hear(ITeams.Updated))[^1];
        await ITeams.Over(ann).CancelInvite(new CancelFriendInvite { FriendId = bob.Id });
        // Bob gets two messages in this order: the inviting team without members, which closes the
        // invitation, and then his own team with himself as the only member.
        Assert.Equal([(invitation.Id, 0), (bob.Welcome.Team.Id, 1)], (await bob.Hear(ITeams.Updated)).TakeLast(2).Select(static team => (team.Id, team.Members.Count)));
        await Refuses(QuenzaCodes.NotFound, () => ITeams.Over(bob).AcceptInvite(new DefaultArgs { Parameter = invitation.Id }));
    }

    /// <summary>A new connection may be there just as the server notices the end of the old one. Its login still finds the invitation open.</summary>
    [Fact]
    public async Task An_invitation_that_a_lost_line_ends_does_not_stay_with_a_player_who_is_back_already()
    {
        var (ann, bob) = (await Login(), await Login());
        await ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = bob.Id });
        var invitation = (await bob.Hear(ITeams.Updated))[^1];
        // Builds the rare order of events by hand. The session is taken out, the team handler
        // deals with Bob as absent, and the session is back only after the transaction.
        await Server.Do(transaction =>
        {
            var sessions = transaction.World.Sessions;
            var session = sessions.Find(bob.Id)!;
            sessions.Leave(bob.Id, session);

            // The server stores the login together with this transaction.
            transaction.Afterwards(() => sessions.Enter(bob.Id, session));
            new TeamHandler(new Visit(transaction, transaction.Find(bob.Id)!)).Move();
            return true;
        });
        // Although he was absent for a moment, Bob must hear that the invitation is over, and then
        // see his own team.
        Assert.Equal([(invitation.Id, 0), (bob.Welcome.Team.Id, 1)], (await bob.Hear(ITeams.Updated)).TakeLast(2).Select(static team => (team.Id, team.Members.Count)));
    }

    [Fact]
    public async Task Who_joins_another_team_is_no_longer_asked_by_the_one_that_has_invited_him()
    {
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        await ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = bob.Id });
        var invitation = (await bob.Hear(ITeams.Updated))[^1];
        // Cid's first team can be joined by its ID, although its mode is solo.
        await ITeams.Over(bob).Join(new JoinTeamArgs { TeamId = cid.Welcome.Team.Id });
        // The invitation is closed by a message without members before the one about the new team,
        // which has two.
        Assert.Equal([(invitation.Id, 0), (cid.Welcome.Team.Id, 2)], (await bob.Hear(ITeams.Updated)).TakeLast(2).Select(static team => (team.Id, team.Members.Count)));
    }

    [Fact]
    public async Task The_clan_hears_of_each_change_of_a_teams_mode_once()
    {
        Config.ConfigClan = new ConfigClan { Capacity = 2 };
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        // The number of messages that See has already returned.
        var seen = 0;
        var clan = await IClans.Over(ann).CreateClan(new ClanCreationArgs { Name = "Otters", AllowApplication = true, AutoApprove = true });
        // The clan approves by itself, so Bob is a member at once and hears what Ann does.
        await IClans.Over(bob).ApplyForClan(new ClanApplicationArgs { ClanId = clan.ClanId });
        // Skips the news from the founding of the clan, so that the first comparison sees the
        // invitation alone.
        await See();
        await ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = cid.Id });
        // The invitation alone switches Ann's team from solo to duo. A single entry proves that
        // the change was not announced twice.
        Assert.Equal(["duo"], await See());
        await ITeams.Over(cid).AcceptInvite(Nothing);
        Assert.Equal(["duo"], await See());
        // Ann stays behind alone, and her team goes back to solo.
        await ITeams.Over(cid).Leave(Nothing);
        Assert.Equal(["solo"], await See());
        await ITeams.Over(ann).SetGameMode(new SetGameModeArgs { GameMode = "duo" });
        Assert.Equal(["duo"], await See());

        // Returns the modes of all news about the player since the last call.
        async Task<IEnumerable<string>> See()
        {
            Wait(1);
            Wait(1);
            // Hear returns all messages since the beginning, so the slice from the old count on
            // leaves the new ones.
            var news = (await bob.Hear(IClans.MemberStatusUpdated)).Where(news => news.PlayerId == ann.Id).Select(static news => news.GameMode).ToArray();
            (var before, seen) = (seen, news.Length);
            return news[before..];
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Nobody_waits_for_a_player_who_has_gone_into_a_match_or_looks_for_one(bool isFound)
    {
        await using var room = await ConnectRoom(RoomKey);
        // With a match on offer, Bob's search succeeds at once; without one, he goes on searching.
        // Both must end his ties to other teams.
        if (isFound)
            await IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "first", Address = ":7001" } });

        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        await ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = bob.Id });
        // Bob has two loose ends: Ann's invitation to him, and his own request to Cid.
        await ITeams.Over(bob).AskToJoin(new AskToJoinTeam { RequesteePlayerId = cid.Id });
        await IMatchmaking.Over(bob).FindMatch(new FindMatchArgs { GameMode = "solo" });
        // His search for a solo match has declined the invitation, freed the place in Ann's team
        // and withdrawn the request to Cid.
        Assert.Equal([$"{bob.Id} Online NotReady"], await Hear(bob));
        Assert.Equal([$"{ann.Id} Online NotReady"], await Hear(ann));
        Assert.Single(await cid.Hear(ITeams.AskedNoMore));
    }

    [Fact]
    public async Task Who_does_not_answer_an_invitation_leaves_the_place_free()
    {
        var (ann, bob) = (await Login(), await Login());
        await ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = bob.Id });
        Wait(40);
        // Inviting again renews the time to answer. After 40 + 40 seconds the place is still
        // reserved, as only 40 have passed since the second invitation.
        await ITeams.Over(ann).InviteFriend(new InviteFriendToTeamArgs { FriendId = bob.Id });
        Wait(40);
        Assert.Equal(2, (await TeamOf(ann)).Members.Count);
        // Now 61 seconds have passed since the second invitation, and the place is free.
        Wait(21);
        Assert.Single((await TeamOf(ann)).Members);
    }

    [Fact]
    public async Task A_member_shows_his_new_character()
    {
        var (ann, bob) = await Pair();
        await bob.Change(account =>
        {
            // The character must be in Bob's inventory and unlocked before he can choose it. The 7
            // trophies prove below that the message describes this very character.
            account.Inventory.Data.Characters.Add(new DataCharacter { Id = "cat", IsUnlocked = true, Trophies = 7 });
            account.Inventory.Touch();
        });
        await IPlayers.Over(bob).ChangeChar(new DefaultArgs { Parameter = "cat" });
        var news = Assert.Single(await ann.Hear(ITeams.CharacterChanged));
        Assert.Equal((bob.Id, 7u), (news.PlayerId, news.NewChar.Trophies));
    }

    [Fact]
    public async Task A_member_shows_what_his_character_wears_and_what_he_is_called()
    {
        var (ann, bob) = await Pair();
        await bob.Change(static account =>
        {
            account.Inventory.Data.Characters.Add(new DataCharacter { Id = "cat", IsUnlocked = true, Skins = { 2 } });
            // The cat is already selected, so its skin is what the team sees.
            account.Inventory.Data.SelectedCharId = "cat";
            account.Inventory.Touch();
        });
        await ICharacters.Over(bob).ChangeCharSkin(new ChangeSkinArgs { CharId = "cat", SkinId = 2 });
        // The leader comes first, so index 1 is Bob.
        Assert.Equal(2u, (await ann.Hear(ITeams.Updated))[^1].Members[1].ActiveCharSkin);
        await IPlayers.Over(bob).ChangeName(new DefaultArgs { Parameter = "Robert" });
        Assert.Equal("Robert", (await ann.Hear(ITeams.Updated))[^1].Members[1].Name);
    }

    /// <summary>
    /// Reading the team this way also reports the player as online. That is no mere query: it takes
    /// a player out of a lobby or a match, which some tests use on purpose.
    /// </summary>
    private static async Task<Team> TeamOf(TestPlayer player) => (await IPresence.Over(player).SetPlayerOnline(Nothing)).Team;

    /// <summary>
    /// Takes the latest of all team messages, so it throws if the player has not had one yet.
    /// </summary>
    private static async Task<string[]> Hear(TestPlayer player) => Read((await player.Hear(ITeams.Updated))[^1]);

    /// <summary>
    /// Gives one line for each member in the team's order, so comparisons also check who comes
    /// first.
    /// </summary>
    private static string[] Read(Team team) => [.. team.Members.Select(static member => $"{member.Id} {member.OnlineStatus} {member.Status}")];

    /// <summary>Drops a player's connection, and waits until another player is told of it.</summary>
    private static async Task Vanish(TestPlayer player, TestPlayer other)
    {
        // The server notices the end of a connection in the background. Tests must wait for that
        // before they move the clock, or the time of absence would not have begun. The other
        // player needs to be in the same team, as Hear looks at his latest team message.
        await player.DisposeAsync();
        await Patience.Until(async () => (await Hear(other)).Any(member => member.StartsWith($"{player.Id} Offline", StringComparison.Ordinal)));
    }

    /// <summary>
    /// Makes a duo of two newcomers, led by the first, in which nobody is ready yet. The code is
    /// entered in capital letters to show that case does not matter.
    /// </summary>
    private async Task<(TestPlayer Leader, TestPlayer Other)> Pair()
    {
        var (ann, bob) = (await Login(), await Login());
        var team = (await ITeams.Over(ann).Create(new CreateTeamArgs { GameMode = "duo" })).Team;
        await ITeams.Over(bob).Join(new JoinTeamArgs { TeamId = team.Id.ToUpperInvariant() });
        return (ann, bob);
    }
}
