/*
 * Checks the shrinking circle of fire at three levels. RedZoneCourse is stepped alone, tick by
 * tick, to check radius and centre as plain numbers; WayToSafety is asked for paths on small
 * navigation meshes built by hand; and whole matches show that clients agree on the circle and
 * that players outside it lose health. A course keeps state between calls of Step, so the tests
 * step it forward in tick order. RadiusAt and At are the shared ways to read a circle, from a
 * course and from one side of a networked match.
 */
using System.Numerics;
using Engine.Navigation;
using Engine.Network;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Tests.Flow;

namespace Game.Match.Tests.Arena;

public sealed class RedZoneTests
{
    /// <summary>
    /// With the default data the radius is 396 until about tick 600, 40 at tick 4000 and 0 from
    /// tick 6600 on. Each case jumps to its tick with a single Step, so the radius must not depend
    /// on having visited the ticks between. Before the first Step it is larger than any later
    /// radius.
    /// </summary>
    [Theory]
    [InlineData(0, 396)]
    [InlineData(599, 396)]
    [InlineData(4000, 40)]
    [InlineData(6600, 0)]
    [InlineData(9000, 0)]
    public void The_radius_follows_its_phases(int tick, float radius)
    {
        var course = new RedZoneCourse(new RedZoneData(), Vector3.Zero, [], wanders: false);
        Assert.True(course.Radius > 396);
        course.Step(tick);
        Assert.Equal(radius, course.Radius, 0.01f);
    }

    /// <summary>
    /// Each comparison sets the first 100 ticks of a phase against its last 100: 600 to 700 against
    /// 3900 to 4000, then 4000 to 4100 against 6500 to 6600. The array is filled in tick order
    /// because all readings come from the same course.
    /// </summary>
    [Fact]
    public void Each_phase_closes_fast_at_first_and_never_opens()
    {
        var course = new RedZoneCourse(new RedZoneData(), Vector3.Zero, [], wanders: false);
        var radii = Enumerable.Range(0, 6700).Select(tick => RadiusAt(course, tick)).ToArray();
        Assert.All(radii.Zip(radii.Skip(1)), static pair => Assert.True(pair.Second <= pair.First));
        Assert.True(radii[600] - radii[700] > radii[3900] - radii[4000]);
        Assert.True(radii[4000] - radii[4100] > radii[6500] - radii[6600]);
    }

    [Fact]
    public void A_zone_that_never_shrinks_keeps_its_radius()
    {
        // Equal radii leave nothing to interpolate, so even a tick in the middle of the second
        // phase must give exactly 54, without a rounding tolerance.
        var data = new RedZoneData { InitialRadius = 54, Phase2Radius = 54, FinalRadius = 54 };
        Assert.Equal(54, RadiusAt(new RedZoneCourse(data, Vector3.Zero, [], wanders: false), 5000));
    }

    /// <summary>The hint's way out of the fire must not end at a wall.</summary>
    [Fact]
    public void Whoever_flees_from_the_fire_is_led_around_a_house()
    {
        // The house covers X from -4 to 4 and Z from -2 to 2, right across the straight way to the
        // centre. The mesh takes its obstacles from the physics world, so the house and one frame
        // come before it is built.
        using var runtime = new Runtime();
        using var scope = runtime.Enter();
        var house = new SceneObject("House");
        house.AddComponent<BoxCollider>().Size = new Vector3(8, 4, 4);
        runtime.Frame(1 / 60.0);
        var ground = new NavigationMeshBuilder();
        ground.AddGround(new Vector2(-20), new Vector2(20));
        ground.AddColliders(runtime.Get<PhysicsWorld>());
        runtime.Get<NavigationSystem>().Mesh = ground.Build();

        var (player, center) = (new Vector3(1, 0, -10), new Vector3(0, 0, 15));
        // The player is about 25 units from the centre. At a radius of 60 he needs no hint, but at
        // 30 he already does, although he is still about 5 units inside the circle.
        Assert.False(WayToSafety.IsNeeded(player, center, radius: 60));
        Assert.True(WayToSafety.IsNeeded(player, center, radius: 30));
        var corners = runtime.Get<WayToSafety>().Find(player, center);
        // Starting at X = 1, the eastern end of the house is the nearer one. Both corners must lie
        // just beyond it, and in walking order.
        Assert.InRange(corners[0].X, 4, 6);
        Assert.InRange(corners[1].X, 4, 6);
        Assert.True(corners[0].Z < corners[1].Z);
    }

    /// <summary>
    /// Five cubes turned by 18 degrees each make a nearly round rock, whose 20 corners are less
    /// than one unit apart. A plain path would bend at several of them in a row, so the demand for
    /// 3 units between the first two points shows that such tiny bends are not passed on as
    /// separate goals.
    /// </summary>
    [Fact]
    public void The_way_out_of_the_fire_does_not_end_at_the_first_corner_of_a_rock()
    {
        using var runtime = new Runtime();
        using var scope = runtime.Enter();
        for (var turn = 0; turn < 90; turn += 18)
            new SceneObject("Rock") { Transform = { Rotation = Rotation.Yaw(turn) } }.AddComponent<BoxCollider>().Size = new Vector3(4);

        runtime.Frame(1 / 60.0);
        var ground = new NavigationMeshBuilder();
        ground.AddGround(new Vector2(-20), new Vector2(20));
        ground.AddColliders(runtime.Get<PhysicsWorld>());
        runtime.Get<NavigationSystem>().Mesh = ground.Build();

        var corners = runtime.Get<WayToSafety>().Find(new Vector3(0.2f, 0, -6), new Vector3(0, 0, 15));
        Assert.True(Vector3.Distance(corners[0], corners[1]) >= 3);
    }

    /// <summary>The straight way follows a river, in which players are slower than the fire.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(-6)]
    public void Whoever_flees_from_the_fire_is_led_out_of_the_water(float x)
    {
        // The river covers X from -3 to 3 and ends at Z = 20. The first point has to be on a bank,
        // and the second must not lead back into the water. A player who starts in the middle is 3
        // units from either bank, so a first point within 4 means that he leaves by nearly the
        // shortest way; the case at X = -6 starts on land and is exempt from that.
        using var runtime = new Runtime();
        using var scope = runtime.Enter();
        var ground = new NavigationMeshBuilder();
        ground.AddGround(new Vector2(-20, -40), new Vector2(20, 40));
        ground.AddZone([new(-3, -40), new(3, -40), new(3, 20), new(-3, 20)], 1);
        runtime.Get<NavigationSystem>().Mesh = ground.Build();

        var player = new Vector3(x, 0, -20);
        var corners = runtime.Get<WayToSafety>().Find(player, new Vector3(1, 0, 30));
        Assert.InRange(MathF.Abs(corners[0].X), 2.99f, 7);
        Assert.True(MathF.Abs(corners[1].X) > 2.99f || corners[1].Z >= 20);
        Assert.True(Vector3.Distance(player, corners[0]) < 4 || x < -3);
    }

    /// <summary>
    /// A circle lies within an older one if the distance of the centres plus the new radius does
    /// not exceed the old radius. This is checked at every tick, with a small allowance for
    /// rounding. The first comparison passes because the old radius starts at float.MaxValue.
    /// </summary>
    [Fact]
    public void The_circle_stays_within_its_old_self_while_its_centre_wanders()
    {
        List<Vector3> places = [new(90, 0, 0), new(0, 0, 300), new(60, 0, 40), new(20, 0, 70)];
        var course = new RedZoneCourse(new RedZoneData { PercentToStartChangingPosition = 0.05f }, Vector3.Zero, places, wanders: true);
        var (center, radius) = (Vector3.Zero, float.MaxValue);
        RedZoneCourse? foreseen = null;
        for (var tick = 0; tick < 6700; tick++)
        {
            // The forecast is taken once, before the step of the same tick, and 5200 ticks further
            // on is the end of the loop. The course then goes on step by step and must arrive at
            // the same circle, so looking ahead must neither disturb it nor differ from it.
            foreseen = tick == 1500 ? course.Foresee(tick, 5200) : foreseen;
            course.Step(tick);
            Assert.True(Vector3.Distance(center, course.Center) + course.Radius <= radius + 0.001f);
            (center, radius) = (course.Center, course.Radius);
        }

        // The place at Z = 300 is too far away to attract the circle.
        Assert.InRange(center.Z, 1, 70);
        Assert.Equal((center, radius), (foreseen!.Center, foreseen.Radius));
    }

    /// <summary>
    /// The server places a zone that starts five ticks later; until then its radius is 1,000,000.
    /// One client is there from the beginning and others join while the circle shrinks or stands
    /// still. Circles are compared exactly and at the same tick, as a late client has to arrive at
    /// the same numbers and not just near them.
    /// </summary>
    [Fact]
    public void Everybody_sees_the_same_circle_however_late_he_comes()
    {
        using var world = new MatchWorld(clients: 1, new NetworkConditions { Delay = 0.04 }, rules: static ruleset =>
        {
            ruleset.RedZoneData = new RedZoneData { Phase1DurationSeconds = 1, Phase2DurationSeconds = 15, TotalDurationSeconds = 20, PercentToStartChangingPosition = 0 };
            ruleset.RedZonePoints = SceneObject.CreateTemplate("Places");
            for (var place = 0; place < 9; place++)
                SceneObject.CreateTemplate("Place", ruleset.RedZonePoints).Transform.Position = new Vector3(place * 9 - 40, 0, place * place);
        }, prepare: static side => side.Register(Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("RedZoneController")!));
        var zone = world.Server.Run(() =>
        {
            var made = world.Server.Instantiate("RedZoneController", Vector3.Zero).GetComponent<RedZoneController>()!;
            made.SetupServer(new Vector3(5, 0, 7), GameCore.Tick + 5, changePosition: true);
            world.Server.NetworkServer.Spawn(made.SceneObject);
            return made;
        });
        Assert.Equal(1_000_000, zone.Radius);

        world.Ticks(150);
        world.AddClient();
        world.Ticks(100);
        // The centre must have moved and the radius must be between its limits, or else equal
        // circles on all sides would prove little.
        var circle = At(world.Server, zone, world.Server.Tick);
        Assert.NotEqual(new Vector3(5, 0, 7), circle.Center);
        Assert.InRange(circle.Radius, 1, 395);
        Assert.All(world.Clients, client => Assert.Equal(circle, At(client, zone, world.Server.Tick)));

        // The zone stands still while another client joins, and then goes on.
        world.Server.Run(() =>
        {
            Runtime.Current.Get<ServerDefines>().CheatsEnabled = true;
            zone.ToggleRedZone();
        });
        circle = At(world.Server, zone, world.Server.Tick);
        world.Ticks(60);
        world.AddClient();
        world.Ticks(20);
        Assert.Equal(circle, At(world.Server, zone, world.Server.Tick));
        Assert.Equal(circle, At(world.Clients[^1], zone, world.Server.Tick));

        // After the second toggle the circle must shrink by at least 1 within 40 ticks, for the
        // client that joined during the pause as well.
        world.Server.Run(zone.ToggleRedZone);
        world.Ticks(40);
        var later = At(world.Server, zone, world.Server.Tick);
        Assert.InRange(later.Radius, 1, circle.Radius - 1);
        Assert.All(world.Clients, client => Assert.Equal(later, At(client, zone, world.Server.Tick)));
    }

    /// <summary>
    /// The running zone follows changes to the ruleset's data, so a radius of 0 puts the player
    /// outside without moving him. The first 0.2 seconds cost nothing, but within the next second
    /// at least four hits of StartDamage must land. With the radius back at 396, losses must stop
    /// after at most 0.1 seconds.
    /// </summary>
    [Fact]
    public void Whoever_stays_outside_burns_until_he_is_back()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        var health = ann.Own!.GetComponent<HealthController>()!;
        var data = match.ServerSide.Core.CurrentRuleset.RedZoneData!;
        var before = health.CurrentHealth;
        match.Wait(1);
        Assert.Equal(before, health.CurrentHealth);

        data.InitialRadius = 0;
        match.Wait(0.2);
        Assert.Equal(before, health.CurrentHealth);
        match.Wait(1);
        var lost = before - health.CurrentHealth;
        Assert.True(lost >= 4 * data.StartDamage);
        Assert.Equal(ChangeHealthOrigin.DamageRedZone, health.LastChangeHealthOrigin);

        data.InitialRadius = 396;
        match.Wait(0.1);
        var after = health.CurrentHealth;
        match.Wait(1);
        Assert.Equal(after, health.CurrentHealth);
    }

    /// <summary>With strong fire from the beginning, players who land far out would never reach the safe circle.</summary>
    [Fact]
    public void The_fire_is_mild_for_long_and_hot_at_the_end()
    {
        // The radius is 0 from the start, so the player is always outside, and invincibility keeps
        // him alive between the two measurements. ResetRedZone comes after the new values, so that
        // the 10 seconds begin with them. A straight rise from 0 to 40 would give 20 at half time;
        // 10 to 14 shows that damage grows slowly at first, and after 11 seconds it is at its full
        // 40.
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        var health = ann.Own!.GetComponent<HealthController>()!;
        var data = match.ServerSide.Core.CurrentRuleset.RedZoneData!;
        match.ServerSide.Run(() =>
        {
            (data.InitialRadius, data.StartDamage, data.EndDamage, data.TotalDurationSeconds, data.DistanceStartDamageIncrease) = (0, 0, 40, 10, 1000);
            GameCore.Instance!.RedZoneHolder.Behaviour!.ResetRedZone();
            health.SetInvincible(true);
        });
        Assert.InRange(HitAfter(5), 10, 14);
        Assert.Equal(40, HitAfter(6));

        // Measures a single hit: invincibility is lifted, health is polled every 0.05 seconds for
        // up to a second, and the first loss ends the polling. Without any hit the result is 0.
        int HitAfter(double seconds)
        {
            match.Wait(seconds);
            match.ServerSide.Run(() => health.SetInvincible(false));
            var before = health.CurrentHealth;
            for (var ticks = 0; ticks < 20 && health.CurrentHealth == before; ticks++)
                match.Wait(0.05);

            match.ServerSide.Run(() => health.SetInvincible(true));
            return before - health.CurrentHealth;
        }
    }

    private static float RadiusAt(RedZoneCourse course, int tick)
    {
        course.Step(tick);
        return course.Radius;
    }

    /// <summary>The circle that one side of the match has at a tick.</summary>
    private static (Vector3 Center, float Radius) At(MatchSide side, RedZoneController zone, int tick) => side.Run(() =>
    {
        // Circles from different ticks cannot be compared, so a side whose clock differs from the
        // expected tick fails here. Find then gives this side's own copy of the zone.
        Assert.Equal(tick, GameCore.Tick);
        var own = side.Find(zone);
        return (own.Position, own.Radius);
    });
}
