/*
 * Loads each HTML page under web/popups in one of two renderers and lets LayoutReview look for
 * faults in every window shape. For each page the language is set first, then each shape goes
 * through resize, load, show, review and dispose with the same view. The callbacks of the language
 * and the view share the flag isDone, for which the local Wait runs frames.
 */
using Engine.Desktop;
using Engine.Rendering;
using Engine.Ui;
using Game.LiveOps.Pages;
using Game.LiveOps.Popups;
using Game.Platform.Logs;
using Game.Platform.Texts;
using Game.Screens.Pages;
using Game.Testing;
using Thicket.Content;

namespace Thicket.Tests;

/// <summary>Shows every popup page of the game's own content in all languages and window shapes.</summary>
public sealed class PopupPageTests : RuntimeTest
{
    private static readonly (int Width, int Height)[] Shapes = [(1920, 1080), (2560, 1080), (1440, 1080), (720, 1280)];

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Every_page_has_its_pictures_and_room_for_its_texts_whatever_draws_it(bool isNative)
    {
        GameContent.IncludeTypes();
        DesktopCanvas.Install(Runtime);
        LocalizationManager.Initialize();
        // Problems are collected and asserted at the end, so one run reports the faults of all
        // pages.
        var problems = new List<string>();
        var logger = new EngineLogger(LogLevel.Warning);
        IWebViewController view = isNative ? new NativeViewController(logger) : new PopupWebViewController(logger);
        var isDone = false;
        view.OnPageLoaded += () => isDone = true;
        view.OnPageFailedToLoad += error =>
        {
            // A failed load also ends the wait; the recorded error fails the test later.
            problems.Add(error);
            isDone = true;
        };
        var pages = Directory.GetFiles(Path.Combine(ContentFolder.Find(Runtime.Options.ContentFolder), "web", "popups"), "*.html", SearchOption.AllDirectories);
        Assert.NotEmpty(pages);
        foreach (var page in pages)
        {
            // The flag is reset before the call, as a callback that comes at once would otherwise
            // be lost.
            isDone = false;
            // The file name is the language: en.html gives "en".
            LocalizationManager.StartSetPreferredLanguage(Path.GetFileNameWithoutExtension(page), () => isDone = true);
            Wait();
            foreach (var (width, height) in Shapes)
            {
                Runtime.Get<Screen>().Resize(width, height);
                isDone = false;
                view.Load(page, null);
                Wait();
                view.Show();
                Frames(30);
                problems.AddRange(LayoutReview.Run().Select(problem => $"{page}, {width} x {height}: {problem}"));
                view.Dispose();
                Frames(1);
            }
        }

        Assert.True(problems.Count == 0, string.Join('\n', problems));

        // The condition runs a frame itself on each try, and a page that stays silent for 60
        // seconds fails here.
        void Wait() => Assert.True(SpinWait.SpinUntil(() => { Frames(1); return isDone; }, TimeSpan.FromSeconds(60)));
    }
}
