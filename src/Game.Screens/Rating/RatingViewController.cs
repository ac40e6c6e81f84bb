using Engine.Ui;
using Game.Account.Routes;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Support;
using Game.Screens.Widgets;

namespace Game.Screens.Rating;

/// <param name="Number">The star's position, counted from 1.</param>
public sealed record RatingStar(int Number, bool IsSelected);

/// <summary>Lets players rate the game with stars, and asks for the reason when they give only a few.</summary>
[Screen]
public sealed partial class RatingViewController : PopupController<RatingView>
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial SupportDesk Desk { get; }

    private const int MostStars = 5;
    private const int FewestGoodStars = 4;
    private const double DelayToAllowClose = 0.5;

    private double _closesFrom;

    [Bind] public partial int Stars { get; private set; }
    [Bind] public IReadOnlyList<RatingStar> StarPanel => [.. Enumerable.Range(1, MostStars).Select(number => new RatingStar(number, number <= Stars))];
    [Bind] public bool CanSubmit => Stars > 0 && !IsSending;

    /// <summary>Whether the popup asks the player for a written reason.</summary>
    [Bind] public partial bool InTypedFeedbackState { get; private set; }

    [Bind] public partial string Feedback { get; set; } = "";
    [Bind] public partial bool IsSending { get; private set; }

    protected override void Present()
    {
        base.Present();
        _closesFrom = Runtime.Current.Time.UnscaledNow + DelayToAllowClose;
    }

    /// <summary>Ignores the back key and taps at first: the popup opens by itself, perhaps just beneath the player's finger.</summary>
    protected override void OnBackPressed()
    {
        if (Runtime.Current.Time.UnscaledNow >= _closesFrom)
            base.OnBackPressed();
    }

    [Handler] private void Rate(RatingStar star) => Stars = star.Number;

    [Handler]
    private void Submit()
    {
        // The enter key also arrives here while the button is disabled.
        if (!CanSubmit)
            return;

        if (InTypedFeedbackState)
            Send(Feedback.Trim()).Forget();
        else if (Stars < FewestGoodStars)
        {
            Analytics.Send(new BadRatingOptionClicked());
            InTypedFeedbackState = true;
        }
        else
        {
            Analytics.Send(new GoodRatingOptionClicked());
            Thank();
        }
    }

    private async Task Send(string feedback)
    {
        IsSending = true;
        try
        {
            if (feedback.Length > 0)
                await Desk.Write(feedback);

            Thank();
        }
        catch (RequestException)
        {
            Wireframe.ShowMessage("error_message", ToastMessageType.Error);
        }
        finally
        {
            IsSending = false;
        }
    }

    private void Thank()
    {
        Close();
        Wireframe.ShowMessage("rating_thanks", ToastMessageType.Confirmation);
    }

    [AnalyticsEvent("BadRatingOptionClicked")] internal sealed record BadRatingOptionClicked;
    [AnalyticsEvent("GoodRatingOptionClicked")] internal sealed record GoodRatingOptionClicked;
}
