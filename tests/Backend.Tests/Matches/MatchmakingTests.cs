/*
 * Plays both sides of matchmaking against one account server: players who search, and match
 * servers that offer rooms and report who is in them. OpenRoom connects a match server and offers
 * a room, Find and Search send a player's request and read the news of it, and Tell repeats the
 * state of a room as match servers do. The server joins the two sides, so the order of offers,
 * searches, reports and waits decides each outcome. Times matter as well: a place, a search or a
 * journey to a match lapses after some seconds, and many tests step just past such a limit.
 */
using Backend.Hosting;
using Backend.Matches;
using Game.Account.Characters;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Missions;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Account.Teams;
using Protos;

namespace Backend.Tests.Matches;

public sealed class MatchmakingTests : ServerTest
{
    /// <summary>
    /// Configure copies this value into the options, so a test has to set it before the server is
    /// configured.
    /// </summary>
    private bool _areModesOpen;
    /// <summary>
    /// Looked up at each request for a room, unlike the field above, so that a test can let
    /// requests fail and then work again.
    /// </summary>
    private Action? _openRoom;

    /// <summary>
    /// A solo room has 1 x 2 = 2 places, so two players fill it. A trio room has 3 x 6 = 18 and
    /// does not fill up in these tests.
    /// </summary>
    public MatchmakingTests()
    {
        Config.ConfigChars.Add(new ConfigCharacter { Id = "lion" });
        Config.ConfigGameMode = new ConfigGameMode
        {
            Slots =
            {
                new GameModeSlot { Key = "solo", GameModes = { new DataGameMode { Key = "solo", TeamSize = 1, TotalTeams = 2 } } },
                new GameModeSlot { Key = "trio", GameModes = { new DataGameMode { Key = "trio", TeamSize = 3, TotalTeams = 6 } } },
            },
        };
    }

    [Fact]
    public async Task Players_share_a_room_until_it_is_full_or_plays_something_else()
    {
        await using var first = await OpenRoom("first", 7001);
        var (ann, bob, cid, dan) = (await Login(), await Login(), await Login(), await Login());
        Assert.Equal(("first", "127.0.0.1:7001"), await Search(ann, "solo"));
        // Room "first" has free space but already plays solo, so bob has to wait. His search stays
        // open and is answered as soon as "second" arrives.
        Assert.Empty(await Find(bob, "trio"));
        await using var second = await OpenRoom("second", 7002);
        Assert.Equal("second", Assert.Single(await bob.Hear(IMatchmaking.Found)).MatchInfo.MatchId);
        Assert.Equal("first", (await Search(cid, "solo")).MatchId);
        Assert.Empty(await Find(dan, "solo"));
        // One room was requested for bob and one for dan, who found "first" full and "second"
        // playing trio.
        Assert.Equal(2, RoomsWanted);

        // An unanswered search ends after some seconds with NotFound, so that the client does not
        // wait for ever.
        Wait(seconds: 8);
        Assert.Equal(QuenzaCodes.NotFound, Assert.Single(await dan.Hear(IMatchmaking.Found)).Code);
    }

    [Fact]
    public async Task Players_of_quite_different_levels_meet_only_where_no_other_room_is_free()
    {
        await using var first = await OpenRoom("first", 7001);
        await using var second = await OpenRoom("second", 7002);
        List<string> rooms = [];
        foreach (var level in new uint[] { 2, 5, 4, 8 })
        {
            var player = await Login();
            await player.Change(account =>
            {
                // Earning with no tokens puts the lion into the inventory. Without that, Find
                // would return null and there would be no level to set.
                CharacterRules.Earn(account, "lion", tokens: 0);
                CharacterRules.Select(account, "lion");
                CharacterRules.Find(account, "lion")!.Level = level;
                account.Inventory.Touch();
            });
            rooms.Add((await Search(player, "solo")).MatchId);
        }

        // Level 5 avoids level 2 while an empty room is free. Level 4 is near enough to 2 to join
        // it, which fills "first". Level 8 then has no choice but the room with level 5.
        Assert.Equal(["first", "second", "first", "second"], rooms);
    }

    [Fact]
    public async Task A_crowd_gets_as_many_rooms_as_it_needs_and_what_does_not_come_is_asked_for_again()
    {
        var players = await Task.WhenAll(Enumerable.Range(0, 5).Select(_ => Login()));
        for (var i = 0; i < 2; i++)
        {
            foreach (var player in players)
                Assert.Empty(await Find(player, "solo"));

            // Five players with two places per room need three rooms. The second round repeats the
            // same searches, which must not be counted again.
            Assert.Equal(3, RoomsWanted);
        }

        // By now the old searches and the requests for rooms have lapsed, so a single player makes
        // the server ask for one more: 3 + 1 = 4.
        Wait(seconds: 20);
        await Find(players[0], "solo");
        Assert.Equal(4, RoomsWanted);
    }

    [Fact]
    public async Task Who_changes_his_mind_takes_one_place_only()
    {
        await using var first = await OpenRoom("first", 7001);
        await using var second = await OpenRoom("second", 7002);
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        // The repeated search keeps ann's place instead of taking the second one, which is why bob
        // still fits into "first". Her change to trio then frees a place there for cid.
        await Last(ann, "solo");
        Assert.Equal("first", await Last(ann, "solo"));
        Assert.Equal("first", await Last(bob, "solo"));
        Assert.Equal("second", await Last(ann, "trio"));
        Assert.Equal("first", await Last(cid, "solo"));
        Assert.Equal("second", (await Login(ann.Welcome.Token)).Welcome.DataMatchInfo.MatchId);

        // A player who has left a match for good is not sent back to it.
        await using var third = await OpenRoom("third", 7003);
        await IMatchRemote.Over(first).PlayerExitRoom(new PlayerExitArgs { MatchID = "first", PlayerID = bob.Id });
        // "first" is closed to bob after his exit and "second" plays trio with ann, so "third" is
        // left.
        Assert.Equal("third", await Last(bob, "solo"));

        static async Task<string> Last(TestPlayer player, string mode) => (await Find(player, mode))[^1].MatchInfo.MatchId;
    }

    /// <summary>Otherwise one account could occupy all match servers.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)] // the player had not even landed
    public async Task Nobody_is_in_two_matches(bool hasResult)
    {
        var ann = await Login();
        await using var first = await OpenRoom("first", 7001);
        await using var second = await OpenRoom("second", 7002);
        await Search(ann, "solo");
        await Tell(first, "first", hasStarted: true, ann.Id);
        for (var i = 0; i < 3; i++)
        {
            await IMatchmaking.Over(ann).FindMatch(new FindMatchArgs { GameMode = "solo" });
            // The search is remembered, but "second" is not given to ann while "first" plays with
            // her. The answer to its report names her as gone, so that the match server can let
            // her go.
            Assert.Equal(ann.Id, Assert.Single(await Tell(first, "first", hasStarted: true, ann.Id)));
        }

        Assert.Single(await ann.Hear(IMatchmaking.Found));
        Assert.Empty(await Tell(second, "second", hasStarted: false));
        // Either her result or a report without her shows that "first" has released ann. The
        // waiting search is then answered without another request.
        if (hasResult)
            await IMatchRemote.Over(first).PlayerExitRoom(new PlayerExitArgs { MatchID = "first", PlayerID = ann.Id });
        else
            await Tell(first, "first", hasStarted: true);

        Assert.Equal("second", (await ann.Hear(IMatchmaking.Found))[^1].MatchInfo.MatchId);
        Assert.Equal("second", (await Login(ann.Welcome.Token)).Welcome.DataMatchInfo.MatchId);
    }

    [Fact]
    public async Task Nobody_waits_in_two_lobbies()
    {
        var (ann, bob) = (await Login(), await Login());
        await using var first = await OpenRoom("first", 7001);
        await using var second = await OpenRoom("second", 7002);
        await Search(ann, "solo");
        await Search(bob, "solo");
        // Nobody is gone as long as neither has searched again.
        Assert.Empty(await Tell(first, "first", hasStarted: false, ann.Id, bob.Id));
        // A lobby does not bind a player as a running match does, so ann gets her new room at
        // once. "first" learns of it with its next report.
        Assert.Equal("second", (await Find(ann, "trio"))[^1].MatchInfo.MatchId);
        Assert.Equal(ann.Id, Assert.Single(await Tell(first, "first", hasStarted: true, ann.Id, bob.Id)));
        Assert.Empty(await Tell(second, "second", hasStarted: true, ann.Id));
        // Only the match in which ann really plays still owes her a result, although "first" began
        // while it listed her.
        Assert.Equal((false, true), await Server.Do(transaction => (DueResults.IsDue(transaction, "first", ann.Id), DueResults.IsDue(transaction, "second", ann.Id))));
    }

    [Fact]
    public async Task Who_gives_up_before_his_match_has_begun_is_free()
    {
        var (ann, bob) = (await Login(), await Login());
        await Find(ann, "solo");
        // Going home withdraws the search, so the room that opens afterwards is not given to ann.
        await GoHome(ann);
        await using var room = await OpenRoom("first", 7001);
        Assert.Empty(await ann.Hear(IMatchmaking.Found));
        Assert.Equal(OnlineStatus.Online, await StatusOf(ann));

        // Giving up in a lobby also makes the player free, and the room can be used for another mode.
        await Search(ann, "solo");
        Assert.Equal(OnlineStatus.Battle, await StatusOf(ann));
        await GoHome(ann);
        Assert.Equal(OnlineStatus.Online, await StatusOf(ann));
        // The room was offered for solo and used for it by ann. Once it is empty, it can take the
        // mode of the next player.
        Assert.Equal("first", (await Search(bob, "trio")).MatchId);
        Assert.Null((await Login(ann.Welcome.Token)).Welcome.DataMatchInfo);

        // A player who never arrives at the match is free again after some seconds.
        Wait(seconds: 31);
        await Find(await Login(), "solo");
        Assert.Equal(OnlineStatus.Online, await StatusOf(bob));

        static async Task GoHome(TestPlayer player) => await IPresence.Over(player).SetPlayerOnline(new DefaultArgs());
        Task<OnlineStatus> StatusOf(TestPlayer player) => Server.Do(transaction => transaction.Shared<Presence>().Find(player.Id));
    }

    [Fact]
    public async Task A_match_server_that_ends_gets_nobody_else_but_waits_for_those_on_their_way()
    {
        await using var first = await OpenRoom("first", 7001);
        await using var second = await OpenRoom("second", 7002);
        // "first" may withdraw at once since nobody was sent there. From then on, searches pass it
        // over.
        await IRoomRemote.Over(first).WithdrawRoom(new DefaultArgs { Parameter = "first" });
        var ann = await Login();
        Assert.Equal("second", (await Search(ann, "solo")).MatchId);
        // ann has been sent to "second" and could still arrive, so the withdrawal is refused.
        // After 31 seconds she no longer counts as on her way.
        var refusal = await Assert.ThrowsAsync<RequestException>(() => IRoomRemote.Over(second).WithdrawRoom(new DefaultArgs { Parameter = "second" }));
        Assert.Equal(QuenzaCodes.Conflict, refusal.Code);

        Wait(seconds: 31);
        await IRoomRemote.Over(second).WithdrawRoom(new DefaultArgs { Parameter = "second" });
        Assert.Empty(await Find(await Login(), "solo"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Players_alone_choose_among_what_they_have_unlocked_unless_all_is_open(bool areModesOpen)
    {
        // Set before anything uses the server, because Configure reads it.
        _areModesOpen = areModesOpen;
        Config.ConfigLeagues.Add([new ConfigLeague(), new ConfigLeague { TrophiesMin = 100 }]);
        // Slot 1 is trio. It now requires league 1, which begins at 100 trophies, so a new player
        // may not choose it unless all modes are open.
        Config.ConfigGameMode.Slots[1].Requirements = new GameModeRequirements { MinLeague = 1 };
        await using var room = await OpenRoom("first", 7001);
        var ann = await Login();
        if (!areModesOpen)
        {
            var refusal = await Assert.ThrowsAsync<RequestException>(() => Find(ann, "trio"));
            Assert.Equal(QuenzaCodes.PreconditionFailed, refusal.Code);
            await ann.Change(static account =>
            {
                // The most trophies ever held decide what is unlocked, so raising them is enough
                // without touching the current number.
                account.Player.Data.MaxTrophies = 100;
                account.Player.Touch();
            });
        }

        Assert.Equal("first", (await Search(ann, "trio")).MatchId);
    }

    [Fact]
    public async Task A_room_to_which_nobody_comes_is_free_again()
    {
        await using var room = await OpenRoom("first", 7001);
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        await Search(ann, "solo");
        Assert.Empty(await Find(bob, "trio"));

        // The next one who is sent there needs time, too.
        Wait(seconds: 28);
        await Search(cid, "solo");
        Wait(seconds: 3);
        // bob may have heard that his first search failed, so the test rules out a success rather
        // than any answer.
        Assert.DoesNotContain(await Find(bob, "trio"), static answer => answer.Code == QuenzaCodes.Ok);
        Assert.Equal("first", (await Login(ann.Welcome.Token)).Welcome.DataMatchInfo?.MatchId);
        Wait(seconds: 28);

        // Players who closed the game on their way, and open it much later, are not led there unasked.
        Assert.Null((await Login(ann.Welcome.Token)).Welcome.DataMatchInfo);
        await bob.Hear(IMatchmaking.Found);
        await IMatchmaking.Over(bob).FindMatch(new FindMatchArgs { GameMode = "trio" });
        Assert.Equal("first", (await bob.Hear(IMatchmaking.Found))[^1].MatchInfo.MatchId);
    }

    [Fact]
    public async Task Players_hear_that_the_server_of_their_match_has_ended_unless_they_had_finished()
    {
        var (ann, bob) = (await Login(), await Login());
        // Leaving this block closes the connection, which is how the account server learns that
        // the match server has ended.
        await using (var room = await OpenRoom("first", 7001))
        {
            await Search(ann, "solo");
            await Search(bob, "solo");
            await IMatchRemote.Over(room).StartMatch(new StartMatchArgs { MatchId = "first", GameMode = "solo" });
            await IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { MatchID = "first", PlayerID = bob.Id });
        }

        // The end of a connection is noticed a little later, so the news is awaited. bob has
        // delivered his result and keeps his one answer from the search.
        await Patience.Until(async () => (await ann.Hear(IMatchmaking.Found))[^1].Code == QuenzaCodes.NotFound);
        Assert.Single(await bob.Hear(IMatchmaking.Found));
    }

    [Fact]
    public async Task A_fault_after_the_end_of_a_match_server_keeps_nobody_in_its_lobby()
    {
        ExpectsFaults = true;
        var (ann, bob) = (await Login(), await Login());
        await using (await OpenRoom("first", 7001))
        {
            await Search(ann, "solo");
            await Search(bob, "solo");
            // Set after both searches, so that the failure strikes when the server asks for a room
            // in place of the one that ends.
            _openRoom = static () => throw new OutOfMemoryException("no thread for a match server");
        }

        await Patience.Until(() => Faults.Count > 0);
        _openRoom = null;
        await using var second = await OpenRoom("second", 7002);
        // Neither player searches again: the server itself has put them back into the queue in
        // spite of the fault, and the next room takes both.
        foreach (var player in new[] { ann, bob })
            Assert.Equal("second", (await player.Hear(IMatchmaking.Found))[^1].MatchInfo.MatchId);

        Assert.Contains("no thread", Assert.Single(Faults), StringComparison.Ordinal);
        Faults.Clear();
    }

    [Fact]
    public async Task Modes_that_take_turns_are_found_in_their_own()
    {
        const int Hour = 60 * 60;
        var slot = Config.ConfigGameMode.Slots[0];
        slot.GameModes.Add(new DataGameMode { Key = "duel", TeamSize = 1, TotalTeams = 2 });
        (slot.StartDate, slot.GameModeDuration, slot.Cycle) = (Now, Hour, new GameModeSlotCycle { Interval = 2 * Hour, Duration = 2 * Hour });
        await using var room = await OpenRoom("first", 7001);
        var ann = await Login();
        Assert.Equal(QuenzaCodes.PreconditionFailed, (await Assert.ThrowsAsync<RequestException>(() => Find(ann, "duel"))).Code);

        // A search in the last seconds of a game mode is still accepted.
        Wait(Hour + 5);
        Assert.Equal("first", (await Search(ann, "solo")).MatchId);
        // Half an hour into the turn of duel, the grace period of solo is long over.
        Wait(Hour / 2);
        await Refuses(() => Find(ann, "solo"));
    }

    /// <summary>The client has already added the match's result, and an answer has replaced it with an account, or a part of one, that does not contain it yet.</summary>
    [Theory]
    [InlineData("login", 1, 1)]
    [InlineData("login", 60, 0)]
    [InlineData("missions", 1, 1)]
    [InlineData("energy", 1, 1)]
    [InlineData("profile", 1, 0)]
    public async Task Who_gets_his_account_while_his_result_is_on_its_way_hears_that_it_has_come(string request, int secondsSince, int calls)
    {
        var ann = await Login();
        await using var room = await OpenRoom("first", 7001);
        await Search(ann, "solo");
        // Moves the first login far enough into the past. Otherwise it would itself count as a
        // recent answer, and the cases that expect no call would get one.
        Wait(seconds: 60);
        if (request == "login")
            ann = await Login(ann.Welcome.Token);
        else if (request == "missions")
            await IMissions.Over(ann).GetMissions();
        else if (request == "energy")
            await IPlayers.Over(ann).RefillEventEnergy(new DefaultArgs());
        else
            await IPlayers.Over(ann).GetMetagamePlayerProfile(new DefaultArgs { Parameter = ann.Id });

        // After 1 second the client may hold an account without the result, so it is told to fetch
        // it again. After 60 seconds it is not, nor after a profile, which does not replace the
        // account.
        Wait(secondsSince);
        await IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { MatchID = "first", PlayerID = ann.Id });
        Assert.Equal(calls, (await ann.Hear(ILogin.Outdated)).Count);
    }

    /// <summary>A match server lets nobody in again who has left, and its report of that may arrive after the next search.</summary>
    [Fact]
    public async Task Who_leaves_a_lobby_is_not_sent_back_there()
    {
        await using var first = await OpenRoom("first", 7001);
        var ann = await Login();
        await Search(ann, "solo");
        // ann really enters, so that "first" has her on its list before she goes home.
        await Enter(first, PlayerPass.Create(ann.Welcome.Token, ann.Id, "first"));
        await Tell(first, "first", hasStarted: false, ann.Id);
        await IPresence.Over(ann).SetPlayerOnline(new DefaultArgs());
        await using var second = await OpenRoom("second", 7002);
        // "first" has a free place and came earlier, but ann has left it. The last answer counts,
        // as her first search was answered as well.
        Assert.Equal("second", (await Find(ann, "solo"))[^1].MatchInfo.MatchId);
    }

    /// <summary>The client at home has not received the result from the match server.</summary>
    [Fact]
    public async Task Who_went_home_during_his_match_hears_that_its_result_has_come()
    {
        var ann = await Login();
        await using var room = await OpenRoom("first", 7001);
        await Search(ann, "solo");
        await IMatchRemote.Over(room).StartMatch(new StartMatchArgs { MatchId = "first", GameMode = "solo" });
        // Going home is what makes the client miss the result here. The minute that follows rules
        // out the login as the reason for the call.
        await IPresence.Over(ann).SetPlayerOnline(new DefaultArgs());
        Wait(seconds: 60);
        await IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { MatchID = "first", PlayerID = ann.Id });
        Assert.Single(await ann.Hear(ILogin.Outdated));
    }

    /// <summary>If the result were refused, the match server would send it again for ever.</summary>
    [Fact]
    public async Task The_result_of_a_deleted_account_is_taken_and_that_of_an_unknown_one_waits()
    {
        var ann = await Login();
        await using var room = await OpenRoom("first", 7001);
        await Search(ann, "solo");
        await IAccounts.Over(ann).ErasePlayerAccount();
        // Sent twice because match servers repeat results whose answers were lost. Neither call
        // may throw.
        for (var i = 0; i < 2; i++)
            await IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { MatchID = "first", PlayerID = ann.Id });

        // An id that never belonged to an account is refused with Conflict, so the match server
        // keeps the result and can send it again.
        await Refuses(QuenzaCodes.Conflict, () => IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { MatchID = "first", PlayerID = $"{Guid.NewGuid()}" }));
    }

    /// <summary>The pass for match servers may be intercepted, so that it is valid for one match only.</summary>
    [Fact]
    public async Task A_match_lets_in_whom_it_was_found_for()
    {
        await using var room = await OpenRoom("first", 7001);
        var (ann, bob) = (await Login(), await Login());
        await Search(ann, "solo");

        // A slow machine needs long to load the arena, but the pass stays valid.
        Wait(seconds: 31);
        // A pass joins a login token, a player and a match, and all three have to agree. The
        // refusals below break one at a time: another match, the token of another player, a player
        // who was not sent here, and a bare token instead of a pass.
        Assert.Equal((ann.Id, "solo"), await Enter(room, PlayerPass.Create(ann.Welcome.Token, ann.Id, "first")));
        Assert.Null((await Enter(room, PlayerPass.Create(ann.Welcome.Token, ann.Id, "second"))).PlayerId);
        Assert.Null((await Enter(room, PlayerPass.Create(bob.Welcome.Token, ann.Id, "first"))).PlayerId);
        Assert.Null((await Enter(room, PlayerPass.Create(bob.Welcome.Token, bob.Id, "first"))).PlayerId);
        Assert.Null((await Enter(room, ann.Welcome.Token)).PlayerId);
        // ann holds one of the two places, so there is room for a guest.
        Assert.NotNull((await Enter(room, GuestPass.Create("lion", "Guest").AccessToken)).PlayerId);

        Assert.False((await Login(ann.Welcome.Token)).Welcome.DataMatchInfo.HasResult);
        await IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { MatchID = "first", PlayerID = ann.Id });
        // With her result in, ann has no reason to return until the room lists her again.
        Assert.Null((await Login(ann.Welcome.Token)).Welcome.DataMatchInfo);

        // The match server also lists players who have lost the connection after their defeat. Until they are home, they can come back to watch.
        await Tell(room, "first", hasStarted: true, ann.Id);
        var back = await Login(ann.Welcome.Token);
        Assert.True(back.Welcome.DataMatchInfo.HasResult);

        // It notices a lost connection only after a while, when the player may be home already.
        await Tell(room, "first", hasStarted: true);
        await IPresence.Over(back).SetPlayerOnline(new DefaultArgs());
        // Having gone home outweighs the late report, which would otherwise lead her back to a
        // match she has left.
        await Tell(room, "first", hasStarted: true, ann.Id);
        Assert.Null((await Login(ann.Welcome.Token)).Welcome.DataMatchInfo);
    }

    /// <summary>Clients that have missed the news of their match follow only into one that still awaits them. Otherwise they would
    /// take it from another device of the player.</summary>
    [Fact]
    public async Task A_match_awaits_players_until_they_enter_or_their_place_is_taken_or_it_begins()
    {
        await using var room = await OpenRoom("first", 7001);
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        await Search(ann, "solo");
        // After 9 seconds ann's place may go to somebody else, but she is awaited until that
        // happens. bob takes the free place, and cid takes hers.
        Wait(seconds: 9);
        Assert.True(await IsAwaited(ann));
        await Search(bob, "solo");
        Assert.True(await IsAwaited(ann));
        await Search(cid, "solo");
        Assert.False(await IsAwaited(ann));
        Assert.True(await IsAwaited(bob));
        // Once bob is in the room, it no longer waits for him, so another device of his would not
        // follow.
        await Tell(room, "first", hasStarted: false, bob.Id);
        Assert.False(await IsAwaited(bob));
        // The match begins without cid. False still names the match to him, and 9 seconds later it
        // has become null.
        await Tell(room, "first", hasStarted: true, bob.Id);
        Assert.False(await IsAwaited(cid));

        // Players who are late can still come within seconds after the start.
        Wait(seconds: 9);
        Assert.False(await IsAwaited(bob));
        Assert.Null(await IsAwaited(cid));

        // Null if there is no match to which the player could go.
        async Task<bool?> IsAwaited(TestPlayer player) => (await Login(player.Welcome.Token)).Welcome.DataMatchInfo?.AwaitsPlayer;
    }

    /// <summary>A bad line can break in two matches in a row, while the first one still runs.</summary>
    [Fact]
    public async Task Who_was_beaten_twice_comes_back_to_his_last_match()
    {
        var ann = await Login();
        foreach (var id in new[] { "first", "second" })
        {
            // The room is not closed within the loop, so that the first match still runs while ann
            // plays the second.
            var room = await OpenRoom(id, 7001);
            await Find(ann, "solo");
            await Tell(room, id, hasStarted: true);
            await IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { MatchID = id, PlayerID = ann.Id });
            // ann is listed after her result, as a beaten player who lost the connection. Both
            // matches could therefore take her back, and the later one has to win.
            await Tell(room, id, hasStarted: true, ann.Id);
        }

        Assert.Equal("second", (await Login(ann.Welcome.Token)).Welcome.DataMatchInfo.MatchId);
    }

    /// <summary>A server that has restarted learns of a match from its match server, which repeats results whose answers were lost.</summary>
    [Fact]
    public async Task Who_was_beaten_before_the_server_knew_the_match_can_log_in()
    {
        var ann = await Login();
        // No room is offered beforehand, so this report is the first the server hears of the
        // match. It contains neither an address nor a mode.
        await using var room = await ConnectRoom(RoomKey);
        await Tell(room, "first", hasStarted: true, ann.Id);
        await IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { MatchID = "first", PlayerID = ann.Id });
        Assert.Null((await Login(ann.Welcome.Token)).Welcome.DataMatchInfo);
    }

    [Fact]
    public async Task Guests_leave_the_last_places_to_those_who_are_on_their_way()
    {
        await using var room = await OpenRoom("first", 7001);
        await Search(await Login(), "solo");
        await Search(await Login(), "solo");
        var guest = GuestPass.Create("lion", "Guest").AccessToken;
        // Both places are reserved for players who were sent here but have not entered. After 9
        // seconds a guest may have one of them.
        Assert.Null((await Enter(room, guest)).PlayerId);
        Wait(seconds: 9);
        Assert.NotNull((await Enter(room, guest)).PlayerId);
    }

    /// <summary>The accounts know no such mode, and therefore no number of places.</summary>
    [Fact]
    public async Task Guests_play_a_festival_together()
    {
        await using var room = await ConnectRoom(RoomKey);
        // The configuration has no such mode, so the number of places cannot be worked out. That
        // must not keep guests out.
        await IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "first", Address = ":7001", GameMode = "halloween" } });
        foreach (var name in new[] { "Ann", "Bob" })
            Assert.NotNull((await Enter(room, GuestPass.Create("lion", name).AccessToken)).PlayerId);
    }

    /// <summary>Guest passes cost nothing, and could fill beginners' matches with upgrades that others have to earn.</summary>
    [Fact]
    public async Task Guests_from_elsewhere_are_few_and_bring_nothing()
    {
        Config.ConfigItems = new ConfigItems { MaxLevel = 10, SlotsPerLevel = { 2 }, Items = { new ConfigItem { Key = "bomb" } } };
        // Ten places make sure that the fifth guest is refused for his origin and not because the
        // match is full.
        Config.ConfigGameMode.Slots[0].GameModes[0].TotalTeams = 10;
        await using var room = await OpenRoom("first", 7001);
        string[] from = [.. Enumerable.Repeat("10.0.0.1", 5), "10.0.0.2"];
        var answers = new List<PlayerEnterAnswer>();
        foreach (var origin in from)
            answers.Add(await IPlayerRemote.Over(room).PlayerEnterRoom(new PlayerEnterArgs { AccessToken = GuestPass.Create("lion", "Guest", "bomb,trophies=500").AccessToken, MatchId = "first", Origin = origin }));

        // Four guests from one origin are let in and the fifth is not, while another origin still
        // gets its own share.
        Assert.Equal([true, true, true, true, false, true], answers.Select(static answer => answer.Profile != null));
        // The bomb is a configured item, so its absence shows that the extras of the pass were
        // dropped and not merely unknown.
        Assert.Equal((0, 0), (answers[0].Profile.Items.Items.Count, answers[0].Profile.Score));
    }

    [Fact]
    public async Task Nobody_is_sent_to_a_match_while_the_disk_is_too_full_for_its_result_to_count()
    {
        ExpectsFaults = true;
        // An id of 9000 characters needs more room than the pages of the database have left, so
        // storing it fails while the database may not grow.
        var match = new string('m', 9000);
        await using var room = await OpenRoom(match, 7001);
        var ann = await Login();
        // SQLite does not go below the pages already in use, so a limit of 1 stops growth without
        // harming what is stored.
        await SetPages(1);
        Assert.Empty(await Find(ann, "solo"));
        await SetPages(1_000_000);

        // The database stores the players' matches in the background, so that the fault is reported a little later.
        await Patience.Until(() => Faults.Exists(static fault => fault.Contains("could not be stored", StringComparison.Ordinal)));
        // Search accepts exactly one answer, which proves that ann heard nothing of the match that
        // could not be stored.
        Assert.Equal(match, (await Search(ann, "solo")).MatchId);
        Assert.All(Faults, static fault => Assert.Contains("stored", fault, StringComparison.Ordinal));
        Faults.Clear();

        Task<List<long>> SetPages(int most) => Server.Do(transaction => transaction.Database.Read($"PRAGMA max_page_count = {most}", static row => row.GetInt64(0)));
    }

    [Fact]
    public async Task Whoever_comes_back_finds_his_match_where_he_has_reached_the_server()
    {
        await using var room = await OpenRoom("first", 7001);
        // Kept outside the block, because the first connection is closed before the second one
        // logs in with the token.
        string token;
        await using (var ann = await TestPlayer.Connect(Server, "192.168.0.7"))
        {
            await ann.Login();
            token = ann.Welcome.Token;
            // The room offers just a port, and the server puts the host in front of it under which
            // this player has reached it.
            Assert.Equal(("first", "192.168.0.7:7001"), await Search(ann, "solo"));
        }

        await using var again = await TestPlayer.Connect(Server, "192.168.0.7");
        await again.Login(token);
        Assert.Equal("192.168.0.7:7001", again.Welcome.DataMatchInfo.Address);
    }

    [Fact]
    public async Task Only_rooms_with_the_key_report_matches()
    {
        var ann = await Login();
        // A player's connection is told that there is no such route. A match server with a wrong
        // key does connect, but its requests are refused as unauthorized.
        var refusal = await Assert.ThrowsAsync<RequestException>(() => IMatchRemote.Over(ann).PlayerExitRoom(new PlayerExitArgs { PlayerID = ann.Id }));
        Assert.Equal(QuenzaCodes.NotFound, refusal.Code);
        await using var stranger = await ConnectRoom("guessed");
        refusal = await Assert.ThrowsAsync<RequestException>(() => IRoomRemote.Over(stranger).GetGameConfig());
        Assert.Equal(QuenzaCodes.Unauthorized, refusal.Code);
    }

    /// <summary>
    /// Keeps the inherited OpenRoom and calls it first, so that a request is still registered when
    /// _openRoom throws.
    /// </summary>
    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with
    {
        AreModesOpen = _areModesOpen,
        OpenRoom = () =>
        {
            options.OpenRoom();
            _openRoom?.Invoke();
        },
    };

    /// <summary>
    /// Hear returns all answers since the player connected, not just new ones. Tests that search
    /// more than once therefore take the last, and an empty list means that the search is still
    /// waiting.
    /// </summary>
    private static async Task<List<FindMatchAnswer>> Find(TestPlayer player, string mode)
    {
        await IMatchmaking.Over(player).FindMatch(new FindMatchArgs { GameMode = mode });
        return await player.Hear(IMatchmaking.Found);
    }

    /// <summary>
    /// Suits the first answer a player gets. After an earlier one, Single would fail, and Find with
    /// [^1] is needed.
    /// </summary>
    private static async Task<(string MatchId, string Address)> Search(TestPlayer player, string mode)
    {
        var match = Assert.Single(await Find(player, mode)).MatchInfo;
        return (match.MatchId, match.Address);
    }

    /// <summary>
    /// Asks for match "first" whatever the pass says, so a pass for another match must fail. A
    /// refusal has no profile and gives a null PlayerId.
    /// </summary>
    private static async Task<(string? PlayerId, string GameMode)> Enter(ClientConnection room, string pass)
    {
        var answer = await IPlayerRemote.Over(room).PlayerEnterRoom(new PlayerEnterArgs { AccessToken = pass, MatchId = "first" });
        return (answer.Profile?.Id, answer.GameMode);
    }

    /// <summary>Reports the state of a room, as match servers do continuously.</summary>
    /// <returns>The players who have left the room, according to the account server.</returns>
    private static async Task<IEnumerable<string>> Tell(ClientConnection room, string matchId, bool hasStarted, params string[] players) => (await IRoomRemote.Over(room).OfferRoom(new DataRoom
    {
        Match = new DataMatchInfo { MatchId = matchId },
        HasStarted = hasStarted,
        Players = { players.Select(static player => new RoomPlayer { Id = player }) },
    })).GonePlayerIds;

    /// <summary>
    /// The caller owns the connection, and closing it ends the match server. The address has no
    /// host, and solo is just the mode offered: while nobody uses the room, a search for trio can
    /// claim it.
    /// </summary>
    private async Task<ClientConnection> OpenRoom(string matchId, uint port)
    {
        var room = await ConnectRoom(RoomKey);
        await IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = matchId, Address = $":{port}", GameMode = "solo", Ports = { new PortInfo { Port = port, Protocol = "UDP" } } } });
        return room;
    }
}
