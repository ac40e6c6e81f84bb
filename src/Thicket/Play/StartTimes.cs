using System.Diagnostics;
using Engine.Desktop;
using Engine.Rendering;
using Game.Screens.Hud;
using Game.Screens.Matches;
using Game.Screens.Navigation;

namespace Thicket.Play;

/// <summary>Starts the game and a match, tells how long that took and what the game needs, and ends it again. A benchmark reads what it says.</summary>
internal static class StartTimes
{
    private const double LongestWait = 30;
    private const double SecondsToSettle = 10;
    private const int MillisecondsOfFrame = 16;

    /// <param name="picture">A file for what the player sees at home; may be empty.</param>
    /// <param name="host">Whose server keeps the account; none when this program does.</param>
    public static int Run(string picture, string? host)
    {
        using var client = new ClientRole(host == null ? RoleOptions.Read([], hasHost: false)! : RoleOptions.Read([host], hasHost: true)!, knowsGame: true);
        var (clock, last) = (Stopwatch.StartNew(), TimeSpan.Zero);
        Frame(client.Window.RunFrame);
        Tell("first picture", SinceStart());
        while ((!client.App.IsReady || client.App.IsCovered) && clock.Elapsed.TotalSeconds < LongestWait)
            Frame(client.Window.RunFrame);

        Tell("home", SinceStart());
        while (clock.Elapsed.TotalSeconds < SecondsToSettle)
            Frame(client.Window.RunFrame);

        Tell("megabytes", Process.GetCurrentProcess().WorkingSet64 / 1e6);
        if (picture.Length > 0)
            Screenshot.Save(client.Window.Device, picture);

        if (!client.App.IsReady)
            return 1;

        // A machine without a graphics device would mostly wait for its pictures.
        Runtime.Current.Set<IRenderDevice>(new NullRenderDevice());
        var tap = last = clock.Elapsed;
        Runtime.Current.Get<MatchEntry>().Play();
        while (!ShowsLandingMap && (clock.Elapsed - tap).TotalSeconds < LongestWait)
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
