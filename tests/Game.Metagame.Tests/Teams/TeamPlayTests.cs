/*
 * Plays teams with a real client and server: joining, getting ready, going into a match and coming
 * back, and modes that end while a team uses them. Requests go out through the team client or
 * straight over a connection, and the tests then wait until the news has reached the team cache.
 * Rooms are offered over connections that carry the room key, and a search for a match ends only
 * when there is one. The last test lets ten players act at random and compares the cache with the
 * server after each step.
 */
using Backend.Hosting;
using Backend.Storage;
using Backend.Teams;
using Game.Account.Matches;
using Game.Account.Modes;
using Game.Account.Routes;
using Game.Account.Teams;
using Game.Metagame.Connection;
using Game.Metagame.Matches;
using Game.Metagame.Teams;
using Protos;

namespace Game.Metagame.Tests.Teams;

public sealed partial class TeamPlayTests : BothSidesTest
{
    /// <summary>
    /// Given to the server in Configure and shown by each connection that offers a room; the two
    /// must be the same.
    /// </summary>
    private const string Key = "key of the rooms";
    private const int Hour = 3600;

    /// <summary>
    /// The duo slot opens now and is open for two of every three hours, with an hour for each mode:
    /// "duo" in the first, "arena_04_duo" in the second, and nothing in the third. The solo and
    /// trio slots have no dates.
    /// </summary>
    public TeamPlayTests() => Config.ConfigGameMode = new ConfigGameMode
    {
        Slots =
        {
            new GameModeSlot { Key = "1 solo", GameModes = { new DataGameMode { Key = "solo", TeamSize = 1, TotalTeams = 4 } } },
            new GameModeSlot
            {
                Key = "2 duo", StartDate = Now, GameModeDuration = Hour, Cycle = new GameModeSlotCycle { Interval = 3 * Hour, Duration = 2 * Hour },
                GameModes = { new DataGameMode { Key = "duo", TeamSize = 2, TotalTeams = 4 }, new DataGameMode { Key = "arena_04_duo", TeamSize = 2, TotalTeams = 4 } },
            },
            new GameModeSlot { Key = "3 trio", GameModes = { new DataGameMode { Key = "trio", TeamSize = 3, TotalTeams = 2 } } },
        },
    };

    [Dependency] private static partial ITeams Teams { get; }

    private MetagameTeamCache Cache => Caches.TeamCache;

    [Fact]
    public void Two_players_go_into_a_match_and_come_back_together()
    {
        Login();
        var client = Runtime.Get<MetagameTeamClient>();
        var room = Connect(new() { [RoomKey.Option] = Key });
        // The room is offered before anyone is ready, so that it is there when the second player
        // is.
        Wait(IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "first", Address = ":7001" } }));
        var (bob, welcome) = Meet();
        var team = Wait(ITeams.Over(bob).Create(new CreateTeamArgs { GameMode = "duo" })).Team;
        Wait(Teams.Join(new JoinTeamArgs { TeamId = team.Id }));
        // The answer to Join does not prove that the cache has heard of the new team, so the test
        // waits for the cache itself.
        Until(() => Cache.ActualTeam.Size == 2);
        Assert.Equal((welcome.DataPlayer.Id, GameModeType.Duo), (Cache.ActualTeam.Owner!.Id, Cache.ActualGameMode!.Type));

        var first = client.SendReady();
        // Looked at before the first request is awaited: while it is under way the player is
        // bound, and taking it back returns at once without effect. The player therefore still
        // becomes ready.
        Assert.True(client.SendNotReady().IsCompleted && Cache.IsPlayerBound);
        Wait(first);
        Until(() => Cache.IsPlayerReady);
        Wait(ITeams.Over(bob).SetStatusReady(new SetStatusReadyArgs()));
        Until(() => Cache.HasMatchInfo);
        Assert.Equal("first", Cache.ConsumeMatchInfo()!.MatchInfo.MatchId);
        // Coming back online clears both the match and the ready state, while the team of two
        // stays together.
        Wait(client.SetPlayerOnline());
        Assert.False(Cache.HasMatchInfo || Cache.IsPlayerReady);
        Assert.Equal(2, Cache.ActualTeam.Size);

        Wait(ITeams.Over(bob).Leave(new DefaultArgs()));
        Until(() => Cache.ActualTeam.Size == 1);
        // The previous team still has the mate who left, so comparing it with the present team
        // tells who is missing.
        Assert.Equal(welcome.DataPlayer.Id, Assert.Single(Cache.PreviousTeam.GetMatesMissingIn(Cache.ActualTeam)).Id);
        Agree();
    }

    [Fact]
    public void A_team_plays_on_when_its_mode_ends()
    {
        Login();
        var client = Runtime.Get<MetagameTeamClient>();
        Wait(client.CreateTeam(GameModeType.Duo));
        // One second into the second hour, when the slot has moved on to its other duo mode.
        Wait(seconds: Hour + 1);
        Until(() => Cache.ActualTeam.TeamGameMode == "arena_04_duo");
        // Now two hours and a second have passed and the duo slot is closed, so the team has to
        // move to another slot.
        Wait(seconds: Hour);
        Until(() => Cache.ActualTeam.TeamGameMode == "trio");
    }

    [Fact]
    public void Who_plays_the_special_event_is_back_in_solo_when_it_ends()
    {
        (Config.ConfigEvents, Config.ConfigAbTests) = (new ConfigEvents(), new ConfigAbTests { Defaults = { ["dual_events"] = "true" } });
        Login();
        // The event lasts two hours and ends in one, so it is already running when the team is
        // created.
        Account.Events.Replace(new DataEvents { Events = { new Event { Type = "event_single", Duration = 2 * Hour, EndsAt = (ulong)Now + Hour } } });
        Wait(Runtime.Get<MetagameTeamClient>().CreateTeam(GameModeType.Event));
        Assert.Equal((GameModeType.Event, Now + Hour), (Cache.ActualGameMode?.Type, Cache.ActualGameMode?.EndsAt));

        // The team does not change as long as the event runs.
        var changes = 0;
        // Counts each notice of the cache. The ten seconds that follow must bring none, or the
        // screens would be told of changes that did not happen.
        Cache.AddCacheObserverCallback(_ => changes++);
        for (var i = 0; i < 5; i++)
            Wait(seconds: 2);

        Assert.Equal(0, changes);
        Wait(seconds: Hour);
        Until(() => Cache.ActualTeam.TeamGameMode == "solo");
        Assert.Equal(GameModeType.Solo, Cache.ActualGameMode?.Type);
    }

    [Fact]
    public void Who_looks_for_a_match_of_the_special_event_as_it_ends_gets_there()
    {
        (Config.ConfigEvents, Config.ConfigAbTests) = (new ConfigEvents(), new ConfigAbTests { Defaults = { ["dual_events"] = "true" } });
        Login();
        Change(account =>
        {
            // The event ends in two seconds and costs 2 energy, which is all the player has. The
            // search has to be paid for before the event ends.
            account.Events.Replace(new DataEvents { Events = { new Event { Id = "special", Type = "event_single", Duration = Hour, EndsAt = (ulong)Now + 2, EventEnergy = new EventEnergyConfig { EnergyCost = 2 } } } });
            account.Player.Data.EventEnergy = new EventEnergy { CurrentEvent = "special", Amount = 2 };
            account.Player.Touch();
        });
        Wait(Runtime.Get<MetagameTeamClient>().CreateTeam(GameModeType.Event));
        var search = Runtime.Get<MatchmakingClient>().FindMatch("solo", isPayingEnergy: true);
        Agree();

        Wait(seconds: 3);
        Until(() => Cache.ActualTeam.TeamGameMode == "solo");
        // The event is over and the team is back in solo, but the search that was paid for goes
        // on. No room has been offered until now, so the match can only be found after the end.
        Assert.False(search.IsCompleted);
        Wait(IRoomRemote.Over(Connect(new() { [RoomKey.Option] = Key })).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "last", Address = ":7001" } }));
        Assert.Equal(("last", true), Wait(search) is var match ? (match.MatchId, match.IsPayingEnergy) : default);
        Agree();
    }

    [Fact]
    public void Among_ten_who_do_anything_a_player_sees_the_true_team_and_no_question_that_nobody_asks_any_more()
    {
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["team_up_sidebar"] = "true" } };
        // The fixed seed repeats the same draws. A draw added or removed anywhere changes all the
        // steps after it.
        var random = new RandomSource(3);
        Login();
        var self = Account.Player.Data.Id;
        var room = Connect(new() { [RoomKey.Option] = Key });
        (string Id, IRequestSender Line)[] players = [(self, Runtime.Get<IMetagameClient>()), .. Enumerable.Range(0, 9).Select(_ => Meet()).Select(static other => (other.Welcome.DataPlayer.Id, other.Connection))];
        for (var i = 0; i < 300; i++)
        {
            // Half of all that happens concerns the player, who sees only that.
            var (me, other) = (players[random.Next(10)], players[random.Next(2) * random.Next(10)]);
            // The player is entry 0, and the product above is 0 whenever its first factor is, so
            // the player is the other one in 0.5 + 0.5 * 0.1 = 55 of 100 steps. The swap lets the
            // player also be the one who acts more often.
            if (random.Next(4) == 0)
                (me, other) = (other, me);

            // The server refuses much of this.
            Wait(Act(ITeams.Over(me.Line), me, other));
            Wait(seconds: 11);

            // Asked again after each frame, as news takes a while to arrive. The test's thread
            // waits for the result, so it runs no frames while the cache is compared.
            Until(() => Server.Do(SeesTheTruth).Result);
        }

        // The player can still agree to each question that is shown.
        bool SeesTheTruth(Transaction transaction)
        {
            // Three things must hold in one transaction: the same team, the same invitation or
            // none on both sides, and for each request shown a wish for this very team from a
            // player who is online. The last is checked one way only; a wish that the client does
            // not show is no failure.
            var desk = new TeamDesk(transaction);
            var own = desk.Lineups.Find(self)!;
            return Describe(Cache.ActualTeam.Data) == Describe(desk.Describe(own)) && Cache.TeamUpInvitationData?.Id == desk.Lineups.FindInvitation(self)?.Code
                && players.Where(player => Cache.IsAskingToJoin(player.Id)).All(player => desk.Lineups.FindWish(player.Id, self)?.Lineup == own && transaction.Shared<Presence>().Find(player.Id) == OnlineStatus.Online);
        }

        // Draws one of fourteen actions; inviting and joining have two numbers each and so come up
        // twice as often. When the player creates a team it goes through the client's own code,
        // while the others send the bare request.
        Task Act(ITeams teams, (string Id, IRequestSender Line) me, (string Id, IRequestSender Line) other) => random.Next(14) switch
        {
            0 when me.Id == self => Runtime.Get<MetagameTeamClient>().CreateTeam(GameModeType.Trio),
            0 => teams.Create(new CreateTeamArgs { GameMode = "trio" }),
            1 => teams.Leave(new DefaultArgs()),
            2 => teams.SetStatusReady(new SetStatusReadyArgs()),
            3 => teams.SetGameMode(new SetGameModeArgs { GameMode = random.Next(2) == 0 ? "solo" : "trio" }),
            4 or 5 => teams.InviteFriend(new InviteFriendToTeamArgs { FriendId = other.Id }),
            6 => teams.AcceptInvite(new DefaultArgs()),
            7 => teams.RejectInvite(new DefaultArgs()),
            8 => teams.RemovePartyMember(new RemovePartyMemberArgs { MemberID = other.Id }),
            9 => teams.AskToJoin(new AskToJoinTeam { RequesteePlayerId = other.Id }),
            10 => teams.AcceptRequest(new TeamRequestArgs { PlayerId = other.Id }),
            11 or 12 => teams.Join(new JoinTeamArgs { TeamId = Server.Do(transaction => transaction.Shared<Lineups>().Find(other.Id)!.Code).Result }),
            _ => Play(me.Line),
        };

        // Offers a room of its own first, so that the search has one to find, and comes back
        // online afterwards. The new id keeps the matches apart.
        async Task Play(IRequestSender line)
        {
            await IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = $"{Guid.NewGuid()}", Address = ":7001" } });
            await IMatchmaking.Over(line).FindMatch(new FindMatchArgs { GameMode = "solo" });
            await IPresence.Over(line).SetPlayerOnline(new DefaultArgs());
        }

        // Members are written in their order with their status, so a different order counts as a
        // difference too.
        static string Describe(Protos.Team team) => $"{team.Id} {team.GameMode} {string.Join(' ', team.Members.Select(static member => $"{member.Id} {member.Status}"))}";
    }

    protected override AccountServerOptions Configure(AccountServerOptions options) => options with { RoomKey = Key };
}
