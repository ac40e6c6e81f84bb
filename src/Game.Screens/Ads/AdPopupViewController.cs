using Engine.Ui;
using Game.Platform.Ads;
using Game.Screens.Navigation;

namespace Game.Screens.Ads;

/// <summary>Shows an ad. The player may leave at any time, but gets the reward only for watching to the end.</summary>
[Screen]
public sealed partial class AdPopupViewController : PopupController<AdPopupView, AdStory>
{
    [Dependency] private partial AdStories All { get; }

    public AdOutcome Outcome => IsOver ? AdOutcome.Watched : AdOutcome.ClosedEarly;

    [Bind] public IReadOnlyList<AdBeat> Beats => [new AdHeading(Model.Heading), new AdPicture(Model.Picture), new AdSlogan(Model.Slogan)];

    /// <summary>Share of the ad that has played, from 0 to 1.</summary>
    [Bind] public partial float Progress { get; private set; }

    [Bind] public bool IsOver => Progress >= 1;
    [Bind] public string TimeLeft => Localize("ad_seconds_left", (int)MathF.Ceiling((1 - Progress) * All.Seconds));

    protected override void Present()
    {
        base.Present();
        Tween.Value(0, 1, All.Seconds, value => Progress = value).Ease(Ease.Linear).For(ViewInstance);
    }

    [Handler] private void Leave() => Close();

    [Sample] private static AdStory Sample() => Runtime.Current.Get<AdStories>().Stories[0];
}
