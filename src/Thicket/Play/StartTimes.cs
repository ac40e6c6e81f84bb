using System.Diagnostics;
using Engine.Desktop;
using Engine.Rendering;
using Game.Screens.Hud;
using Game.Screens.Matches;
using Game.Screens.Navigation;

namespace Thicket.Play;

/// <summary>Starts the game and a match, prints the durations and the used memory, and ends the game again. A benchmark reads the output.</summary>
internal static class StartTimes
{
    private const double MaxSecondsToWait = 30;
    private const double SecondsToSettle = 10;
    private const int MillisecondsOfFrame = 16;

    /// <param name="picture">The file for a screenshot of the home screen. May be empty.</param>
    /// <param name="host">The account server. None to keep the account in this program.</param>
    public static int Run(string picture, string? host)
    {
        using var client = new ClientRole(host == null ? RoleOptions.Read([], hasHost: false)! : RoleOptions.Read([host], hasHost: true)!, knowsGame: true);
        var (clock, last) = (Stopwatch.StartNew(), TimeSpan.Zero);
        Frame(client.Window.RunFrame);
        Tell("first picture", SinceStart());
        while ((!client.App.IsReady || client.App.IsCovered) && clock.Elapsed.TotalSeconds < MaxSecondsToWait)
            Frame(client.Window.RunFrame);

        Tell("home", SinceStart());
        // One belongs to SpareMemory.HurryStart. More mean that the start needs more memory than allowed there, and pauses.
        Tell("collections", GC.CollectionCount(0));
        while (clock.Elapsed.TotalSeconds < SecondsToSettle)
            Frame(client.Window.RunFrame);

        Tell("megabytes", Process.GetCurrentProcess().WorkingSet64 / 1e6);
        if (picture.Length > 0)
            Screenshot.Save(client.Window.Device, picture);

        if (!client.App.IsReady)
            return 1;

        // Drops the pictures. On a machine without a graphics device, drawing them in software would take most of the measured time.
        Runtime.Current.Set<IRenderDevice>(new NullRenderDevice());
        var tap = last = clock.Elapsed;
        Runtime.Current.Get<MatchEntry>().Play();
        while (!ShowsLandingMap && (clock.Elapsed - tap).TotalSeconds < MaxSecondsToWait)
        {
            Frame(Runtime.Current.Frame);
            Thread.Sleep(Math.Max(0, MillisecondsOfFrame - (int)(clock.Elapsed - last).TotalMilliseconds));
        }

        Tell("landing map", (clock.Elapsed - tap).TotalSeconds);
        return ShowsLandingMap ? 0 : 1;

        void Frame(Action<double> run)
        {
            var now = clock.Elapsed;
            run((now - last).TotalSeconds);
            last = now;
        }
    }

    public static double SinceStart() => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds;

    public static void Tell(string what, double amount) => Console.WriteLine(FormattableString.Invariant($"{what}: {amount:0.00}"));

    private static bool ShowsLandingMap =>
        Runtime.Current.Get<SceneWireframe>().CurrentViewController is GameplayViewController && Runtime.Current.Scenes.FindFirst<LandingView>() is var map && map.Exists() && map.IsOpen;
}
