/*
 * Plays matches between a server and its clients and checks how players get in, come back and
 * leave, and what becomes of the server's room afterwards. Most tests open a dedicated match and
 * let players join; where the moment between admission and arrival matters, they use Announce and
 * Connect instead. Match time moves on with Wait. GameCore and similar statics differ from side to
 * side, so they are read inside Side.Run or ServerSide.Run. The metagame server is played by
 * match.Cluster, which holds the answers and records the calls.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Network;
using Engine.Physics;
using Game.Account.Matches;
using Game.Match.Bots;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Protos;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Match.Tests.Flow;

public sealed class EntryTests
{
    [Fact]
    public void Players_come_to_a_server_and_see_each_other_run()
    {
        using var match = OpenMatch.Dedicated();
        var ann = match.Join("ann");
        var bob = match.Join("bob");
        // One snapshot from Bob's client serves as the starting point for both players and both
        // views.
        var before = bob.Seen;
        Assert.Equal(["ann", "bob"], before.Keys.Order());
        Assert.True(bob.Inventory.HasSkillInSlot(InventorySlotType.Special));

        ann.Run(0, 1);
        bob.Run(0, -1);
        match.Wait(1.5);
        // Ann's run must show on her own screen and on Bob's alike. Bob runs towards negative Z,
        // so his difference is taken the other way round to be positive as well.
        Assert.InRange(ann.Seen["ann"].Z - before["ann"].Z, 4, 7);
        Assert.InRange(bob.Seen["ann"].Z - before["ann"].Z, 4, 7);
        Assert.InRange(before["bob"].Z - ann.Seen["bob"].Z, 4, 7);
        Assert.Equal(MatchState.Running, match.Referee.State);
        Assert.Equal(MatchState.Running, ann.Side.Run(static () => GameCore.MatchReferee!.State));
        // The lists are compared in order, so a missing, repeated or swapped call to the metagame
        // server fails the test.
        Assert.Equal(
            ["metagame.roomRemote.getGameConfig", "metagame.playerRemote.playerEnterRoom", "metagame.matchRemote.createMatch", "metagame.botRemote.getBots", "metagame.matchRemote.startMatch", "metagame.playerRemote.getMatchPlayers"],
            match.Cluster.Calls);
    }

    /// <summary>Without this fallback, a mode that was added by mistake would end the server for the players of all modes.</summary>
    [Fact]
    public void A_mode_without_rules_of_its_own_is_played_by_the_usual_ones()
    {
        using var match = OpenMatch.Dedicated(gameMode: "quartet");
        match.ExpectsErrors = true;
        var ann = match.Join("ann");
        Assert.True(ann.Own!.Exists());
        // Assert.All also passes for an empty list, which is why the next line demands at least
        // one error.
        Assert.All(match.Errors, static line => Assert.Contains("There is no ruleset", line));
        Assert.NotEmpty(match.Errors);
    }

    /// <summary>Servers run for months, and many reach no time server. They stayed on the day of their start.</summary>
    [Fact]
    public void A_server_plays_on_the_arena_of_the_day()
    {
        using var match = OpenMatch.Dedicated();
        // The server runs for a moment before the thirty days pass, so the arena chosen at its
        // start is already out of date when Ann joins.
        match.Wait(0.1);
        match.Skip(days: 30);
        match.Join("ann");
        Assert.Equal("Island", match.ServerSide.Run(static () => GameCore.Instance!.CurrentRuleset.ArenaSceneName));
    }

    /// <summary>
    /// The client announces "solo" to a server that plays "deathmatch". The ruleset and the match
    /// type are read on the client, which must have taken over both from the server. After leaving,
    /// the arena scene must be gone there too.
    /// </summary>
    [Fact]
    public void Who_does_not_know_what_is_played_there_plays_by_the_servers_rules()
    {
        using var match = OpenMatch.Dedicated(gameMode: "deathmatch");
        var ann = match.Join("ann", gameMode: "solo");
        Assert.Equal(("deathmatch", MatchType.TeamDeathMatch), ann.Side.Run(static () => (GameCore.Instance!.CurrentRuleset.RulesetName, GameCore.MatchReferee!.MatchType)));

        ann.Leave();
        Assert.Null(ann.Side.Run(static () => Runtime.Current.Scenes.Find("Arena")));
    }

    [Fact]
    public void A_match_goes_on_while_the_metagame_server_thinks()
    {
        using var match = OpenMatch.Dedicated();
        match.Join("ann");
        match.Join("bob");
        // This task never completes, so a server that waited for an answer would stand still. It
        // is set only after both have joined, because joining needs answers as well.
        match.Cluster.Thinking = new TaskCompletionSource().Task;
        match.LetWin("ann");
        Assert.Equal(MatchState.Finish, match.Referee.State);
        // The call is recorded although it is never answered, which shows that the server did try
        // to report the end.
        Assert.Contains("metagame.matchRemote.finishMatch", match.Cluster.Calls);
    }

    /// <summary>
    /// Stopping the client is a lost connection, not a farewell, so the character stays in the
    /// match. The same NetId proves that Ann gets it back, and the pool of two real players that
    /// she was not added a second time.
    /// </summary>
    [Fact]
    public void Who_comes_back_finds_his_character()
    {
        using var match = OpenMatch.Dedicated();
        var ann = match.Join("ann");
        match.Join("bob");
        ann.Run(1, 0);
        match.Wait(1);
        var netId = ann.Own!.NetId;
        ann.Side.Run(ann.Client.Stop);
        match.Wait(0.5);

        var back = match.Join("ann");
        Assert.Equal(netId, back.Own!.NetId);
        var before = back.Seen["ann"];
        // She runs in the opposite direction to before, so the movement can only come from the new
        // connection's input and not from the old run going on.
        back.Run(-1, 0);
        match.Wait(1);
        Assert.True(back.Seen["ann"].X < before.X - 0.5f);
        Assert.Equal(2, match.Referee.PlayersCollection.RealPlayersPool.Count);
    }

    [Fact]
    public void A_bot_plays_for_a_player_who_is_away_and_not_a_moment_longer()
    {
        using var match = OpenMatch.Dedicated();
        match.Characters["ann"] = "lion";
        var ann = match.Join("ann");
        match.Join("bob");
        match.WaitForStart();
        var animal = match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject("ann")!;
        ann.Side.Run(ann.Client.Stop);
        match.Wait(1);
        Assert.False(IsPlayedByBot());
        // No bot after 1 s, but one after 4.5 s in all: a brief interruption does not hand the
        // character over.
        match.Wait(3.5);
        Assert.True(IsPlayedByBot());

        match.Announce("ann").Connect();
        // Looks every 0.05 s, for at most 5 s, and stops at the first step at which the animal has
        // a connection. The bot must be gone by then, without any further wait.
        for (var tries = 0; tries < 100 && animal.GetComponent<NetworkIdentity>()!.Connection == null; tries++)
            match.Wait(0.05);

        Assert.False(IsPlayedByBot());

        bool IsPlayedByBot() => animal.GetComponent<PlayerBotController>().Exists();
    }

    [Theory]
    [InlineData("solo")]
    [InlineData("trio")]
    public void Who_comes_late_takes_the_place_of_a_bot_that_still_lives(string gameMode)
    {
        using var match = OpenMatch.Dedicated(gameMode: gameMode);
        var ann = match.Join("ann");
        match.Wait(1);
        var (players, teams) = (match.Referee.PlayersCollection, match.Referee.TeamManager);
        // The array fixes the choice before anyone dies; a lazy query would find other bots on the
        // second use.
        var fallen = match.Referee.MatchMaker.MatchMakingPlayers.Where(players.BotsInGame.Contains).Take(8).ToArray();
        match.Kill(fallen);
        match.Kill(fallen);
        match.Wait(5);
        // Taken after the deaths and before Bob joins. If he replaces a living bot, the numbers of
        // players and teams stay the same; an extra place or a revived bot would change them.
        var before = (players.AllInGamePlayers.Count, teams.AliveTeamsCount);
        var places = players.BotsInGame.Select(static bot => bot.Transform.Position).ToArray();

        var bob = match.Join("bob");
        // Bob must appear within one unit of a place where a living bot stood a moment ago.
        Assert.Contains(places, place => Vector3.Distance(place, bob.Own!.Transform.Position) < 1);
        Assert.Equal(MatchState.Running, match.Referee.State);
        Assert.Equal(before, (players.AllInGamePlayers.Count, teams.AliveTeamsCount));
        Assert.False(teams.IsSameTeam(ann.Own!.NetId, bob.Own!.NetId, strongOnly: true));
        // The team found through a player's profile must be the one found through his NetId, also
        // for Bob, who has taken over a bot's place.
        Assert.All(
            players.AllInGamePlayers.Select(static player => player.GetComponent<PlayerController>()!),
            player => Assert.Equal(teams.GetTeamId(player.Profile!.TeamId), teams.GetTeamId(player.NetId)));
    }

    /// <summary>
    /// All bots are moved 380 units from the centre, so the place of any of them would be far out.
    /// Bob must still land within 300 units of the centre.
    /// </summary>
    [Fact]
    public void Who_comes_late_lands_away_from_the_fire()
    {
        using var match = OpenMatch.Dedicated();
        match.Join("ann");
        match.Wait(5);
        match.ServerSide.Run(() =>
        {
            foreach (var bot in match.Referee.PlayersCollection.BotsInGame)
                bot.GetComponent<MovementController>()!.SyncWarp(new Vector3(380, 0, 0));
        });
        match.Wait(0.2);
        Assert.InRange(Vector3.Distance(match.Join("bob").Own!.Transform.Position, Vector3.Zero), 0, 300);
    }

    [Fact]
    public void Who_comes_late_to_a_death_match_joins_one_of_two_full_teams()
    {
        using var match = OpenMatch.Dedicated(gameMode: "deathmatch");
        match.Join("ann");
        match.Wait(1);
        var bob = match.Join("bob");
        Assert.Equal(MatchState.Running, match.Referee.State);
        // Bob must not open a third team, and the one he joins counts five living members.
        Assert.Equal([1, 2], match.Referee.TeamManager.TeamIds);
        Assert.Equal(5, match.Referee.TeamManager.GetStrongAliveTeamMembers(bob.Own!.NetId));
    }

    /// <summary>
    /// The host is server and player in one. His match makes a single call to the metagame server,
    /// where a dedicated one with two players makes six.
    /// </summary>
    [Fact]
    public void A_host_plays_his_own_match()
    {
        var (match, player) = OpenMatch.Hosted("ann");
        using (match)
        {
            Assert.True(player.Inventory.HasSkillInSlot(InventorySlotType.Special));
            var before = player.Seen["ann"];
            player.Run(0, 1);
            match.Wait(1);

            Assert.InRange(Vector3.Distance(player.Seen["ann"], before), 2, 5);
            Assert.Equal(MatchState.Running, match.Referee.State);
            Assert.Equal(["metagame.playerRemote.playerEnterRoom"], match.Cluster.Calls);
        }
    }

    [Fact]
    public void A_server_holds_one_match_after_the_other()
    {
        using var match = OpenMatch.Dedicated();
        var ann = match.Join("ann");
        var first = match.ServerSide.Run(static () => GameNetworkServer.CurrentMatchId);
        Assert.Equal(RoomStatus.Occupied, match.Room.Status);
        var traces = new ObjectTraces();
        // Records the first match's objects while they are alive. They are checked during the
        // second match, when nothing may hold or call them any longer.
        traces.Take(match.ServerSide.Runtime);
        match.LetWin("ann");
        match.Wait(20);
        Assert.NotEqual(first, match.ServerSide.Run(static () => GameNetworkServer.CurrentMatchId));
        Assert.Equal(RoomStatus.Ready, match.Room.Status);
        Assert.False(ann.Side.Run(() => ann.Client.IsConnected));

        // Makes the match that now follows the last one, so the server has to end after it instead
        // of opening its room again.
        match.ServerSide.Runtime.Get<ServerDefines>().ReinitializeLimit = 2;
        var bob = match.Join("bob");
        match.WaitForStart();
        bob.Run(0, 1);
        // Gives Bob up to 10 s to get beyond Z = 2, and goes on as soon as he has.
        for (var i = 0; i < 100 && bob.Seen["bob"].Z <= 2; i++)
            match.Wait(0.1);

        Assert.Equal(MatchState.Running, match.Referee.State);
        Assert.True(bob.Seen["bob"].Z > 2, "Bob does not get away.");
        traces.AssertGone(match.ServerSide.Runtime);
        traces.AssertNoneIsCalledAfterItsEnd(match.ServerSide.Runtime);
        match.LetWin("bob");
        Assert.False(match.Server.IsDone);
        match.Wait(20);

        // On a busy machine, the server's work on other threads may take longer.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            // Each poll also moves the match on, as the server could not finish if its time stood
            // still.
            match.Wait(0.1);
            return match.Server.IsDone;
        }, TimeSpan.FromSeconds(30)), "The server goes on after its last match.");
    }

    [Fact]
    public void A_server_waits_for_accounts_that_are_away_and_ends_if_it_has_to_meanwhile()
    {
        using var match = OpenMatch.Dedicated();
        match.ExpectsErrors = true;
        // Kept so that the same answer can be put back later, which stands for the accounts being
        // reachable again.
        var settings = match.Cluster.Answers["metagame.roomRemote.getGameConfig"];
        match.Join("ann");
        match.Cluster.Answers.Remove("metagame.roomRemote.getGameConfig");
        match.LetWin("ann");
        match.Wait(40);
        // After 40 s without settings the server has neither failed nor offered its room. Once the
        // answer is back, 3 s are enough for it to be ready.
        Assert.Equal(RoomStatus.Occupied, match.Room.Status);

        match.Cluster.Answers.Add("metagame.roomRemote.getGameConfig", settings);
        match.Wait(3);
        Assert.Equal(RoomStatus.Ready, match.Room.Status);

        match.Join("bob");
        match.Cluster.Answers.Remove("metagame.roomRemote.getGameConfig");
        match.LetWin("bob");
        match.Wait(40);
        // The order to end arrives while the server waits for settings again. It must end within 3
        // s, and the empty Failure shows that it counts as a normal end.
        match.Room.ScheduleTermination("told");
        match.Wait(3);
        Assert.True(match.Server.IsDone);
        Assert.Empty(match.Server.Failure);
    }

    [Fact]
    public void A_server_that_has_to_end_lets_its_players_finish()
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 10);
        match.Announce("ann").Connect();
        Patience.Until(() => match.Room.Status == RoomStatus.Occupied, () => match.Wait(0.05));

        // The order comes while Ann is in the lobby of 10 s. After 5 s the lobby is still open,
        // after 15 s it is over, and the server may end only once she has finished her match.
        match.Room.ScheduleTermination("told");
        match.Wait(5);
        Assert.False(match.Server.IsDone);
        Assert.Equal(MatchState.Lobby, match.Referee.State);
        match.Wait(10);
        match.LetWin("ann");
        Assert.False(match.Server.IsDone);
        match.Wait(20);
        Assert.True(match.Server.IsDone);
        Assert.Empty(match.Server.Failure);
    }

    /// <summary>
    /// Ann makes the room occupied and leaves before the match begins. Without a limit on waiting,
    /// the server told to end would stay for ever for a match that nobody plays.
    /// </summary>
    [Fact]
    public void A_server_ends_when_nobody_comes_to_its_last_match()
    {
        using var match = OpenMatch.Dedicated();
        var ann = match.Announce("ann");
        ann.Connect();
        Patience.Until(() => match.Room.Status == RoomStatus.Occupied, () => match.Wait(0.05));

        match.Room.ScheduleTermination("told");
        ann.Side.Run(ann.Client.Stop);
        Assert.False(match.Server.IsDone);
        match.Wait(60);
        Assert.True(match.Server.IsDone);
    }

    /// <summary>Otherwise, the first device would go on showing a match in which it controls nothing.</summary>
    [Fact]
    public void Who_comes_from_another_device_is_gone_from_the_first_one()
    {
        using var match = OpenMatch.Dedicated();
        var (laptop, bob) = (match.Join("ann"), match.Join("bob"));
        match.WaitForStart();
        var computer = match.Join("ann");
        Assert.Equal((false, true, true), (IsConnected(laptop), IsConnected(computer), IsConnected(bob)));
        Assert.True(computer.Own.Exists());
        // The first device's end must not take the second one's connection or character with it
        // later on.
        match.Wait(5);
        Assert.True(IsConnected(computer));

        static bool IsConnected(Visitor player) => player.Side.Run(() => player.Client.IsConnected);
    }

    /// <summary>The server has not loaded the arena yet, and invites only one of them later.</summary>
    [Fact]
    public void Who_comes_with_two_devices_at_once_is_there_with_one()
    {
        using var match = OpenMatch.Dedicated();
        var laptop = match.Announce("ann");
        laptop.Connect();
        var computer = match.Join("ann");
        match.Wait(3);
        // Either device may be the one that stays. Single fails for none or both and returns the
        // one that is connected, which must also have a character.
        var there = Assert.Single([laptop, computer], static player => player.Side.Run(() => player.Client.IsConnected));
        Assert.True(there.Own.Exists());
    }

    /// <summary>The server ends what a returning player's animal was doing. An altered client could have that at any time.</summary>
    [Fact]
    public void Who_has_loaded_the_arena_once_more_has_not_come_back()
    {
        using var match = OpenMatch.Dedicated(animals: ["turtle"]);
        match.Characters["ann"] = "turtle";
        var ann = match.Join("ann");
        match.WaitForStart();
        match.Wait(2);
        ann.Do(static input => input.SpecialInputDown(Vector2.UnitX));
        match.Wait(0.5);
        // Reports a finished loading for the second time, in the middle of the special. If the
        // server took this for a return, it would end the special, and the immunity checked below
        // would be gone.
        ann.FinishLoading();
        match.Wait(0.5);
        Assert.True(match.ServerSide.Run(() => match.ServerSide.Find(ann.Own!).SceneObject.IsImmune));
    }

    [Fact]
    public void Who_leaves_for_good_waits_for_the_next_match_which_opens_when_all_have_left()
    {
        using var match = OpenMatch.Dedicated();
        var ann = match.Join("ann");
        var bob = match.Join("bob");
        var first = match.ServerSide.Run(static () => GameNetworkServer.CurrentMatchId);
        // Leave gives the place up, unlike Stop, after which a player can come back to his
        // character.
        ann.Side.Run(ann.Client.Leave);
        match.Wait(1);
        Assert.False(ann.Side.Run(() => ann.Client.IsConnected));

        var waiting = match.Join("ann");
        match.Wait(5);
        Assert.True(waiting.Side.Run(() => waiting.Client.IsConnected));
        // Ann is connected but has no character, as the match she left is still running.
        Assert.False(waiting.Own.Exists());
        Assert.Equal(MatchState.Running, match.Referee.State);

        // Bob dies before he leaves, so nobody is left to play and the server can open the next
        // match.
        match.Kill([match.ServerSide.Find(bob.Own!).SceneObject]);
        bob.Side.Run(bob.Client.Leave);
        match.Wait(10);
        Assert.False(waiting.Side.Run(() => waiting.Client.IsConnected));
        Assert.NotEqual(first, match.ServerSide.Run(static () => GameNetworkServer.CurrentMatchId));
        // One report for each of the two who left; Ann's waiting must not add another.
        Assert.Equal(2, match.Cluster.Calls.Count(static call => call == "metagame.matchRemote.playerExitRoom"));
        Assert.True(match.Join("ann").Own.Exists());
    }

    /// <summary>
    /// The limits for appearing and vanishing differ. At 24 units Bob stays visible if he was so
    /// before, but does not appear if he was not; he appears at 20 and is gone at 45. This keeps
    /// players at the edge from flickering.
    /// </summary>
    [Fact]
    public void Players_receive_only_what_is_near()
    {
        using var match = OpenMatch.Dedicated();
        var ann = match.Join("ann");
        var bob = match.Join("bob");
        MoveTo(20);
        Assert.Contains("bob", ann.Seen.Keys);
        MoveTo(24);
        Assert.Contains("bob", ann.Seen.Keys);
        MoveTo(45);
        Assert.DoesNotContain("bob", ann.Seen.Keys);
        MoveTo(24);
        Assert.DoesNotContain("bob", ann.Seen.Keys);
        MoveTo(20);
        Assert.Contains("bob", ann.Seen.Keys);

        void MoveTo(float distance)
        {
            match.ServerSide.Run(() =>
            {
                // Ann stands at X = -20 and Bob at distance - 20, so they are exactly the given
                // distance apart: for 45, Bob is at 25.
                match.ServerSide.Find(ann.Own!).GetComponent<MovementController>()!.SyncWarp(new Vector3(-20, 0, 0));
                match.ServerSide.Find(bob.Own!).GetComponent<MovementController>()!.SyncWarp(new Vector3(distance - 20, 0, 0));
            });
            match.Wait(1.5);
        }
    }

    [Fact]
    public void Items_upgrades_and_prestige_count_on_every_side()
    {
        using var match = OpenMatch.Dedicated();
        match.Profiles["ann"] = new GetPlayerProfileAnswer { PrestigeTitle = PrestigeTitle.GrandMaster2 };
        var ann = match.Join("ann");
        // Run on both sides, because a component or a prestige that only the server knew would
        // make the client reckon with other values. A result below 10 shows that the prestige has
        // an effect.
        Assert.All([match.ServerSide, ann.Side], side =>
        {
            var player = side.Run(() => side.Find(ann.Own!));
            Assert.NotNull(player.GetComponent<GameplayAttributesBehaviour>());
            Assert.True(player.GetComponent<PrestigeController>()!.ModifyLevel(10) < 10);
        });
    }

    /// <summary>A player who was admitted but never connects must not block the room for others.</summary>
    [Fact]
    public void A_room_is_free_again_when_nobody_comes()
    {
        using var match = OpenMatch.Dedicated();
        var ann = match.Announce("ann");
        ann.Side.Run(ann.Client.Connect);
        match.Wait(1);
        ann.Side.Run(ann.Client.Stop);
        // The room is still reserved right after the client stops. It must be free once another 31
        // s have passed, and usable, as Bob's match shows.
        Assert.Equal(RoomStatus.Occupied, match.Room.Status);
        match.Wait(31);
        Assert.Equal(RoomStatus.Ready, match.Room.Status);
        match.Join("bob");
        Assert.Equal(MatchState.Running, match.Referee.State);
    }

    [Fact]
    public void A_player_who_leaves_keeps_nothing_of_the_match()
    {
        using var match = OpenMatch.Dedicated();
        match.Join("bob");
        var traces = new ObjectTraces();
        var side = PlayAndLeave(match, traces);
        match.Wait(1);
        traces.AssertGone(side.Runtime);
        // The client's physics must step by itself outside a match, so leaving has to restore this
        // too.
        Assert.True(side.Runtime.Get<PhysicsWorld>().StepsAutomatically);
    }

    /// <summary>A method of its own, because local variables of the test would keep the match in memory.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static MatchSide PlayAndLeave(OpenMatch match, ObjectTraces traces)
    {
        var ann = match.Join("ann");
        ann.Run(0, 1);
        match.Wait(1);
        // Taken while the match is running, since after Leave there would be nothing left to
        // record. Only the side is returned, not the visitor.
        traces.Take(ann.Side.Runtime);
        ann.Leave();
        return ann.Side;
    }
}
