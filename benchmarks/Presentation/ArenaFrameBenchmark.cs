/*
 * Measures a frame of a match in which everything but the graphics device does its work. Setup
 * loads the scene and the controls, adds props, particle systems and animals, and runs frames
 * until pools and lists have grown. Frame then moves each animal along its circle, updates the
 * clock on screen and runs the engine for a sixtieth of a second. Count runs the same frames
 * without the benchmark library and prints time, garbage and the draw calls that CallCounter
 * gathered.
 */
using System.Diagnostics;
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Benchmarks.Particles;
using Engine.Desktop;
using Engine.Rendering;
using Engine.Sculpting;
using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Screens.Hud;

namespace Benchmarks.Presentation;

/// <summary>
/// A whole frame of a match without the graphics device: 32 running animals with name tags, 2,000 props, 3,000 particles and the controls.
/// </summary>
[MemoryDiagnoser]
public class ArenaFrameBenchmark
{
    private const int Animals = 32;
    private const int Props = 2000;
    private const int LiveParticles = 3000;

    private readonly List<PlayerRenderer> _runners = [];
    private readonly CallCounter _device = new();
    private Runtime _runtime = null!;
    private GameplayView _view = null!;
    private int _frame;

    [GlobalSetup]
    public void Setup()
    {
        ContentTypes.Include(typeof(GameplayView).Assembly);
        _runtime = new Runtime(new RuntimeOptions { Headless = false });
        using var scope = _runtime.Enter();
        // Must be set before the first frame runs, since the counter takes the place of a real
        // graphics device.
        _runtime.Set<IRenderDevice>(_device);
        _runtime.Get<RenderSystem>().Settings.Quality = GraphicsQuality.Medium;
        DesktopCanvas.Install(_runtime);
        var loading = _runtime.Scenes.Load("Island");
        // Loading advances with the frames, so they run until it is done, with a time step of 0 to
        // let no game time pass.
        while (!loading.IsDone)
            _runtime.Frame(0);

        ParticleSystemFactory.Setup();
        _view = Load<SceneObject>("GameplayView").Instantiate().GetComponentInChildren<GameplayView>()!;
        _view.ShowHealth(3200, 4000, level: 1);
        AddProps();
        ParticleBenchmark.AddSystems(LiveParticles);
        string[] models = ["Lion", "Elephant", "Frog", "Crocodile", "Fox", "Penguin", "Rhino", "Owl"];
        for (var i = 0; i < Animals; i++)
        {
            var runner = new SceneObject($"Player {i}");
            runner.Transform.Position = PlaceOf(i, 0);
            var animal = PlayerRenderer.Attach(runner, Load<Model>(models[i % models.Length]));
            animal.SetPlayerColors(new PlayerSide(IsHolder: i == 0));
            animal.Label.SetupPlayerStats(runner.Name, default, 4000);
            animal.Label.SetupHealthBar(3000, 4000, 4000, shield: 0, atOnce: true);
            animal.StartWalk();
            _runners.Add(animal);
            // Only the first animal is the local player, whom the camera follows.
            if (i > 0)
                continue;

            animal.SetLocalPlayer(true);
            _view.CameraController.SetMainPlayerTransform(animal.Transform, canChanceYPosition: false);
        }

        // Lets pools, lists and particles grow to their final size.
        for (var i = 0; i < 400; i++)
            Frame();
    }

    [GlobalCleanup]
    public void Cleanup() => _runtime.Dispose();

    [Benchmark]
    public void Frame()
    {
        // Setup left its scope when it returned, so each frame enters the runtime again.
        using var scope = _runtime.Enter();
        _frame++;
        for (var i = 0; i < _runners.Count; i++)
        {
            // The heading comes from the step to the next frame's place, so an animal faces the
            // way it runs.
            var (place, next) = (PlaceOf(i, _frame), PlaceOf(i, _frame + 1));
            // Moves the parent, because the renderer sits on an object of its own below the
            // runner. SetPose sets place and rotation together.
            _runners[i].Transform.Parent!.SetPose(place, Rotation.Yaw(Rotation.YawOf(next - place)));
            _runners[i].UpdateOutsideMatch();
        }

        // The integer division shows whole seconds: frame 150 gives 2.
        _view.TopBar.SetTime(_frame / 60);
        _runtime.Frame(1 / 60.0);
    }

    /// <summary>Prints the number of draw calls, and the cost of a frame before the graphics device.</summary>
    public static void Count()
    {
        const int frames = 4000;
        var arena = new ArenaFrameBenchmark();
        arena.Setup();
        // Drops what the frames of Setup counted, so the averages cover just the frames below.
        arena._device.Reset();

        // Processor time, because time for other programs must not count.
        using var process = Process.GetCurrentProcess();
        // The time covers all threads of the process, but the bytes only this thread, so garbage
        // made on worker threads isn't in the result.
        var (start, garbage) = (process.TotalProcessorTime, GC.GetAllocatedBytesForCurrentThread());
        for (var i = 0; i < frames; i++)
            arena.Frame();

        // Process keeps the values it has read, so without this the end time could equal the start
        // time.
        process.Refresh();
        Console.WriteLine($"{(process.TotalProcessorTime - start).TotalMilliseconds / frames:0.000} ms a frame, {(GC.GetAllocatedBytesForCurrentThread() - garbage) / frames} bytes of garbage, {arena._device}");
        arena.Cleanup();
    }

    private static T Load<T>(string name) where T : EngineObject => Runtime.Current.Get<AssetDatabase>().Load<T>(name)!;

    /// <summary>Lets each animal run in a circle near the camera.</summary>
    private static Vector3 PlaceOf(int runner, int frame)
    {
        // A circle takes about 314 frames at 0.02 radians a frame. The 2.4 radians between
        // neighbours, about 137 degrees, spread the animals around their circles.
        var (sin, cos) = MathF.SinCos(frame * 0.02f + runner * 2.4f);
        // The radius runs from 3 to 8 units and the center from -4 to 4 along X. Runner 7 gets
        // radius 4 around (0, 0, -9).
        return new Vector3(sin, 0, cos) * (3 + runner % 6) + new Vector3(runner % 5 * 2 - 4, 0, -9);
    }

    private void AddProps()
    {
        string[] models = ["Rock", "Mushroom", "Crate", "Barrel", "Stump"];
        // Starts at the number of renderers that already exist, so those of the scene and the
        // controls count towards the 2000. Animals and particle systems are added later and come
        // on top.
        for (var i = _runtime.Get<RenderSystem>().RendererCount; i < Props; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // The square root spreads the props evenly over a disc of 40 units, as its area grows
            // with the square of the radius: prop 500 of 2000 lies at 20 units. Without it they
            // would crowd the middle.
            Load<Model>(models[i % models.Length]).Create().Transform.Position = new Vector3(sin, 0, cos) * (40 * MathF.Sqrt(i / (float)Props));
        }
    }
}
