using System.Text.RegularExpressions;
using Engine.Desktop;
using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Tests;
using Thicket.Content;
using Thicket.Views;

namespace Thicket.Tests;

/// <summary>Opens every screen with its sample data in all languages and window shapes, and checks its layout and its numbers.</summary>
public sealed partial class ScreenTests : ScreenTest
{
    private static readonly (int Width, int Height)[] Shapes = [(1920, 1080), (2560, 1080), (1440, 1080), (720, 1280)];

    [Fact]
    public void Every_screen_has_room_for_what_it_shows() => Review(Shapes);

    /// <summary>Numbers and names have their greatest lengths here, in the shape of most phones. The other test uses the remaining shapes.</summary>
    [Fact]
    public void Every_screen_has_room_for_somebody_who_has_everything()
    {
        Runtime.Set<ISamplePlayer>(new VeteranSample());
        Review([(2160, 1080)]);
    }

    private void Review(IReadOnlyList<(int Width, int Height)> shapes)
    {
        GameContent.IncludeTypes();
        var (problems, traces) = (new List<string>(), new ObjectTraces());
        Runtime.Log.Received += entry =>
        {
            if (entry.Type >= LogType.Error)
                problems.Add($"{Runtime.Scenes.Active.Name}: {entry}");
        };
        DesktopCanvas.Install(Runtime);
        foreach (var screen in ScreenNames())
        {
            var stage = Runtime.Scenes.Create(screen);
            Runtime.Scenes.SetActive(stage);
            if (!SampleScreens.Open(screen))
                Runtime.Get<AssetDatabase>().Load<SceneObject>(screen)!.Instantiate();

            foreach (var language in LocalizationManager.BuildTimeLanguages)
            {
                Speak(language.Id);
                foreach (var (width, height) in shapes)
                {
                    Runtime.Get<Screen>().Resize(width, height);
                    Wait(0.7);
                    problems.AddRange(LayoutReview.Run().Select(problem => $"{screen}, {language.Id}, {width} x {height}: {problem}"));
                    problems.AddRange(Texts.Where(static text => PlainNumber.IsMatch(text)).Select(text => $"{screen}, {language.Id}: \"{text}\" has no separators"));
                }
            }

            traces.Take(Runtime);
            Runtime.Get<SceneWireframe>().DismissRootViewController();
            Runtime.Scenes.UnloadNow(stage);
        }

        Wait(1);
        traces.AssertGone(Runtime);
        traces.AssertNoneIsCalledAfterItsEnd(Runtime);

        Assert.True(problems.Count == 0, string.Join('\n', problems));
    }

    /// <summary>A number without the separators that other places show.</summary>
    [GeneratedRegex(@"(?<![\w,.-])\d{4,}(?![\w-])")]
    private static partial Regex PlainNumber { get; }

    /// <summary>The templates that have a canvas of their own which fills the window.</summary>
    private IEnumerable<string> ScreenNames() =>
        from name in Runtime.Get<AssetDatabase>().Main.AssetNames.Distinct().Order(StringComparer.Ordinal)
        where !name.Contains('.', StringComparison.Ordinal)
        let template = Runtime.Get<AssetDatabase>().Load<SceneObject>(name)
        where template.Exists() && template.GetComponentsInChildren<Canvas>(includeInactive: true).Any(static canvas => canvas.Mode != CanvasMode.World)
        select name;
}
