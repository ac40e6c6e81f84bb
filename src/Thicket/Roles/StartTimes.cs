using System.Diagnostics;
using Engine.Desktop;
using Engine.Rendering;
using Game.Screens.Hud;
using Game.Screens.Matchmaking;
using Game.Screens.Navigation;

namespace Thicket.Roles;

/// <summary>Starts the game and a match, tells how long that took and what the game needs, and ends it again. A benchmark reads what it says.</summary>
internal static class StartTimes
{
    private const double LongestStart = 30;
    private const double SecondsToSettle = 10;
    private const int MillisecondsOfFrame = 16;

    /// <param name="picture">A file for what the player sees then; may be empty.</param>
    /// <param name="host">Whose server keeps the account; none when this program does.</param>
    public static int Run(string picture, string? host)
    {
        using var client = new ClientRole(host == null ? RoleOptions.Read([], hasHost: false)! : RoleOptions.Read([host], hasHost: true)!, knowsGame: true);
        var (clock, last) = (Stopwatch.StartNew(), TimeSpan.Zero);
        Frame();
        Tell("first picture", SinceStart());
        while (!client.App.IsReady || client.App.IsCovered)
        {
            Frame();
            if (clock.Elapsed.TotalSeconds > LongestStart)
                return End(1);
        }

        Tell("home", SinceStart());
        while (clock.Elapsed.TotalSeconds < SecondsToSettle)
            Frame();

        Tell("megabytes", Process.GetCurrentProcess().WorkingSet64 / 1e6);

        // A machine without a graphics device would mostly wait for its pictures.
        Runtime.Current.Set<IRenderDevice>(new NullRenderDevice());
        var tap = last = clock.Elapsed;
        Runtime.Current.Get<MatchEntry>().Play();
        while (!(Runtime.Current.Get<SceneWireframe>().CurrentViewController is GameplayViewController && Runtime.Current.Scenes.FindFirst<LandingView>() is var map && map.Exists() && map.IsOpen))
        {
            Step();
            if ((clock.Elapsed - tap).TotalSeconds > LongestStart)
                return End(1);
        }

        Tell("landing map", (clock.Elapsed - tap).TotalSeconds);
        return End(0);

        int End(int result)
        {
            if (picture.Length > 0)
                Screenshot.Save(client.Window.Device, picture);

            return result;
        }

        void Step()
        {
            var now = clock.Elapsed;
            Runtime.Current.Frame((now - last).TotalSeconds);
            last = now;
            Thread.Sleep(Math.Max(0, MillisecondsOfFrame - (int)(clock.Elapsed - now).TotalMilliseconds));
        }

        void Frame()
        {
            var now = clock.Elapsed;
            client.Window.RunFrame((now - last).TotalSeconds);
            last = now;
        }
    }

    private static double SinceStart() => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds;

    private static void Tell(string what, double amount) => Console.WriteLine(FormattableString.Invariant($"{what}: {amount:0.00}"));
}
