using Engine.Desktop;
using Engine.Ui;
using Game.Screens.Navigation;
using Thicket.Roles;
using Thicket.Views;

namespace Thicket.Tests;

/// <summary>Changes the language while screens are open.</summary>
public sealed class LanguageTests
{
    [Fact]
    public void Every_open_screen_follows_the_players_language()
    {
        GameContent.IncludeTypes();
        using var runtime = new Runtime();
        using var scope = runtime.Enter();
        DesktopCanvas.Install(runtime);
        ShownLanguage.Start("zh-CN");
        var stale = new List<string>();
        foreach (var screen in Classes.With<ScreenAttribute>().Select(static screen => screen.Template).Distinct().Order(StringComparer.Ordinal))
        {
            var changed = Read(screen, "zh-CN");
            var fresh = Read(screen, "en");
            stale.AddRange(changed.Except(fresh).Where(static text => text.Any(static letter => letter is >= '\u4e00' and <= '\u9fff')).Select(text => $"{screen}: {text}"));
        }

        Assert.True(stale.Count == 0, string.Join('\n', stale));

        // What an English player reads on a screen that was opened in a language.
        HashSet<string> Read(string screen, string opened)
        {
            ScreenTests.Speak(runtime, opened);
            var stage = runtime.Scenes.Create(screen);
            runtime.Scenes.SetActive(stage);
            SampleScreens.Open(screen);
            Pass(30);
            ScreenTests.Speak(runtime, "en");
            // Clocks write their time anew with each second.
            Pass(70);
            var texts = stage.Roots.SelectMany(static root => root.GetComponentsInChildren<Text>()).Select(static text => text.Value).ToHashSet();
            runtime.Scenes.UnloadNow(stage);
            return texts;
        }

        void Pass(int frames)
        {
            for (; frames > 0; frames--)
                runtime.Frame(1 / 60.0);
        }
    }
}
