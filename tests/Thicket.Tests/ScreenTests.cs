using Engine.Desktop;
using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Thicket.Roles;
using Thicket.Views;

namespace Thicket.Tests;

/// <summary>Opens every screen with its sample data, in each language and in each shape of window, and looks at it like a strict player.</summary>
public sealed class ScreenTests
{
    private static readonly (int Width, int Height)[] Shapes = [(1920, 1080), (2560, 1080), (1440, 1080)];

    [Fact]
    public void Every_screen_has_room_for_what_it_shows()
    {
        GameContent.IncludeTypes();
        using var runtime = new Runtime();
        using var scope = runtime.Enter();
        var problems = new List<string>();
        runtime.Log.Received += entry =>
        {
            if (entry.Type >= LogType.Error)
                problems.Add(entry.Text);
        };
        DesktopCanvas.Install(runtime);
        ShownLanguage.Start(null);
        foreach (var screen in ScreenNames())
        {
            var stage = runtime.Scenes.Create(screen);
            runtime.Scenes.SetActive(stage);
            if (!SampleScreens.Open(screen))
                Runtime.Current.Get<AssetDatabase>().Load<SceneObject>(screen)!.Instantiate();

            foreach (var language in LocalizationManager.BuildTimeLanguages)
            {
                Speak(runtime, language.Id);
                foreach (var (width, height) in Shapes)
                {
                    runtime.Get<Screen>().Resize(width, height);
                    for (var i = 0; i < 40; i++)
                        runtime.Frame(1 / 60.0);

                    problems.AddRange(LayoutReview.Run().Select(problem => $"{screen}, {language.Id}, {width} x {height}: {problem}"));
                }
            }

            runtime.Scenes.UnloadNow(stage);
        }

        Assert.True(problems.Count == 0, string.Join('\n', problems));
    }

    /// <summary>Whatever has a canvas of its own and fills the window.</summary>
    private static IEnumerable<string> ScreenNames() =>
        from name in Runtime.Current.Get<AssetDatabase>().Main.AssetNames.Distinct().Order(StringComparer.Ordinal)
        where !name.Contains('.', StringComparison.Ordinal)
        let template = Runtime.Current.Get<AssetDatabase>().Load<SceneObject>(name)
        where template.Exists() && template.GetComponentsInChildren<Canvas>(includeInactive: true).Any(static canvas => canvas.Mode != CanvasMode.World)
        select name;

    internal static void Speak(Runtime runtime, string language)
    {
        var isLoaded = false;
        LocalizationManager.StartSetPreferredLanguage(language, () => isLoaded = true);
        while (!isLoaded)
            runtime.Frame(1 / 60.0);
    }
}
