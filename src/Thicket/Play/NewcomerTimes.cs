/*
 * Plays through a newcomer's start by running a client's frames itself: waits for the animal
 * choice, selects the first, clicks on, waits for the player in the match, then samples frames for
 * 20 seconds. Run returns 1 as soon as a wait fails, otherwise 0.
 */
using System.Diagnostics;
using Game.Match.Players;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Thicket.Views;

namespace Thicket.Play;

/// <summary>
/// Measures a new player's way from the start of the game into the first match, with the first animal, and how regular the frames are.
/// </summary>
internal static class NewcomerTimes
{
    private const double MaxSecondsToWait = 60;
    private const double SecondsOfMatch = 20;

    public static int Run()
    {
        using var client = new ClientRole(RoleOptions.Read([], hasHost: false)!);
        var (clock, last) = (Stopwatch.StartNew(), TimeSpan.Zero);
        Frame();
        StartTimes.Tell("first picture", StartTimes.SinceStart());
        if (!Wait(() => Choice != null))
            return 1;

        StartTimes.Tell("animals", StartTimes.SinceStart());
        Choice!.Starters[0].IsSelected = true;
        // Runs a frame between the selection and the search below, which throws if no button is
        // active.
        Frame();
        var tap = clock.Elapsed;
        Runtime.Current.Scenes.FindAll<PrimaryButton>().First(static button => button.SceneObject.ActiveInHierarchy).Click();
        if (!Wait(static () => Runtime.Current.Find<MainPlayerHolder>()?.Behaviour.Exists() == true))
            return 1;

        StartTimes.Tell("first match", (clock.Elapsed - tap).TotalSeconds);
        new SceneObject(nameof(Novice)).AddComponent<Novice>();
        List<double> frames = [];
        for (var start = clock.Elapsed; (clock.Elapsed - start).TotalSeconds < SecondsOfMatch;)
            frames.Add(Frame());

        // The order makes the middle entry the median, or the upper of the two middle ones: index
        // 2 of 4 frames.
        frames.Sort();
        StartTimes.Tell("median frame", frames[frames.Count / 2]);
        StartTimes.Tell("longest frame", frames[^1]);
        return 0;

        // Returns the duration of the frame in milliseconds.
        double Frame()
        {
            var now = clock.Elapsed;
            // The game advances by the time between two frame starts, but the result covers only
            // the work inside RunFrame.
            client.Window.RunFrame((now - last).TotalSeconds);
            last = now;
            return (clock.Elapsed - now).TotalMilliseconds;
        }

        bool Wait(Func<bool> isThere)
        {
            var start = clock.Elapsed;
            while ((client.App.IsCovered || !isThere()) && (clock.Elapsed - start).TotalSeconds < MaxSecondsToWait)
                Frame();

            // Checks again, because the last frame may have met the condition just as the time ran
            // out.
            return !client.App.IsCovered && isThere();
        }
    }

    private static OnboardingSelectCharacterViewController? Choice =>
        Runtime.Current.Get<SceneWireframe>().CurrentViewController as OnboardingSelectCharacterViewController;
}
