using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Rendering;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Simulation;
using Game.Metagame;
using Game.Screens.Home;
using Game.Screens.Hud;
using Game.Screens.Matches;
using Game.Screens.Navigation;
using Game.Screens.Results;
using Game.Screens.Startup;
using Thicket;
using Thicket.Play;
using Thicket.Serve;

namespace Benchmarks.Presentation;

/// <summary>
/// Plays short matches against bots, and prints the memory that home needs after each, to find memory that matches do not release.
/// </summary>
internal static partial class MenuMemory
{
    private const double Frame = 1 / 20.0;
    private const float CoarsePicture = 0.1f;
    private const double SecondsToSettle = 3;

    /// <summary>Seconds until the game has released unused memory, which it does while it is idle.</summary>
    private const double SecondsToRest = 12;

    private const int Moments = 9;
    private const double SecondsBetweenMoments = 0.35;

    private const int MostFrames = 20_000;

    private static readonly RoleOptions Options = RoleOptions.Read([], hasHost: false)!;

    /// <param name="isDrawn">Whether pictures are rendered too, which takes much longer.</param>
    public static void Run(int matches, bool isDrawn)
    {
        var folder = Directory.CreateTempSubdirectory("memory");
        var clock = new ManualClock(DateTime.UtcNow);
        var setup = new RuntimeOptions { Headless = !isDrawn, PersistentFolder = folder.FullName, RealClock = clock };
        using (var game = isDrawn ? (IDisposable)new ClientRole(Options, knowsGame: true, setup) : new UnseenGame(setup))
        {
            var runtime = Runtime.Current;
            runtime.Get<ServerDefines>().CheatsEnabled = true;
            Until(() => (AppDelegate)runtime.Get<IAppDelegate>() is { IsReady: true, IsCovered: false });

            // The smallest resolution creates the same objects.
            runtime.Get<RenderSystem>().Settings.RenderScale = CoarsePicture;
            if (game is ClientRole { Window.Device: var device })
                runtime.Set<IRenderDevice>(new SeldomDrawn(device));

            for (var match = 1; match <= matches; match++)
            {
                runtime.Get<MatchEntry>().Play();
                Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
                Command(static cheats => cheats.ToggleAllBotsAttack());
                Wait(SecondsToSettle);
                Command(static cheats => cheats.KillAllBots());
                Until(static () => GameCore.MatchReferee is { State: MatchState.Finish });
                runtime.Get<MatchExit>().Leave();
                Until(IsOn<SummaryScreenViewController>);
                Wait(SecondsToSettle);
                KnowLeague(runtime);
                runtime.Get<MatchEntry>().GoHome();
                Until(() => runtime.Get<Menus>().IsAtHome);
                for (var seconds = 0; seconds < SecondsToSettle || !IsOn<MainMenuController>(); seconds++)
                {
                    Wait(1);
                    if (!IsOn<MainMenuController>())
                        runtime.Get<SceneWireframe>().OnBackPressed();
                }

                Wait(SecondsToRest);
                Tell(match, Wait);
            }

            void Until(Func<bool> isSo)
            {
                for (var frames = 0; !isSo(); frames++)
                {
                    if (frames > MostFrames)
                        throw new TimeoutException($"The player is on {Top?.GetType().Name ?? "nothing"}.");

                    Step();
                }
            }

            void Wait(double seconds)
            {
                for (var left = seconds; left > 0; left -= Frame)
                    Step();
            }

            void Step()
            {
                // The account server answers on other threads, which need real time.
                Thread.Sleep(1);
                clock.Advance(Frame);
                if (game is ClientRole client)
                    client.Window.RunFrame(Frame);
                else
                    runtime.Frame(Frame);
            }
        }

        folder.Delete(recursive: true);
    }

    /// <summary>
    /// Whether a screen is open. A separate method, because the state of the calling async method would keep the screen in memory.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static bool IsOn<T>() => Top is T;

    /// <summary>Runs a command in the match. A separate method, so that the caller does not keep the arena in memory.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void Command(Action<MatchCheats> command) => command(GameCore.MatchReferee!.Cheats);

    /// <summary>
    /// Marks the new league as reached. Otherwise the player, who skips its celebration here, would be led to it after every match.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void KnowLeague(Runtime runtime) => runtime.Get<MetagameCacheCollection>().PlayerCache.SetReachedNewLeague();

    private static IViewController? Top => Runtime.Current.Get<SceneWireframe>().CurrentViewController?.GetTopMostViewController();

    /// <summary>Prints the median of several readings, because rendering a picture takes dozens of megabytes for a moment.</summary>
    private static void Tell(int match, Action<double> wait)
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GC.WaitForPendingFinalizers();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        var needs = new long[Moments];
        foreach (ref var need in needs.AsSpan())
        {
            wait(SecondsBetweenMoments);
            need = Environment.WorkingSet;
        }

        Array.Sort(needs);
        var native = MemoryOfLibraries();
        Console.WriteLine(FormattableString.Invariant(
            $"after {match,3} matches: {needs[Moments / 2] / 1e6,6:0} MB, of which objects {GC.GetTotalMemory(forceFullCollection: false) / 1e6,6:0.0} MB in {GC.GetGCMemoryInfo().TotalCommittedBytes / 1e6,6:0.0} MB, libraries {native.Used / 1e6,6:0.0} MB with {native.Free / 1e6,6:0.0} MB to spare"));
    }

    /// <summary>
    /// The memory that native libraries have allocated from the system, and the part that they have freed but that was not returned to the
    /// system.
    /// </summary>
    private static (long Used, long Free) MemoryOfLibraries()
    {
        if (!OperatingSystem.IsLinux())
            return default;

        var info = Describe();
        return ((long)(info.Used + info.Mapped), (long)info.Free);
    }

    [LibraryImport("libc", EntryPoint = "mallinfo2")]
    private static partial Allocations Describe();

    [StructLayout(LayoutKind.Sequential)]
    private struct Allocations
    {
        public nuint Arena;
        public nuint FreeChunks;
        public nuint FastChunks;
        public nuint Mappings;
        public nuint Mapped;
        public nuint MostUsed;
        public nuint FastFree;
        public nuint Used;
        public nuint Free;
        public nuint Trimmable;
    }

    /// <summary>
    /// Renders only a few frames, because that takes longer than everything else. All objects are created and destroyed as usual.
    /// </summary>
    private sealed class SeldomDrawn(IRenderDevice device) : IRenderDevice
    {
        private const int Interval = 10;
        private const int IntervalInMenus = 4;

        private int _frames;

        public string Name => device.Name;
        public string Vendor => device.Vendor;
        public string Version => device.Version;

        public void Draw(RenderFrame frame)
        {
            if (frame.System.IsCovered || ++_frames % (GameCore.Enabled ? Interval : IntervalInMenus) == 0 || frame.Views is [{ Camera.TargetTexture: var picture }] && picture.Exists())
                device.Draw(frame);
        }

        public byte[] ReadPixels(RenderTexture? source) => device.ReadPixels(source);

        public void WarmUp(Material material) => device.WarmUp(material);
    }

    /// <summary>The game without a window.</summary>
    private sealed class UnseenGame : IDisposable
    {
        private readonly MatchProgram _program;
        private readonly AccountHost _accounts;

        public UnseenGame(RuntimeOptions setup)
        {
            _program = new MatchProgram(isHeadless: true, Options, setup);
            _accounts = new AccountHost(Options);
            _program.Runtime.Set<IMatchHost>(new MatchHost(_program, _accounts.CreateCluster()));
            _program.Runtime.Set<IOnboarding>(new NoOnboarding());
            AccountServices.Use(_accounts);
            AppDelegate.Begin();
        }

        public void Dispose()
        {
            _accounts.Dispose();
            _program.Dispose();
        }
    }
}
