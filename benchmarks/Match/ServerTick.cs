/*
 * Measures the cost of a server's tick in a match that runs together with its clients in one
 * process. Run builds the match with BuildArena as its arena, scatters items with PlacePickUps,
 * and then replaces the world's frame runner with one that times only the server's side. The loop
 * steers players at random and advances the world tick by tick, while the runner and a handler on
 * one client's transport add to shared counters. Fixed seeds for the steering, the items and the
 * arena keep runs comparable.
 */
using System.Diagnostics;
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Drops;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests;
using Game.Match.Visibility;

namespace Benchmarks.Match;

/// <summary>A server's tick with 20 running players, 400 items on the ground, 1,500 obstacles and 100 bushes.</summary>
internal static class ServerTick
{
    private const int Players = 20;
    private const int PickUps = 400;
    private const int Obstacles = 1500;
    private const int Bushes = 100;
    private const float BushSize = 10;
    private const int Ticks = 2000;
    private const float ArenaSize = 200;

    public static void Run()
    {
        using var match = new Game.Match.Tests.Movement.MovementMatch(Players, arena: BuildArena);
        PlacePickUps(match.World);
        var random = new RandomSource(3);
        var server = match.World.Server;
        var watch = new Stopwatch();
        var slowest = TimeSpan.Zero;
        long garbage = 0;
        long received = 0;
        // Counts the data for the first client only, so the printed figure is the traffic of one
        // player and not of the server.
        match.World.Clients[0].Runtime.Find<ITransport>()!.OnClientDataReceived += (_, data) => received += data.Count;
        match.World.RunFrame = (side, seconds) =>
        {
            if (side != server)
            {
                side.Runtime.Frame(seconds);
                return;
            }

            // The stopwatch runs on over all frames of a round, so the time of a single frame is
            // the difference from this reading. The allocation counter covers only the current
            // thread; garbage made on other threads does not appear in the result.
            var before = (watch.Elapsed, GC.GetAllocatedBytesForCurrentThread());
            watch.Start();
            side.Runtime.Frame(seconds);
            watch.Stop();
            garbage += GC.GetAllocatedBytesForCurrentThread() - before.Item2;
            slowest = TimeSpan.FromTicks(Math.Max(slowest.Ticks, (watch.Elapsed - before.Elapsed).Ticks));
        };

        // The counters are cleared at the start of each round and printed only after the last. The
        // first 2,000 ticks therefore just warm up the code, and the second 2,000 are the result.
        for (var round = 0; round < 2; round++)
        {
            watch.Reset();
            (slowest, garbage, received) = (TimeSpan.Zero, 0, 0);
            for (var tick = 0; tick < Ticks; tick++)
            {
                for (var player = 0; player < Players; player++)
                {
                    // Each player turns with a chance of 1 in 12 per tick, so keeps a direction
                    // for 12 ticks on average.
                    if (random.Next(12) != 0)
                        continue;

                    var (sin, cos) = MathF.SinCos(random.Next(360) * (MathF.PI / 180));
                    match.Steer(player, new Vector2(cos, sin));
                }

                match.World.Ticks(1);
            }
        }

        Console.WriteLine($"{watch.Elapsed.TotalMilliseconds / Ticks:0.000} ms a tick, the slowest {slowest.TotalMilliseconds:0.000} ms, {garbage / Ticks} bytes of garbage a tick");
        // Multiplies before the integer division, so that the fraction is lost only once, at the
        // end.
        Console.WriteLine($"one client receives {received * GameConstants.TicksPerSecond / Ticks} bytes a second");
    }

    private static void PlacePickUps(MatchWorld world)
    {
        world.Register("DroppableController");
        var random = new Random(5);
        for (var i = 0; i < PickUps; i++)
        {
            var place = new Vector3((random.NextSingle() - 0.5f) * ArenaSize, 0, (random.NextSingle() - 0.5f) * ArenaSize);
            var placed = world.Spawn<DroppableController>("DroppableController", position: place);
            world.Server.Run(() => placed.SetSkillProfile(Runtime.Current.Get<AssetDatabase>().Load<SkillObject>("Bow")!.GetSkillProfile(SkillRarity.Rare)!, DropOrigin.Death, 0));
        }
    }

    private static void BuildArena()
    {
        var random = new Random(7);
        for (var i = 0; i < Obstacles; i++)
        {
            var thing = new SceneObject("Thing")
            {
                Layer = Runtime.Current.Get<LayerNames>().Find("Obstacle"),
                Transform =
                {
                    Position = new Vector3((random.NextSingle() - 0.5f) * ArenaSize, 0, (random.NextSingle() - 0.5f) * ArenaSize),
                    Rotation = Rotation.Yaw(random.NextSingle() * 360),
                },
            };
            if (i % 3 == 0)
                thing.AddComponent<CapsuleCollider>().Radius = 0.3f + random.NextSingle() * 0.5f;
            else
                thing.AddComponent<BoxCollider>().Size = new Vector3(1 + random.NextSingle() * 3, 4, 1);
        }

        var hiding = new VisibilityConfig { Type = VisibilityType.Grass, IsVisibleByRadius = true, SetVisibleAfterAction = true };
        for (var i = 0; i < Bushes; i++)
        {
            // Ten columns and ten rows at -90, -70 and so on to 90: bush 0 stands at (-90, -90),
            // bush 99 at (90, 90). With a width of 10, open strips of 10 remain between them.
            var bush = new SceneObject("Bush") { Transform = { Position = new Vector3((i % 10 * 2 - 9) * BushSize, 1, (i / 10 * 2 - 9) * BushSize) } };
            var volume = bush.AddComponent<BoxCollider>();
            (volume.Size, volume.IsTrigger) = (new Vector3(BushSize, 4, BushSize), true);
            bush.AddComponent<VisibilityInjectorController>().Configuration = hiding;
        }
    }
}
