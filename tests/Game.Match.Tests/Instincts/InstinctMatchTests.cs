/*
 * Plays matches on a dedicated server in which Ann has the tested animal and Bob is her enemy.
 * Begin starts a match with or without the instinct in Ann's profile and puts both players in
 * place; Special presses the special and Until lets time pass until an effect shows on the server.
 * Many tests only look for the effect, others run a second match without the instinct and compare.
 * The fields hold the match of the last Begin, so a test that begins twice must dispose of the
 * first match itself.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Instincts;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Tests.Animals;
using Game.Match.Tests.Flow;
using Game.Match.Tests.Items;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;
using Protos;

namespace Game.Match.Tests.Instincts;

/// <summary>The animals' instincts in a match, from the player's profile to the effects on others.</summary>
public sealed class InstinctMatchTests : IDisposable
{
    /// <summary>
    /// These are names of status assets. Has loads the asset by its name to get the key that the
    /// status system knows, so they must match the assets exactly.
    /// </summary>
    private const string SlowDown = "SlowDownStatusBehaviour";
    private const string SpeedUp = "SpeedUpStatusBehaviour";
    private const string DefenseDown = "DefenseDownStatusBehaviour";

    /// <summary>
    /// Null until Begin has run. Dispose ends just the match that is stored here last.
    /// </summary>
    private OpenMatch _match = null!;
    private Visitor _ann = null!;
    private Visitor _bob = null!;

    private MatchSide Server => _match.ServerSide;

    /// <summary>
    /// The server's object for Ann, found through the one that her client knows. It is looked up on
    /// each use, so it belongs to the current match even after a second Begin.
    /// </summary>
    private SceneObject Own => Server.Find(_ann.Own!).SceneObject;

    private SceneObject Enemy => Server.Find(_bob.Own!).SceneObject;

    /// <summary>The animal uses its special on an enemy in front of it.</summary>
    [Theory]
    [InlineData("cat", SlowDown)]
    [InlineData("snake", SlowDown)]
    [InlineData("penguin", SlowDown)]
    [InlineData("reindeer", SlowDown)]
    [InlineData("lemur", SlowDown)]
    [InlineData("ladybug", SlowDown)]
    [InlineData("wolf", DefenseDown)]
    [InlineData("panther", DefenseDown)]
    [InlineData("octopus", DefenseDown)]
    public void A_special_does_more_to_enemies(string animal, string status)
    {
        Begin(animal, hasEarned: true);
        // Bob stands 1.8 in front, and Ann keeps walking towards him so that specials with a short
        // reach can hit.
        _ann.Run(0, 1);
        Assert.True(Special(() => Has(Enemy, status)));
        _match.Dispose();

        // The same special without the instinct must not cause the status during the whole three
        // seconds. This ties the status to the instinct rather than to the special itself.
        Begin(animal, hasEarned: false);
        _ann.Run(0, 1);
        Assert.False(Special(() => Has(Enemy, status)));
    }

    [Theory]
    [InlineData("crab", NetworkDataType.Damage)]
    [InlineData("eagle", NetworkDataType.Damage)]
    public void A_special_is_stronger_for_all_sides(string animal, NetworkDataType number)
    {
        Begin(animal, hasEarned: false);
        // The values without the instinct are kept as plain numbers, because the match they come
        // from is gone when they are compared.
        var usual = Numbers();
        _match.Dispose();
        Begin(animal, hasEarned: true);
        Assert.All(Numbers().Zip(usual), static pair => Assert.True(pair.First > pair.Second));

        // Reads the number from the special of Ann's animal on the server and on both clients, in
        // a fixed order. Zip therefore compares each side with itself, and a side that did not
        // learn of the instinct fails the test.
        short[] Numbers() => [.. new[] { Server, _ann.Side, _bob.Side }.Select(side => side.Run(() => side.Find(_ann.Own!).GetComponent<GameInventoryController>()!.GetSkillInSlot(InventorySlotType.Special)!.SkillData.Get<short>(number)))];
    }

    [Fact]
    public void The_gorilla_draws_enemies_under_its_fists()
    {
        Begin("gorilla", hasEarned: true, distance: 4);
        // Bob starts 4 away and does nothing himself, so he gets within 2 only if he is pulled.
        Assert.True(Special(() => Vector3.Distance(Own.Transform.Position, Enemy.Transform.Position) < 2));
    }

    [Fact]
    public void The_orca_protects_more_with_its_song()
    {
        Begin("orca", hasEarned: true);
        Assert.True(Special(() => Own.GetComponent<HealthController>()!.CurrentShield == 180));
    }

    [Fact]
    public void The_raccoon_takes_everything()
    {
        Begin("raccoon", hasEarned: true);
        var pockets = Enemy.GetComponent<GameInventoryController>()!;
        // Bob first gets a med kit and a trap, and both must have found a place. Otherwise the
        // empty slots at the end would prove nothing.
        Server.Run(() =>
        {
            var skills = GameCore.Config.SkillsConfig.SkillObjects;
            Assert.True(pockets.AddSkill(skills.First(static skill => skill.Category == SkillCategory.MedKit).GetSkillProfile(SkillRarity.None)!, out _));
            Assert.True(pockets.AddSkill(skills.First(static skill => skill.SubCategory == SkillSubCategory.Trap).GetSkillProfile(SkillRarity.None)!, out _));
        });
        Assert.True(Special(() => !pockets.HasSkillInSlot(InventorySlotType.FirstMedKit) && !pockets.HasSkillInSlot(InventorySlotType.FirstConsumable)));
    }

    [Theory]
    [InlineData("owl")]
    [InlineData("alpaca")]
    [InlineData("polarbear")]
    public void Some_can_use_their_special_twice(string animal)
    {
        Begin(animal, hasEarned: true);
        // Evidence that is never true turns Special into a way to use the special and let a fixed
        // time pass. Begin has reset the cooldown, so this is the first use, and the slot must
        // still be ready afterwards.
        Special(static () => false, seconds: 1.5f);
        Assert.True(Server.Run(() => Own.GetComponent<GameInventoryController>()!.CanUseSkill(InventorySlotType.Special)));
    }

    [Fact]
    public void The_rhino_is_angry_when_its_shield_breaks()
    {
        Begin("rhino", hasEarned: true);
        var health = Server.Run(() => Own.GetComponent<HealthController>()!);
        Server.Run(() => health.SetShield(300, ChangeHealthOrigin.ShieldToolsKit, infinite: false, skipSound: true, overrideAmount: true));
        // The first 200 leave 100 of the shield of 300, so nothing may happen yet. The second 200
        // are more than the rest and break it.
        Hurt(200);
        Assert.False(Has(Own, "AttackUpTierStatusBehaviour"));
        Hurt(200);
        Assert.True(Has(Own, "AttackUpTierStatusBehaviour"));

        void Hurt(int damage)
        {
            Server.Run(() => health.TakeDamage(damage, Enemy, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
            _match.Wait(0.2);
        }
    }

    [Fact]
    public void The_turtle_sends_shots_back()
    {
        Begin("turtle", hasEarned: true);
        // Half a second gives the special time to take effect before the shot arrives.
        Special(static () => false, seconds: 0.5f);
        var own = Server.Run(() => Own.GetComponent<HealthController>()!);
        Server.Run(() => HitDelivery.Deliver(Own, Shot(Enemy, 300)));
        var answer = Server.Run(static () => Assert.Single(Runtime.Current.Scenes.FindAll<ProjectileController>())).ProjectileProperties;
        // The shot that flies back belongs to the turtle and keeps its damage of 300. The incoming
        // one flew towards -Z, so a Y near 1 in the ground direction means straight back to Bob,
        // and the turtle itself must not have lost any health.
        Assert.Equal((own.NetId, 300), (answer.PlayerNetId, answer.Damage));
        Assert.True(answer.Dir.Y > 0.9f);
        Assert.Equal(own.MaxHealth, own.CurrentHealth);
    }

    [Fact]
    public void The_shark_smells_who_is_badly_hurt()
    {
        Begin("shark", hasEarned: true);
        Assert.False(Has(Own, SpeedUp));
        var enemy = Server.Run(() => Enemy.GetComponent<HealthController>()!);
        // Takes all but 500 of Bob's health, whatever his maximum is. No attacker is given, so the
        // hit itself cannot be what makes the shark faster.
        Server.Run(() => enemy.TakeDamage(enemy.CurrentHealth - 500, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        _match.Wait(0.5);
        Assert.True(Has(Own, SpeedUp));
        // Ann stands at x = 10, so Bob is now 40 away and out of reach for the instinct, though
        // still as badly hurt.
        Server.Run(() => Enemy.GetComponent<MovementController>()!.SyncWarp(new Vector3(-30, 0, 0)));
        _match.Wait(0.5);
        Assert.False(Has(Own, SpeedUp));
    }

    /// <summary>The creatures appear after a while; the kangaroo's child only when there is something to fetch.</summary>
    [Theory]
    [InlineData("kangaroo")]
    [InlineData("hippo")]
    [InlineData("rat")]
    public void Creatures_are_better_with_an_instinct(string animal)
    {
        const int LongestWait = 60;
        Begin(animal, hasEarned: true);
        // Asks once a second for at most 60 seconds of the match, since the animals take different
        // times to bring their creature. If none has come by then, Assert.Single fails below.
        for (var i = 0; i < LongestWait && FindCreatures().Length == 0; i++)
            _match.Wait(1);

        var creature = Assert.Single(FindCreatures()).SceneObject;
        // Each animal has its own sign of the instinct; the last arm is for the rat, whose brother
        // must have both more health and a longer reach.
        Assert.True(Server.Run(() => animal switch
        {
            "kangaroo" => Has(creature, SpeedUp),
            "hippo" => creature.GetComponent<SpeedFlowPrimalInstinct>()!.IsEnabled,
            _ => creature.GetComponent<HealthController>()!.MaxHealth > 2000
                && creature.GetComponent<GameInventoryController>()!.GetSkillInSlot(InventorySlotType.FirstWeapon)!.SkillData.Get<float>(NetworkDataType.Range) > 3,
        }));

        // The body of the creature stays for a while, and must not cause errors.
        Server.Run(() => creature.GetComponent<HealthController>()!.TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        _match.Wait(1);

        // A creature is a player whose parent is Ann's animal, which keeps Ann, Bob and bots out
        // of the result.
        PlayerController[] FindCreatures() => Server.Run(() => Runtime.Current.Scenes.FindAll<PlayerController>().Where(player => player.ParentNetId == Server.Find(_ann.Own!).NetId).ToArray());
    }

    [Fact]
    public void The_wind_of_its_birds_makes_a_hippo_half_as_fast_again_at_most()
    {
        Begin("hippo", hasEarned: true);
        _match.Wait(38);
        // After 38 seconds there must be exactly three birds, all blowing, on the server and for
        // Bob. Only then can the loop below show whether their winds add up.
        Assert.All([Server, _bob.Side], static side => Assert.Equal([true, true, true], side.Run(static () => Runtime.Current.Scenes.FindAll<SpeedFlowPrimalInstinct>().Select(static bird => bird.IsBlowing).ToArray())));
        var movement = Own.GetComponent<MovementController>()!;
        var signs = _bob.Side.Run(() => _bob.Side.Find(_ann.Own!).AddComponent<SpecialDiary>()).Entries;
        var fastest = 0f;
        for (var i = 0; i < 60; i++)
        {
            // Ann turns round every ten steps, once a second, and so stays near the birds for the
            // six seconds of the measurement.
            _ann.Run(i % 20 < 10 ? 1 : -1, 0);
            _match.Wait(0.1);
            var bonus = Server.Run(() => movement.AdditionalSpeed / movement.RawSpeed);
            fastest = MathF.Max(fastest, bonus);
            // While the wind carries Ann, the last sign about it that Bob got must be the one that
            // switches it on. With no sign at all FindLast returns null, which fails as well.
            Assert.True(bonus <= 0 || signs.FindLast(static sign => sign.EndsWith("PrimalSpeed", StringComparison.Ordinal)) == "effect +PrimalSpeed", "Bob does not see that the wind carries Ann.");
        }

        // The lower bound shows that the wind was caught at all. The upper one is half of the raw
        // speed plus a little for rounding, so three birds give no more than that.
        Assert.InRange(fastest, 0.25f, 0.501f);
    }

    [Fact]
    public void Everybody_sees_that_the_rat_has_one_big_brother()
    {
        Begin("rat", hasEarned: true);
        _match.Wait(4);
        Assert.All([Server, _ann.Side, _bob.Side], side => side.Run(() =>
        {
            var rat = side.Find(_ann.Own!);
            Assert.Equal(1, rat.GetComponent<RatSpawnerController>()!.MaxMinions);
            // The brother is looked for by its parent on each side separately, so it must have
            // reached both clients, and its size with it.
            var brother = Assert.Single(Runtime.Current.Scenes.FindAll<PlayerController>(), player => player.ParentNetId == rat.NetId);
            Assert.True(brother.Transform.LocalScale.X > 1.3f);
        }));
    }

    [Fact]
    public void The_zebra_stuns_whom_it_kicks()
    {
        Begin("zebra", hasEarned: true);
        // The zebra kicks backwards, so Bob is put 2 behind it, wherever it looks. The wait that
        // follows lets both settle before the kick.
        Server.Run(() => Enemy.GetComponent<MovementController>()!.SyncWarp(Own.Transform.Position - Own.Transform.Forward * 2));
        _match.Wait(0.5);
        Assert.True(Special(() => Enemy.GetComponent<MovementController>()!.IsLockedOriginOnTick(LockOrigin.Stun, GameCore.Tick)));
    }

    [Fact]
    public void Enemies_wade_through_puddles_around_an_elephant_full_of_water()
    {
        Begin("elephant", hasEarned: true, distance: -2);
        // Four seconds on water fill the elephant, and then the ground is dry again. The puddles
        // are thus tested on land, with Bob 2 behind and within their reach.
        Flood(new BiomeTuple(BiomeType.Water, 1));
        _match.Wait(4);
        Flood(default);
        Assert.True(Server.Run(() => Own.GetComponent<WaterGunController>()!.IsFull));
        Assert.True(Has(Enemy, SlowDown));
        Assert.True(IsSeenBy(_bob));
        // Using the special empties the elephant, so the slowness has to end. The check three
        // seconds later makes sure that it has not just paused.
        Assert.True(Special(() => !Has(Enemy, SlowDown)));
        _match.Wait(3);
        Assert.False(Has(Enemy, SlowDown));
    }

    /// <summary>Only the first hit of each run makes it longer.</summary>
    [Fact]
    public void The_tiger_runs_on_when_it_strikes_somebody()
    {
        var usual = SecondsOfRun(hasEarned: false);
        _match.Dispose();
        // The extra time is measured as a difference between two matches, so the usual length of
        // the run can change without breaking the test.
        Assert.InRange(SecondsOfRun(hasEarned: true) - usual, 1.5f, 2.5f);

        float SecondsOfRun(bool hasEarned)
        {
            Begin("tiger", hasEarned, distance: 6);
            _match.Wait(9); // in real matches, no hit happens earlier
            _ann.Do(static input => input.SpecialInputDown(Vector2.UnitY * 0.3f));
            _match.Wait(0.5);
            // Bob starts 6 away and is put right in front of the tiger once the run is under way,
            // so that the strike falls into the run.
            Server.Run(() => Enemy.GetComponent<MovementController>()!.SyncWarp(Own.Transform.Position + Vector3.UnitZ));
            // The half second that has passed since the start counts as well. The loop adds a
            // tenth at a time while there is extra speed, and gives up at 12 seconds.
            var seconds = 0.5f;
            Assert.True(Server.Run(() => Own.GetComponent<MovementController>()!.AdditionalSpeed) > 0);
            for (; seconds < 12 && Server.Run(() => Own.GetComponent<MovementController>()!.AdditionalSpeed) > 0; seconds += 0.1f)
                _match.Wait(0.1);

            return seconds;
        }
    }

    [Fact]
    public void The_bat_lives_on_whom_it_bites()
    {
        var usual = HealthAfterMeal(hasEarned: false);
        _match.Dispose();
        // Both matches go the same way, so the usual healing and the recovery cancel out and the
        // difference is what the instinct adds.
        Assert.InRange(HealthAfterMeal(hasEarned: true) - usual, 80, 130);

        int HealthAfterMeal(bool hasEarned)
        {
            Begin("bat", hasEarned);
            var own = Server.Run(() => Own.GetComponent<HealthController>()!);
            // The bat loses 2500 first, so that there is room for healing; at full health both
            // results would be the same.
            Server.Run(() => own.TakeDamage(2500, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
            _ann.Run(0, 1);
            Special(static () => false, seconds: 6);
            return own.CurrentHealth;
        }
    }

    [Theory]
    [InlineData("capybara", ChangeHealthOrigin.HealGrassRecovery)]
    [InlineData("koala", ChangeHealthOrigin.HealGrassRecovery)]
    [InlineData("peacock", ChangeHealthOrigin.HealGrassRecovery)]
    [InlineData("bee", ChangeHealthOrigin.BeePrimal)]
    public void A_special_heals_its_owner(string animal, ChangeHealthOrigin origin)
    {
        Begin(animal, hasEarned: true);
        var health = Server.Run(() => Own.GetComponent<HealthController>()!);
        Server.Run(() => health.TakeDamage(1000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        // The origin of the last change is checked and not the amount, so that another source of
        // health is not taken for the instinct. The loss of 1000 before makes healing possible.
        Assert.True(Special(() => health.LastChangeHealthOrigin == origin, seconds: 8));
    }

    [Fact]
    public void The_panda_is_protected_after_its_lunch()
    {
        Begin("panda", hasEarned: true);
        Server.Run(() =>
        {
            // The end of the special is reported directly to all components that listen for it, so
            // the test does not have to sit through the meal.
            foreach (var observer in Own.GetComponents<IActiveSkillProgress>())
                observer.SkillEnd(Own, null, "");

            Assert.True(Own.GetComponent<HealthController>()!.CurrentShield > 0);
        });
    }

    [Fact]
    public void The_chameleon_runs_on_when_it_appears()
    {
        Begin("chameleon", hasEarned: true);
        Assert.True(Special(() => Has(Own, SpeedUp), seconds: 12));
    }

    [Theory]
    [InlineData("buffalo")]
    [InlineData("cat")]
    [InlineData("eagle")]
    [InlineData("koala")]
    [InlineData("ladybug")]
    [InlineData("reindeer")]
    [InlineData("turtle")]
    public void Others_see_an_instinct_at_work(string animal)
    {
        Begin(animal, hasEarned: true);
        // What counts is Bob's client: the particles of the instinct must be playing on its copy
        // of Ann's animal, not on the server.
        Assert.True(Special(() => IsSeenBy(_bob), seconds: 7));
    }

    [Fact]
    public void The_beaver_drops_logs_that_send_shots_back()
    {
        Begin("beaver", hasEarned: true, distance: 8);
        // The pattern asks for exactly one log, and for one that is already armed. A shot that
        // came earlier would not show what the test wants.
        Assert.True(Special(static () => Runtime.Current.Scenes.FindAll<CounterController>() is [{ IsArmed: true }]));
        _match.Wait(1);
        foreach (var player in new[] { _ann, _bob })
        {
            player.Side.Run(static () =>
            {
                var log = Assert.Single(Runtime.Current.Scenes.FindAll<LogBarrierRenderer>());
                Assert.True(log.GetComponentsInChildren<PooledParticleSystem>().Single(static effect => effect.SceneObject.Name == "Spikes").IsPlaying);
            });
        }

        Server.Run(() =>
        {
            var log = Assert.Single(Runtime.Current.Scenes.FindAll<CounterController>()).SceneObject;
            // The shot is delivered to the log itself, without a flight. The projectile that
            // answers must belong to the beaver, so that its hits count for Ann.
            HitDelivery.Deliver(log, Shot(Enemy, 300));
            Assert.Equal(Own.GetComponent<PlayerController>()!.NetId, Assert.Single(Runtime.Current.Scenes.FindAll<ProjectileController>()).ProjectileProperties.PlayerNetId);
        });
        _match.Wait(0.1);
        foreach (var player in new[] { _ann, _bob })
            player.Side.Run(static () => Assert.True(Runtime.Current.Scenes.FindAll<PooledParticleSystem>().Single(static effect => effect.SceneObject.Name == "Answer").IsPlaying));
    }

    /// <summary>The beaver has lost the log from sight meanwhile, and the player beside the log has lost the beaver.</summary>
    [Fact]
    public void All_hear_a_log_send_a_shot_back_after_its_beaver_has_come_back()
    {
        Begin("beaver", hasEarned: true, distance: 8);
        Assert.True(Special(static () => Runtime.Current.Scenes.FindAll<CounterController>() is [{ IsArmed: true }]));
        // The sounds have to be loaded on both clients before one can be heard. The loading is not
        // awaited here; the seconds that pass below leave time for it.
        foreach (var player in new[] { _ann, _bob })
            player.Side.Run(static () => Runtime.Current.Get<AudioSystem>().AddBank("CommonSounds", Runtime.Current.Get<AssetDatabase>().Load<AudioBank>("CommonSounds")!).Forget());

        // Ann first goes 70 away, where her client no longer has the log, and then returns to find
        // it again. The count proves that the log was really gone and came back as a new object on
        // her side.
        foreach (var (away, logs) in ((float, int)[])[(70, 0), (0, 1)])
        {
            Server.Run(() => Own.GetComponent<MovementController>()!.SyncWarp(new Vector3(10 + away, 0, 0)));
            _match.Wait(3);
            Assert.Equal(logs, _ann.Side.Run(static () => Runtime.Current.Scenes.FindAll<CounterController>().Count()));
        }

        Server.Run(() => HitDelivery.Deliver(Assert.Single(Runtime.Current.Scenes.FindAll<CounterController>()).SceneObject, Shot(Enemy, 300)));
        Assert.True(Until(() => Array.TrueForAll([_ann, _bob], static player => player.Side.Run(static () => Runtime.Current.Get<AudioSystem>().IsPlaying("StruckMetal")))));
    }

    /// <summary>All players see the turret's glow.</summary>
    [Fact]
    public void The_bee_mends_its_turret()
    {
        Begin("bee", hasEarned: true, distance: 12);
        Assert.True(Special(static () => Runtime.Current.Scenes.FindAll<HoneycombTurretBotController>() is [_]));
        var turret = Server.Run(static () => Runtime.Current.Scenes.FindAll<HoneycombTurretBotController>()[0].GetComponent<HealthController>()!);
        Server.Run(() => turret.TakeDamage(500, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        // The health is read after the damage, so any rise from here on is mending. It does not
        // matter how much of the 500 got through.
        var hurt = turret.CurrentHealth;
        _match.Wait(2.5);
        Assert.True(turret.CurrentHealth > hurt);
        foreach (var player in new[] { _ann, _bob })
        {
            player.Side.Run(static () =>
            {
                var looks = Assert.Single(Runtime.Current.Scenes.FindAll<BeeTurretRenderer>());
                Assert.True(looks.GetComponentsInChildren<PooledParticleSystem>().Single(static effect => effect.SceneObject.Name == "Instinct").IsPlaying);

                // The range of a turret is visible even if the turret is hidden in a bush.
                looks.Look.SetConcealment(0);
                Assert.Equal([true], looks.GetComponentsInChildren<GroundHint>().Select(static range => range.Enabled));
            });
        }
    }

    /// <summary>The macaw plays an encore only if somebody hears it: here a player who suffers from its song.</summary>
    [Fact]
    public void The_macaw_plays_everything_as_an_encore()
    {
        Begin("bluemacaw", hasEarned: true);
        // Aiming to the left chooses the song that does damage, which Bob hears from where he
        // stands.
        Assert.True(Special(() => Song(Server) == MusicAuraType.Damage, aim: -Vector2.UnitX));
        Assert.True(Until(() => Song(Server) == MusicAuraType.All, seconds: 5));
        _match.Wait(0.2);
        Assert.All([_ann, _bob], player => Assert.Equal(MusicAuraType.All, Song(player.Side)));
        // The encore has to end by itself and give way to the chosen song, so it is checked as a
        // passing state: damage, all, damage.
        Assert.True(Until(() => Song(Server) == MusicAuraType.Damage, seconds: 4));

        MusicAuraType Song(MatchSide side) => side.Run(() => side.Find(_ann.Own!).GetComponent<MusicAuraController>()!.ActiveMusicAura);
    }

    [Fact]
    public void The_crocodile_comes_out_of_the_water_to_bite()
    {
        Begin("crocodile", hasEarned: true);
        Flood(new BiomeTuple(BiomeType.Water, 1));
        _match.Wait(3);
        // In the water nothing may happen yet; it is leaving the water that sets the instinct off.
        Assert.False(Has(Own, SpeedUp));
        Flood(default);
        Assert.True(Until(() => Has(Own, SpeedUp) && IsSeenBy(_ann) && IsSeenBy(_bob)));
        // A shot of 300 does a quarter more, 375. Back in the water the same shot must do exactly
        // 300 again.
        Assert.Equal(375, HarmOf(300));

        // Back in the water, the crocodile loses the effects at once.
        Flood(new BiomeTuple(BiomeType.Water, 1));
        Assert.True(Until(() => !Has(Own, SpeedUp), seconds: 0.7f));
        Assert.Equal(300, HarmOf(300));
    }

    [Fact]
    public void The_echidna_pushes_away_whoever_touches_it()
    {
        Begin("echidna", hasEarned: true);
        var before = Distance();
        // A hit with a spear counts as a touch here. The distance is taken before it, because the
        // push may begin at once.
        Server.Run(() => Own.GetComponent<HealthController>()!.TakeDamage(200, Enemy, ChangeHealthOrigin.DamageSpear, bypassInvincibility: true, isCritical: false));
        Assert.True(Until(() => Has(Own, SpeedUp) && IsSeenBy(_ann) && IsSeenBy(_bob)));
        Assert.True(Until(() => Distance() > before + 1));
    }

    /// <summary>Attacks that the flamingo dodges during its dance make it stronger afterwards.</summary>
    [Fact]
    public void The_flamingo_strikes_back_after_its_dance()
    {
        Begin("flamingo", hasEarned: true);
        Assert.True(Special(() => Own.GetComponent<QuickImmunityController>()!.IsSpecialActive));
        _match.Wait(0.2);
        // The dance alone must not show the instinct; only the dodged attack in the next step
        // does.
        Assert.False(IsSeenBy(_bob));
        Server.Run(() => Assert.True(HitDelivery.Dodges(new HitInfo(Own.GetComponent<Collider>()!, default, default))));
        Assert.True(Until(() => IsSeenBy(_ann) && IsSeenBy(_bob)));
        Assert.True(Until(() => Has(Own, SpeedUp), seconds: 5));
        // After the dance a shot of 300 does 390, three tenths more.
        Assert.Equal(390, HarmOf(300));
    }

    [Fact]
    public void The_frog_lashes_out_again_soon()
    {
        var usual = SecondsToNext(hasEarned: false);
        _match.Dispose();
        // With the instinct the count starts at zero although up to a second may have passed
        // before the sign was seen. The margin of one second makes up for that.
        Assert.True(SecondsToNext(hasEarned: true) < usual - 1);

        float SecondsToNext(bool hasEarned)
        {
            Begin("frog", hasEarned, distance: 4);
            // Without the instinct Special waits its full second in vain, which is why the count
            // below then starts at 1.
            Assert.Equal(hasEarned, Special(() => IsSeenBy(_ann) && IsSeenBy(_bob), seconds: 1));
            var seconds = hasEarned ? 0 : 1f;
            for (; seconds < 20 && !Server.Run(() => Own.GetComponent<GameInventoryController>()!.CanUseSkill(InventorySlotType.Special)); seconds += 0.1f)
                _match.Wait(0.1);

            return seconds;
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_giraffe_walks_with_its_neck_in_the_air(bool hasEarned)
    {
        Begin("giraffe", hasEarned, distance: -4);
        Assert.True(Special(() => Own.GetComponent<WideRangeController>()!.IsSpecialActive));
        _match.Wait(0.3);
        var from = Server.Run(() => Own.Transform.Position);
        _ann.Run(0, 1);
        _match.Wait(0.7);
        var isUp = Server.Run(() => Own.GetComponent<WideRangeController>()!.IsSpecialActive);
        // Both conditions belong together: a giraffe with the instinct is still stretched and has
        // moved by more than 1. Without it, at least one of them must fail, either because the
        // neck came down or because it stood still.
        Assert.Equal(hasEarned, isUp && Server.Run(() => Vector3.Distance(from, Own.Transform.Position)) > 1);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_lion_also_frightens_who_stands_behind_it(bool hasEarned)
    {
        // The negative distance puts Bob behind the lion, where only the instinct lets the roar
        // reach him.
        Begin("lion", hasEarned, distance: -2);
        Assert.Equal(hasEarned, Special(() => Enemy.GetComponent<MovementController>()!.IsLockedOriginOnTick(LockOrigin.Stun, GameCore.Tick)));
    }

    [Fact]
    public void The_rabbit_pushes_enemies_away_when_it_leaps()
    {
        Begin("rabbit", hasEarned: true);
        // The rock is needed on all three sides, as each has a scene of its own. It lies in Ann's
        // way, so running forward is enough to make the rabbit leap, and Bob waits beside the
        // path.
        foreach (var side in new[] { Server, _ann.Side, _bob.Side })
            side.Run(() => Rock.Raise(new Vector3(10, 1, 4)));

        Server.Run(() => Enemy.GetComponent<MovementController>()!.SyncWarp(new Vector3(11.5f, 0, 2)));
        _match.Wait(6); // in real matches, no leap happens earlier
        var before = Server.Run(() => Enemy.Transform.Position);
        _ann.Run(0, 1);
        Assert.True(Until(() => IsSeenBy(_ann) && IsSeenBy(_bob)));
        Assert.True(Until(() => Vector3.Distance(before, Enemy.Transform.Position) > 1));
    }

    [Fact]
    public void The_salamander_lays_eggs_that_slow_enemies_down()
    {
        Begin("salamander", hasEarned: true, distance: 1);
        Assert.True(Special(() => Has(Enemy, SlowDown)));
    }

    public void Dispose() => _match.Dispose();

    /// <summary>
    /// A positive distance puts Bob in front of Ann's animal and a negative one behind it. The
    /// character and the profile must be set before Ann joins the match.
    /// </summary>
    private void Begin(string animal, bool hasEarned, float distance = 1.8f)
    {
        _match = OpenMatch.Dedicated(animals: [animal, "frog", "lion"]); // bots play lions
        _bob = _match.Join("bob");
        _match.Characters["ann"] = animal;
        // The profile lists instincts by a key made from the animal's name, such as cat_instinct.
        // Without the instinct the list is there but empty, so both variants take the same way
        // through the server.
        var earned = new AchievedPrimalInstincts { Keys = { hasEarned ? [$"{animal}_instinct"] : [] } };
        _match.Profiles["ann"] = new GetPlayerProfileAnswer { CharacterUpgrade = new ProfileCharacterUpgrade { AchievedPrimalInstincts = earned } };
        _ann = _match.Join("ann");
        _match.Wait(5);
        Server.Run(() =>
        {
            // Fixed places make the tests independent of where players enter the arena, and the
            // special is ready at once. The second that follows lets the clients catch up.
            Own.GetComponent<MovementController>()!.SyncWarp(new Vector3(10, 0, 0));
            Enemy.GetComponent<MovementController>()!.SyncWarp(new Vector3(10, 0, distance));
            Own.GetComponent<GameInventoryController>()!.ResetCooldown(InventorySlotType.Special);
        });
        _match.Wait(1);
    }

    /// <summary>Uses the special, and returns whether the expected effect appears in time.</summary>
    private bool Special(Func<bool> evidence, float seconds = 3, Vector2? aim = null)
    {
        // Without an aim the special goes a short way straight ahead, towards Bob if he stands in
        // front.
        _ann.Do(input => input.SpecialInputDown(aim ?? Vector2.UnitY * 0.3f));
        return Until(evidence, seconds);
    }

    private bool Until(Func<bool> evidence, float seconds = 3)
    {
        // Looks about 20 times per second of the match, and each time only after a step, so the
        // evidence has to hold after at least one step. With zero seconds the answer is no without
        // a look.
        for (var left = seconds; left > 0; left -= 0.05f)
        {
            _match.Wait(0.05);
            if (Server.Run(evidence))
                return true;
        }

        return false;
    }

    /// <summary>Whether a player's client shows the instinct of Ann's animal.</summary>
    private bool IsSeenBy(Visitor player) =>
        player.Side.Run(() => player.Side.Find(_ann.Own!).SceneObject.GetComponentsInChildren<InstinctParticles>().Any(static look => look.GetComponent<PooledParticleSystem>()!.IsPlaying));

    private float Distance() => Server.Run(() => Vector3.Distance(Own.Transform.Position, Enemy.Transform.Position));

    /// <summary>The damage that the enemy takes from a shot of Ann's animal.</summary>
    private int HarmOf(int damage) =>
        Server.Run(() =>
        {
            var health = Enemy.GetComponent<HealthController>()!;
            var before = health.CurrentHealth;
            // The hit and both readings happen in one go on the server, so no recovery or other
            // hit can come between them.
            HitDelivery.Deliver(Enemy, Shot(Own, damage));
            return before - health.CurrentHealth;
        });

    /// <summary>
    /// The tree answers with the same ground for each place, so the whole arena changes at once.
    /// Only the server's map is replaced.
    /// </summary>
    private void Flood(BiomeTuple ground) =>
        Server.Run(() => GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(64, 1, _ => ground));

    /// <summary>
    /// A bow shot that has already arrived, for use with HitDelivery. It always flies towards -Z,
    /// which is the way from Bob to Ann when he stands in front of her.
    /// </summary>
    private static HitData Shot(SceneObject attacker, int damage) =>
        new(attacker.GetComponent<PlayerController>()!.NetId, -1, damage, 0, -Vector3.UnitZ, attacker.Transform.Position, 0, SkillCategory.Bow, SkillSubCategory.BowLong, IsCritical: false, StatusShootArray: null);

    private bool Has(SceneObject player, string status) =>
        Server.Run(() => player.GetComponent<StatusSystem>()!.HasBehaviourActive(GameCore.Config.Load<StatusBehaviour>(status)!.BehaviourKey));
}
