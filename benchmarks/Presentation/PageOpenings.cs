using System.Diagnostics;
using System.Runtime;
using Benchmarks.Match;
using Engine;
using Engine.Desktop;
using Game.Platform.Logs;
using Game.Screens.Pages;
using Thicket.Content;

namespace Benchmarks.Presentation;

/// <summary>
/// Shows the popups that come with the game, twice each, and prints their cost: the time until they are ready, the longest frame
/// meanwhile, the first frame that shows them, the longest one after that, and the garbage per second while they are open.
/// </summary>
internal static class PageOpenings
{
    private const double Frame = 1 / 60.0;
    private const int FramesToWatch = 60, SecondsToStand = 2;

    public static void Run()
    {
        GameContent.IncludeTypes();
        using var runtime = new Runtime(new RuntimeOptions { Headless = false });
        using var scope = runtime.Enter();
        using var host = new DesktopHost(runtime, new WindowOptions { Offscreen = true });
        var empty = Enumerable.Range(0, FramesToWatch).Select(_ => Work(runtime)).Order().ElementAt(FramesToWatch / 2);
        Console.WriteLine($"An empty frame takes {empty:0.0} ms, which are left out.\n{"ms",-28}{"ready",8}{"loading",9}{"showing",9}{"after",8}{"bytes/s",9}");
        var view = new PopupWebViewController(new EngineLogger(LogLevel.Warning));
        var isLoaded = false;
        view.OnPageLoaded += () => isLoaded = true;
        foreach (var page in Directory.GetFiles(Path.Combine(ContentFolder.Find(), "web", "popups"), "en.html", SearchOption.AllDirectories).Order(StringComparer.Ordinal).SelectMany(static page => new[] { page, page }))
        {
            isLoaded = false;
            var start = Stopwatch.GetTimestamp();
            view.Load(page, null);
            var loading = 0.0;
            while (!isLoaded)
                loading = Math.Max(loading, Work(runtime));

            var ready = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            view.Show();
            var showing = Work(runtime);
            var after = Enumerable.Range(0, FramesToWatch).Max(_ => Work(runtime));
            var bytes = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < SecondsToStand * 60; i++)
                runtime.Frame(Frame);

            bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
            Console.WriteLine($"{Path.GetFileName(Path.GetDirectoryName(page)),-28}{ready,8:0}{loading - empty,9:0.0}{showing - empty,9:0.0}{after - empty,8:0.0}{bytes / SecondsToStand,9}");
            view.Dispose();
            runtime.Frame(Frame);
        }
    }

    private static double Work(Runtime runtime)
    {
        var start = Worked;
        runtime.Frame(Frame);
        return Worked - start;
    }

    /// <summary>The thread's processor time without compilation, because the published game is compiled in advance.</summary>
    private static double Worked => HeadlessMatch.ThreadMilliseconds() - JitInfo.GetCompilationTime(currentThread: true).TotalMilliseconds;
}
