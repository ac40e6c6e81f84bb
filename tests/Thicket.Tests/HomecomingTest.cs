using System.Diagnostics;
using Game.Metagame.Connection;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Startup;
using Game.Screens.Tests;

namespace Thicket.Tests;

/// <summary>A player starts the game and wants to reach the home screen, whatever happens to the server meanwhile.</summary>
[Trait("Starts", "servers")]
public abstract class HomecomingTest : ScreenTest
{
    private const int LongestWait = 240;

    protected HomecomingTest()
    {
        PlayerPreferences.Language = "en";
        Runtime.Set<IOnboarding>(new NoOnboarding());
    }

    protected AppDelegate App => (AppDelegate)Runtime.Get<IAppDelegate>();

    /// <summary>Whether the home screen is open. Popups may cover it.</summary>
    protected bool IsAtHome => App is { IsReady: true, IsCovered: false } && Runtime.Get<Menus>().IsAtHome;

    /// <summary>Taps "Try again" until the home screen is open, as players do.</summary>
    protected void ComeHome() => Until(() =>
    {
        if (Shows("Try again") && CanTap("Try again"))
            Tap("Try again");

        return IsAtHome;
    });

    protected void Until(Func<bool> isSo)
    {
        var waited = Stopwatch.StartNew();
        while (!isSo())
        {
            if (waited.Elapsed.TotalSeconds > LongestWait)
                Assert.Fail($"{string.Join(" | ", Texts)}\n{string.Join('\n', Logged.Where(static entry => entry.Type >= LogType.Error).Select(static entry => entry.Text))}");

            // The server answers in real time. On a busy machine, a client that ran faster would take it for disconnected.
            Thread.Sleep(Runtime.Find<IMetagameClient>() is MetagameClient { IsWaiting: true } ? 16 : 3);
            Wait(1 / 60.0);
        }
    }
}
