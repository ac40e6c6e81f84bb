/*
 * Checks the helpers that animals bring along: the rat's minions, the hippo's birds, the
 * kangaroo's child and the bee's turret. Start builds a match with walkable ground and the
 * helper's prefab, and the tests then wait for helpers to appear, give orders through the special
 * or through damage, and compare the server's state with what the clients see. Waits add up within
 * a test, since helpers arrive, return and vanish after a number of ticks. CountMinions tells on a
 * given side how many helpers are still present as players.
 */
using System.Numerics;
using Engine.Navigation;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Tests.Specials;
using Game.Match.Visibility;
using Game.Platform.Objects;

namespace Game.Match.Tests.Animals;

/// <summary>Animals whose special gives orders to minions.</summary>
public sealed class MinionTests
{
    [Theory]
    [InlineData("Rat", "RatMinion", false)]
    [InlineData("Rat", "RatMinion", true)]
    [InlineData("Hippo", "Oxpecker", false)]
    [InlineData("Hippo", "Oxpecker", true)]
    public void They_come_one_by_one_fight_whom_they_are_sent_to_and_die_with_their_owner(string animal, string creature, bool host)
    {
        using var match = Start(animal, creature, host, new Vector3(7, 0, 0));
        var all = match.Of<MinionCommandController>().MinionsNetIdList;
        // The first helper is there by tick 260 and the third by tick 710, so other tests that
        // need one helper wait 260 ticks.
        match.World.Ticks(260);
        Assert.Single(all);
        match.World.Ticks(450);
        Assert.Equal(3, all.Count);
        // The ids reach the clients in the same order as on the server; the array is made inside
        // Run, while that side is the current one.
        Assert.All(match.World.Clients, side => Assert.Equal(all, side.Run(() => side.Find(match.Animal).GetComponent<MinionCommandController>()!.MinionsNetIdList.ToArray())));
        // Helpers belong to their owner's team only as weak members, so the team check finds them
        // just because strongOnly is false.
        Assert.True(match.World.Server.Run(() => all.All(one => GameCore.TeamManager!.IsWeak(one) && GameCore.TeamManager.IsSameTeam(one, match.Animal.NetId, strongOnly: false))));

        Assert.True(match.Use(new Vector2(0.6f, 0)));
        match.World.Ticks(100);
        Assert.Equal([true], match.AreHurt);
        Assert.All(match.Spectators, side => Assert.Contains(match.Shown(side), static shown => shown.Contains("Command", StringComparison.Ordinal)));

        match.Suffer("death");
        match.World.Ticks(20);
        // The owner's list empties soon after the death, but the helpers' objects get 100 more
        // ticks to disappear on all sides.
        Assert.Empty(all);
        match.World.Ticks(100);
        Assert.All(match.World.Sides, static side => Assert.Equal(0, CountMinions(side)));
    }

    [Fact]
    public void Only_birds_that_are_there_mark_whom_they_sit_on()
    {
        using var match = Start("Hippo", "Oxpecker", host: false, new Vector3(7, 0, 0));
        // The order is given before any bird has arrived, so at first it must leave no mark on the
        // foe.
        Assert.True(match.Use(new Vector2(0.6f, 0)));
        match.World.Ticks(20);
        Assert.DoesNotContain("TargetedEnemy", Shown(), StringComparison.Ordinal);

        match.World.Ticks(240);
        // The first bird has arrived by now and follows the earlier order without a second use.
        // EndsWith looks at the latest entry, so the mark must still be on.
        Assert.EndsWith("effect +TargetedEnemy", Shown(), StringComparison.Ordinal);

        match.OnServer(match.Of<MinionCommandController>().StrikeDown);
        match.World.Ticks(10);
        Assert.EndsWith("effect -TargetedEnemy", Shown(), StringComparison.Ordinal);
        // Birds that are struck down leave nothing to pick up.
        Assert.Empty(match.World.Server.Runtime.Scenes.FindAll<DroppableController>());

        // Reads what the second client has shown on the foe and keeps the entries about the target
        // mark, so other effects cannot come last and spoil the EndsWith checks.
        string Shown() => string.Join(", ", match.ShownOf(match.World.Clients[1], match.Foes[0]).Split(", ").Where(static entry => entry.Contains("Targeted", StringComparison.Ordinal)));
    }

    [Fact]
    public void Birds_peck_swimmers_too()
    {
        using var match = Start("Hippo", "Oxpecker", host: false, new Vector3(7, 0, 0));
        match.OnServer(static () =>
        {
            var ground = GameCore.Instance!.BiomeManager;
            // Ground from x = 3 on becomes water, which puts the foe at x = 7 into the lake while
            // the hippo at the origin stays on grass. The lake is registered under the same
            // number, 1, that the biome tuples carry.
            ground.QuadBiome = new QuadTree<BiomeTuple>(64, 1, static box => new BiomeTuple(box.Left >= 3 ? BiomeType.Water : BiomeType.GrassDefault, 1));
            ground.InjectObject(new SceneObject("Lake").AddComponent<LakeController>().SceneObject, BiomeType.Water, 1);
        });
        match.World.Ticks(260);
        Assert.True(match.Use(new Vector2(0.6f, 0)));
        match.World.Ticks(100);
        Assert.Equal([true], match.AreHurt);
    }

    [Fact]
    public void A_hippo_looks_far_into_bushes_while_its_birds_are_at_home()
    {
        using var match = Start("Hippo", "Oxpecker", host: false, new Vector3(7, 0, 0));
        var (hippo, foe) = (match.Of<VisibilityController>(), match.Foes[0].GetComponent<VisibilityController>()!);
        // The foe is hidden as if in grass. At tick 60 no bird has come yet and the hippo cannot
        // see it; by tick 300 the first bird is at home and it can.
        match.OnServer(() => foe.InjectConfiguration(new VisibilityConfig { Type = VisibilityType.Grass, IsVisibleByRadius = true }));
        match.World.Ticks(60);
        Assert.NotEqual(VisibilityStatus.Visible, See());

        match.World.Ticks(240);
        Assert.Equal(VisibilityStatus.Visible, See());

        VisibilityStatus See() => match.World.Server.Run(() => foe.IsVisibleBy(hippo));
    }

    [Fact]
    public void A_rat_that_dives_into_a_bush_runs_for_a_while()
    {
        using var match = SpecialMatch.InTheOpen("Rat", host: false, static _ => { });
        Assert.True(RunsFaster(from: BiomeType.Sand));
        match.World.Ticks(70);
        // Another dive about 70 ticks after the first gives no further gain in speed.
        Assert.False(RunsFaster(from: BiomeType.Sand));
        match.World.Ticks(130);
        // Going from one bush to another does not count as diving in. The dive from sand right
        // after it succeeds, so the waiting time was already over and cannot be the cause of this
        // refusal.
        Assert.False(RunsFaster(from: BiomeType.BushSavannah));
        Assert.True(RunsFaster(from: BiomeType.Sand));

        bool RunsFaster(BiomeType from)
        {
            var before = Speed();
            // The biome change is reported directly instead of walking the rat into a bush, so the
            // result depends only on where it came from. The three ticks let the new speed take
            // effect before it is compared.
            match.OnServer(() => match.Of<RunawayMaster>().OnBiomeChange(from, BiomeType.BushDefault));
            match.World.Ticks(3);
            return Speed() > before;
        }

        float Speed() => match.World.Server.Run(() => match.Of<MovementController>().Speed);
    }

    [Fact]
    public void The_child_fights_whom_its_mother_hits_brings_her_things_and_goes_home_when_hurt()
    {
        using var match = Start("Kangaroo", "KangarooChild", host: false, new Vector3(6, 0, 0), new Vector3(17, 0, 0));
        var mother = match.Of<KangarooSpawnerController>();
        // The child needs up to 410 ticks to appear, and Child must not be read before that.
        match.World.Ticks(410);
        var child = mother.Child!;

        // Her trap has closed far away.
        match.OnServer(() => match.Foes[1].TakeDamage(10, match.Animal.SceneObject, ChangeHealthOrigin.DamageTrap, bypassInvincibility: true, isCritical: false));
        // Damage from a trap must not send the child out, so its distance to the mother is checked
        // while the ticks run and not just at the end.
        match.World.Ticks(60, () => Assert.InRange(Vector3.Distance(child.Transform.Position, match.Position), 0, mother.Radius));

        match.OnServer(() => match.Foes[0].TakeDamage(10, match.Animal.SceneObject, ChangeHealthOrigin.DamageSpear, bypassInvincibility: true, isCritical: false));
        // Read after the mother's own 10 damage, so any further loss has to come from the child.
        var health = match.Foes[0].CurrentHealth;
        match.World.Ticks(100);
        Assert.True(match.Foes[0].CurrentHealth < health);

        match.OnServer(() =>
        {
            match.Foes[0].GetComponent<GameInventoryController>()!.DropSkill(GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Boomerang, SkillSubCategory.Boomerang).GetSkillProfile(SkillRarity.Rare)!);
            // The foe dies without an attacker, so neither mother nor child is credited; what
            // matters here is the boomerang dropped before.
            match.Foes[0].TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageRedZone, true, false);
        });
        match.World.Ticks(2);
        match.OnServer(() =>
        {
            // The fox may have carried a second boomerang by chance.
            DroppableController[] boomerangs = [.. match.World.Server.Runtime.Scenes.FindAll<DroppableController>().Where(static thing => thing.IsSkillCategory(SkillCategory.Boomerang))];
            // The rare boomerang is put within the child's reach, and any other goes to a far
            // corner of the walkable ground. Without this the child might bring the wrong one and
            // the rarity check would fail by chance.
            var wanted = boomerangs.First(static thing => thing.SkillProfile!.Rarity == SkillRarity.Rare);
            foreach (var thing in boomerangs)
                thing.MoveDrop(thing == wanted ? new Vector3(7, 0, -2) : new Vector3(-28, 0, 28));
        });
        // Polls every ten ticks for at most 900, because the time the child takes to fetch and
        // deliver depends on its way. If nothing arrives, the slot stays empty and the next check
        // fails.
        for (var tick = 0; tick < 900 && match.Of<GameInventoryController>().GetSkillInSlot(InventorySlotType.ThirdWeapon) == null; tick += 10)
            match.World.Ticks(10);

        Assert.Equal(SkillRarity.Rare, match.Of<GameInventoryController>().GetSkillInSlot(InventorySlotType.ThirdWeapon)?.Rarity);

        // A badly hurt child goes home and is gone within 110 ticks, then comes back within the
        // next 200. The mother stays alive meanwhile, so the return is the child's own.
        match.OnServer(() => child.Health.TakeDamage(100_000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        match.World.Ticks(110);
        Assert.False(mother.Child.Exists());
        Assert.Equal(0, CountMinions(match.World.Clients[1]));
        match.World.Ticks(200);
        Assert.True(mother.Child.Exists());
        // The new child already exists on the server; these ticks let it reach the clients before
        // they are counted.
        match.World.Ticks(10);
        Assert.All(match.World.Sides, static side => Assert.Equal(1, CountMinions(side)));
        match.Suffer("death");
        match.World.Ticks(10);
        Assert.All(match.World.Sides, static side => Assert.Equal(0, CountMinions(side)));
    }

    [Fact]
    public void The_child_leaves_its_things_when_its_mother_goes_away_and_waits_only_while_she_hides()
    {
        using var match = Start("Kangaroo", "KangarooChild", host: false);
        var mother = match.Of<KangarooSpawnerController>();
        match.World.Ticks(410);
        var child = mother.Child!;
        match.OnServer(() =>
        {
            var boomerang = GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Boomerang, SkillSubCategory.Boomerang).GetSkillProfile(SkillRarity.Rare)!;
            Assert.True(child.GetComponent<GameInventoryController>()!.AddSkill(boomerang, out _));
            // A jump of 18 takes the mother away in one step while the child holds the boomerang,
            // so it must drop the thing and catch up.
            match.Animal.Transform.Position += new Vector3(18, 0, 0);
        });
        match.World.Ticks(5);
        Assert.Single(match.World.Server.Runtime.Scenes.FindAll<DroppableController>());
        match.World.Ticks(100);
        // It has to be the same child as before, not a new one that appeared beside the mother.
        Assert.Same(child, mother.Child);
        Assert.InRange(Vector3.Distance(child.Transform.Position, match.Position), 0, mother.Radius);

        // The child is back as soon as its mother leaves the barrel, so there is no wait to show.
        var shown = match.Player.Run(() => match.Player.Find(match.Animal).SceneObject.AddComponent<Audience>());
        var barrel = new VisibilityConfig { Type = VisibilityType.Barrel };
        match.OnServer(() => match.Of<VisibilityController>().InjectConfiguration(barrel));
        match.World.Ticks(100);
        Assert.False(mother.Child.Exists());
        Assert.EndsWith("bar 0s", shown.Read(), StringComparison.Ordinal);

        // The configuration is removed by its own id, which ends the hiding and brings the child
        // back within three ticks.
        match.OnServer(() => match.Of<VisibilityController>().RemoveConfiguration(barrel.Id));
        match.World.Ticks(3);
        Assert.True(mother.Child.Exists());
    }

    [Fact]
    public void The_child_holds_one_thing_at_a_time()
    {
        using var match = Start("Kangaroo", "KangarooChild", host: false);
        match.World.Ticks(410);
        var child = match.Of<KangarooSpawnerController>().Child!;
        match.OnServer(() =>
        {
            var hands = child.GetComponent<GameInventoryController>()!;
            Assert.True(hands.AddSkill(ProfileOf(SkillCategory.Boomerang), out _));
            // Taking the gun succeeds although the child already holds a boomerang: the boomerang
            // falls to the ground, which leaves its slot empty and one thing lying there.
            Assert.True(hands.AddSkill(ProfileOf(SkillCategory.Gun), out _));
            Assert.Null(hands.GetSkillInSlot(InventorySlotType.ThirdWeapon));
            Assert.NotNull(hands.GetSkillInSlot(InventorySlotType.SecondWeapon));
        });
        Assert.Single(match.World.Server.Runtime.Scenes.FindAll<DroppableController>());

        static SkillProfile ProfileOf(SkillCategory category)
        {
            var skills = GameCore.Config.SkillsConfig;
            // Takes the first subcategory listed for the category, since the test cares about the
            // slot and not about the exact weapon.
            var (subCategory, ability) = skills.GetSubcategories(category)[0];
            return skills.GetSkillObject(category, subCategory, ability).GetSkillProfile(SkillRarity.Rare)!;
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_child_takes_what_it_walks_over_only_if_it_may(bool mayTake)
    {
        using var match = Start("Kangaroo", "KangarooChild", host: false);
        var mother = match.Of<KangarooSpawnerController>();
        // Set before the child appears, because the test expects the setting to show in whether
        // the child's collider is enabled.
        mother.ScanDrops = mayTake;
        match.World.Ticks(410);
        Assert.Equal(mayTake, match.World.Server.Run(() => mother.Child!.GetComponent<Collider>()!.Enabled));
    }

    [Fact]
    public void The_child_is_gone_at_once_when_there_is_no_way_home()
    {
        using var match = Start("Kangaroo", "KangarooChild", host: false);
        var mother = match.Of<KangarooSpawnerController>();
        match.World.Ticks(410);
        // The id is kept now, since the child can no longer be asked for it once it is gone.
        var child = mother.Child!.Player.NetId;
        match.OnServer(() =>
        {
            var ground = new NavigationMeshBuilder();
            // The two grounds end at x = 30 and begin at x = 50. With the mother moved to x = 60,
            // no path crosses the gap of 20, so the child cannot walk home.
            ground.AddGround(new Vector2(-30, -30), new Vector2(30, 30));
            ground.AddGround(new Vector2(50, -30), new Vector2(80, 30));
            Runtime.Current.Get<NavigationSystem>().Mesh = ground.Build();
            match.Animal.Transform.Position = new Vector3(60, 0, 0);
        });
        match.World.Ticks(20);
        Assert.False(mother.Child.Exists());
        Assert.All(match.World.Sides, static side => Assert.Equal(0, CountMinions(side)));

        // A player whom the child has just hit can still look up the attacker.
        Assert.True(match.World.Clients[1].Run(() => GameNetworkHelper.GetObjectFromNetIdValue(child)).Exists());
        // After the grace time the id must no longer lead to an object, or gone children would
        // pile up on the clients.
        match.World.Ticks(80);
        Assert.False(match.World.Clients[1].Run(() => GameNetworkHelper.GetObjectFromNetIdValue(child)).Exists());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_bees_turret_shoots_throws_honey_and_goes_with_its_bee(bool host)
    {
        // On the host, the bee would respawn without its turret, so the respawn takes longer than this test.
        using var match = Start("Bee", "BeeTurret", host, rules => (rules.ShouldRespawn, rules.RespawnDelayInSeconds) = (host, 100), new Vector3(9, 0, 0), new Vector3(-12, 0, 0));
        // The wax and the honey are spawned during the match, so their prefabs have to be
        // registered on the sides before the turret is used.
        match.World.Register("BeeTurretProjectileController");
        match.World.Register("BeeTurretBombPuddleController");
        var shown = match.Player.Run(() => match.Player.Find(match.Animal).SceneObject.AddComponent<Audience>());
        Assert.True(match.Use());
        match.World.Ticks(60);
        var turret = match.Of<HoneycombTurretSpawnController>().Turret;
        Assert.True(turret.Exists());
        Assert.InRange(turret.Transform.Position.X, 4.5f, 5.1f);
        // The turret stands near x = 4.8, about 4 from the first foe and 17 from the second, so
        // only the first is in its range.
        Assert.Equal([true, false], match.AreHurt);
        Assert.True(match.World.Clients[1].Run(() => match.World.Clients[1].Find(match.Animal).GetComponent<HoneycombTurretSpawnController>()!.IsAiming));

        var speed = match.World.Server.Run(() => match.Foes[0].GetComponent<MovementController>()!.Speed);
        match.World.Ticks(70);
        var slow = match.World.Server.Run(() => match.Foes[0].GetComponent<MovementController>()!.Speed);
        // Between the two readings the turret has thrown honey, which slows the foe. The slow
        // value is kept to show later that the effect wears off after the turret is gone.
        Assert.True(slow < speed);
        match.OnServer(() =>
        {
            // The turret refuses fire, poison and stun: Add returns null for each of them.
            Assert.All(["FireDamageStatusBehaviour", "PoisonDamageStatusBehaviour", "StunStatusBehaviour"], name => Assert.Null(turret.GetComponent<StatusSystem>()!.Add(Runtime.Current.Get<AssetDatabase>().Load<StatusBehaviour>(name)!, 40, match.Foes[0].NetId, StatusAttributes.Of(50), EffectType.None)));
            turret.Health.TakeDamage(500, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
            turret.Health.Heal(100, ChangeHealthOrigin.HealConsumable, force: false);
        });
        // The heal of 100 must change nothing, so the turret is missing the full 500.
        Assert.Equal(turret.Health.MaxHealth - 500, turret.Health.CurrentHealth);

        Assert.Contains("bar 16s", shown.Read(), StringComparison.Ordinal);
        match.Suffer("death");
        match.World.Ticks(5);
        Assert.True(turret.Health.IsDead());
        Assert.Contains("bar 0s", shown.Read(), StringComparison.Ordinal);
        match.World.Ticks(25);
        Assert.True(match.World.Server.Run(() => match.Foes[0].GetComponent<MovementController>()!.Speed) > slow);
        // The turret counts as dead within five ticks of the bee's death, but its object stays a
        // while longer before it vanishes on all sides.
        match.World.Ticks(75);
        Assert.All(match.World.Sides, static side => Assert.Equal(0, CountMinions(side)));
    }

    [Theory]
    [InlineData("Crab")]
    [InlineData("Crocodile")]
    [InlineData("Rhino")]
    public void Nobody_drags_the_bees_turret_away(string animal)
    {
        using var match = SpecialMatch.InTheOpen(animal, host: false, static _ => { });
        match.World.Register("BeeController");
        var bee = match.Join("BeeController", new Vector3(0, 0, -5)).GetComponent<HoneycombTurretSpawnController>()!;
        // The turret is deployed directly, close to the animal under test and in the way of its
        // special, without playing the bee's own special.
        match.OnServer(() => bee.Deploy(new Vector3(0.5f, 0, 1), range: 5));
        var turret = bee.Turret!;
        var place = turret.Transform.Position;
        match.OnServer(static () =>
        {
            var wall = new SceneObject("Wall") { Layer = 13 };
            wall.Transform.Position = new Vector3(7, 0, 0);
            wall.AddComponent<BoxCollider>().Size = new Vector3(0.3f, 4, 8);
        });
        match.World.Ticks(10);
        Assert.True(match.Use());
        match.World.Ticks(60);
        Assert.True(turret.Health.CurrentHealth < turret.Health.MaxHealth);
        // The turret must have been hit, which the check before proves, and still stand on exactly
        // the same spot on each side.
        Assert.All(match.World.Sides, side => Assert.Equal(place, side.Find(turret.Player).Transform.Position));
    }

    [Fact]
    public void The_bees_turret_shoots_where_it_saw_its_target_after_the_shot_before()
    {
        using var match = Start("Bee", "BeeTurret", host: false, new Vector3(9, 0, 0));
        match.World.Register("BeeTurretProjectileController");
        Assert.True(match.Use());
        var shots = new List<BeeTurretShot>();
        for (var tick = 0; tick < 80; tick++)
        {
            // The target moves in each tick.
            match.OnServer(() => match.Foes[0].Transform.Position = new Vector3(9, 0, tick * 0.03f));
            match.World.Ticks(1);
            // A projectile flies for several ticks and would be found again each time; Except
            // leaves out the shots already collected.
            match.OnServer(() => shots.AddRange(match.World.Server.Runtime.Scenes.FindAll<BeeTurretProjectileController>().Select(static wax => wax.Shot).Except(shots)));
        }

        Assert.InRange(shots.Count, 3, 8);
        // A shot aims where the target was when the shot before it was fired, give or take four
        // ticks. If that earlier shot came 20 ticks after the first, the aim lies 0.60 to 0.72
        // beyond the first one's.
        foreach (var (before, shot) in shots.Zip(shots.Skip(1)))
            Assert.InRange(shot.Target.Z, (before.SpawnTick - shots[0].SpawnTick) * 0.03f + shots[0].Target.Z, (before.SpawnTick - shots[0].SpawnTick + 4) * 0.03f + shots[0].Target.Z);
    }

    [Fact]
    public void Honey_from_the_turret_hurts_crates_too()
    {
        using var match = Start("Bee", "BeeTurret", host: false, new Vector3(9, 0, 0));
        match.World.Register("BeeTurretProjectileController");
        match.World.Register("BeeTurretBombPuddleController");
        match.World.Register("DestructibleBoxController");
        // The crate lies about 1.6 from the foe, so honey thrown at the foe can spread to it.
        var crate = match.World.Spawn<HealthController>("DestructibleBoxController", position: new Vector3(10, 0, 1.2f));
        Assert.True(match.Use());
        match.World.Ticks(140);
        Assert.True(crate.CurrentHealth < crate.MaxHealth);
    }

    [Theory]
    [InlineData("Rat", "RatMinion")]
    [InlineData("Hippo", "Oxpecker")]
    public void They_break_crates_where_there_is_nobody_to_fight(string animal, string creature)
    {
        using var match = Start(animal, creature, host: false, new Vector3(9.5f, 0, 0));
        match.World.Register("DestructibleBoxController");
        var crate = match.World.Spawn<HealthController>("DestructibleBoxController", position: new Vector3(7, 0, 0));
        match.World.Ticks(260);
        Assert.True(match.Use(new Vector2(0.6f, 0)));
        match.World.Ticks(80);
        Assert.Equal([true], match.AreHurt);
        // While there is a foe to fight, the crate at x = 7 stays whole although it lies nearer to
        // the owner.
        Assert.Equal(crate.MaxHealth, crate.CurrentHealth);

        // The foe is moved far off to the side, so the same order now finds nobody and the helpers
        // turn to the crate.
        match.OnServer(() => match.Foes[0].Transform.Position = new Vector3(0, 0, 25));
        match.World.Ticks(40);
        Assert.True(match.Use(new Vector2(0.6f, 0)));
        match.World.Ticks(100);
        Assert.True(crate.CurrentHealth < crate.MaxHealth);
    }

    [Fact]
    public void The_bees_turret_shoots_at_who_hides_behind_a_wall_of_logs()
    {
        using var match = Start("Bee", "BeeTurret", host: false, new Vector3(9, 0, 0));
        match.World.Register("BeeTurretProjectileController");
        match.World.Register("LogBarrierController");
        var log = match.World.Spawn<LogBarrierController>("LogBarrierController", position: new Vector3(7, 0, 0));
        match.World.Ticks(2);
        match.OnServer(log.SetAsWall);
        var health = log.GetComponent<HealthController>()!;
        Assert.True(match.Use());
        match.World.Ticks(60);
        // The turret keeps aiming at the foe itself, and the logs in between catch the wax: they
        // lose health and the foe does not.
        Assert.Equal(match.Foes[0].Transform.Position, match.Of<HoneycombTurretSpawnController>().Aim);
        Assert.True(health.CurrentHealth < health.MaxHealth);
        Assert.Equal([false], match.AreHurt);
    }

    [Fact]
    public void A_long_wall_stops_the_wax_of_the_bees_turret()
    {
        using var match = Start("Bee", "BeeTurret", host: false, new Vector3(7.2f, 0, 0));
        match.World.Register("BeeTurretProjectileController");
        match.OnServer(static () =>
        {
            // The wall reaches from z = -1 to 11 at x = 6.5, so it crosses the straight line to
            // the foe at x = 7.2 close to its end.
            var wall = new SceneObject("Wall") { Layer = Runtime.Current.Get<LayerNames>().Find("Obstacle") }.AddComponent<BoxCollider>();
            (wall.Size, wall.Transform.Position) = (new Vector3(0.2f, 4, 12), new Vector3(6.5f, 0, 5));
        });
        Assert.True(match.Use());
        match.World.Ticks(10);
        // Shoot is called directly, so the test does not depend on the turret choosing this foe as
        // its target.
        match.OnServer(() => match.Of<HoneycombTurretSpawnController>().Shoot(match.Foes[0].Transform.Position, isHoney: false));
        match.World.Ticks(20);
        Assert.Equal([false], match.AreHurt);
    }

    /// <summary>
    /// Counts tagged players that are marked as children. A helper may drop out of this count
    /// before its network object is destroyed.
    /// </summary>
    private static int CountMinions(MatchSide side) =>
        side.Run(static () => SceneObjectContainer.GetSceneObjectsWithTag("Player").Count(static player => player.GetComponent<PlayerController>() is { IsChild: true }));

    private static SpecialMatch Start(string animal, string creature, bool host, params Vector3[] foes) => Start(animal, creature, host, null, foes);

    private static SpecialMatch Start(string animal, string creature, bool host, Action<RulesetData>? rules, params Vector3[] foes)
    {
        var match = new SpecialMatch(animal, host, rules, foes);
        match.World.Register($"{creature}Controller");
        // The character configuration is set up on each side before any helper can appear.
        foreach (var side in match.World.Sides)
            side.Run(static () => GameCore.Config.Find<CharactersConfigObject>()!.Setup([]));

        match.OnServer(static () =>
        {
            // The server gets a flat walkable square of 60 by 60 around the origin, on which
            // helpers find their way. Positions used in the tests have to lie within it unless a
            // test replaces the mesh.
            var ground = new NavigationMeshBuilder();
            ground.AddGround(new Vector2(-30, -30), new Vector2(30, 30));
            Runtime.Current.Get<NavigationSystem>().Mesh = ground.Build();
        });
        return match;
    }
}
