using Engine.Ui;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Rating;

/// <param name="Number">Counted from 1.</param>
public sealed record RatingStar(int Number, bool IsSelected);

/// <summary>Lets players give the game some stars.</summary>
[Screen]
public sealed partial class RatingViewController : PopupController<RatingView>
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private const int MostStars = 5;
    private const int FewestGoodStars = 4;
    private const double DelayToAllowClose = 0.5;

    private double _closesFrom;

    [Bind] public partial int Stars { get; private set; }
    [Bind] public IReadOnlyList<RatingStar> StarPanel => [.. Enumerable.Range(1, MostStars).Select(number => new RatingStar(number, number <= Stars))];
    [Bind] public bool CanSubmit => Stars > 0;

    protected override void Present()
    {
        base.Present();
        _closesFrom = Runtime.Current.Time.UnscaledNow + DelayToAllowClose;
    }

    /// <summary>The popup comes unasked, perhaps just beneath a finger.</summary>
    protected override void OnBackPressed()
    {
        if (Runtime.Current.Time.UnscaledNow >= _closesFrom)
            base.OnBackPressed();
    }

    [Handler] private void Rate(RatingStar star) => Stars = star.Number;

    [Handler]
    private void Submit()
    {
        Analytics.Send(Stars < FewestGoodStars ? new BadRatingOptionClicked() : (object)new GoodRatingOptionClicked());
        Close();
        Wireframe.ShowMessage("rating_thanks", ToastMessageType.Confirmation);
    }

    [AnalyticsEvent("BadRatingOptionClicked")] private sealed record BadRatingOptionClicked;
    [AnalyticsEvent("GoodRatingOptionClicked")] private sealed record GoodRatingOptionClicked;
}
