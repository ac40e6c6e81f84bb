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

/// <summary>Plays short matches against bots, and tells what home needs in memory after each: what a match leaves behind adds up.</summary>
internal static partial class MenuMemory
{
    private const double Frame = 1 / 20.0;
    private const float CoarsePicture = 0.1f;
    private const double SecondsToSettle = 3;

    /// <summary>The game gives memory back when nothing else happens any more.</summary>
    private const double SecondsToRest = 12;

    private const int Moments = 9;
    private const double SecondsBetweenMoments = 0.35;

    private const int MostFrames = 20_000;

    private static readonly RoleOptions Options = RoleOptions.Read([], hasHost: false)!;

    /// <param name="isDrawn">Also with what pictures need, which takes far longer.</param>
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

            // Objects are the same in the smallest picture.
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
                // The server of accounts answers from other threads.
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

    /// <summary>Knows where the player is without keeping that screen in memory, as the frame of a method does that goes on.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static bool IsOn<T>() => Top is T;

    /// <summary>Does something in the match without keeping its arena in memory.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void Command(Action<MatchCheats> command) => command(GameCore.MatchReferee!.Cheats);

    /// <summary>Whoever runs away from the celebration of his league is led to it after every match.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void KnowLeague(Runtime runtime) => runtime.Get<MetagameCacheCollection>().PlayerCache.SetReachedNewLeague();

    private static IViewController? Top => Runtime.Current.Get<SceneWireframe>().CurrentViewController?.GetTopMostViewController();

    /// <summary>A picture on its way through the device takes dozens of megabytes for a moment, so that several moments have to be asked.</summary>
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

    /// <summary>What libraries have taken from the system, and how much of that they have given back to the allocator but not to the system.</summary>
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

    /// <summary>Shows few frames, as pictures take longer than all the rest; objects come and go as they would with each of them.</summary>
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
