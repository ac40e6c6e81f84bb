/*
 * Puts players and a creature into lakes, springs and lava and checks their status, health and
 * hands after a number of ticks. Most tests call the biome triggers directly through Enter and
 * Leave, without a map, on the swimmer that the constructor spawns. The test with a delay instead
 * gives both sides a map and lets the player swim across the shore. Time passes only through
 * Ticks, and the expected numbers rest on 20 ticks a second.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Tests.Health;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Arena;

/// <summary>The effects of lakes, springs and lava on the players in them.</summary>
public sealed class FeatureTests : IDisposable
{
    private readonly HealthWorld _world = new();
    private readonly HealthController _swimmer;

    public FeatureTests()
    {
        _swimmer = _world.SpawnCharacter(default);
        _world.Team(1, _swimmer);
    }

    /// <summary>
    /// Read anew at each use, so it shows the status after the latest ticks.
    /// </summary>
    private PlayerStatus Status => _swimmer.GetComponent<PlayerStatusController>()!.Status;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void Whoever_enters_a_lake_swims_until_he_leaves()
    {
        var lake = Create<LakeController>();
        Enter(lake);
        Assert.Equal(PlayerStatus.OnWater, Status);
        Leave(lake);
        Assert.Equal(PlayerStatus.Ground, Status);
    }

    /// <summary>The server must not notice the shore later than the client, whatever the delay between them.</summary>
    [Theory]
    [InlineData(0.08)]
    [InlineData(0.13)]
    public void Whoever_has_just_left_a_lake_can_shoot_at_once(double delay)
    {
        const InventorySlotType Bow = InventorySlotType.FirstWeapon;
        using var match = new SpecialMatch("Fox", host: false, delay, rules: null);
        match.RegisterSpawned();
        match.TakeUpWeapon(Bow);
        foreach (var side in match.World.Sides)
        {
            // Client and server each get the same map, water west of x = 2 and grass from there
            // on, and their own lake under the biome's id, as each side judges for itself where
            // the player is.
            side.Run(static () =>
            {
                var ground = GameCore.Instance!.BiomeManager;
                ground.QuadBiome = new QuadTree<BiomeTuple>(64, 1, static box => new BiomeTuple(box.Left >= 2 ? BiomeType.GrassDefault : BiomeType.Water, 1));
                ground.InjectObject(new SceneObject("Lake").AddComponent<LakeController>().SceneObject, BiomeType.Water, 1);
            });
        }

        var own = match.Player.Run(() => match.Player.Find(match.Animal));
        var (inputs, inventory) = (own.GetComponent<GameInputController>()!, own.GetComponent<GameInventoryController>()!);
        var refused = 0;
        // Counts the shots that are turned down, as the player's own input controller reports
        // them. One is enough to fail the test.
        inputs.OnSlotError += (_, _) => refused++;
        for (var round = 0; round < 6; round++)
        {
            Swim(-1);
            // The integer division gives 30 ticks in rounds 0 to 2 and 31 in rounds 3 to 5, so the
            // player does not reach the shore after the same count each time.
            match.World.Ticks(30 + round / 3);
            // The shot of the round before must not hold the bow back, since only the water may do
            // so here.
            match.OnServer(() => match.Of<GameInventoryController>().ResetCooldown(Bow));
            Swim(1);
            // Steps single ticks until the player's side allows the bow, so that the shot falls on
            // the first possible tick. The limit of 100 turns an endless swim into a failure.
            for (var ticks = 0; !match.Player.Run(() => inventory.CanUseSkill(Bow)); ticks++)
            {
                Assert.True(ticks < 100, "The player does not come ashore.");
                match.World.Ticks(1);
            }

            Assert.True(match.Shoot(Bow));
            // Leaves time for a refusal to travel back before the next round or the final count.
            match.World.Ticks(10);
        }

        Assert.Equal(0, refused);

        // The input is stamped InputDelay ticks ahead of the player's present tick, which is read
        // on the player's side.
        void Swim(float way) => match.Player.Run(() => inputs.MoveInputState = new MoveGameInput(new Vector2(way, 0), match.Player.Tick + GameConstants.InputDelay));
    }

    [Fact]
    public void A_walker_stays_dry_for_a_while()
    {
        var lake = Create<LakeController>();
        _world.Server.Run(() => _swimmer.AddComponent<Ducks>().WalkOnWaterSeconds = 1);
        Enter(lake);
        // One second of dry feet is 20 ticks. Enter has run one already, so 18 more make 19, still
        // on the ground, and 2 more make 21, in the water.
        _world.Match.Ticks(18);
        Assert.Equal(PlayerStatus.Ground, Status);
        _world.Match.Ticks(2);
        Assert.Equal(PlayerStatus.OnWater, Status);
    }

    [Fact]
    public void A_diver_goes_under_soon_and_comes_up_when_his_air_is_gone()
    {
        var lake = Create<LakeController>();
        _world.Server.Run(() => _swimmer.AddComponent<Snorkel>());
        Enter(lake);
        // Counted with the tick in Enter, the diver still swims after 9 ticks and is under water
        // after 13. His one second of air lasts 20 ticks, so at 34 he must be up again.
        _world.Match.Ticks(8);
        Assert.Equal(PlayerStatus.OnWater, Status);
        _world.Match.Ticks(4);
        Assert.Equal(PlayerStatus.UnderWater, Status);
        _world.Match.Ticks(21);
        Assert.Equal(PlayerStatus.OnWater, Status);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_falls_while_he_dives_has_free_hands_when_he_is_back(bool returns)
    {
        // Both outcomes are played: with respawning on, the diver returns by himself after half a
        // second, and with it off only the Revive below brings him back.
        using var world = new HealthWorld(rules: rules => (rules.ShouldRespawn, rules.RespawnDelayInSeconds) = (returns, 0.5f));
        world.Match.Register("FoxController");
        var (diver, friend) = (world.Spawn("FoxController"), world.Spawn("FoxController"));
        world.Team(2, diver, friend);
        world.Server.Run(() =>
        {
            diver.AddComponent<Snorkel>();
            var lake = new SceneObject("Lake").AddComponent<LakeController>();
            lake.OnBiomeEnter(diver.SceneObject);
            world.Match.Ticks(12);
            var movement = diver.GetComponent<MovementController>()!;
            Assert.True(movement.IsUnderWater);

            diver.TakeDamage(10_000, friend.SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
            // These 15 ticks are 0.75 seconds, longer than the respawn delay, so in the returning
            // case he is back before Revive is called.
            world.Match.Ticks(15);
            diver.Revive(friend.SceneObject);
            lake.OnBiomeExit(diver.SceneObject);
            Assert.False(diver.IsDead());
            // Diving locks the weapon slots, and dying under water must not leave that lock or the
            // diving state behind.
            Assert.Equal((false, false), (movement.IsUnderWater, diver.GetComponent<GameInventoryController>()!.IsSlotLocked(InventorySlotType.FirstWeapon)));
        });
    }

    [Fact]
    public void A_spring_heals_only_those_who_bathe()
    {
        _world.Match.Register("Spring", static spring => spring.AddComponent<HealingThermalController>());
        var spring = _world.Match.Spawn<HealingThermalController>("Spring");
        _world.Hurt(_swimmer, 1000);
        var hurt = _swimmer.CurrentHealth;
        Enter(spring);
        // Standing in the spring is not enough. The swimmer is on the ground for these 41 ticks
        // and gains nothing, and only the lake, which puts him into the water, lets the spring
        // give its 100.
        _world.Match.Ticks(41);
        Assert.Equal(hurt, _swimmer.CurrentHealth);

        Enter(Create<LakeController>());
        _world.Match.Ticks(40);
        Assert.Equal(hurt + 100, _swimmer.CurrentHealth);
    }

    [Fact]
    public void Lava_burns_only_while_it_is_on_fire()
    {
        var river = SpawnRiver(coldSeconds: 1);
        Enter(river);
        var health = _swimmer.CurrentHealth;
        Assert.True(river.IsSafeBiome());
        // Tick 31 is 1.55 seconds, in the warm phase from 1 to 2, which already counts as unsafe.
        // Tick 91 is 4.55 seconds, after the fire from 2 to 4 and in the next cold phase. Two
        // seconds of fire at one burn per half second make 4 burns of 70.
        _world.Match.Ticks(30);
        Assert.Equal(LavaState.Warm, river.State);
        Assert.False(river.IsSafeBiome());
        _world.Match.Ticks(60);
        Assert.Equal((LavaState.Cold, health - 4 * 70), (river.State, _swimmer.CurrentHealth));
    }

    /// <summary>The objects of creatures are reused. A rat that has vanished in the lava may come back elsewhere.</summary>
    [Fact]
    public void Lava_does_not_burn_creatures_elsewhere()
    {
        const string Rat = "RatMinionController";
        _world.Match.Register(Rat);
        var (river, rat) = (SpawnRiver(coldSeconds: 4), _world.Spawn(Rat));
        _world.Server.Run(() =>
        {
            river.OnBiomeEnter(rat.SceneObject);
            // The rat vanishes without a call to OnBiomeExit, so the river is not told that it has
            // left.
            ServerSpawnController.UnSpawn(rat.SceneObject);
        });
        _world.Match.Ticks(65);
        // The spawn must hand out the very same object, or the test would prove nothing about
        // reuse. After 125 ticks, 6.25 seconds, the fire that began at 5 has burned for more than
        // two intervals, and the rat must still have full health.
        Assert.Same(rat, _world.Spawn(Rat));
        _world.Match.Ticks(60);
        Assert.Equal((LavaState.Fire, rat.MaxHealth), (river.State, rat.CurrentHealth));
    }

    /// <summary>
    /// Registers a river with the given cold phase and spawns it. The state runs from cold through
    /// warm to fire and back to cold.
    /// </summary>
    private LavaController SpawnRiver(float coldSeconds)
    {
        _world.Match.Register("River", river => river.AddComponent<LavaController>().LavaBiomeData = new LavaStateData
        {
            ColdTimeInSeconds = coldSeconds,
            WarmTimeInSeconds = 1,
            FireTimeInSeconds = 2,
            DamageIntervalInSeconds = 0.5f,
            DamagePerInterval = 70,
        });
        return _world.Match.Spawn<LavaController>("River");
    }

    private T Create<T>() where T : Component, new() => _world.Server.Run(static () => new SceneObject(typeof(T).Name).AddComponent<T>());

    /// <summary>
    /// Runs one tick after the trigger, which tests have to count in their timing. Leave runs none,
    /// so its effect must show at once.
    /// </summary>
    private void Enter(IBiomeTrigger feature)
    {
        _world.Server.Run(() => feature.OnBiomeEnter(_swimmer.SceneObject));
        _world.Match.Ticks(1);
    }

    private void Leave(IBiomeTrigger feature) => _world.Server.Run(() => feature.OnBiomeExit(_swimmer.SceneObject));

    private sealed class Ducks : Component, IWalkOnWater
    {
        public float WalkOnWaterSeconds { get; set; }
    }

    /// <summary>
    /// Lets its owner dive with one second of air; IgnoreUnderWater stays false, so the water takes
    /// effect on him.
    /// </summary>
    private sealed class Snorkel : Component, IWalkUnderWater
    {
        public float WalkUnderWaterSeconds => 1;

        public bool IgnoreUnderWater => false;
    }
}
