using System.Runtime;
using Benchmarks.Match;
using Engine;
using Engine.Desktop;
using Engine.Ui;
using Game.Screens.Navigation;
using Thicket.Content;

namespace Benchmarks.Presentation;

/// <summary>
/// Opens every screen with its sample data twice, and prints the processor time until it is visible, and that of the longest frame afterwards.
/// For the first time, it also prints the part for reading the template and its pictures, which can be done in advance.
/// </summary>
internal static class ScreenOpenings
{
    private const double Frame = 1 / 60.0;
    private const int FramesToWatch = 90;
    private const double LongestOpening = 50, LongestFrame = 33;

    /// <param name="part">Opens only screens whose name contains this text.</param>
    public static void Run(string part)
    {
        GameContent.IncludeTypes();
        using var runtime = new Runtime();
        using var scope = runtime.Enter();
        DesktopCanvas.Install(runtime);
        string[] templates = [.. Classes.With<ScreenAttribute>().Select(static screen => screen.Template).Distinct().Order(StringComparer.Ordinal)];

        // Resources that all screens use are already loaded when a player opens one.
        foreach (var template in (string[])["MainMenuView", "MainMenuView"])
            Open(runtime, template);

        Console.WriteLine($"{"ms of work",-44}{"first",8}{"reading",8}{"frame",8}{"again",8}{"frame",8}");
        foreach (var template in templates.Where(template => template.Contains(part, StringComparison.OrdinalIgnoreCase)))
        {
            if (Open(runtime, template) is not { } first || Open(runtime, template) is not { } again)
                continue;

            var mark = again.Opening > LongestOpening || again.Longest > LongestFrame ? "  !" : first.Opening > LongestOpening || first.Longest > LongestFrame ? "  (!)" : "";
            Console.WriteLine($"{template,-44}{first.Opening,8:0.0}{first.Reading,8:0.0}{first.Longest,8:0.0}{again.Opening,8:0.0}{again.Longest,8:0.0}{mark}");
        }
    }

    /// <summary>The thread's processor time without compilation, because the published game is compiled in advance.</summary>
    private static double Worked => HeadlessMatch.ThreadMilliseconds() - JitInfo.GetCompilationTime(currentThread: true).TotalMilliseconds;

    private static (double Reading, double Opening, double Longest)? Open(Runtime runtime, string template)
    {
        var stage = runtime.Scenes.Create(template);
        runtime.Scenes.SetActive(stage);
        SampleScreens.LogIn();
        var start = Worked;

        // Templates of other benchmarks' screens exist only while these run.
        if (runtime.Get<AssetDatabase>().Load<SceneObject>(template) is not { } content)
            return null;

        foreach (var image in content.GetComponentsInChildren<Image>(includeInactive: true))
            _ = image.MainTexture;

        var reading = Worked - start;
        if (!SampleScreens.Open(template))
            return null;

        runtime.Frame(Frame);
        var (opening, longest) = (Worked - start, 0.0);
        for (var frame = 0; frame < FramesToWatch; frame++)
        {
            start = Worked;
            runtime.Frame(Frame);
            longest = Math.Max(longest, Worked - start);
        }

        runtime.Scenes.UnloadNow(stage);
        runtime.Frame(Frame);
        return (reading, opening, longest);
    }
}
