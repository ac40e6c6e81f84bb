/*
 * Exercises what players see of bombs and arrows: pooled renderers that have to reappear, ground
 * marks that have to last or stop at a wall, and the hops of a bomb. Four tests run in a
 * MatchWorld with a host and no clients, and there a SceneObjectFactory built by the test makes
 * the renderer under test. The other two spawn a networked object on the server and inspect the
 * copy on a client's side. Scene objects are mostly touched inside Run of the side that owns them,
 * and time is advanced with Ticks or Wait between setup and check.
 */
using System.Numerics;
using Engine.Physics;
using Engine.Rendering;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Tests.Health;
using Game.Match.Weapons;
using Game.Platform.Assets;

namespace Game.Match.Tests.Weapons;

public sealed partial class ShotLookTests
{
    [Fact]
    public void A_bomb_from_the_pool_shows_again_after_it_went_off()
    {
        using var world = new MatchWorld(clients: 0, host: true);
        world.Server.Run(() =>
        {
            var factory = new SceneObjectFactory(world.Server.Bundle, GameCore.Config);
            // With room for one bomb, the second Throw can return the same instance only if
            // Destroy really put it back.
            factory.LoadRenderObjectPool(new GamePoolConfig { TimeBombRendererCapacity = 1 });
            var bomb = Throw(factory);
            bomb.Strike(isUnique: false);
            // Children with a PooledParticleSystem are exempt, so particles may still be active
            // after the strike while the other parts must be switched off.
            Assert.DoesNotContain(bomb.Transform.Children, static part => part.SceneObject.ActiveSelf && !part.SceneObject.GetComponent<PooledParticleSystem>().Exists());

            // The name must match the one Throw asks for, or the bomb would not return to the pool
            // that Throw draws from.
            factory.Destroy("TimeBombRenderer", bomb);
            Assert.Same(bomb, Throw(factory));
            // Throw has called Setup again by now, which must undo what Strike switched off.
            // ActiveInHierarchy also fails if a parent is still inactive.
            Assert.All(bomb.Transform.Children, static part => Assert.True(part.SceneObject.ActiveInHierarchy));
            return bomb;
        });
    }

    [Fact]
    public void Players_see_whom_a_shot_has_hit_even_if_they_receive_both_at_once()
    {
        using var world = new HealthWorld(clients: 1);
        world.Match.Register("ProjectileController");
        var (thrower, victim) = (world.Spawn(), world.SpawnCharacter(new Vector3(0, 0, 6)));
        var client = world.Match.Clients[0];
        world.Team(1, thrower);
        world.Match.Ticks(20);
        // The Onlooker goes onto the client's own copy of the victim, and before the shot exists,
        // so that it cannot miss the hit.
        var struck = client.Run(() => client.Find(victim).AddComponent<Onlooker>());
        world.Server.Run(() =>
        {
            var shot = GameCore.Instance!.SceneObjectFactory.Instantiate<ProjectileController>(Vector3.Zero, Quaternion.Identity);
            // Vector2.UnitY is the world's Z axis here, so the shot flies from the origin towards
            // the victim at z = 6.
            shot.SetupProjectile(new ProjectileProperties(
                thrower.NetId, 1, GameCore.Tick, 10, 0.3f, 20, 12, 0, Vector2.UnitY, default, SkillCategory.Bow, SkillSubCategory.None, false, [], [], SkillRarity.Common, -1));
            ServerSpawnController.SpawnObject(shot.SceneObject);
        });
        // The client hangs after the spawn but before the ticks in which the server lets the shot
        // strike, so it has to take in the shot and its hit together.
        world.Match.Hang(client, 1);
        world.Match.Ticks(2);
        // Checked first to show that the server did count a hit; a failure in the next line then
        // concerns the client alone.
        Assert.True(victim.CurrentHealth < victim.MaxHealth);
        Assert.True(struck.SawHit);
    }

    /// <summary>Without the mark, players would not know what hurts them, since the archer may be far away.</summary>
    [Fact]
    public void Ground_on_which_arrows_rain_stays_marked_until_the_last_has_come()
    {
        using var world = new MatchWorld(clients: 0, host: true);
        var rain = world.Server.Run(() =>
        {
            var factory = new SceneObjectFactory(world.Server.Bundle, GameCore.Config);
            var made = factory.Instantiate<ThrownRenderer>("ArrowRainRenderer");
            // The impact is due one tick after the start, so a mark that lasted only until the
            // impact would be gone at the first check.
            made.Setup(Vector2.Zero, Vector2.One, Vector2.One, radius: 3, GameCore.Tick, GameCore.Tick + 1, damage: 100, isFriendly: false);
            made.Strike(isUnique: false, seconds: 1);
            return made;
        });
        // The second given to Strike is still running after 16 ticks and over after 24, so the two
        // checks enclose the moment at which the mark goes.
        world.Ticks(16);
        Assert.Single(rain.GetComponentsInChildren<GroundHint>());
        world.Ticks(8);
        Assert.Empty(rain.GetComponentsInChildren<GroundHint>());
    }

    /// <summary>The blast does not reach players behind a wall, so the ground there must not look deadly.</summary>
    [Fact]
    public void The_circle_around_a_bomb_ends_at_a_wall()
    {
        using var match = OpenMatch.Dedicated();
        var ann = match.Join("Ann");
        match.WaitForStart();
        ann.Side.Run(static () =>
        {
            var wall = new SceneObject("Wall") { Layer = Runtime.Current.Get<LayerNames>().Find("Obstacle") };
            // The box is 2 wide around x = 2, so it covers x from 1 to 3 and its near face is at x
            // = 1. It is built on Ann's side, where the circle is drawn and measured.
            wall.Transform.Position = new Vector3(2, 0, 0);
            wall.AddComponent<BoxCollider>().Size = new Vector3(2, 4, 16);
        });
        match.ServerSide.Run(() =>
        {
            var bomb = GameCore.Instance!.SceneObjectFactory.Instantiate<TimeBombInflictDamageController>(Vector3.Zero, Quaternion.Identity);
            // The bomb goes off 40 ticks from now, so it still lies there when the circle is read
            // half a second later.
            bomb.SetupTimeBombDamage(new TimeBombProperties(ann.Own!.NetId, GameCore.Tick, GameCore.Tick + 40, 3, 100, Vector2.Zero, Vector2.Zero, 1, 1, IsCluster: false, IsCritical: false, null, null), knockBack: 0);
            ServerSpawnController.SpawnObject(bomb.SceneObject);
        });
        match.Wait(0.5);
        var circle = ann.Side.Run(static () => Runtime.Current.Scenes.FindFirst<ThrownRenderer>()!.GetComponentInChildren<GroundHint>()!.Mesh!.Bounds);
        // On the open side the circle keeps its full radius and reaches -3; towards the wall it
        // stops at the near face, 2 - 2 / 2 = 1.
        Assert.Equal((-3, 1), (circle.Min.X, circle.Max.X));
    }

    [Fact]
    public void A_bomb_hops_on_towards_its_target_in_ever_lower_arcs()
    {
        using var world = new MatchWorld(clients: 0, host: true);
        var factory = world.Server.Run(() => new SceneObjectFactory(world.Server.Bundle, GameCore.Config));
        var (thrown, heard) = world.Server.Run(() =>
        {
            factory.LoadRenderObjectPool(new GamePoolConfig { TimeBombRendererCapacity = 1 });
            var parent = new SceneObject("Bomb");
            // The listener sits on the parent of the renderer, so its list fills only if the
            // renderer reports its bounces to the object that carries it.
            var listener = parent.AddComponent<BounceListener>();
            var bomb = factory.Instantiate<ThrownRenderer>("TimeBombRenderer", parent.Transform);
            bomb.Setup(Vector2.Zero, new Vector2(10, 0), new Vector2(10, 0), radius: 3, GameCore.Tick, GameCore.Tick + 40, damage: 100, isFriendly: false);
            // Numbers hands out the listener's own list, not a copy, so heard keeps growing while
            // the ticks below run.
            return (bomb.Transform.Children.First(static part => part.Name == "Body"), listener.Numbers);
        });

        var peaks = new float[4];
        // Starting at -1 lets the first sample at x = 0 count as progress. From then on each tick
        // must bring the body forward, except beyond 9.9, where it may come to rest.
        for (var last = -1f; last < 9.99f;)
        {
            world.Ticks(1);
            var place = thrown.Position;
            Assert.True(place.X > last || place.X > 9.9f, $"It stood still at {last}.");
            last = place.X;
            // The number of bounces so far is the index of the current arc: 0 before the first
            // bounce, 2 after the second. A fourth bounce would run past the array and fail the
            // test.
            peaks[heard.Count] = MathF.Max(peaks[heard.Count], place.Y);
        }

        Assert.Equal([0, 1, 2], heard);
        // The first arc must be more than twice as high as the second, and the third lower still
        // but off the ground. What follows the last bounce is not compared.
        Assert.True(peaks[0] > 2 * peaks[1] && peaks[1] > peaks[2] && peaks[2] > 0, string.Join(' ', peaks));
    }

    [Fact]
    public void An_arrow_from_the_pool_flies_again_after_it_hit()
    {
        using var world = new MatchWorld(clients: 0, host: true);
        var flying = world.Server.Run(static () => new SceneObject("Flying"));
        var factory = world.Server.Run(static () => new SceneObjectFactory(new ContentAssets(), GameCore.Config));
        world.Server.Run(() => factory.CreatePool<ProjectileRenderer>("BowProjectile", 1));
        var arrow = Shoot();
        Assert.True(IsSeen());
        world.Server.Run(arrow.Hide);
        Assert.False(IsSeen());

        world.Server.Run(() => factory.Destroy("BowProjectile", arrow));
        Assert.Same(arrow, Shoot());
        Assert.True(IsSeen());

        // Moves the parent after Setup and lets a tick pass, so the renderer is checked in flight.
        // The parent stays at x = 3, so the second call sets the arrow up there.
        ProjectileRenderer Shoot()
        {
            var shot = world.Server.Run(() => factory.Instantiate<ProjectileRenderer>("BowProjectile", flying.Transform));
            world.Server.Run(() => shot.Setup(Vector2.Zero, Vector2.UnitX));
            flying.Transform.Position = new Vector3(3, 0, 0);
            world.Ticks(1);
            return shot;
        }

        // Works because Hide takes the mesh renderers out of what GetComponentsInChildren finds.
        // It reads arrow, so it can be called only after the first shot.
        bool IsSeen() => arrow.GetComponentsInChildren<MeshRenderer>().Length > 0;
    }

    /// <summary>
    /// Call it inside the server's Run and after the pool has been loaded, because it asks the
    /// factory for the pooled name. Setup runs on each call, also for a bomb that was used before.
    /// </summary>
    private static ThrownRenderer Throw(SceneObjectFactory factory)
    {
        var bomb = factory.Instantiate<ThrownRenderer>("TimeBombRenderer");
        bomb.Setup(Vector2.Zero, Vector2.One, Vector2.One, radius: 3, spawnTick: 0, impactTick: 20, damage: 100, isFriendly: false);
        return bomb;
    }

    private sealed partial class BounceListener : Component, ITimeBomb
    {
        public List<int> Numbers { get; } = [];

        public void OnExplode()
        {
        }

        /// <summary>
        /// Keeps the numbers in the order of the calls, so the list shows both how many bounces
        /// there were and whether they came in sequence.
        /// </summary>
        public void OnBounce(int number, bool isOnWater) => Numbers.Add(number);
    }
}
