/*
 * Plays a menu tutorial up to the requested step before Show returns, by driving the runtime frame
 * by frame in simulated time. The account is furnished before the menu opens, and the tutorial is
 * entered before it is triggered. Meanwhile a null device stands in for the render device, which
 * is put back at the end.
 */
using System.Globalization;
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Account.Tutorials;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Tutorials;

namespace Thicket.Views;

/// <summary>Shows a tutorial of the menus: "Tutorial.ItemEquip" at its first step, "Tutorial.ItemEquip.3" after three taps.</summary>
[View]
internal sealed class TutorialView : IView
{
    private const float Step = 1f / 30;
    private const float LongestWay = 30;
    private const float SecondsToLook = 1.5f;

    public static bool Show(string name)
    {
        var words = name.Split('.');
        if (!words[0].Equals("Tutorial", StringComparison.OrdinalIgnoreCase) || words.Length < 2 || !Enum.TryParse<ConditionalTutorialType>(words[1], ignoreCase: true, out var type))
            return false;

        var runtime = Runtime.Current;
        var device = runtime.Find<IRenderDevice>();
        runtime.Set<IRenderDevice>(new NullRenderDevice());
        var account = SampleScreens.LogIn();
        TutorialSamples.Furnish(account, type);
        SampleScreens.Open<MainMenuController>(account);
        Skip(runtime, SecondsToLook);
        TutorialSamples.Enter(type);
        Skip(runtime, SecondsToLook);
        TutorialSamples.Trigger(type);
        // Runs down to 0 inclusive: "Tutorial.ItemEquip.3" waits for four steps but taps only
        // after the first three, so the last one stays visible.
        for (var left = words.Length > 2 ? int.Parse(words[2], CultureInfo.InvariantCulture) : 0; left >= 0; left--)
        {
            // Gives up after 30 simulated seconds, so a tutorial that never leads anywhere can't
            // block the program.
            for (var waited = 0f; waited < LongestWay && !runtime.Get<Overlayer>().IsLeading; waited += Step)
                Skip(runtime, Step);

            Skip(runtime, SecondsToLook);
            if (left > 0)
                Tap(runtime);
        }

        if (device != null)
            runtime.Set(device);

        return true;
    }

    private static void Tap(Runtime runtime)
    {
        // Taps the centre of the first source that still exists. Without one, nothing is tapped.
        var element = runtime.Scenes.FindAll<Likeness>().Select(static shown => shown.Source).FirstOrDefault(static source => source.Exists());
        if (!element.Exists())
            return;

        var place = CanvasPoints.ToScreen(element, element.TransformPoint(new Vector3(element.Rect.Center, 0)));
        foreach (var phase in (ReadOnlySpan<TouchPhase>)[TouchPhase.Began, TouchPhase.Ended])
        {
            // Frames run between press and release, so that each phase is seen on its own.
            runtime.Get<InputState>().SetTouch(1, phase, place);
            Skip(runtime, 2 * Step);
        }

        Skip(runtime, SecondsToLook);
    }

    private static void Skip(Runtime runtime, float seconds)
    {
        // Clock and frame advance by the same step. The cast requires a runtime that was started
        // with a SkippingClock.
        for (; seconds > 0; seconds -= Step)
        {
            ((SkippingClock)runtime.Options.RealClock).Skip(Step);
            runtime.Frame(Step);
        }
    }
}
