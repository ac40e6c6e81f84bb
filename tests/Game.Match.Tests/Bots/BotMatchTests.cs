/*
 * Plays real matches on the server side and checks what bots and guards do in them. A typical test
 * opens a match, kills everyone who is not needed, lays a flat navigation mesh, gives the
 * remaining bots a profile that switches off other motives, and warps them into place. It then
 * lets time pass with Wait and reads targets, attack probability, health or positions. LeaveTwo
 * and LeaveHurtBot prepare the two most common scenes. Code that needs the current runtime or game
 * goes through ServerSide.Run, and bots act only while Wait runs, so statements within one Run see
 * a frozen moment.
 */
using System.Numerics;
using Engine.Navigation;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Bots;
using Game.Match.Flow;
using Game.Match.Guards;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Tests.Simulation;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Geometry;
using Protos;

namespace Game.Match.Tests.Bots;

public sealed class BotMatchTests
{
    /// <summary>
    /// A whole match without steering. It passes through three stages: nobody is hurt in the first
    /// 3.5 seconds, then more than half of the living bots get a weapon within a minute, and at
    /// last the match leaves the running state.
    /// </summary>
    [Fact]
    public void Bots_arm_themselves_and_fight_until_one_is_left()
    {
        using var match = Open();
        var kills = 0;
        // Deaths without a living killer, such as those in the fire, are not counted, so the total
        // shows how much the bots fought.
        match.Referee.ServerOnDie += (_, killer) => kills += killer.Exists() ? 1 : 0;
        var players = match.Referee.PlayersCollection;
        match.Wait(3.5);
        Assert.All(players.AllInGamePlayers, static player => Assert.True(player.GetComponent<HealthController>()!.IsFullHp));

        for (var seconds = 0; seconds < 60 && !AreMostArmed(); seconds++)
            match.Wait(1);

        Assert.True(AreMostArmed());
        // The limit of 150 seconds is well beyond the 90 seconds that Open gives the zone, so the
        // fire forces an end in time.
        for (var seconds = 0; seconds < 150 && match.Referee.State == MatchState.Running; seconds++)
            match.Wait(1);

        Assert.NotEqual(MatchState.Running, match.Referee.State);
        Assert.InRange(kills, 5, 31);

        // With 31 bots alive, half is 15 by integer division, so 16 must be armed.
        bool AreMostArmed() => players.BotsInGame.Count(static bot => bot.GetComponent<GameInventoryController>()!.GetWeaponsCount() > 0) > players.BotsInGame.Count / 2;
    }

    /// <summary>
    /// The weak bot stands 5 units west of the strong one and has lost three quarters of its
    /// health. Both get each other as targets and are judged in the same Run, so that no decision
    /// of their own comes between. The point to move to must be west of X = 45, which means more
    /// than 5 units further away and not past the opponent.
    /// </summary>
    [Fact]
    public void A_wounded_bot_keeps_away_from_who_is_stronger()
    {
        var (match, _) = OpenMatch.Hosted("ann");
        using var hosted = match;
        var bots = match.Referee.PlayersCollection.BotsInGame.Take(2).Select(static bot => bot.GetComponent<PlayerBotController>()!).ToArray();
        var (weak, strong) = (bots[0], bots[1]);
        match.ServerSide.Run(() =>
        {
            weak.Movement!.SyncWarp(new Vector3(50, 0, 0));
            strong.Movement!.SyncWarp(new Vector3(55, 0, 0));
            weak.Health.TakeDamage(weak.Health.CurrentHealth * 3 / 4, strong.SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
        });
        match.Wait(0.2);
        match.ServerSide.Run(() =>
        {
            (weak.Memory.Target, strong.Memory.Target) = (strong.SceneObject, weak.SceneObject);
            Assert.Equal((false, true), (weak.CanIWinThisBattle(strong.SceneObject), strong.CanIWinThisBattle(weak.SceneObject)));
            Assert.True(weak.Route.GetPointToMove().X < 45);
        });
    }

    /// <summary>
    /// The two waits end after 34 seconds of a 40-second lobby, so the movement between them
    /// happens before the match begins. Some matchmaking player has to cover more than 8 units to a
    /// landing place, while guards may stroll but must stay within 12 units of where they were.
    /// Unique guards are left out. The last wait passes the start, after which no landing
    /// controller may be left.
    /// </summary>
    [Fact]
    public void Bots_choose_where_to_land_and_guards_stay_about_their_place()
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 40, gameMode: "trio");
        match.Join("ann");
        match.ServerSide.Run(() => LayGround(150));
        match.Wait(16);
        var referee = match.Referee;
        var guards = referee.GuardManager.AllGuards.Where(static guard => guard.GetComponent<PlayerController>() is { IsGuardUnique: false });
        var before = referee.MatchMaker.MatchMakingPlayers.Concat(guards).ToDictionary(static player => player, static player => player.Transform.Position);
        match.Wait(18);
        var ways = before.ToLookup(static player => player.Key.GetComponent<PlayerController>()!.IsGuard, static player => Vector3.Distance(player.Value, player.Key.Transform.Position));
        Assert.Contains(ways[false], static way => way > 8);
        Assert.All(ways[true], static way => Assert.InRange(way, 0, 12));
        Assert.Contains(ways[true], static way => way > 0.5f);

        match.Wait(8);
        Assert.Equal(MatchState.Running, referee.State);
        Assert.Empty(match.ServerSide.Runtime.Scenes.FindAll<BotLandingController>());
    }

    /// <summary>Bots that join the lobby first have the most time to move their landing place, and could end up far from their team.</summary>
    [Fact]
    public void Members_of_a_team_land_together()
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 20, gameMode: "trio");
        // The cluster is replaced by an answer that returns one bot with the Master strategy for
        // each requested animal. It must be set before ann joins; the check for errors at the end
        // would also show a request that failed.
        match.Cluster.Answers["metagame.botRemote.getBots"] = static args => new GetPersistentBotsAnswer
        {
            Code = "QOR-200",
            Bots =
            {
                ((GetPersistentBotsArgs)args).CharIds.Select(static (animal, place) => new PersistentBot
                {
                    Id = $"bot{place}", Name = $"Bot {place}", CharId = animal, Strategy = BotStrategy.Master, Items = new BotProfileItems(), ProfileCharacterUpgrade = new ProfileCharacterUpgrade(),
                }),
            },
        };
        match.Join("ann");
        match.ServerSide.Run(() => LayGround(150));
        // The check comes a tenth of a second before the lobby ends, when bots have had nearly all
        // the time there is to move. The leader of a team is compared with himself too, which
        // gives 0 and passes.
        match.Wait(19.9);
        var players = match.Referee.MatchMaker.MatchMakingPlayers;
        Assert.Equal(18, players.Count);
        Assert.All(players, player =>
        {
            var leader = match.Referee.MatchMaker.FindLeader(player.GetComponent<PlayerController>()!.Profile!.TeamId)!;
            Assert.InRange(Vector3.Distance(leader.Transform.Position, player.Transform.Position), 0, MatchMaker.WithTeam);
        });
        Assert.Empty(match.Errors);
    }

    /// <summary>
    /// The guard has two controllers, and only one of them may be enabled at a time. Following
    /// switches from the default one to the follower, and the death of the followed player switches
    /// back and must restore the speed and dissolve the team.
    /// </summary>
    [Fact]
    public void A_guard_follows_who_won_him_over_until_that_player_dies()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        var guard = match.Referee.PlayersCollection.GuardsInGame[0].GetComponent<GuardBotController>()!;
        var speed = guard.Movement!.AdditionalSpeed;
        var follower = match.ServerSide.Run(() =>
        {
            var made = guard.SceneObject.AddComponent<GuardFollowBotController>();
            made.DefaultGuardBotController = guard;
            made.TrySetupForGuardFollow(ann.Own!.SceneObject, bonusSpeed: 0.5f);
            // The guard is already taken, so this second call must change nothing. With a raw
            // speed of 4, for example, the first bonus adds 2, while this one would add 36.
            made.TrySetupForGuardFollow(match.Referee.PlayersCollection.BotsInGame[0], bonusSpeed: 9);
            return made;
        });
        Assert.Equal((false, true), (guard.Enabled, follower.Enabled));
        Assert.False(match.ServerSide.Run(() => follower.IsAValidTarget(ann.Own!.SceneObject)));
        Assert.Equal(speed + 0.5f * guard.Movement.RawSpeed, guard.Movement.AdditionalSpeed, 3);

        match.Kill([ann.Own!.SceneObject]);
        Assert.Equal((true, false, speed), (guard.Enabled, follower.Enabled, guard.Movement.AdditionalSpeed));
        Assert.False(match.Referee.TeamManager.HasTeam(guard.Player.NetId));
    }

    /// <summary>The first legendary guard comes after 90 seconds, at a place that a light has marked before.</summary>
    [Fact]
    public void A_legendary_guard_comes_at_his_time_and_bots_head_for_his_place()
    {
        var place = new Vector3(40, 0, 40);
        var (match, ann) = OpenMatch.Hosted("ann", areBotsIdle: false, rules: ruleset =>
        {
            ruleset.BotsConfigObject!.LegendarySpawnLocations = PlacesAt(place);

            // The fire must not keep the bot away from the guard's place.
            ruleset.EnableRedZone = false;
        });
        using var _ = match;
        var players = match.Referee.PlayersCollection;
        var bot = players.BotsInGame[0];
        Assert.DoesNotContain(players.GuardsInGame, IsLegendary);
        // One bot is left, so that no fight distracts it, and ann is sent to the opposite corner
        // for the same reason.
        match.Kill([.. players.BotsInGame.Skip(1), .. players.GuardsInGame]);
        match.ServerSide.Run(() =>
        {
            LayGround(60);
            ann.Own!.GetComponent<MovementController>()!.SyncWarp(new Vector3(-50, 0, -50));

            // Thirty dead players have dropped enough things to keep the bot busy for the whole test.
            bot.GetComponent<PlayerBotController>()!.BotProfile.ScanDropRange = 0;
        });
        // At 81 seconds the light is already there but the guard is not, and the bot must be near
        // the place before he appears. Ten seconds later the guard has come and the light must be
        // gone.
        match.Wait(81);
        var light = Assert.Single(match.ServerSide.Runtime.Scenes.FindAll<GuardUniqueVfxController>());
        Assert.InRange(Vector3.Distance(place, light.Transform.Position), 0, 3);
        Assert.InRange(Vector3.Distance(place, bot.Transform.Position), 0, 12);

        match.Wait(10);
        Assert.Single(players.GuardsInGame, IsLegendary);
        Assert.Empty(match.ServerSide.Runtime.Scenes.FindAll<GuardUniqueVfxController>());
    }

    /// <summary>The guard has two places: in the first case only the outer one will soon burn, in the second case both.</summary>
    [Theory]
    [InlineData(30, 20, 40)]
    [InlineData(70, 0, 21)]
    public void A_legendary_guard_comes_where_there_will_be_time_to_find_him(float nearer, float least, float most)
    {
        var (match, _) = OpenMatch.Hosted("ann", rules: ruleset =>
        {
            var zone = ruleset.RedZoneData;
            // A ruleset without a zone is left as it is; the settings below make sense only
            // together with the zone.
            if (!zone.Exists())
                return;

            var bots = ruleset.BotsConfigObject!;
            (bots.LegendarySpawnCooldownInSeconds, bots.VfxBeforeLegendarySpawn) = (6, 2);
            // The zone shrinks from 100 to 40 around a fixed centre. A place at 30 stays inside,
            // while 70 and 75 will burn. In the first case the guard must therefore appear around
            // 30, and in the second case neither place will do and he must come within 21 units of
            // the centre.
            bots.LegendarySpawnLocations = PlacesAt(new Vector3(nearer, 0, 0), new Vector3(75, 0, 0));
            (zone.ShouldChangePosition, zone.InitialRadius, zone.Phase1DurationSeconds, zone.Phase2DurationSeconds, zone.Phase2Radius) = (false, 100, 4, 64, 40);
        });
        using var hosted = match;
        match.ServerSide.Run(static () => LayGround(90));
        // The cooldown is 6 seconds, so after 7 the guard has just come and has had little time to
        // walk away from where he appeared.
        match.Wait(7);
        var guard = Assert.Single(match.Referee.PlayersCollection.GuardsInGame, IsLegendary);
        Assert.InRange(Vector3.Distance(guard.Transform.Position, Vector3.Zero), least, most);
    }

    /// <summary>
    /// Five guards are warped onto the very same point and get two seconds to spread. Skip(i + 1)
    /// takes each pair once, which makes ten gaps, and each must exceed 0.7 units.
    /// </summary>
    [Fact]
    public void Bots_that_meet_in_one_place_make_room_for_each_other()
    {
        var (match, _) = OpenMatch.Hosted("ann", areBotsIdle: false);
        using var hosted = match;
        var players = match.Referee.PlayersCollection;
        var guards = players.GuardsInGame.Take(5).ToArray();
        match.Kill([.. players.BotsInGame.Skip(1), .. players.GuardsInGame.Except(guards)]);
        match.ServerSide.Run(() =>
        {
            LayGround(60);
            foreach (var guard in guards)
                guard.GetComponent<MovementController>()!.SyncWarp(new Vector3(40, 0, 40));
        });
        match.Wait(2);
        var gaps = guards.SelectMany((guard, i) => guards.Skip(i + 1).Select(other => Vector3.Distance(guard.Transform.Position, other.Transform.Position)));
        Assert.All(gaps, static gap => Assert.True(gap > 0.7f));
    }

    /// <summary>The bot once turned back every three ticks there, for as long as the other stood.</summary>
    [Fact]
    public void A_bot_does_not_tremble_before_an_opponent_who_stands_where_it_wants_to_go()
    {
        var (match, _) = OpenMatch.Hosted("ann", areBotsIdle: false);
        using var hosted = match;
        // Scanning, attacking and specials are off, so that walking is all that the bot does.
        var (bot, opponent) = LeaveTwo(match, new BotProfileConfig { DisableScan = true, DisableAutoAttack = true, SpecialProb = 0 });
        var (place, step, turns) = (bot.Transform.Position, Vector3.Zero, 0);
        for (var tick = 0; tick < 80; tick++)
        {
            // Opponent, target and goal are set again at each step, because the bot or a push
            // could change them. The goal is only half a unit from the opponent, so the bot can
            // hardly reach it.
            match.ServerSide.Run(() =>
            {
                opponent.Movement!.SyncWarp(new Vector3(43, 0, 40));
                bot.Memory.Target = opponent.SceneObject;
                bot.Route.GoTo(new Vector3(42.5f, 0, 40));
            });
            match.Wait(0.05);
            var next = bot.Transform.Position - place;
            // A negative dot product means that this step points against the last one. Turning
            // back every three steps would give about 26 turns in 80; standing still gives a
            // product of 0 and counts as none.
            turns += Vector3.Dot(next, step) < 0 ? 1 : 0;
            (place, step) = (bot.Transform.Position, next);
        }

        Assert.InRange(turns, 0, 8);
    }

    /// <summary>
    /// The hurt bot is 8 units away and the healthy one 5, so only its wounds can make the farther
    /// one the better target. In the second half, ann takes over both the place and the wounds, and
    /// the bot must now prefer the healthy bot: being hurt attracts bots to each other but not to a
    /// player.
    /// </summary>
    [Fact]
    public void Bots_go_for_the_hurt_among_themselves_and_save_their_shots_once_some_have_fallen()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        var players = match.Referee.PlayersCollection;
        var bots = players.BotsInGame.Take(3).Select(static bot => bot.GetComponent<PlayerBotController>()!).ToArray();
        var (own, hurt, near) = (bots[0], bots[1], bots[2]);
        match.ServerSide.Run(() =>
        {
            own.Setup(new BotProfileConfig { MaxAttackBotTargetProb = 0.1f, AttackBotRashness = 6, PositionScoreBeatenMultiplier = 0.1f }, BotStrategy.Simple, []);
            own.Movement!.SyncWarp(new Vector3(50, 0, 0));
            hurt.Movement!.SyncWarp(new Vector3(58, 0, 0));
            near.Movement!.SyncWarp(new Vector3(50, 0, 5));
            Wound(hurt.Health);
        });
        match.Wait(0.2);
        match.ServerSide.Run(() =>
        {
            own.Sight.ChooseTarget();
            Assert.Same(hurt.SceneObject, own.Memory.Target);
            // With everybody alive, the probability is several times the 0.1 of the profile. After
            // eight more deaths it must have dropped to 0.1 or less.
            Assert.InRange(own.GetAttackProb(), 0.5f, 0.6f);
            ann.Own!.GetComponent<MovementController>()!.SyncWarp(hurt.Transform.Position);
            hurt.Movement!.SyncWarp(new Vector3(-50, 0, 0));
            Wound(ann.Own!.GetComponent<HealthController>()!);
        });
        match.Wait(0.2);
        match.Kill([.. players.BotsInGame.Except(bots.Select(static bot => bot.SceneObject)).Take(8)]);
        match.ServerSide.Run(() =>
        {
            own.Sight.ChooseTarget();
            Assert.Same(near.SceneObject, own.Memory.Target);
            Assert.InRange(own.GetAttackProb(), 0.05f, 0.1f);
        });

        static void Wound(HealthController health) => health.TakeDamage(health.CurrentHealth * 3 / 4, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
    }

    /// <summary>With this profile, the bot would never shoot at the player for another reason.</summary>
    [Fact]
    public void A_bot_turns_to_a_player_whom_all_have_spared_for_a_while_and_warns_him()
    {
        var (match, ann) = OpenMatch.Hosted("ann", areBotsIdle: false, rules: static ruleset => ruleset.EnableRedZone = false);
        using var _ = match;
        var own = ann.Own!;
        // Both attack probabilities are 0 and a target is locked for 60 seconds, so only the rule
        // about spared players, set to 12 seconds, can draw the bot to ann.
        var (bot, near) = LeaveTwo(match, new BotProfileConfig { DisableWalk = true, ScanTargetCooldown = 1, ScanTargetLockCooldown = 60, SpecialProb = 0, MaxAttackBotTargetProb = 0, MaxAttackPlayerTargetProb = 0, WarnSparedPlayerAfterInSec = 12 });
        match.ServerSide.Run(() => own.GetComponent<MovementController>()!.SyncWarp(new Vector3(40, 0, 45)));
        match.Wait(6);
        Assert.Same(near.SceneObject, bot.Memory.Target);

        // First the bot must turn to ann and be likely to shoot, then lose interest again. After
        // one more second, enough for a shot on its way to land, she must be unhurt: the shots
        // were a warning.
        WaitFor(() => bot.Memory.Target == own.SceneObject);
        Assert.True(match.ServerSide.Run(bot.GetAttackProb) > 0.5f);
        WaitFor(() => match.ServerSide.Run(bot.GetAttackProb) == 0);
        match.Wait(1);
        Assert.True(own.GetComponent<HealthController>()!.IsFullHp);

        void WaitFor(Func<bool> isTrue)
        {
            // Polls for up to 15 seconds and then asserts, so that a timeout fails the test at the
            // condition that was not met.
            for (var tenths = 0; tenths < 150 && !isTrue(); tenths++)
                match.Wait(0.1);

            Assert.True(isTrue());
        }
    }

    /// <summary>
    /// Ann stands 35 units from the armed bot, while its idle opponent is only 3 away. The bot must
    /// stay with the opponent for the first 8 seconds and switch to her within the next 20. The
    /// large angle errors belong to shots at players, and unlike in the test before, this bot can
    /// walk.
    /// </summary>
    [Fact]
    public void The_nearest_armed_bot_leaves_its_fight_for_a_player_who_is_on_his_own()
    {
        var (match, ann) = OpenMatch.Hosted("ann", areBotsIdle: false, rules: static ruleset => ruleset.EnableRedZone = false);
        using var _ = match;
        var own = ann.Own!;
        var (bot, near) = LeaveTwo(match, new BotProfileConfig { SpecialProb = 0, ScanDropRange = 0, MaxAttackBotTargetProb = 0, AttackPlayerMinAngleError = 40, AttackPlayerAngleError = 40, WarnSparedPlayerAfterInSec = 10 });
        match.ServerSide.Run(() => own.GetComponent<MovementController>()!.SyncWarp(new Vector3(5, 0, 40)));
        match.Wait(8);
        Assert.Same(near.SceneObject, bot.Memory.Target);
        for (var tenths = 0; tenths < 200 && bot.Memory.Target != own.SceneObject; tenths++)
            match.Wait(0.1);

        Assert.Same(own.SceneObject, bot.Memory.Target);
    }

    /// <summary>With this profile, the bot would never shoot at the player or leave its first target for another reason.</summary>
    [Fact]
    public void A_bot_turns_to_the_player_who_hits_it_and_minds_others_once_he_leaves_it_alone()
    {
        var (match, ann) = OpenMatch.Hosted("ann", areBotsIdle: false, rules: static ruleset => ruleset.EnableRedZone = false);
        using var _ = match;
        var own = ann.Own!;
        // A target is locked for 8 seconds and fighting back lasts 3, so the phases can be told
        // apart by waiting.
        var (bot, near) = LeaveTwo(match, new BotProfileConfig { DisableWalk = true, ScanTargetCooldown = 1, ScanTargetLockCooldown = 8, SpecialProb = 0, MaxAttackBotTargetProb = 0, MaxAttackPlayerTargetProb = 0, AttackBackForSec = 3 });
        match.ServerSide.Run(() => own.GetComponent<MovementController>()!.SyncWarp(new Vector3(40, 0, 45)));
        match.Wait(6);
        Assert.Same(near.SceneObject, bot.Memory.Target);

        // A hit from the current target changes nothing, but one from ann makes her the target
        // within the same call, even though the lock has not run out.
        match.ServerSide.Run(() => bot.Health.TakeDamage(10, near.SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        Assert.Same(near.SceneObject, bot.Memory.Target);
        match.ServerSide.Run(() => bot.Health.TakeDamage(10, own.SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        Assert.Same(own.SceneObject, bot.Memory.Target);
        Assert.True(match.ServerSide.Run(bot.GetAttackProb) > 0.5f);
        // Just after the 3 seconds of fighting back, the probability is 0 again, although ann may
        // still be the target. One more second must bring the bot back to its first opponent.
        match.Wait(3.1);
        Assert.Equal(0, match.ServerSide.Run(bot.GetAttackProb));
        match.Wait(1);
        Assert.Same(near.SceneObject, bot.Memory.Target);
    }

    /// <summary>With this profile, the bot would keep its target for a minute.</summary>
    [Fact]
    public void A_bot_loses_a_player_who_hides()
    {
        var (match, ann) = OpenMatch.Hosted("ann", areBotsIdle: false, rules: static ruleset => ruleset.EnableRedZone = false);
        using var _ = match;
        var own = ann.Own!;
        var (bot, near) = LeaveTwo(match, new BotProfileConfig { DisableWalk = true, DisableAutoAttack = true, ScanTargetCooldown = 1, ScanTargetLockCooldown = 60, SpecialProb = 0 });
        // Without the other bot, ann is the only possible target at 12 units, so a lost target
        // must become null instead of being replaced.
        match.Kill([near.SceneObject]);
        match.ServerSide.Run(() => own.GetComponent<MovementController>()!.SyncWarp(new Vector3(40, 0, 52)));
        match.Wait(3);
        Assert.Same(own.SceneObject, bot.Memory.Target);

        // Ann does not move; her visibility is all that changes, which rules out distance as the
        // reason for losing her.
        match.ServerSide.Run(() => own.GetComponent<VisibilityController>()!.InjectConfiguration(new VisibilityConfig { Type = VisibilityType.Grass }));
        match.Wait(3);
        Assert.Null(bot.Memory.Target);
    }

    /// <summary>Bots must also miss from close by, with explosives, and with weapons that aim for longer, such as the fox's bow.</summary>
    [Theory]
    [InlineData("lion", "Bow")]
    [InlineData("lion", "Gun")]
    [InlineData("lion", "Bomb")]
    [InlineData("cat", "Bow")]
    public void Shots_that_are_to_miss_a_player_miss_him(string animal, string weapon)
    {
        var (match, ann) = OpenMatch.Hosted("ann", areBotsIdle: false, rules: static ruleset => ruleset.EnableRedZone = false);
        using var _ = match;
        var health = ann.Own!.GetComponent<HealthController>()!;
        // The angle errors of 40 make shots at a player go wide, and the tiny exponent and short
        // cooldown make the bot shoot often, so that many misses are tested in 15 seconds.
        var (_, near) = LeaveTwo(match, new BotProfileConfig { DisableWalk = true, SpecialProb = 0, AttackPlayerCooldownInSec = 0.5f, AttackPlayerMinAngleError = 40, AttackPlayerAngleError = 40, AttackPlayerTargetProbExponent = 0.1f }, weapon, animal);
        match.Kill([near.SceneObject]);
        match.ServerSide.Run(() => ann.Own!.GetComponent<MovementController>()!.SyncWarp(new Vector3(40, 0, 42)));
        match.Wait(15);
        // Full health alone would also be true of a bot that never shoots. The count of spared
        // ticks must therefore be at most six seconds' worth, although 15 have passed: something
        // has been fired at ann in the meantime.
        Assert.InRange(match.ServerSide.Run(() => GameCore.Instance!.BotCommonData.GetTicksSpared(ann.Own!.SceneObject)), 0, 6 * GameConstants.TicksPerSecond);
        Assert.True(health.IsFullHp);
    }

    /// <summary>
    /// A spear hits all around, so the bot waits with it. With two of twenty
    /// players left, bots stop sparing the player after two fifths of the time.
    /// </summary>
    [Theory]
    [InlineData("lion", "Gun")]
    [InlineData("lion", "Spear")]
    public void A_player_is_missed_until_nobody_has_hurt_him_for_a_while(string animal, string weapon)
    {
        var (match, ann) = OpenMatch.Hosted("ann", areBotsIdle: false, rules: static ruleset => ruleset.EnableRedZone = false);
        using var _ = match;
        var health = ann.Own!.GetComponent<HealthController>()!;
        // The patience of 50 seconds shrinks to two fifths, which is 20 seconds. The first check
        // after 12 seconds lies before that, the second after 26 seconds lies behind it.
        var (armed, near) = LeaveTwo(match, new BotProfileConfig { DisableWalk = true, SpecialProb = 0, AttackPlayerCooldownInSec = 0.5f, AttackPlayerMinAngleError = 40, AttackPlayerAngleError = 40, AttackPlayerTargetProbExponent = 0.1f, AttackPlayerPatienceInSec = 50 }, weapon, animal);
        match.Kill([near.SceneObject]);
        match.ServerSide.Run(() => ann.Own!.GetComponent<MovementController>()!.SyncWarp(new Vector3(40, 0, 42)));
        match.Wait(12);
        Assert.True(health.IsFullHp);
        // The bot may have leapt away by now, so ann is put 2 units from where it stands at this
        // moment, within reach of the spear again.
        match.ServerSide.Run(() => ann.Own!.GetComponent<MovementController>()!.SyncWarp(armed.Transform.Position + new Vector3(0, 0, 2)));
        match.Wait(14);
        Assert.False(health.IsFullHp);
    }

    /// <summary>At this distance every shot hits.</summary>
    [Theory]
    [InlineData(1000, true)]
    [InlineData(0, false)]
    public void Who_stands_on_the_toes_of_a_player_shoots_at_him_unless_he_is_to_spare_him(float patience, bool isSpared)
    {
        var (match, ann) = OpenMatch.Hosted("ann", areBotsIdle: false, rules: static ruleset => ruleset.EnableRedZone = false);
        using var _ = match;
        // Ann will stand one unit away, too close for the angle error of 40 to make a shot miss.
        // Her health therefore tells directly whether the bot has shot, and patience is the only
        // setting that differs between the cases.
        var (_, near) = LeaveTwo(match, new BotProfileConfig { DisableWalk = true, SpecialProb = 0, AttackPlayerCooldownInSec = 0.5f, AttackPlayerMinAngleError = 40, AttackPlayerAngleError = 40, AttackPlayerTargetProbExponent = 0.1f, AttackPlayerPatienceInSec = patience }, "Gun");
        match.Kill([near.SceneObject]);
        match.ServerSide.Run(() => ann.Own!.GetComponent<MovementController>()!.SyncWarp(new Vector3(40, 0, 41)));
        match.Wait(8);
        Assert.Equal(isSpared, ann.Own!.GetComponent<HealthController>()!.IsFullHp);
    }

    /// <summary>
    /// Ann is 2 units from a bot with a spear that is not yet to hurt her. In both cases it must
    /// get more than 4 units away and leave her unhurt. What differs is how it goes on: with only
    /// the spear it leaves her alone for over 5 seconds, while with a second weapon it has fired
    /// past her, which resets the count of spared ticks.
    /// </summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("Gun", false)]
    public void Whose_blow_would_hit_a_player_who_is_to_be_missed_leaps_back_or_takes_another_weapon(string other, bool isLeftInPeace)
    {
        var (match, ann) = OpenMatch.Hosted("ann", areBotsIdle: false, rules: static ruleset => ruleset.EnableRedZone = false);
        using var _ = match;
        var (armed, near) = LeaveTwo(match, new BotProfileConfig { DisableWalk = true, SpecialProb = 0, AttackPlayerCooldownInSec = 0.5f, AttackPlayerMinAngleError = 40, AttackPlayerAngleError = 40, AttackPlayerTargetProbExponent = 0.1f }, "Spear", "lion");
        match.Kill([near.SceneObject]);
        match.ServerSide.Run(() =>
        {
            // A second weapon is given only if the case names one. The bot has to choose it by
            // itself.
            if (other.Length > 0)
                armed.Inventory.AddSkill(Runtime.Current.Get<AssetDatabase>().Load<SkillObject>(other)!.GetSkillProfile(SkillRarity.Uncommon)!, out var _);

            ann.Own!.GetComponent<MovementController>()!.SyncWarp(new Vector3(40, 0, 42));
        });
        match.Wait(6);
        Assert.True(Vector3.Distance(armed.Transform.Position, ann.Own!.Transform.Position) > 4);
        Assert.Equal(isLeftInPeace, match.ServerSide.Run(() => GameCore.Instance!.BotCommonData.GetTicksSpared(ann.Own!.SceneObject)) > 5 * GameConstants.TicksPerSecond);
        Assert.True(ann.Own!.GetComponent<HealthController>()!.IsFullHp);
    }

    /// <summary>An obstacle behind the bot would catch it, or end its leap where its blow still hits the player.</summary>
    [Theory]
    [InlineData("wall")]
    [InlineData("water")]
    [InlineData("fire")]
    public void Whoever_leaps_back_from_a_player_looks_where(string behind)
    {
        var (match, ann) = OpenMatch.Hosted("ann", areBotsIdle: false, rules: static ruleset => ruleset.EnableRedZone = false);
        using var _ = match;
        var (armed, near) = LeaveTwo(match, new BotProfileConfig { DisableWalk = true, SpecialProb = 0, AttackPlayerCooldownInSec = 0.5f, AttackPlayerMinAngleError = 40, AttackPlayerAngleError = 40, AttackPlayerTargetProbExponent = 0.1f }, "Spear", "lion");
        match.Kill([near.SceneObject]);
        match.ServerSide.Run(() =>
        {
            // The object lies 4 units behind the bot, just where a leap straight away from ann
            // would lead. As a wall it has a collider, as fire it has the Hot component, and for
            // water it has neither.
            var thing = new SceneObject("Behind") { Layer = Runtime.Current.Get<LayerNames>().Find("Obstacle") };
            thing.Transform.Position = new Vector3(40, 0, 36);
            if (behind == "wall")
                thing.AddComponent<BoxCollider>().Size = new Vector3(2, 4, 2);
            else if (behind == "fire")
                thing.AddComponent<Hot>();

            var ground = GameCore.Instance!.BiomeManager;
            ground.InjectObject(thing, BiomeType.Rock, 1);
            // The strip behind the bot is 2 units wide and 8 long. It refers to the injected
            // object as rock with number 1, except in the water case, where the cells themselves
            // are the obstacle and the object is not referred to.
            ground.QuadBiome = new QuadTree<BiomeTuple>(128, 1, box =>
                box is { Left: >= 39, Right: <= 41, Down: >= 30, Up: <= 38 } ? new BiomeTuple(behind == "water" ? BiomeType.Water : BiomeType.Rock, 1) : new BiomeTuple(BiomeType.Sand, 0));
            ann.Own!.GetComponent<MovementController>()!.SyncWarp(new Vector3(40, 0, 41.5f));
        });
        match.Wait(6);
        // Ann is straight in front of the bot on the line X = 40, so being more than 3 units off
        // that line shows that it has leapt sideways.
        Assert.True(MathF.Abs(armed.Transform.Position.X - 40) > 3, $"{armed.Transform.Position}");
        Assert.True(ann.Own!.GetComponent<HealthController>()!.IsFullHp);
    }

    [Theory]
    [InlineData("med-kit")]
    [InlineData("team mate")]
    public void A_hurt_player_is_missed_for_longer_unless_something_can_help_him(string help)
    {
        var (match, ann) = OpenMatch.Hosted("ann", areBotsIdle: false, rules: static ruleset => ruleset.EnableRedZone = false);
        using var _ = match;
        var health = ann.Own!.GetComponent<HealthController>()!;
        // The normal patience is 10 seconds, that for a hurt player 200. The other bot is kept
        // alive here, as it may become the team mate.
        var (_, near) = LeaveTwo(match, new BotProfileConfig { DisableWalk = true, SpecialProb = 0, AttackPlayerCooldownInSec = 0.5f, AttackPlayerMinAngleError = 40, AttackPlayerAngleError = 40, AttackPlayerTargetProbExponent = 0.1f, AttackPlayerPatienceInSec = 10, AttackHurtPlayerPatienceInSec = 200 }, "Gun");
        match.ServerSide.Run(() =>
        {
            near.Movement!.SyncWarp(new Vector3(-40, 0, -40));
            ann.Own!.GetComponent<MovementController>()!.SyncWarp(new Vector3(40, 0, 42));
            health.TakeDamage(health.MaxHealth * 45 / 100, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
        });
        var hurt = health.CurrentHealth;
        // After 12 seconds the normal patience has run out, so unchanged health shows that the
        // longer one applies while she has no help.
        match.Wait(12);
        Assert.Equal(hurt, health.CurrentHealth);

        match.ServerSide.Run(() =>
        {
            var teams = match.Referee.TeamManager;
            // The team size is raised in both cases, so that they differ only in the help itself.
            // With either help the longer patience no longer holds, and a shot must hit within 8
            // seconds.
            teams.SetTeamSize(2);
            if (help == "team mate")
                teams.AddPlayerInTeam(teams.GetTeamId(ann.Own!.GetComponent<PlayerController>()!.NetId), near.Player.NetId);
            else
                ann.Own!.GetComponent<GameInventoryController>()!.AddSkill(Runtime.Current.Get<AssetDatabase>().Load<SkillObject>("Medkit")!.GetSkillProfile(SkillRarity.None)!, out var _);
        });
        match.Wait(8);
        Assert.InRange(health.CurrentHealth, 0, hurt - 1);
    }

    /// <summary>A bot that plays for an absent player must not heal the animal with what the player does not have.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_is_hurt_among_the_last_has_a_med_kit_and_uses_it(bool isBot)
    {
        var (match, _) = OpenMatch.Hosted("ann", areBotsIdle: false, rules: static ruleset => ruleset.EnableRedZone = false);
        using var _ = match;
        // The profile saves a med-kit but never heals by chance, as DoHealProb is 0, so a recovery
        // can only come from the saved one.
        var (bot, _) = LeaveTwo(match, new BotProfileConfig { DisableWalk = true, DisableAutoAttack = true, SpecialProb = 0, DoHealProb = 0, SavesMedKit = true });
        // Clearing IsBot makes the controller act for a player's animal. This is the only
        // difference between the cases.
        bot.Player.IsBot = isBot;
        match.Wait(1);
        Assert.False(bot.Supplies.HasPotion);

        // The bot is left with a third of its health. Above one half after 8 seconds means that it
        // has healed, and this must happen only to a real bot.
        match.ServerSide.Run(() => bot.Health.TakeDamage(bot.Health.MaxHealth * 2 / 3, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        match.Wait(8);
        Assert.Equal(isBot, bot.Health.CurrentHealthPercent > 0.5f);
    }

    /// <summary>
    /// Ann stands 4 or 5 units behind the target on the line of fire, so an arrow that flies past
    /// or a wide explosion could reach her. For 10 seconds nobody may be hurt. Once she is 15 units
    /// to the side, the target must be hit within 6 seconds, which shows that her position was what
    /// held the bot back.
    /// </summary>
    [Theory]
    [InlineData("Bow", 4)]
    [InlineData("Bomb", 5)]
    public void Bots_that_fight_each_other_wait_until_no_player_would_be_hit(string weapon, float behind)
    {
        var (match, ann) = OpenMatch.Hosted("ann", areBotsIdle: false, rules: static ruleset => ruleset.EnableRedZone = false);
        using var _ = match;
        var own = ann.Own!;
        var (_, near) = LeaveTwo(match, new BotProfileConfig { DisableWalk = true, AttackBotAngleError = 0.1f, AttackBotCooldownInSec = 0.5f, SpecialProb = 0, MaxAttackPlayerTargetProb = 0, PositionScorePlayerMultiplier = 20 }, weapon);
        match.ServerSide.Run(() => own.GetComponent<MovementController>()!.SyncWarp(near.Transform.Position + new Vector3(behind, 0, 0)));
        match.Wait(10);
        Assert.Equal((true, true), (near.Health.IsFullHp, own.GetComponent<HealthController>()!.IsFullHp));

        match.ServerSide.Run(() => own.GetComponent<MovementController>()!.SyncWarp(new Vector3(40, 0, 55)));
        match.Wait(6);
        Assert.Equal((false, true), (near.Health.IsFullHp, own.GetComponent<HealthController>()!.IsFullHp));
    }

    /// <summary>
    /// The rats are sent to a bot that has another player 1.4 units beside it. The server is a
    /// dedicated one, so Find turns the clients' own objects into the server's copies before they
    /// are moved or commanded. The animal is chosen before ann joins, because a minion list is
    /// needed from the start.
    /// </summary>
    [Fact]
    public void A_players_rats_bite_a_bot_although_another_player_stands_beside_it()
    {
        using var match = OpenMatch.Dedicated(animals: ["rat", "frog", "lion"]);
        match.Characters["ann"] = "rat";
        var (bob, ann) = (match.Join("bob"), match.Join("ann"));
        match.Wait(15);
        var bot = match.Referee.PlayersCollection.BotsInGame[0].GetComponent<HealthController>()!;
        match.ServerSide.Run(() =>
        {
            LayGround(60);
            var rats = match.ServerSide.Find(ann.Own!).GetComponent<RatCommandController>()!;
            Assert.NotEmpty(rats.MinionsNetIdList);
            var place = rats.Transform.Position + new Vector3(5, 0, 0);
            bot.GetComponent<MovementController>()!.SyncWarp(place);
            match.ServerSide.Find(bob.Own!).GetComponent<MovementController>()!.SyncWarp(place + new Vector3(0, 0, 1.4f));
            // The attack is ordered last, when both bystander and victim are in place.
            rats.SetAttackMode(place, 1);
        });
        match.Wait(6);
        Assert.False(bot.IsFullHp);
    }

    /// <summary>
    /// The bot stands right on a bomb with half its health. It has 2.3 seconds to get more than 3
    /// units away, and one second later the same place must no longer count as dangerous, or bots
    /// would avoid it after the explosion.
    /// </summary>
    [Fact]
    public void A_wounded_bot_runs_from_bombs_and_leaves_what_lies_beside_them()
    {
        var (match, ann) = OpenMatch.Hosted("ann", areBotsIdle: false);
        using var _ = match;
        var players = match.Referee.PlayersCollection;
        var bot = players.BotsInGame[0];
        var place = new Vector3(40, 0, 40);
        match.Kill([.. players.BotsInGame.Skip(1), .. players.GuardsInGame]);
        match.ServerSide.Run(() =>
        {
            LayGround(60);
            bot.GetComponent<MovementController>()!.SyncWarp(place);
            var health = bot.GetComponent<HealthController>()!;
            health.TakeDamage(health.CurrentHealth / 2, null, ChangeHealthOrigin.DamageBow, true, false);
            var bomb = GameCore.Instance!.SceneObjectFactory.Instantiate<TimeBombInflictDamageController>(place, Quaternion.Identity);
            var now = GameCore.Tick;
            // The tick 50 ahead leaves the bomb lying while the bot runs. The properties are set
            // before the spawn.
            bomb.SetupTimeBombDamage(new TimeBombProperties(ann.Own!.NetId, now, now + 50, 3, 10, new Vector2(40), new Vector2(40), 0, 1, false, false, [], []), knockBack: 0);
            ServerSpawnController.SpawnObject(bomb.SceneObject);
        });
        match.Wait(0.1);
        // A point 2 units aside is tested too, as the danger has to cover an area and not only the
        // place of the bomb itself.
        Assert.True(match.ServerSide.Run(() => BotHazards.CheckPointInsideBombRange(place + new Vector3(2, 0, 0))));
        match.Wait(2.2);
        Assert.True(Vector3.Distance(place, bot.Transform.Position) > 3);
        match.Wait(1);
        Assert.False(match.ServerSide.Run(() => BotHazards.CheckPointInsideBombRange(place)));
    }

    /// <summary>
    /// The bush begins 4 units east of the bot. It must go in within 4 seconds and then keep within
    /// half a unit for 2 more. A hit without an attacker still counts as being found, and the bot
    /// must leave its spot.
    /// </summary>
    [Fact]
    public void A_badly_hurt_bot_without_a_med_kit_sits_in_a_bush_until_somebody_finds_it()
    {
        const float edge = 44;
        using var match = LeaveHurtBot(new Vector3(edge - 4, 0, 20), edge, ground: 60, out var bot);
        match.Wait(4);
        var place = bot.Transform.Position;
        Assert.InRange(place.X, edge, edge + 6);
        match.Wait(2);
        Assert.InRange(Vector3.Distance(place, bot.Transform.Position), 0, 0.5f);

        match.ServerSide.Run(() => bot.Health.TakeDamage(10, null, ChangeHealthOrigin.DamageBow, true, false));
        match.Wait(3);
        Assert.True(Vector3.Distance(place, bot.Transform.Position) > 1);
    }

    /// <summary>
    /// Both bots are badly hurt and stand at the same place, so each is the enemy that watches the
    /// other, and neither may want to hide. With the other one dead, nothing else has changed, and
    /// the first must be hidden within 10 seconds.
    /// </summary>
    [Fact]
    public void A_hurt_bot_does_not_hide_before_the_eyes_of_an_enemy()
    {
        using var match = LeaveHurtBot(new Vector3(40, 0, 20), edge: 44, ground: 60, out var bot, others: 1);
        var other = match.Referee.PlayersCollection.BotsInGame.Select(static player => player.GetComponent<PlayerBotController>()!).Single(player => player != bot);
        match.Wait(0.5);
        Assert.False(match.ServerSide.Run(() => bot.Hiding.IsWanted() || other.Hiding.IsWanted()));

        match.Kill([other.SceneObject]);
        match.Wait(10);
        Assert.True(match.ServerSide.Run(() => bot.Hiding.IsHidden));
    }

    /// <summary>A bot on its way to a bush always has the same goal. It would push against the boxes for as long as they stand.</summary>
    [Fact]
    public void A_bot_walks_around_boxes_that_its_path_ignores()
    {
        const float edge = 48;
        using var match = LeaveHurtBot(new Vector3(41, 0, 40), edge, ground: 60, out var bot);
        match.ServerSide.Run(static () =>
        {
            // The two boxes form a corner that is closed to the east and the north, and the bot
            // starts in it on its way east. They are placed after the mesh has been built from
            // plain ground, so the path leads straight through them and only the bot's own
            // steering can get it out.
            foreach (var (place, size) in ((Vector3, Vector3)[])[(new Vector3(43, 0, 40), new Vector3(1, 4, 4)), (new Vector3(42, 0, 42), new Vector3(2, 4, 1))])
            {
                var boxes = new SceneObject("Boxes") { Layer = Runtime.Current.Get<LayerNames>().Find("ObstacleBombPass") };
                boxes.Transform.Position = place;
                boxes.AddComponent<BoxCollider>().Size = size;
            }
        });
        for (var seconds = 0; seconds < 10 && bot.Transform.Position.X < edge; seconds++)
            match.Wait(1);

        Assert.InRange(bot.Transform.Position.X, edge, edge + 6);
    }

    /// <summary>
    /// The mesh ends at 44 and the bush begins at 46, so no path reaches it. The bot must keep
    /// moving instead of waiting for one: at most one of six seconds may pass with less than 0.2
    /// units of way.
    /// </summary>
    [Fact]
    public void A_hurt_bot_does_not_wait_for_a_way_to_a_bush_that_it_cannot_reach()
    {
        using var match = LeaveHurtBot(new Vector3(40, 0, 0), edge: 46, ground: 44, out var bot);
        var still = 0;
        for (var seconds = 0; seconds < 6; seconds++)
        {
            var before = bot.Transform.Position;
            match.Wait(1);
            still += Vector3.Distance(before, bot.Transform.Position) < 0.2f ? 1 : 0;
        }

        Assert.InRange(still, 0, 1);
    }

    /// <summary>
    /// The player is out of sight at first. After 30 seconds bots no longer fear a
    /// player who does not fight, and after another 30 they no longer spare them.
    /// </summary>
    [Fact]
    public void An_armed_bot_looks_for_who_fights_nobody_goes_right_up_to_him_and_no_longer_spares_him()
    {
        var (match, ann) = OpenMatch.Hosted("ann", areBotsIdle: false, rules: static ruleset => ruleset.EnableRedZone = false);
        using var _ = match;
        var own = ann.Own!;
        var players = match.Referee.PlayersCollection;
        var bot = players.BotsInGame[0].GetComponent<PlayerBotController>()!;
        match.Kill([.. players.BotsInGame.Skip(1), .. players.GuardsInGame]);

        // By then, each camp has sent one more guard.
        match.Wait(22);
        match.Kill([.. players.GuardsInGame]);
        match.ServerSide.Run(() =>
        {
            // The profile is changed in place rather than replaced. Mercy, warnings and fighting
            // back are set to 0, so that the values below follow from ann's harmlessness alone.
            LayGround(60);
            (bot.BotProfile.ScanDropRange, bot.BotProfile.MaxAttackPlayerTargetProb, bot.BotProfile.AttackHarmlessPlayerMercy, bot.BotProfile.WarnSparedPlayerAfterInSec, bot.BotProfile.AttackBackForSec) = (0, 0.2f, 0, 0, 0);
            foreach (var weapon in (string[])["Bow", "Spear", "Gun", "Bomb"])
                bot.Inventory.AddSkill(Runtime.Current.Get<AssetDatabase>().Load<SkillObject>(weapon)!.GetSkillProfile(SkillRarity.Uncommon)!, out var _);

            // Invincibility keeps ann in the match when the bot at last shoots at her. The two
            // start about 70 units apart.
            own.GetComponent<HealthController>()!.SetInvincible(true);
            own.GetComponent<MovementController>()!.SyncWarp(new Vector3(-25, 0, -25));
            bot.Movement!.SyncWarp(new Vector3(25, 0, 25));
        });
        // The three stages must come in this order: the bot finds her, walks up to within 2 units,
        // and then becomes almost certain to shoot, far above the 0.2 of its profile.
        WaitFor(40, () => bot.Memory.Target == own.SceneObject);
        WaitFor(35, () => Vector3.Distance(own.Transform.Position, bot.Transform.Position) < 2);
        WaitFor(40, () => match.ServerSide.Run(bot.GetAttackProb) > 0.9f);

        // One hit from ann ends her harmlessness at once, and the probability falls back to the
        // 0.2 of the profile or less.
        match.ServerSide.Run(() => bot.Health.TakeDamage(10, own.SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        Assert.False(match.ServerSide.Run(() => bot.Sight.IsEasyPrey(own.SceneObject)));
        Assert.InRange(match.ServerSide.Run(bot.GetAttackProb), 0, 0.2f);

        void WaitFor(int seconds, Func<bool> isTrue)
        {
            for (var tenths = 0; tenths < seconds * 10 && !isTrue(); tenths++)
                match.Wait(0.1);

            Assert.True(isTrue());
        }
    }

    [Fact]
    public void A_bot_does_not_stand_and_wait_for_a_way_to_whom_it_cannot_reach()
    {
        var (match, ann) = OpenMatch.Hosted("ann", areBotsIdle: false, rules: static ruleset => ruleset.EnableRedZone = false);
        using var hosted = match;
        var (bot, _) = LeaveTwo(match, new BotProfileConfig { ScanDropRange = 0, ScanPlayerRange = 0, DisableAutoAttack = true, SpecialProb = 0 });
        // Ann has not fought for over 30 seconds after this, so she counts as easy prey, which the
        // loop confirms each time.
        match.Wait(36);
        var (still, last) = (0, Vector3.Zero);
        for (var seconds = 0; seconds < 10; seconds++)
        {
            match.ServerSide.Run(() =>
            {
                // X = 90 is beyond the mesh, which ends at 60, so no path leads to her. She and
                // the target are set anew each second, so the bot cannot simply drop the
                // impossible goal.
                ann.Own!.GetComponent<MovementController>()!.SyncWarp(new Vector3(90, 0, 40));
                bot.Memory.Target = ann.Own!.SceneObject;
                Assert.True(bot.Sight.IsEasyPrey(ann.Own!.SceneObject));
            });
            match.Wait(1);
            // The first comparison is with the origin, far from the bot, so it does not count as
            // standing still.
            still += Vector3.Distance(last, bot.Transform.Position) < 0.2f ? 1 : 0;
            last = bot.Transform.Position;
        }

        Assert.InRange(still, 0, 4);
    }

    /// <summary>With a second goal, the nearest ground that does not burn, the bot would run to and fro.</summary>
    [Fact]
    public void A_bot_on_burning_ground_outside_the_zone_has_one_goal()
    {
        var (match, _) = OpenMatch.Hosted("ann");
        using var hosted = match;
        match.ServerSide.Run(() =>
        {
            LayGround(200);
            var (biomes, bot) = (GameCore.Instance!.BiomeManager, match.Referee.PlayersCollection.BotsInGame[0].GetComponent<PlayerBotController>()!);
            // Everything from X = 180 on burns, and the bot is put at 181, also outside the zone.
            // Ground that does not burn is only one unit away, while the zone lies much further in
            // the same direction, so the two goals would differ clearly.
            biomes.QuadBiome = new QuadTree<BiomeTuple>(512, 1, static box => new BiomeTuple(box.Left >= 180 ? BiomeType.Lava : BiomeType.None, 1));
            biomes.InjectObject(new SceneObject("Fire").AddComponent<Fire>().SceneObject, BiomeType.Lava, 1);
            bot.Movement!.SyncWarp(new Vector3(181, 0, 0));
            Assert.False(bot.IsOnSafeArea(bot.Transform.Position) || BotSafety.IsBiomeSafe(bot.Transform.Position));
            // Five decisions are made without a tick between them. Exactly one distinct target
            // position may result.
            Assert.Single(Enumerable.Range(0, 5).Select(_ =>
            {
                bot.Route.GoToSafeArea();
                return bot.Path.TargetPosition;
            }).Distinct());
        });
    }

    /// <summary>No place in the last ring is as far from the fire as bots want.</summary>
    [Fact]
    public void A_bot_in_the_last_ring_does_not_change_its_destination_at_every_decision()
    {
        var (match, _) = OpenMatch.Hosted("ann", rules: static ruleset =>
        {
            // Both radii are 4 and the centre is fixed, so the ring neither shrinks nor moves in
            // the phases between them. A ruleset without a zone is skipped.
            if (ruleset.RedZoneData is var zone && zone.Exists())
                (zone.ShouldChangePosition, zone.InitialRadius, zone.Phase2Radius) = (false, 4, 4);
        });
        using var hosted = match;
        match.ServerSide.Run(() =>
        {
            LayGround(60);
            var bot = match.Referee.PlayersCollection.BotsInGame[0].GetComponent<PlayerBotController>()!;
            // The bot stands half a unit inside the ring's edge, where it has reason to look for a
            // better place. As nothing changes between the five calls, they must all choose the
            // same one.
            bot.Movement!.SyncWarp(GameCore.Instance!.RedZoneHolder.GetSafePosition() + new Vector3(3.5f, 0, 0));
            Assert.Single(Enumerable.Range(0, 5).Select(_ =>
            {
                bot.Route.GoToSafeArea();
                return bot.Path.TargetPosition;
            }).Distinct());
        });
    }

    /// <summary>The only safe ground is so narrow that many places on it are at its edge.</summary>
    [Fact]
    public void Bots_do_not_stop_at_the_edge_of_burning_ground()
    {
        var (match, _) = OpenMatch.Hosted("ann", areBotsIdle: false);
        using var hosted = match;
        var players = match.Referee.PlayersCollection;
        var bots = players.BotsInGame.Take(8).Select(static player => player.GetComponent<PlayerBotController>()!).ToList();
        match.Kill([.. players.BotsInGame.Skip(bots.Count), .. players.GuardsInGame]);
        match.ServerSide.Run(() =>
        {
            LayGround(60);
            var biomes = GameCore.Instance!.BiomeManager;
            // Only the strip from X = 40 to 41 does not burn. The bots start 3 units east of it,
            // at Z from -49 to 49 in steps of 14, so that they do not get in each other's way.
            biomes.QuadBiome = new QuadTree<BiomeTuple>(128, 1, static box => new BiomeTuple(box.Left is >= 40 and < 41 ? BiomeType.None : BiomeType.Lava, 1));
            biomes.InjectObject(new SceneObject("Fire").AddComponent<Fire>().SceneObject, BiomeType.Lava, 1);
            for (var i = 0; i < bots.Count; i++)
            {
                bots[i].Setup(new BotProfileConfig { DisableScan = true, DisableAutoAttack = true, SpecialProb = 0 }, BotStrategy.Simple, []);
                bots[i].Movement!.SyncWarp(new Vector3(44, 0, 14 * i - 49));
            }
        });
        var saved = new HashSet<PlayerBotController>();
        for (var looks = 0; looks < 60; looks++)
        {
            match.Wait(0.1);
            // The set collects each bot that has been on the strip at any of the 60 looks, so one
            // that overshoots afterwards still counts. One that stops just short of the edge never
            // gets in and fails the test.
            match.ServerSide.Run(() => saved.UnionWith(bots.Where(static bot => BotSafety.IsBiomeSafe(bot.Transform.Position))));
        }

        Assert.Equal(bots.Count, saved.Count);
    }

    /// <summary>
    /// The bot looks only for weapons among the things that the dead have dropped. Its movement is
    /// measured only on the last unit before the item, where it must not simply stand until it has
    /// picked it up.
    /// </summary>
    [Fact]
    public void A_bot_stays_on_its_feet_while_it_picks_something_up()
    {
        var (match, _) = OpenMatch.Hosted("ann", areBotsIdle: false);
        using var hosted = match;
        var players = match.Referee.PlayersCollection;
        var bot = players.BotsInGame[0].GetComponent<PlayerBotController>()!;
        match.Kill([.. players.BotsInGame.Skip(1), .. players.GuardsInGame]);
        match.ServerSide.Run(() =>
        {
            LayGround(60);
            (bot.BotProfile.SelectWeaponProb, bot.BotProfile.SelectPotionProb, bot.BotProfile.SelectConsumableProb) = (1, 0, 0);
            bot.Movement!.SyncWarp(new Vector3(37, 0, 40));
        });

        var (ticks, still) = (0, 0);
        for (var waited = 0; waited < 600 && bot.Inventory.GetWeaponsCount() == 0; waited++)
        {
            var before = bot.Transform.Position;
            match.Wait(0.05);
            if (!bot.Memory.WantsItem || bot.Path.DistanceToTarget() > 1)
                continue;

            ticks++;
            still += Vector3.Distance(before, bot.Transform.Position) < 0.01f ? 1 : 0;
        }

        Assert.Equal(1, bot.Inventory.GetWeaponsCount());
        // Ticks with hardly any movement may make up at most three quarters; of 10 ticks near the
        // item, for instance, 7 may be still.
        Assert.InRange(still, 0, ticks * 3 / 4);
    }

    /// <summary>
    /// A tree stands between the fallen player and her team mate, who has to walk around it within
    /// 4 seconds and begin to heal her. The opponent is kept alive in a far corner, as the match
    /// must still be running when this is checked.
    /// </summary>
    [Fact]
    public void A_bot_helps_up_whom_an_obstacle_hides_from_it()
    {
        var (match, ann) = OpenMatch.Hosted("ann", "trio", areBotsIdle: false);
        using var _ = match;
        var (own, players) = (ann.Own!, match.Referee.PlayersCollection);
        var friend = players.BotsInGame.First(bot => match.Referee.TeamManager.IsSameTeam(own.NetId, bot.GetComponent<PlayerController>()!.NetId, strongOnly: true));
        var opponent = players.BotsInGame.First(bot => !match.Referee.TeamManager.IsSameTeam(own.NetId, bot.GetComponent<PlayerController>()!.NetId, strongOnly: true));
        match.Kill([.. players.BotsInGame.Where(bot => bot != friend && bot != opponent), .. players.GuardsInGame]);
        match.ServerSide.Run(() =>
        {
            LayGround(60, new Vector2(40, 40));
            opponent.GetComponent<MovementController>()!.SyncWarp(new Vector3(-50, 0, -50));
            own.GetComponent<MovementController>()!.SyncWarp(new Vector3(41.1f, 0, 40));
            friend.GetComponent<MovementController>()!.SyncWarp(new Vector3(36, 0, 40));
            // The damage exceeds any health, but with a team mate alive it leaves ann to be
            // revived instead of ending the match for her.
            own.GetComponent<HealthController>()!.TakeDamage(100_000, null, ChangeHealthOrigin.DamageRedZone, false, false);
        });
        match.Wait(4);
        Assert.Equal(MatchState.Running, match.Referee.State);
        Assert.True(own.GetComponent<RevivalController>()!.IsHealing);
    }

    /// <summary>Kills all bots except two: one with a weapon, and one beside it that does nothing.</summary>
    private static (PlayerBotController Armed, PlayerBotController Idle) LeaveTwo(OpenMatch match, BotProfileConfig profile, string weapon = "Bow", string animal = "")
    {
        var players = match.Referee.PlayersCollection;
        var skill = match.ServerSide.Run(() => Runtime.Current.Get<AssetDatabase>().Load<SkillObject>(weapon)!.GetSkillProfile(SkillRarity.Uncommon)!);
        // A free slot for the weapon counts first and the wanted animal only second, so another
        // animal is taken if none of that kind has a slot. The first bot becomes the armed one.
        var bots = players.BotsInGame.Select(static bot => bot.GetComponent<PlayerBotController>()!).OrderByDescending(bot => bot.Inventory.HasFreeSlotOfCategory(skill.Category)).ThenByDescending(bot => bot.Player.Profile!.CharacterKey == animal).Take(2).ToArray();
        match.Kill([.. players.BotsInGame.Except(bots.Select(static bot => bot.SceneObject)), .. players.GuardsInGame]);
        match.ServerSide.Run(() =>
        {
            LayGround(60);
            bots[0].Setup(profile, BotStrategy.Simple, []);
            bots[1].Setup(new BotProfileConfig { DisableWalk = true, DisableScan = true, SpecialProb = 0 }, BotStrategy.Simple, []);
            // A weapon that does not fit would make tests pass in which nobody is to be hurt, so
            // it is checked here.
            Assert.True(bots[0].Inventory.AddSkill(skill, out var _));
            bots[0].Movement!.SyncWarp(new Vector3(40, 0, 40));
            bots[1].Movement!.SyncWarp(new Vector3(43, 0, 40));
        });
        return (bots[0], bots[1]);
    }

    /// <summary>Kills all bots except one or some, which are badly hurt and look for a bush.</summary>
    /// <param name="place">The place of the bot.</param>
    /// <param name="edge">All ground to the east of this line is a bush.</param>
    /// <param name="ground">Half the width of the ground that the bot can walk on, in world units.</param>
    /// <param name="hurt">The first bot that is left.</param>
    /// <param name="others">The number of further bots that are left at the same place.</param>
    private static OpenMatch LeaveHurtBot(Vector3 place, float edge, float ground, out PlayerBotController hurt, int others = 0)
    {
        var (match, _) = OpenMatch.Hosted("ann", areBotsIdle: false);
        var players = match.Referee.PlayersCollection;
        var bots = players.BotsInGame.Take(1 + others).Select(static player => player.GetComponent<PlayerBotController>()!).ToList();
        // The lambda below works on the list, because a lambda cannot capture an out parameter.
        // The caller has to dispose of the match that is returned.
        hurt = bots[0];
        match.Kill([.. players.BotsInGame.Skip(bots.Count), .. players.GuardsInGame]);
        match.ServerSide.Run(() =>
        {
            LayGround(ground);
            GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(128, 1, box => new BiomeTuple(box.Left >= edge ? BiomeType.BushDefault : BiomeType.GrassDefault, 1));
            foreach (var bot in bots)
            {
                // The bot keeps its profile but gets the simple strategy. The damage comes last
                // and takes four fifths of its health.
                bot.Setup(bot.BotProfile, BotStrategy.Simple, []);

                // Thirty dead players have dropped enough to heal the bot, and it could also have saved a med-kit.
                (bot.BotProfile.ScanDropRange, bot.BotProfile.SavesMedKit) = (0, false);
                bot.Movement!.SyncWarp(place);
                bot.Health.TakeDamage(bot.Health.CurrentHealth * 4 / 5, null, ChangeHealthOrigin.DamageBow, true, false);
            }
        });
        return match;
    }

    /// <summary>
    /// The tests register this for lava with number 1, the pair that their biome trees give to
    /// burning cells. Its answer is what makes those cells unsafe for bots.
    /// </summary>
    private sealed class Fire : Component, ISafeBiome
    {
        public bool IsSafeBiome() => false;
    }

    private static bool IsLegendary(SceneObject guard) => guard.GetComponent<PlayerController>()!.IsGuardUnique;

    /// <summary>
    /// The spawn locations are read from the children of one template, so each place becomes a
    /// child.
    /// </summary>
    private static SceneObject PlacesAt(params ReadOnlySpan<Vector3> places)
    {
        var all = SceneObject.CreateTemplate("LegendaryPlaces");
        foreach (var place in places)
            SceneObject.CreateTemplate("Place", all).Transform.Position = place;

        return all;
    }

    /// <param name="side">Half the width of the ground in world units.</param>
    /// <param name="trees">The places of trees, which block the way.</param>
    private static void LayGround(float side, params Vector2[] trees)
    {
        // Replaces the mesh of the current runtime, so it has to be called within ServerSide.Run.
        // The ground is a square around the origin, and trees are the only obstacles added to it;
        // other colliders in the scene are unknown to paths. The agent radius keeps paths 0.4
        // units away from trunks.
        var ground = new NavigationMeshBuilder { AgentRadius = 0.4f };
        ground.AddGround(new Vector2(-side), new Vector2(side));
        foreach (var tree in trees)
        {
            var trunk = new SceneObject("Tree").AddComponent<SphereCollider>();
            trunk.Transform.Position = tree.ToVector3();
            ground.AddObstacle(trunk);
        }

        Runtime.Current.Get<NavigationSystem>().Mesh = ground.Build();
    }

    /// <summary>Starts a hosted match of bots on a bare meadow, with a player who does nothing.</summary>
    private static OpenMatch Open()
    {
        var (match, _) = OpenMatch.Hosted("ann", areBotsIdle: false);
        match.ServerSide.Run(static () =>
        {
            LayGround(side: 60);

            // The zone shrinks faster than usual, to keep the test short.
            var zone = GameCore.Instance!.CurrentRuleset.RedZoneData!;
            (zone.Phase1DurationSeconds, zone.Phase2DurationSeconds, zone.TotalDurationSeconds, zone.InitialRadius) = (45, 70, 90, 100);
        });
        return match;
    }
}
