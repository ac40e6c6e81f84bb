/*
 * Measures processor time, garbage and device calls per frame in a large, crowded scene, with a
 * call counter in place of the graphics device. Run sets up the runtime, lets Build fill the
 * scene, and then moves the animals and the camera by hand before each frame. PlaceOf computes
 * positions from the frame number alone, so both rounds follow the same paths. The runtime must be
 * entered before Build, because Load looks up assets through the current runtime.
 */
using System.Diagnostics;
using System.Numerics;
using Benchmarks.Particles;
using Engine.Desktop;
using Engine.Physics;
using Engine.Rendering;
using Engine.Sculpting;
using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Benchmarks.Presentation;

/// <summary>
/// Frames of an arena of 300 by 300 units without the graphics device: 4,000 props, 600 items on the ground and 32 animals that run
/// everywhere.
/// </summary>
internal static class LargeArena
{
    private const float Side = 300;
    private const int Props = 4000;
    private const int PickUps = 600;
    private const int Animals = 32;
    private const int LiveParticles = 2000;
    private const int Frames = 3000;

    /// <summary>The camera's offset from the player's animal.</summary>
    private static readonly Vector3 Eye = new(0, 15, -11);

    /// <summary>
    /// The fixed seed gives the same arena in each run. Build draws from it in sequence, so an
    /// additional draw moves everything that is placed after it.
    /// </summary>
    private static readonly Random Dice = new(3);

    public static void Run()
    {
        ContentTypes.Include(typeof(PlayerRenderer).Assembly);
        using var runtime = new Runtime(new RuntimeOptions { Headless = false });
        using var scope = runtime.Enter();
        // Stands in for the device, so that draw calls are counted instead of executed. It is
        // reset in each round and printed at the end of it.
        var counter = new CallCounter();
        runtime.Set<IRenderDevice>(counter);
        runtime.Get<RenderSystem>().Settings.Quality = GraphicsQuality.Medium;
        DesktopCanvas.Install(runtime);
        ParticleSystemFactory.Setup();
        var runners = Build();
        var camera = new SceneObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.FieldOfView = 40;
        camera.Transform.Rotation = Rotation.FromEuler(52, 0, 0);
        using var process = Process.GetCurrentProcess();
        // The first round also pays for compilation and for caches that are still empty, so the
        // second shows the steady cost.
        for (var round = 0; round < 2; round++)
        {
            // Processor time, because time for other programs must not count.
            process.Refresh();
            var start = process.TotalProcessorTime;
            counter.Reset();
            var garbage = GC.GetAllocatedBytesForCurrentThread();
            for (var frame = 0; frame < Frames; frame++)
            {
                for (var i = 0; i < runners.Length; i++)
                {
                    // The place in the next frame gives the direction of travel, so that the
                    // animals face where they run.
                    var (place, next) = (PlaceOf(i, frame), PlaceOf(i, frame + 1));
                    runners[i].SetPose(place, Rotation.Yaw(Rotation.YawOf(next - place)));
                }

                // Set after the animals have moved and before the frame runs, so the camera does
                // not lag one frame behind the first animal.
                camera.Transform.Position = runners[0].Position + Eye;
                runtime.Frame(1 / 60.0);
            }

            process.Refresh();
            // Processor time covers all threads of the process, but the garbage only this thread.
            // The bytes are divided as integers, so fractions are dropped.
            Console.WriteLine($"{(process.TotalProcessorTime - start).TotalMilliseconds / Frames:0.000} ms a frame, {(GC.GetAllocatedBytesForCurrentThread() - garbage) / Frames} bytes of garbage, {counter}");
        }
    }

    private static Transform[] Build()
    {
        var ground = new SceneObject("Ground").AddComponent<MeshRenderer>();
        ground.Mesh = MeshShapes.Ground(Side, Side, 60);
        ground.SharedMaterials = [new Material("Ground")];
        ground.Shadows = ShadowCasting.Off;
        string[] props = ["Oak", "Birch", "Pine", "CherryTree", "Rock", "Boulder", "Mushroom", "Crate", "Barrel", "Stump", "Bush", "Log"];
        for (var i = 0; i < Props; i++)
        {
            var prop = Load<Model>(props[i % props.Length]).Create();
            prop.Transform.SetPose(AnyPlace(), Rotation.Yaw(Dice.NextSingle() * 360));
            // Half of the props get a collider. Because the list has twelve names, an even number,
            // these are always the same six models: Oak, Pine, Rock, Mushroom, Barrel and Bush.
            if (i % 2 == 0)
                prop.AddComponent<CapsuleCollider>().Radius = 0.5f;
        }

        string[] pickUps = ["WeaponBow", "WeaponGun", "WeaponBomb", "WeaponSpear", "ItemMedkit", "ItemVest", "ItemTreat"];
        for (var i = 0; i < PickUps; i++)
            Load<Model>(pickUps[i % pickUps.Length]).Create().Transform.Position = AnyPlace();

        ParticleBenchmark.AddSystems(LiveParticles);
        string[] animals = ["Lion", "Elephant", "Frog", "Crocodile", "Fox", "Penguin", "Rhino", "Owl"];
        var runners = new Transform[Animals];
        for (var i = 0; i < Animals; i++)
        {
            var runner = new SceneObject($"Player {i}");
            runner.Transform.Position = PlaceOf(i, 0);
            PlayerRenderer.Attach(runner, Load<Model>(animals[i % animals.Length])).Label.SetupPlayerStats(runner.Name, default, 4000);
            runners[i] = runner.Transform;
        }

        return runners;
    }

    /// <summary>The first eight animals run through the arena together, the others each in a different part of it.</summary>
    private static Vector3 PlaceOf(int runner, int frame)
    {
        // The small circle, with a radius of 3 to 5 units, takes 2π / 0.02, about 314 frames or
        // five seconds. The offset of 2.4 radians keeps neighbours apart.
        var (sin, cos) = MathF.SinCos(frame * 0.02f + runner * 2.4f);
        // The large circle is slow: 3,000 frames turn it by 2.1 radians. The first eight share its
        // angle, and the others start at an angle of their own.
        var (east, north) = MathF.SinCos(frame * 0.0007f + (runner < 8 ? 0 : runner));
        // The first eight circle at 100 units, the others at 32 (runner 8) to 124 (runner 31).
        // With the small circle that is at most 128, within the 150 units from the centre to the
        // edge.
        return new Vector3(sin, 0, cos) * (3 + runner % 3) + new Vector3(east, 0, north) * (runner < 8 ? 100 : runner * 4);
    }

    /// <summary>
    /// Each coordinate lies between -150 and 150, so the place is on the ground around the origin.
    /// </summary>
    private static Vector3 AnyPlace() => new((Dice.NextSingle() - 0.5f) * Side, 0, (Dice.NextSingle() - 0.5f) * Side);

    private static T Load<T>(string name) where T : EngineObject => Runtime.Current.Get<AssetDatabase>().Load<T>(name)!;
}
