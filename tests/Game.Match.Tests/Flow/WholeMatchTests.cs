/*
 * Plays matches from their start to the reported result and checks how they end, in the modes
 * solo, trio and death match. Most tests host a match with Ann as its player, while those about
 * lobbies and returns open a dedicated server. Changes to the match run on the server's side, and
 * a Watcher on the client's side records which events arrive there. Between the two a test has to
 * let time pass, because messages travel only while the match ticks. Results leave through the
 * cluster's playerExitRoom call, whose answer a test can replace to read the report or refuse it.
 * CreateGround and CreateSides supply the ground and the starting points.
 */
using System.Numerics;
using Engine.Navigation;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Protos;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Match.Tests.Flow;

public sealed class WholeMatchTests
{
    [Fact]
    public void The_last_one_standing_wins_and_his_result_is_reported()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        var watcher = new Watcher(ann.Side);
        var players = match.Referee.PlayersCollection;
        Assert.Equal((20, 12), (players.AllInGamePlayers.Count, players.GuardsInGame.Count));

        // Spares Ann and one opponent. As long as two stand, the match has to go on.
        match.Kill(players.AllInGamePlayers.Where(player => player != ann.Own!.SceneObject).Skip(1));
        Assert.Equal(MatchState.Running, match.Referee.State);
        match.Kill([.. players.AllInGamePlayers.Where(player => player != ann.Own!.SceneObject), .. players.GuardsInGame]);
        Assert.Equal(MatchState.Finish, match.Referee.State);
        // The referee's state changes at once, but the client hears of it only after some ticks.
        match.Wait(1);
        Assert.Equal(["ann"], watcher.Finished!.Value.Winners!.Select(static winner => winner.PlayerId));
        Assert.Equal(1, watcher.Ended!.Value.RankPosition);

        match.Wait(12);
        Assert.Equal(MatchState.Shutdown, match.Referee.State);
        // One report in the whole match, although it went on through its finish and shutdown.
        Assert.Single(match.Cluster.Calls, "metagame.matchRemote.playerExitRoom");
        new ObjectTraces().AssertNoneIsCalledAfterItsEnd(match.ServerSide.Runtime);
    }

    /// <summary>Guards count, and so do kills in modes where the victims return.</summary>
    [Theory]
    [InlineData("solo")]
    [InlineData("deathmatch")]
    public void The_player_with_the_most_kills_is_reported(string mode)
    {
        var (match, ann) = OpenMatch.Hosted("ann", mode);
        using var _ = match;
        var (players, teams, own) = (match.Referee.PlayersCollection, match.Referee.TeamManager, ann.Own!.SceneObject);
        // Mates are left out. In solo these are all the bots, in a death match only the other
        // side.
        SceneObject[] others = [.. players.BotsInGame.Where(bot => !teams.IsSameTeam(bot.GetComponent<PlayerController>()!.NetId, ann.Own.NetId, strongOnly: true))];
        // The third one gets two kills and so leads before Ann has any.
        match.Kill(others[..2], others[2]);
        Assert.NotEqual("ann", players.PlayerWithMostKills);

        // Ann needs three to overtake him. In solo these are one bot and two guards, which shows
        // that guards count. In a death match they are the rest of the other side, her rival among
        // them.
        match.Kill(mode == "solo" ? [others[3], .. players.GuardsInGame.Take(2)] : others[2..], own);
        Assert.True(own.GetComponent<PlayerStatsController>()!.Kills >= 3);
        PlayerExitArgs? report = null;
        match.Cluster.Answers["metagame.matchRemote.playerExitRoom"] = args =>
        {
            report = (PlayerExitArgs)args;
            return new PlayerExitAnswer { Code = "QOR-200" };
        };
        // Leaving the match sends the report at once, so it can be read without waiting.
        match.ServerSide.Run(() => match.Referee.Abandon());
        Assert.True(report!.HasMostKills);
    }

    [Fact]
    public void Whoever_dies_watches_his_killer_and_the_match_goes_on()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        var watcher = new Watcher(ann.Side);
        var killer = match.Referee.PlayersCollection.BotsInGame[0];
        // More than a short can hold. The card has to show the limit of 32,767 and not a number
        // that has run over into the negative.
        killer.GetComponent<PlayerController>()!.Profile!.Score = 40_000;
        match.ServerSide.Run(() => ann.Own!.GetComponent<HealthController>()!.TakeDamage(100_000, killer, ChangeHealthOrigin.DamageBow, false, false));
        match.Wait(6);
        Assert.Equal((killer.GetComponent<PlayerController>()!.NetId, short.MaxValue), (watcher.Card!.Value.OtherId, watcher.Card.Value.OtherTrophiesPlayer));
        // The first of 20 players and 12 guards to fall is placed 32nd, so guards count in the
        // rank.
        Assert.Equal(20 + 12, watcher.Ended!.Value.RankPosition);
        // The client now follows the killer, and its own character is the one that it watches.
        Assert.Equal(killer, ann.Own!.SceneObject);
        Assert.Equal((MatchState.Running, 19), (match.Referee.State, match.Referee.PlayersCollection.AllInGamePlayers.Count));
    }

    [Fact]
    public void A_result_is_reported_until_it_is_accepted()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        match.ExpectsErrors = true;
        var tries = 0;
        // The first try fails with an exception, the second is refused, and the third is accepted.
        // Both kinds of failure have to lead to another try, and acceptance to none.
        match.Cluster.Answers["metagame.matchRemote.playerExitRoom"] = _ => ++tries switch
        {
            1 => throw new TimeoutException(),
            2 => new PlayerExitAnswer { Code = "QOR-500" },
            _ => new PlayerExitAnswer { Code = "QOR-200" },
        };
        match.ServerSide.Run(() => ann.Own!.GetComponent<HealthController>()!.TakeDamage(100_000, null, ChangeHealthOrigin.DamageRedZone, false, false));
        match.Wait(12);
        // Exactly three: the wait is long enough for a fourth, which must not come.
        Assert.Equal(3, tries);
    }

    /// <summary>The refused result stays on the disk, where another match server finds it.</summary>
    [Fact]
    public void A_match_ends_although_a_result_is_refused()
    {
        using var match = OpenMatch.Dedicated();
        match.ExpectsErrors = true;
        var folder = Path.Combine(match.ServerSide.Run(static () => Runtime.Current.Options.PersistentFolder), "results");
        // The results go to a folder of their own, so that the count of files below is not
        // disturbed by others.
        match.ServerSide.Run(() => Runtime.Current.Set(new KeptResults(folder)));
        match.Cluster.Answers["metagame.matchRemote.playerExitRoom"] = static _ => new PlayerExitAnswer { Code = "QOR-500" };
        match.Join("ann");
        match.LetWin("ann");
        // Kept because the match may have another referee once this one has shut down.
        var referee = match.Referee;
        match.Wait(14);
        Assert.Equal(MatchState.Shutdown, referee.State);
        // The refused result has not been deleted.
        Assert.Single(Directory.GetFiles(folder));
    }

    [Fact]
    public void Three_play_in_a_team_and_only_its_last_fall_ends_it()
    {
        var (match, ann) = OpenMatch.Hosted("ann", "trio");
        using var _ = match;
        var teams = match.Referee.TeamManager;
        // Six teams, and three in Ann's, herself included.
        Assert.Equal((6, 3), (teams.AliveTeamsCount, teams.GetStrongAliveTeamMembers(ann.Own!.NetId)));
        var health = ann.Own.GetComponent<HealthController>()!;
        match.ServerSide.Run(() => health.TakeDamage(100_000, null, ChangeHealthOrigin.DamageRedZone, false, false));
        match.Wait(1);
        // With mates still standing she is only knocked down. She is not really dead, and her team
        // goes on counting among the six.
        Assert.True(health.IsOnGround);
        Assert.False(health.IsReallyDead());
        Assert.Equal(6, teams.AliveTeamsCount);
    }

    [Theory]
    [InlineData(MatchState.Finish)]
    [InlineData(MatchState.Shutdown)]
    public void Whoever_comes_back_to_a_match_that_he_has_won_learns_of_it(MatchState state)
    {
        using var match = OpenMatch.Dedicated();
        match.ServerSide.Run(static () => Runtime.Current.Get<ServerDefines>().ReconnectAsSpectator = true);
        var ann = match.Join("ann");
        match.Wait(1);
        // She is away when her victory is decided, so her first client cannot have heard of it.
        ann.Side.Run(ann.Client.Stop);
        match.Wait(0.5);
        match.LetWin("ann");
        Assert.True(match.ServerSide.Run(() => match.Referee.CanSeeResult("ann")));
        // Goes on in steps of a tenth of a second, so that the wanted state is met soon after it
        // begins and still lasts when she is back.
        Patience.Until(() => match.Referee.State >= state, () => match.Wait(0.1));

        var back = match.Announce("ann");
        // The watcher listens before the client connects. With Join it would come too late for
        // events that are sent on arrival.
        var watcher = new Watcher(back.Side);
        back.Connect();
        match.Wait(2);
        Assert.Equal(state, match.Referee.State);
        Assert.True(match.ServerSide.Run(() => match.Referee.CanSeeResult("ann")));
        Assert.Equal(1, watcher.Ended!.Value.RankPosition);
        Assert.Equal("ann", Assert.Single(watcher.Finished!.Value.Winners!).PlayerId);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(-1, false)]
    public void Who_has_no_place_for_a_chest_wins_none(int unitsToWin, bool hasWon)
    {
        using var match = OpenMatch.Dedicated();
        // Set before she joins, since the profile is fetched for a player who comes. With 0 units
        // left the victory brings the chest, and with -1 it does not.
        match.Profiles["ann"] = new GetPlayerProfileAnswer { NextChest = new DataChest { Type = "chest_1" }, ChestUnitsToWinReward = unitsToWin };
        var ann = match.Join("ann");
        var watcher = new Watcher(ann.Side);
        match.Wait(1);
        match.LetWin("ann");
        match.Wait(1);
        Assert.Equal(hasWon, watcher.Ended!.Value.WonChest);
    }

    [Fact]
    public void Whoever_died_while_he_was_away_may_look_on()
    {
        using var match = OpenMatch.Dedicated();
        match.ServerSide.Run(static () => Runtime.Current.Get<ServerDefines>().ReconnectAsSpectator = true);
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        match.Wait(1);
        ann.Side.Run(ann.Client.Stop);
        match.Wait(0.5);
        // Her client is gone, so the character is looked up in the pool by her name.
        match.Kill([match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject("ann")!]);
        var back = match.Announce("ann");
        var watcher = new Watcher(back.Side);
        back.Connect();
        match.Wait(6);
        Assert.Equal(match.Referee.PlayersCollection.AllInGamePlayers.Count, watcher.Initial!.Value.PlayersCount);
        // Someone who died before the end cannot be first. She learns her result on her return,
        // together with the look at the match.
        Assert.True(watcher.Missed!.Value.MatchEnded.RankPosition > 1);
        Assert.True(back.Own.Exists());
        // She has a character to watch, but it belongs to somebody else.
        Assert.NotEqual("ann", back.Own.Profile!.PlayerId);

        match.ServerSide.Run(() => match.Referee.GuardManager.SpawnGuard(1, isUnique: false));
        match.Wait(0.2);
        // The initial data is sent again when the number of guards changes, and the watcher keeps
        // the latest.
        Assert.Equal(match.Referee.PlayersCollection.GuardsInGame.Count, watcher.Initial!.Value.GuardsCount);
    }

    /// <summary>The killer may have left before the player bleeds to death.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_falls_in_a_death_match_comes_back(bool hasKiller)
    {
        var (match, ann) = OpenMatch.Hosted("ann", "deathmatch", rules: static ruleset => ruleset.PlayerSpawnPoints = CreateSides());
        using var _ = match;
        match.ServerSide.Run(static () => Runtime.Current.Get<NavigationSystem>().Mesh = CreateGround());
        var teams = match.Referee.TeamManager;
        var health = ann.Own!.GetComponent<HealthController>()!;
        // The killer has to be from the other side. Without one, the death must give no points to
        // anybody.
        var killer = hasKiller ? match.Referee.PlayersCollection.BotsInGame.First(bot => !teams.IsSameTeam(bot.GetComponent<PlayerController>()!.NetId, ann.Own.NetId, strongOnly: true)) : null;
        // Two rounds show that a returned player can fall and return again, and that each death
        // counts once.
        for (var life = 1; life <= 2; life++)
        {
            match.ServerSide.Run(() =>
            {
                health.TakeDamage(100_000, killer, ChangeHealthOrigin.DamageBow, true, false);
                // Lets her die at once. The damage alone would only knock her down, and she would
                // bleed for a while.
                health.DoOnDieLogic();
            });
            match.Wait(1);
            Assert.True(health.IsDead());
            // Nine seconds after the fall she must be alive again.
            match.Wait(8);
            Assert.False(health.IsDead());
            // The way from the place of death to the starting point is not one that she ran.
            Assert.Equal(0, health.GetComponent<PlayerStatsController>()!.MilesRan);
            // The points of both teams together: 1 after the first life and 2 after the second, if
            // someone killed her, and otherwise 0.
            Assert.Equal(hasKiller ? life : 0, match.ServerSide.Run(static () => GameCore.MatchReferee!.RulesCollection!.GetRulesComponent<ScoreVictoryRules>()!.TeamPointsById.Values.Sum()));
        }

        // Nobody reaches victory here, so the match has to end when its time is over.
        match.Wait(180);
        Assert.Equal(MatchState.Shutdown, match.Referee.State);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_tester_can_win_or_lose_a_death_match_at_once(bool isWon)
    {
        var (match, ann) = OpenMatch.Hosted("ann", "deathmatch");
        using var _ = match;
        match.Wait(1);
        match.ServerSide.Run(() =>
        {
            Runtime.Current.Get<ServerDefines>().CheatsEnabled = true;
            var referee = GameCore.MatchReferee!;
            var rules = referee.RulesCollection!.GetRulesComponent<ScoreVictoryRules>()!;
            referee.Cheats.FinishDeathmatch(ann.Own!.SceneObject, isWon);
            // Ann is among the winners exactly if the tester asked for it.
            rules.GetPlayerGroups(out var winners, out var _);
            Assert.Equal((MatchState.Finish, isWon), (referee.State, winners.Contains(ann.Own)));

            // The next guard would come after some seconds.
            for (var tick = 0; tick < 20 * GameConstants.TicksPerSecond; tick++)
                referee.GuardManager.UpdateLoop();

            // Twenty seconds of ticks were run by hand after the finish, and no guard may have
            // come in them.
            Assert.Empty(referee.PlayersCollection.GuardsInGame);
        });
    }

    [Fact]
    public void A_match_around_one_player_shows_a_few_others_and_lets_the_rest_fall_unseen()
    {
        var (match, ann) = OpenMatch.Hosted("ann", rules: static ruleset => ruleset.UseLocalReferee = true);
        using var _ = match;
        var players = match.Referee.PlayersCollection;
        match.Wait(1);
        // At first only Ann herself is active. The others exist but are not shown.
        Assert.Equal(1, players.AllInGamePlayers.Count(static player => player.ActiveSelf));
        match.ServerSide.Run(() =>
        {
            // She has to live through more than four minutes, or the match would end before the
            // counts are taken.
            ann.Own!.GetComponent<HealthController>()!.SetInvincible(true);
            Runtime.Current.Get<NavigationSystem>().Mesh = CreateGround();
        });
        match.Wait(60);
        var shown = players.BotsInGame.Where(static bot => bot.ActiveSelf).ToArray();
        // The bounds are wide because the number of bots shown around her changes with time.
        Assert.InRange(shown.Length, 1, 6);
        Assert.InRange(players.GuardsInGame.Count(static guard => guard.ActiveSelf), 1, 2);
        var before = players.BotsInGame.Count;
        match.Wait(200);
        // Some bots have dropped out, although nobody fought Ann to the death.
        Assert.True(players.BotsInGame.Count < before);
    }

    [Fact]
    public void In_his_first_match_a_player_learns_the_game_with_an_animal_that_is_given_to_him()
    {
        // The first match needs all of this together: the local referee, match number 1 and the
        // tutorial's type. The lion is forced upon her instead of an animal of her own.
        var (match, ann) = OpenMatch.Hosted(
            "ann", rules: static ruleset => (ruleset.UseLocalReferee, ruleset.MatchNumber) = (true, 1), type: MatchType.TutorialMatch, forcedCharacter: "lion");
        using var _ = match;
        var watcher = new Watcher(ann.Side);
        var players = match.Referee.PlayersCollection;
        Assert.Equal("lion", ann.Own!.Profile!.CharacterKey);
        Assert.True(ann.Own.GetComponent<DamageReducerController>().Exists());
        // A beginner meets only bots of the lowest levels.
        Assert.All(players.BotsInGame, static bot => Assert.InRange(bot.GetComponent<PlayerController>()!.Profile!.CharacterLevel, 0, 1));

        match.LetWin("ann");
        match.Wait(1);
        // The tutorial pays fixed rewards, whatever she did in it.
        Assert.Equal((15, 42, "tutorial"), (watcher.Ended!.Value.Gold, watcher.Ended.Value.TrophiesDelta, watcher.Ended.Value.Chest));
    }

    [Fact]
    public void In_a_death_match_also_bots_begin_on_their_side()
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 10, gameMode: "deathmatch");
        // The points are set on the asset while no player is placed yet, so that the match takes
        // them from there.
        match.ServerSide.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<RulesetDataTDM>("DeathmatchRuleset")!.PlayerSpawnPoints = CreateSides());
        match.Join("ann");
        match.ServerSide.Run(static () => Runtime.Current.Get<NavigationSystem>().Mesh = CreateGround());
        match.Wait(12);
        var bots = match.Referee.PlayersCollection.BotsInGame;
        // Ann takes one of the ten places, and bots fill the other nine.
        Assert.Equal(9, bots.Count);
        // The sides lie at -20 and 20. The bots may stand up to 2 away from them.
        Assert.All(bots, static bot => Assert.InRange(MathF.Abs(bot.Transform.Position.X), 18, 22));
        // Pairs of team and side. Two teams on one side each give exactly two pairs, while a team
        // spread over both sides would give a third.
        Assert.Equal(2, bots.Select(static bot => (bot.GetComponent<PlayerController>()!.Profile!.TeamId, bot.Transform.Position.X > 0)).Distinct().Count());

        // No team always has the better side.
        var isWestFirst = match.ServerSide.Run(static () => Enumerable.Range(0, 20).Select(static _ => CreateSides().Instantiate().GetComponent<DeathmatchSpawnController>()!.GetRandomSpawnPoint(isTeamA: true).X < 0).ToArray());
        // Both orders have to appear among twenty fresh copies. If each is equally likely, all
        // twenty agree only about once in 500,000 runs.
        Assert.Equal(2, isWestFirst.Distinct().Count());
    }

    [Fact]
    public void Whoever_follows_a_match_finds_it_in_the_state_that_he_is_told_of()
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 2);
        var ann = match.Announce("ann");
        var watcher = new Watcher(ann.Side);
        ann.Connect();
        match.Wait(6);
        // The state is read from the client's referee inside the event, so it must already be the
        // new one when observers are called.
        Assert.Equal([MatchState.Lobby, MatchState.Running], watcher.Found);
    }

    [Fact]
    public void A_match_ends_also_when_something_fails_at_the_last_death()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        match.ExpectsErrors = true;
        var players = match.Referee.PlayersCollection;
        // Leaves Ann and one bot, so that the next death ends the match.
        match.Kill([.. players.AllInGamePlayers.Where(player => player != ann.Own!.SceneObject).Skip(1), .. players.GuardsInGame]);
        var clumsy = match.ServerSide.Run(() => ann.Own!.SceneObject.AddComponent<Clumsy>());
        // Added before the watcher, so that its exception comes first and could keep the watcher
        // from being called.
        ann.Side.Run(() => GameCore.Instance!.RefereeHolder.AddObserver(clumsy));
        var watcher = new Watcher(ann.Side);
        match.ServerSide.Run(() => players.BotsInGame[0].GetComponent<HealthController>()!.TakeDamage(100_000, ann.Own!.SceneObject, ChangeHealthOrigin.DamageBow, true, false));
        Assert.Equal(MatchState.Finish, match.Referee.State);
        // The failure in KillPlayer was logged, and the match finished all the same.
        Assert.Single(match.Errors);

        // Nor does one part of the display that fails keep the others from showing the end.
        match.Wait(3);
        Assert.NotNull(watcher.Finished);
        // The second error comes from OnMatchFinished on the client.
        Assert.Equal(2, match.Errors.Count());
    }

    [Fact]
    public void A_player_goes_on_as_another_animal_where_he_stands()
    {
        var (match, ann) = OpenMatch.Hosted("ann", "deathmatch");
        using var _ = match;
        var (before, team) = (ann.Own!, ann.Own!.Profile!.TeamId);
        var place = before.Transform.Position;

        // This server does not have the gorilla, and no server has animal 999.
        foreach (var missing in (CharacterEnum[])[CharacterEnum.Gorilla, (CharacterEnum)999])
            match.ServerSide.Run(() => before.CmdChangePlayerCharacter(missing, [], []));

        match.Wait(0.5);
        // Neither request has changed anything: the pool holds the same character as before.
        Assert.Equal([before.SceneObject], match.Referee.PlayersCollection.RealPlayersPool.Players);

        // The second item has a blank name and is dropped together with its level, while the shoes
        // keep their own level 3.
        match.ServerSide.Run(() => before.CmdChangePlayerCharacter(CharacterEnum.Lion, ["shoes", " "], [3, 4]));
        match.Wait(0.5);
        // The character is replaced by a new one, so anything that still holds the old one has to
        // look it up again.
        Assert.False(before.Exists());
        Assert.Equal(("lion", team), (ann.Own!.Profile!.CharacterKey, ann.Own.Profile.TeamId));
        Assert.Equal(("shoes", 3), (Assert.Single(ann.Own.Profile.Items.Items).Key, ann.Own.Profile.Items.Items[0].Level));
        // A small distance is allowed, because the new character may be set down slightly beside
        // the old one.
        Assert.InRange(Vector3.Distance(place, ann.Own.Transform.Position), 0, 0.5f);
        Assert.Single(match.Referee.PlayersCollection.RealPlayersPool.Players);
    }

    [Fact]
    public void Only_servers_that_allow_it_let_testers_meddle()
    {
        var (match, _) = OpenMatch.Hosted("ann");
        using var hosted = match;
        var players = match.Referee.PlayersCollection;
        // Without the permission this does nothing, as the counts below show.
        match.ServerSide.Run(() => match.Referee.Cheats.KillAllBots());
        Assert.Equal((20, 12), (players.AllInGamePlayers.Count, players.GuardsInGame.Count));

        match.ServerSide.Run(() =>
        {
            Runtime.Current.Get<ServerDefines>().CheatsEnabled = true;
            // There are 19 bots and 12 guards. Sparing 20 leaves all the bots and a single guard,
            // and with Ann there are still 20 players.
            match.Referee.Cheats.KillAllBots(spared: players.BotsInGame.Count + 1);
        });
        Assert.Equal((20, 1), (players.AllInGamePlayers.Count, players.GuardsInGame.Count));
    }

    [Fact]
    public void Everybody_wins_his_very_first_match()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        var watcher = new Watcher(ann.Side);
        match.ServerSide.Run(match.Referee.ForceEndGameByOnboarding);
        match.Wait(1);
        Assert.Equal(MatchState.Finish, match.Referee.State);
        // She is first, but a victory given away like this pays no gold.
        Assert.Equal((1, 0), (watcher.Ended!.Value.RankPosition, watcher.Ended.Value.Gold));
        // All players count as winners, the bots among them.
        Assert.Equal(match.Referee.PlayersCollection.AllInGamePlayers.Count, watcher.Finished!.Value.Winners!.Length);
    }

    /// <summary>
    /// Fails at two points: on the server when its owner kills someone, and on the client when the
    /// end is shown. The texts differ so that the errors can be told apart.
    /// </summary>
    private sealed class Clumsy : Component, IKill, IMatchRefereeObserver
    {
        public void KillPlayer(SceneObject player, bool otherOnRedzone) => throw new InvalidOperationException("Oops");

        public void OnMatchFinished(MatchFinishedStruct data) => throw new InvalidOperationException("Oops again");
    }

    /// <summary>
    /// A flat square that reaches from -100 to 100 in both directions, large enough for the
    /// starting points at 20 on either side.
    /// </summary>
    private static NavigationMesh CreateGround()
    {
        var ground = new NavigationMeshBuilder();
        ground.AddGround(new Vector2(-100), new Vector2(100));
        return ground.Build();
    }

    /// <summary>
    /// Extends the meadow's points with one place for each team, at x = -20 and x = 20. The places
    /// are children of the same template, so they are copied together with it.
    /// </summary>
    private static SceneObject CreateSides()
    {
        var points = Meadow.CreatePlayerPoints();
        var sides = points.AddComponent<DeathmatchSpawnController>();
        foreach (var (side, x) in new[] { (sides.SpawnTeamA, -20), (sides.SpawnTeamB, 20) })
        {
            var place = SceneObject.CreateTemplate("Side", points).Transform;
            place.Position = new Vector3(x, 0, 0);
            side.Add(place);
        }

        return points;
    }

    /// <summary>Records the events of the match on a player's client.</summary>
    private sealed class Watcher : IMatchRefereeObserver
    {
        /// <summary>
        /// Observers belong to the runtime of one side, so the watcher is added there. It hears
        /// only what happens afterwards.
        /// </summary>
        public Watcher(MatchSide side) => side.Run(() => GameCore.Instance!.RefereeHolder.AddObserver(this));

        /// <summary>The match's state at each event.</summary>
        public List<MatchState> Found { get; } = [];

        /// <summary>
        /// This and the next properties hold the data of the latest event of their kind, and stay
        /// null until one has arrived.
        /// </summary>
        public MatchFinishedStruct? Finished { get; private set; }
        public MatchEndedStruct? Ended { get; private set; }
        public SomeoneDiesDetailedStruct? Card { get; private set; }

        public MatchInitialStruct? Initial { get; private set; }
        public ReconnectAsSpectatorStruct? Missed { get; private set; }

        /// <summary>
        /// Notes what the referee says at this moment and not the new state that is passed along,
        /// since the two could differ.
        /// </summary>
        public void OnMatchStateChange(MatchState oldState, MatchState newState, bool isServer) => Found.Add(GameCore.MatchReferee!.State);

        public void OnReceiveInitialData(MatchInitialStruct data) => Initial = data;

        public void OnReconnectAsSpectator(ReconnectAsSpectatorStruct data) => Missed = data;

        public void OnMatchFinished(MatchFinishedStruct data) => Finished = data;

        public void OnMatchEnded(MatchEndedStruct data, bool isServer) => Ended = data;

        public void OnSomeoneDiesDetailed(SomeoneDiesDetailedStruct data) => Card = data;
    }

    [Fact]
    public async Task A_player_who_closes_the_game_in_a_match_gets_its_result()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        match.WaitForStart();
        PlayerExitArgs? report = null;
        match.Cluster.Answers["metagame.matchRemote.playerExitRoom"] = args =>
        {
            report = (PlayerExitArgs)args;
            return new PlayerExitAnswer { Code = "QOR-200" };
        };
        // Quitting comes before the match is stopped, in the order in which a closed game goes
        // through them. The result still has to be sent.
        ann.Side.Runtime.Quit();
        await ann.Side.Run(MatchFactory.StopLocalMatch);
        Assert.Equal("ann", report?.PlayerID);
    }

    [Fact]
    public async Task An_arena_that_cannot_be_loaded_does_not_stand_in_the_way_of_the_next_match()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        match.ExpectsErrors = true;
        // Not awaited here, because the match gets time to go on only in the waits below.
        ann.Side.Run(static () => MatchFactory.StopLocalMatch().Forget());
        ann.Leave();

        // From now on the arena cannot be found, so hosting has to fail with an exception and not
        // hang.
        ann.Side.Runtime.Set<ISceneSource>(new Meadow { IsLost = true });
        await Assert.ThrowsAsync<InvalidOperationException>(Host);
        // The failed attempt is cleared away too, before the next one begins.
        ann.Leave();

        ann.Side.Runtime.Set<ISceneSource>(new Meadow());
        await Host();
        // A fresh match stands in its first state, untouched by the failed one.
        Assert.Equal(MatchState.PreLobby, match.Referee.State);

        // Hosting moves on only while the match ticks, so time is let pass in small steps until
        // the task has completed. The task is then returned, so that awaiting it hands its
        // exception to the caller.
        Task Host()
        {
            var hosting = ann.Host("solo");
            Patience.Until(() => hosting.IsCompleted, () => match.Wait(0.1));

            return hosting;
        }
    }
}
