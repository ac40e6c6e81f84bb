using Engine.Ui;
using Game.Platform.Loading;
using Game.Screens.Startup;
using Game.Screens.Widgets;

namespace Game.Screens.Tests.Startup;

public sealed class LoadingViewTests : ScreenTest
{
    private readonly LoadingView _view;

    public LoadingViewTests() => _view = Make<LoadingView>();

    [Fact]
    public void The_bar_shows_the_mean_of_what_has_to_be_done()
    {
        var progress = new LoadProgressMap();
        var bar = _view.GetComponentInChildren<LoadingBarView>()!;
        _view.SetupLoadProgress(progress);
        Assert.Equal(0, Shown());

        progress.AddLoadProgress(new ZeroLoadProgress("scene"));
        progress.AddLoadProgress(new ZeroLoadProgress("player"));
        progress.AddLoadProgress(new CompletedLoadProgress("scene"));
        Assert.Equal(0.5f, Shown());

        float Shown()
        {
            Runtime.Frame(0.02);
            return bar.GetPercentage();
        }
    }

    /// <summary>One of them names the keys that the player runs with.</summary>
    [Fact]
    public void Every_tip_can_be_read()
    {
        var seen = new HashSet<string>();
        for (var i = 0; i < 60; i++)
        {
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
        Frames(4, 0.1);

        Assert.False(_view.Exists());
    }
}
