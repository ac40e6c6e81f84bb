/*
 * Drives a LoadingView frame by frame and checks its bar, its tips and its fading. The constructor
 * makes a view for each test, and Runtime.Frame and Frames then move time on by the given seconds.
 * Bar looks the widget up at each use and includes inactive objects, because the bar is hidden at
 * first.
 */
using Engine.Ui;
using Game.Platform.Loading;
using Game.Platform.Texts;
using Game.Screens.Startup;
using Game.Screens.Widgets;

namespace Game.Screens.Tests.Startup;

public sealed class LoadingViewTests : ScreenTest
{
    private readonly LoadingView _view;

    public LoadingViewTests() => _view = Make<LoadingView>();

    [Fact]
    public void The_bar_creeps_on_where_nothing_is_reported_and_is_full_only_at_the_end()
    {
        var progress = new LoadProgressMap(new ZeroLoadProgress("scene"), new ZeroLoadProgress("player"));
        _view.SetupLoadProgress(progress);
        Runtime.Frame(0.9);
        Assert.False(Bar.SceneObject.ActiveSelf);

        var last = 0f;
        // Neither part reports anything until it is marked as completed, "scene" at second 10 and
        // "player" at second 20, yet the bar has to rise in the seconds between as well.
        for (var second = 1; second < 60; second++)
        {
            if (second is 10 or 20)
                progress.AddLoadProgress(new CompletedLoadProgress(second == 10 ? "scene" : "player"));

            Runtime.Frame(1);
            Assert.True(Bar.SceneObject.ActiveSelf);
            Assert.InRange(Bar.GetPercentage(), last, 0.999f);
            // Above 0.98 the bar may stand still, since it has to stay below full until the view
            // is dismissed.
            Assert.True(Bar.GetPercentage() > last || last > 0.98f);
            last = Bar.GetPercentage();
        }

        _view.DismissWithAnimation(null);
        Frames(3, 0.1);
        Assert.InRange(Bar.GetPercentage(), 0.999f, 1);
    }

    [Fact]
    public void The_loading_screen_of_a_game_goes_on_where_that_of_the_program_was()
    {
        Frames(30, 0.1);
        var game = Make<LoadingView>();
        Frames(1, 0.1);
        // This view has run for only 0.1 seconds, so the range shows that it took over from the
        // first one, which ran for 3.
        Assert.InRange(game.GetComponentInChildren<LoadingBarView>()!.GetPercentage(), 0.35f, 0.6f);
        Assert.Equal(TipOf(_view), TipOf(game));

        static string TipOf(LoadingView view) => view.GetComponentInChildren<LocalizedText>()!.GetComponent<Text>()!.Value;
    }

    private LoadingBarView Bar => _view.GetComponentInChildren<LoadingBarView>(includeInactive: true)!;

    /// <summary>One of the tips names the keys for walking.</summary>
    [Fact]
    public void Every_tip_can_be_read()
    {
        var seen = new HashSet<string>();
        for (var i = 0; i < 60; i++)
        {
            // Each step outlasts one tip, so the loop meets a new tip each time round.
            Runtime.Frame(TipsController.DurationToShowTipInSeconds + 0.1);
            seen.UnionWith(_view.GetComponentsInChildren<Text>().Select(static text => text.Value));
        }

        Assert.Contains("Run with W A S D, aim with the mouse.", seen);
        Assert.DoesNotContain(Logged, static entry => entry.Type >= LogType.Error);
    }

    [Fact]
    public void The_view_fades_before_it_is_gone()
    {
        _view.DismissWithAnimation(_view.SceneObject.Destroy);
        Runtime.Frame(0.1);
        Assert.True(_view.Exists());
        // With the frame before, this makes 0.5 seconds, by which the fade must have ended and
        // called Destroy.
        Frames(4, 0.1);

        Assert.False(_view.Exists());
    }
}
