/*
 * Opens each screen twice, once in Chinese and once in English, lets both switch to English, and
 * compares the texts they end up with. A text that only the Chinese start leaves behind, and that
 * holds a Chinese character, did not follow the change. The offending texts of all screens are
 * gathered first, so one failure lists them together.
 */
using Engine.Desktop;
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Tests;
using Thicket.Content;

namespace Thicket.Tests;

/// <summary>Changes the language while screens are open.</summary>
public sealed class LanguageTests : ScreenTest
{
    [Fact]
    public void Every_open_screen_follows_the_players_language()
    {
        GameContent.IncludeTypes();
        DesktopCanvas.Install(Runtime);
        var stale = new List<string>();
        foreach (var screen in Classes.With<ScreenAttribute>().Select(static screen => screen.Template).Distinct().Order(StringComparer.Ordinal))
        {
            // Subtracting the texts of an English start spares Chinese words that the screen shows
            // in English, too.
            var changed = Read(screen, "zh-CN");
            var fresh = Read(screen, "en");
            stale.AddRange(changed.Except(fresh).Where(static text => text.Any(static letter => letter is >= '\u4e00' and <= '\u9fff')).Select(text => $"{screen}: {text}"));
        }

        Assert.True(stale.Count == 0, string.Join('\n', stale));
    }

    /// <summary>Opens a screen in one language, switches to English, and returns its texts.</summary>
    private HashSet<string> Read(string screen, string opened)
    {
        Speak(opened);
        var stage = Runtime.Scenes.Create(screen);
        Runtime.Scenes.SetActive(stage);
        SampleScreens.Open(screen);
        Wait(0.5);
        Speak("en");

        // Clocks update their texts only once a second.
        Wait(1.2);
        // A set suffices, because only the presence of a text counts. It is filled before the
        // scene is unloaded.
        var texts = stage.Roots.SelectMany(static root => root.GetComponentsInChildren<Text>()).Select(static text => text.Value).ToHashSet();
        Runtime.Scenes.UnloadNow(stage);
        return texts;
    }
}
